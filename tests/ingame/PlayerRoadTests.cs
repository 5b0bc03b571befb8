using ClientCommon;
using Mrvn;
using Mrvn.Net;
using SampleWorld;
using static Mrvn.CsHero;

namespace Tests.Ingame;

/// <summary>The own hero in the real places with the real rules.</summary>
public sealed class PlayerRoadTests : SceneTest
{
    static CsMyPlayer Me(SceneClient client) => client.Do(() => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>());

    SceneClient Wild(int job)
    {
        var client = Play("Ayla", job);
        Game.Run(() => Game.People.Hero(client.HeroId)!.Sheet.Level = 8);
        var portal = client.Do(() => CsGameData.Instance.PortalList.First(portal => portal.ContinentId == 1));
        client.Walk(portal.Position);
        Until(() => client.Do(() => CsIngameData.Instance.Scene?.Node.Name == "Area3_PalmirGorge" && CsIngameData.Instance.ActiveScene));
        return client;
    }

    [Theory]
    [InlineData(Ids.Job.Warden), InlineData(Ids.Job.Blade), InlineData(Ids.Job.Archer), InlineData(Ids.Job.Witch)]
    public void Each_job_kills_a_monster_and_gets_experience(int job)
    {
        var client = Wild(job);
        var exp = client.Hero.Exp;
        Hunt(client, () => client.Hero.Exp != exp);
        Assert.False(client.Errors.Any(), string.Join("\n", client.Errors));
    }

    // Like a player: goes where monsters are, and presses the key whenever it can be pressed.
    void Hunt(SceneClient client, Func<bool> done) => Until(() =>
    {
        client.Do(() =>
        {
            var me = Me(client);
            if (me.Target != null)
                CsGameEventToIngame.Instance.OnEventUseSkill(CsGameData.Instance.MyHeroInfo!.GetHeroSkill(1)!);
            else if (me.IsStateIdle && CsGameData.Instance.ListMonsterObjectInfo.FirstOrDefault() is { } prey)
                me.MoveToPos(prey.GetTransform().Position, 6, false);
        });
        return done();
    }, 120);

    [Fact]
    public void A_hero_who_falls_gets_up_again()
    {
        var client = Wild(Ids.Job.Warden);
        Hunt(client, () => Me(client).BattleMode);
        Game.Run(() => Game.People.Hero(client.HeroId)!.Sheet.Hp = 1);
        Hunt(client, () => Me(client).Dead);
        Until(() => Me(client).State == EnState.Dead);
        client.Do(() => CsCommandEventManager.Instance.SendImmediateRevive());
        Until(() => Me(client).IsStateIdle && client.Hero.Hp > 0);
        Steps(150);
        Assert.False(Me(client).Dead);
        Assert.False(client.Errors.Any(), string.Join("\n", client.Errors));
    }
}
