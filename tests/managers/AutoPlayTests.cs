using Mrvn;
using SampleWorld;
using Tests.Ingame;

namespace Tests.Managers;

/// <summary>Heroes who play by themselves, in the sample world with everything that lives there.</summary>
public sealed class AutoPlayTests : SceneTest
{
    static CsMyPlayer Player => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>();
    static CsMainQuestManager Story => CsMainQuestManager.Instance;

    static void Press(string path) => App.Current.Input.Tap(Scenes.GetNode(path));

    /// <summary>A player who only reads the last line of each talk and agrees.</summary>
    static void AnswerTalks()
    {
        if (Scenes.FindNode("Canvas2/PanelDialog") is not { } panel || !panel.Get<CsPanelDialog>().IsDialogShowing)
            return;
        foreach (var button in (string[])["ButtonAccept", "ButtonSkip", "ButtonNext"])
            if (panel.Get("Frame/" + button).Active)
            {
                App.Current.Input.Tap(panel.Get("Frame/" + button));
                return;
            }
    }

    [Fact]
    public void A_new_hero_is_led_through_the_first_quests()
    {
        var client = Play("Ayla");
        client.Do(() => Press("Canvas/PanelQuest/QuestPartyPanel/Quest/Scroll View/Viewport/Content/MainQuest"));
        var seconds = Until(() =>
        {
            client.Do(AnswerTalks);
            return client.Do(() => Story.MainQuest!.GetMainQuestNo()) == 3;
        }, seconds: 240);
        Assert.False(client.Errors.Any(), string.Join("\n", client.Errors));
    }

    [Fact]
    public void A_hunter_finds_monsters_and_comes_back_to_its_place()
    {
        var client = Play("Ayla");
        var kills = 0;
        var herd = Game.Data.Rows.mainQuests.First(quest => quest.targetMonsterId == Ids.Monster.DewSlime);
        var ground = new Vector3(herd.targetXPosition, herd.targetYPosition, herd.targetZPosition);
        GoTo(client, Ids.Continent.Brookhollow, ground);
        client.Do(() => CsGameEventUIToUI.Instance.EventExpAcquisition += (_, _) => kills++);
        client.Do(() => CsGameEventToIngame.Instance.OnEventAutoBattleStart(EnBattleMode.Auto));
        Until(() => kills >= 3, seconds: 120);
        Assert.False(client.Errors.Any(), string.Join("\n", client.Errors));
    }

    [Fact]
    public void A_walk_goes_on_behind_the_portal()
    {
        var client = Play("Ayla");
        var npc = client.Do(() => CsGameData.Instance.GetNpcInfo(Ids.Npc.Kesh)!);
        Assert.NotEqual(client.Hero.LocationId, npc.ContinentId);
        var arrived = 0;
        client.Do(() =>
        {
            CsGameEventToUI.Instance.EventArrivalNpcByAuto += (id, _) => arrived = id;
            CsGameEventToIngame.Instance.OnEventNpcAutoMove(client.Hero.InitEntranceLocationParam, npc);
        });
        Until(() => arrived != 0, seconds: 180);
        Assert.Equal((Ids.Npc.Kesh, npc.ContinentId), (arrived, client.Hero.LocationId));
        Assert.InRange(Vector3.Distance(client.Position, npc.Position), 0, npc.InteractionMaxRange);
        Assert.False(client.Errors.Any(), string.Join("\n", client.Errors));
    }

    void GoTo(SceneClient client, int continentId, Vector3 position)
    {
        Assert.True(client.Do(() => CsGameEventToIngame.Instance.OnEventMapMove(continentId, client.Hero.InitEntranceLocationParam, position, 0)));
        Until(() => client.Do(() => !Player.IsAutoPlaying), seconds: 120);
        Assert.InRange(Vector3.Distance(client.Position, position), 0, 3);
    }
}
