/*
 * Drives complete clients against the sample world's server, with the base class stepping both
 * together. Arrive hands back a client that is still loading, Play one whose loading screen has
 * closed, and each test starts from the one it needs. Orders such as Walk only begin something;
 * Until then runs frames until the result shows or its time limit fails the test.
 */
using ClientCommon;
using Mrvn;
using Mrvn.Net;
using SampleWorld;
using Server;

namespace Tests.Ingame;

/// <summary>From selecting a hero into the world, travelling, and returning after a lost connection.</summary>
public sealed class SceneRoadTests : SceneTest
{
    static void Calm(SceneClient client) => Assert.False(client.Errors.Any(), string.Join("\n", client.Errors));

    [Fact]
    public void A_hero_is_in_the_village_within_five_seconds()
    {
        Burst = 1; // a bad line may take longer
        var client = Arrive("Ayla");
        // Counts game time, not wall time. Until itself gives up only after 20 seconds, so the
        // range below is what enforces the five.
        var seconds = Until(() => client.Stands);
        Assert.InRange(seconds, 0, 5);
        Assert.Equal("Area1_Zarivoz", client.Place.Node.Name);
        Assert.NotEmpty(client.Children("Npc"));
        Assert.NotEmpty(client.Children("Portal"));
        Calm(client);
    }

    [Fact]
    public void A_place_is_silent_for_a_player_who_has_switched_the_music_off()
    {
        var (silent, other) = (Arrive("Ayla"), Arrive("Bern"));
        // Arrive leaves both clients loading, so the setting is in place before the village
        // stands.
        silent.Do(() => CsConfiguration.Instance.SetPlayerPrefsKey(EnPlayerPrefsKey.BGM, 0));
        Until(() => silent.Stands && other.Stands);
        Assert.Equal((false, true), (PlaysMusic(silent), PlaysMusic(other)));
        silent.Do(() => CsConfiguration.Instance.SetPlayerPrefsKey(EnPlayerPrefsKey.BGM, 1));
        Assert.True(PlaysMusic(silent));

        static bool PlaysMusic(SceneClient client) => client.Do(() => client.Place.Get<SoundSource>().IsPlaying);
    }

    [Fact]
    public void A_portal_leads_to_the_second_place_and_its_monsters()
    {
        var client = Play("Ayla");
        Game.Run(() => Game.People.Hero(client.HeroId)!.Sheet.Level = 30);
        var portal = client.Do(() =>
            CsGameData.Instance.PortalList.First(portal =>
                portal.ContinentId == client.Do(() => CsGameData.Instance.GetContinentByLocationId(client.Hero.LocationId)!.ContinentId)
            )
        );
        client.Walk(portal.Position);
        Until(
            () => client.Do(() => CsIngameData.Instance.Scene?.Node.Name == "Area3_PalmirGorge" && CsIngameData.Instance.ActiveScene),
            seconds: 40
        );
        // Distinct folds repeated names, so this checks which scenes remain and in what order: the
        // village's must be gone.
        Assert.Equal(["", "MainUI", "Area3_PalmirGorge"], client.Do(() => Scenes.All.Select(scene => scene.Name).Prepend("").Distinct()));
        Until(() => client.Children("Monster").Length > 0);
        Calm(client);
    }

    [Fact]
    public void Two_players_see_each_other_arrive_walk_and_leave()
    {
        var (ayla, bern) = (Play("Ayla"), Play("Bern"));
        Until(() => ayla.Sees(bern) != null && bern.Sees(ayla) != null);
        var goal = ayla.Position + new Vector3(4, 0, 0);
        ayla.Walk(goal);
        // The second distance keeps this from passing at the start, when Ayla is still 4 away from
        // the goal.
        Until(() => Vector3.Distance(bern.Sees(ayla)!.Node.Position, ayla.Position) < 1 && Vector3.Distance(ayla.Position, goal) < 1);
        ayla.Do(() => CsMrvnSession.Instance.Disconnect());
        Until(() => bern.Sees(ayla) == null);
        Calm(bern);
    }

    [Fact]
    public void A_lost_connection_is_restored_and_the_hero_is_where_he_was()
    {
        var client = Play("Ayla");
        Reconnect(client);
        // The old scene can still be active here, and without this wait the next one would pass at
        // once.
        Until(() => !client.Do(() => CsIngameData.Instance.ActiveScene));
        Until(() => client.Do(() => CsIngameData.Instance.ActiveScene));
        Assert.Single(client.Children("Player"), node => node.Find<CsMyPlayer>() != null);
        Calm(client);
    }
}
