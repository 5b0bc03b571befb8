using ClientCommon;
using Mrvn;
using WebCommon;

namespace Tests.Views;

/// <summary>What the hero can do where it stands, the gauge of what it is at, and the buttons of carts and other shapes.</summary>
public sealed class HudOfferTests : HudTest
{
    static Node Slot(string name) => Panel("Canvas/PanelSkill/" + name);
    static Node Gauge => Panel("Canvas/PanelInteraction/InteractionSlider");
    static CsContinentObjectManager Things => CsContinentObjectManager.Instance;

    static string Shown() => string.Join(" ", Panel("Canvas/PanelSkill").Children.Where(button => button.ActiveInTree && button.Find<Button>() != null).Select(button => button.Name.Replace("Button", "")));

    [Fact]
    public void The_button_stands_for_the_last_thing_that_came_up_and_falls_back()
    {
        var seen = new List<EnInteraction>();
        void Look() => seen.Add(CsOffers.Instance.Offer?.Interaction ?? 0);
        App.Do(() =>
        {
            ToUI.OnEventNpcInteractionArea(true, 7); Look();
            Things.ContinentObjectInteractionAble(true, 1, 1); Look();
            ToUI.OnEventNpcInteractionArea(true, 8); Look();
            ToUI.OnEventNpcInteractionArea(false, 7); Look();     // somebody else still stands there
            ToUI.OnEventNpcInteractionArea(false, 8); Look();
            CsMysteryBoxQuestManager.Instance.InteractionArea(true); Look();     // no quest asks for it
            Things.ContinentObjectInteractionAble(false, 1, 1); Look();
        });
        Assert.Equal([EnInteraction.NpcDialog, EnInteraction.MainQuest, EnInteraction.NpcDialog, EnInteraction.NpcDialog, EnInteraction.MainQuest, EnInteraction.MainQuest, EnInteraction.None], seen);
        Steps(1);
        Assert.False(Slot("ButtonNpcInteraction").Active);
    }

    [Fact]
    public void Only_the_first_herb_of_the_story_comes_with_a_lesson()
    {
        var asked = new List<int>();
        Hub.EventReferenceTutorial += _ => asked.Add(CsMainQuestManager.Instance.MainQuest!.MainQuestNo);
        App.Do(() =>
        {
            foreach (var quest in Data.MainQuestList.Where(quest => quest.TargetContinentObject != null).Reverse())
            {
                CsMainQuestManager.Instance.Init(new() { no = quest.GetMainQuestNo() });
                Things.ContinentObjectInteractionAble(true, quest.TargetContinentObject!.ObjectId, 1);
                Things.ContinentObjectInteractionAble(false, quest.TargetContinentObject.ObjectId, 1);
            }
        });
        Assert.Equal([3], asked);
    }

    [Fact]
    public void Who_gives_up_the_mission_beside_the_spirit_can_do_nothing_there_any_more()
    {
        var (manager, seen) = (CsGuildManager.Instance, new List<EnInteraction>());
        App.Do(() =>
        {
            var spirit = CsGuildManager.GuildMissionQuest!.GuildMissionList.First(mission => mission.Type == (int)EnMissionType.GuildSpirit);
            manager.SetGuildMission(new() { currentMission = new() { missionId = spirit.MissionId } });
            manager.GuildSpiritArea(true);
            seen.Add(CsOffers.Instance.Offer?.Interaction ?? 0);
            manager.SetGuildMission(new());
            manager.GuildSpiritArea(false);
            seen.Add(CsOffers.Instance.Offer?.Interaction ?? 0);
        });
        Assert.Equal([EnInteraction.GuildMission, EnInteraction.None], seen);
    }

    [Fact]
    public void The_gauge_fills_and_goes_by_itself()
    {
        App.Do(() =>
        {
            CsUIData.Instance.ReturnScrollRemainingCastTime = Time.Real + 5;
            Hub.OnEventReturnScrollUseStart();
        });
        Until(2);
        Assert.Equal(("Going home", "40 %", .4f), (Read(Gauge, "TextState"), Read(Gauge, "TextPercent"), MathF.Round(Gauge.Get<Image>("ImageGuage").Fill, 2)));
        Picture("gauge");
        Until(3.2f);     // nobody answers
        Assert.False(Gauge.Active);

        App.Do(Hub.OnEventGroggyMonsterItemStealStart);
        Steps(1);
        Assert.True(Gauge.Active);
        _peer.Take();
        App.Do(ToUI.OnEventGroggyMonsterItemStealCancel);     // the hero walks away: the server has to know
        Steps(1);
        Assert.False(Gauge.Active);
    }

    [Fact]
    public void Who_sits_on_a_cart_has_its_buttons_and_can_only_talk()
    {
        var toasts = new List<string>();
        var own = Shown();
        App.Do(() =>
        {
            Hub.EventToastMessage += (_, text) => toasts.Add(text);
            CsGameData.Instance.MainQuestList.Add(new(new WPDMainQuest { mainQuestNo = 900, type = (int)EnMainQuestType.Cart, targetCount = 1 }));
            CsMainQuestManager.Instance.Init(new() { no = 900 });
            ToUI.OnEventSceneLoadComplete(false);
        });
        Assert.Equal(own + " CartGetOn", Shown());
        App.Do(() =>
        {
            Hero.CartInstance = new PDMainQuestCartInstance();
            CsCartManager.Instance.IsMyHeroRidingCart = true;
            CsCartManager.Instance.RemoveMyCart();     // any news of the cart
            Things.ContinentObjectInteractionAble(true, 1, 1);
        });
        Until(2);     // the screen clears
        Picture("cart");
        Assert.Equal("CartAccelerate CartGetOff NpcInteraction", Shown());
        Tap(Slot("ButtonNpcInteraction"));
        Assert.Equal(["Get off the cart first."], toasts);
    }

    [Fact]
    public void A_hero_who_is_a_monster_has_its_skills_and_gets_his_own_back()
    {
        var own = Shown();
        var used = new List<int>();
        var beast = Data.MonsterInfoList.First(monster => monster.MonsterOwnSkillList.Count > 0);
        App.Do(() =>
        {
            ToIngame.EventUseTransformationMonsterSkillCast += skill => { used.Add(skill.SkillId); return true; };
            ToUI.OnEventTameButton(true);
        });
        Assert.Equal("Skill0", Shown());
        App.Do(() => ToUI.OnEventTameButton(false));
        Assert.Equal(own, Shown());

        App.Do(() => CsMainQuestManager.Instance.Init(null));
        _peer.Answer(ClientCommandName.MainQuestAccept, 0, Body.SerializeRaw(new MainQuestAcceptResponseBody { transformationMonsterId = beast.MonsterId, hp = 1, maxHP = 1 }));
        Steps(1);
        Assert.Equal(beast.MonsterOwnSkillList.Count > 1 ? "Skill0 Skill3" : "Skill0", Shown());
        Tap(Slot("ButtonSkill0"));
        Assert.Equal([beast.MonsterOwnSkillList[0].SkillId], used);
        App.Do(() => ToUI.OnEventHeroDead("Moss Hulk"));
        Assert.Equal(own, Shown());
    }
}
