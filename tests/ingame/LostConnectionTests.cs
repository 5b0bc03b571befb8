using ClientCommon;
using Mrvn;
using SampleWorld;
using Server;
using Tests.Managers;

namespace Tests.Ingame;

/// <summary>The connection breaks while the hero is busy. The main screen stays, and must not remember what nobody does any more.</summary>
public sealed class LostConnectionTests : QuestRoad
{
    static CsGameEventUIToUI Hub => CsGameEventUIToUI.Instance;
    static CsGameEventToIngame ToIngame => CsGameEventToIngame.Instance;

    protected override void Prepare(Hero hero) => Game.The<Mounts>().Give(hero, Ids.Mount.SnowStag);

    void Talk()
    {
        Me.Do(() => CsGameEventToUI.Instance.OnEventArrivalNpcByTouch(CsGameData.Instance.NpcInfoList.First(npc =>
            npc.NpcType == (int)EnNpcType.Normal && CsQuestKinds.Instance.RoleOf(npc.NpcId).Kind == null && !CsGameData.Instance.NpcShopList.Exists(shop => shop.NpcId == npc.NpcId)).NpcId));
        Until(() => Me.Shown("Canvas2/PanelDialog/Frame"));
    }

    void Fish()
    {
        Use(Ids.Item.Bait);
        Steps(10);
        Me.Do(() => Hub.OnEventCommonModalClose());
        Me.Do(() => Hub.OnEventAutoQuestStart(EnAutoStateType.Fishing, 0));
        Until(() => Me.Shown("Canvas/PanelFishing/PopupFishingParty/ImageBackground"), 300);
    }

    void Fight() => Me.Do(() =>
    {
        ToIngame.OnEventAutoBattleStart(EnBattleMode.Auto);
        Hub.OnEventChangeAutoBattleMode(EnBattleMode.Auto);
    });

    /// <summary>Only the client knows of it.</summary>
    void Fall()
    {
        Me.Hear(new SEBHeroHitEventBody { heroId = Me.HeroId, hitResult = new() { attacker = new PDMonsterAttacker() } });
        Until(() => Me.Shown("PopupRevive"));
    }

    void Follow() => Me.Do(() =>
    {
        Hub.OnEventAutoCancelButtonOpen(EnAutoStateType.Move);
        ToIngame.OnEventPartyCalled(1, Me.Hero.Nation!.NationId, Me.Position + new Vector3(30, 0, 30));
    });

    void BeInvited()
    {
        Me.Hear(new SEBGuildInvitationArrivedEventBody { invitation = new() { id = Guid.NewGuid(), guildName = "Beacon", inviterName = "Bo" } });
        Until(() => Me.Shown("PanelTimerModal/GuildModal"));
    }

    void Travel() => Me.Do(() => ToIngame.OnEventNpcAutoMove(Me.Hero.Nation!.NationId, CsGameData.Instance.GetNpcInfo(Ids.Npc.Selma)!));

    void PlayStory()
    {
        Me.Do(() => CsQuestAutoPlayDispatcher.StartAutoPlay(EnQuestType.MainQuest, 0, false));
        Until(() => Me.Shown("Canvas/PanelQuest/ButtonAutoCancel"));
    }

    void Read()
    {
        Use(Ids.Item.ReturnScroll);
        Until(() => Me.Shown("Canvas/PanelInteraction/InteractionSlider"));
    }

    void GoUnderground()
    {
        Me.Do(() => CsDungeonKind.Of(EnDungeon.GoldDungeon)!.Cards.First(card => card.Lock == null).Enter(1));
        Until(() => Me.Stands && Ask(() => CsDungeonKind.Now) != null);
        Me.Do(() => CsDungeonManager.Instance.StartAutoPlay());
        Steps(60);
    }

    void Search()
    {
        Me.Do(() => CsDungeonKind.Of(EnDungeon.SoulCoveter)!.Search(false, 1));
        Steps(30);
    }

    /// <summary>Its time is over before the player is back.</summary>
    void DriveSupplies()
    {
        Me.Do(() => GoTo.Go(EnTodayTaskType.SupplySupportQuest));
        Play("SupplySupport", EnQuestType.SupplySupport, () => Scenes.FindNode("PopupCart") != null);
        Tap("PopupCart/ImageBackground/FlagList/ToggleFlag0");
        Tap("PopupCart/ImageBackground/ButtonAccept");
        Until(() => Me.Shown("Canvas/PanelSkill/ButtonCartGetOff"));
    }

    /// <summary>What stays is what the hero finds where it stands.</summary>
    [Theory]
    [InlineData(nameof(Talk)), InlineData(nameof(Fight)), InlineData(nameof(Fall)), InlineData(nameof(Follow)), InlineData(nameof(BeInvited)), InlineData(nameof(Travel)), InlineData(nameof(PlayStory)), InlineData(nameof(Read)), InlineData(nameof(GoUnderground)), InlineData(nameof(Search)), InlineData(nameof(DriveSupplies), 700)]
    [InlineData(nameof(Fish), 0, "Canvas/PanelFishing/ButtonRecycle")]
    public void The_screen_is_that_of_a_hero_who_has_just_come(string work, int away = 0, string found = "")
    {
        Begin(level: 30, (SupplySupportFacts.Order, 1), (Ids.Item.Bait, 1), (Ids.Item.ReturnScroll, 1));
        Me.Do(() => CsCommandEventManager.Instance.SendMountEquip(Ids.Mount.SnowStag));
        Steps(40);
        var before = Screen();
        GetType().GetMethod(work, System.Reflection.BindingFlags.Instance | System.Reflection.BindingFlags.NonPublic)!.Invoke(this, null);
        Steps(10);
        ComeBack(away);
        // By the water there may be slimes in sight.
        Assert.Equal(found == "" ? [] : [found], Screen().Except(before).Where(shown => work != nameof(Fish) || !shown.Contains("PanelTargetGUI")));
        Assert.Empty(before.Except(Screen()));
        AssertNoErrors();
    }

    void ComeBack(int away = 0)
    {
        Me.Pull();
        Until(() => Me.Shown("PanelModal/CommonModal/Buttons/Button1"));
        // Whatever else there is to say, the question stays.
        Me.Do(() =>
        {
            Hub.OnEventAlert("You have arrived.");
            Hub.OnEventCommonModalClose();
        });
        Clock.Pass(away);
        Steps(5);
        Me.Tap("PanelModal/CommonModal/Buttons/Button1");
        Until(() =>
        {
            Me.Do(() => CsFriendManager.Instance.SendFriendList());      // he looks at his pages already
            return !Ask(() => CsIngameData.Instance.ActiveScene);
        });
        Until(() => Me.Stands);
        Steps(40);
    }

    [Fact]
    public void A_quest_that_was_being_played_is_played_on_when_the_player_says_so()
    {
        Begin(level: 20);
        Me.Do(() => CsDailyQuestManager.Instance.SendDailyQuestAccept(CsDailyQuestManager.Instance.HeroDailyQuestList[0].Id));
        Steps(10);
        void GoOn() => Me.Do(() => CsQuestAutoPlayDispatcher.StartAutoPlay(EnQuestType.DailyQuest01, 0, false));
        GoOn();
        Until(() => Ask(() => Player.IsAutoPlaying));
        ComeBack();
        Assert.Equal((false, null), Ask(() => (Player.IsAutoPlaying, CsGameData.Instance.PathCornerByAutoMove)));
        GoOn();
        Until(() => Ask(() => Player.IsAutoPlaying));
        AssertNoErrors();
    }

    [Fact]
    public void Whose_account_is_played_elsewhere_reads_so_however_late_he_looks()
    {
        Begin(level: 20);
        Join(Me.Token).LogIn();
        Steps(5);
        Clock.Pass(60);
        Steps(5);
        Assert.Equal("Somebody has logged in to your account elsewhere.", Ask(() => Scenes.GetNode("PanelModal/CommonModal/TextMessage").Get<Label>().Text));
    }

    [Fact]
    public void A_dungeon_that_still_loads_asks_nobody_to_let_the_hero_in()
    {
        Begin(level: 30);
        var isOnWay = false;
        Me.Do(() =>
        {
            CsDungeonManager.Instance.EventDungeonSetOut += () => isOnWay = true;
            CsDungeonKind.Of(EnDungeon.GoldDungeon)!.Cards.First(card => card.Lock == null).Enter(1);
        });
        Until(() => isOnWay);
        Me.Pull();
        Until(() => Me.Shown("PanelModal/CommonModal/Buttons/Button1"));
        Me.Tap("PanelModal/CommonModal/Buttons/Button1");
        Steps(60);
        Until(() => Me.Stands);
        Assert.False(Me.Shown("PanelModal/CommonModal"));
    }

    [Fact]
    public void A_potion_rests_as_long_for_who_comes_back()
    {
        Begin(level: 20, (Ids.Item.Potion, 5));
        Game.Run(() => MyHero.Sheet.Hp = 10);
        ComeBack();
        Use(Ids.Item.Potion);
        Until(() => Ask(() => CsUIData.Instance.HpPotionRemainingCoolTime > Time.Real));
        ComeBack();
        Assert.True(Ask(() => CsUIData.Instance.HpPotionRemainingCoolTime > Time.Real));
    }

    /// <summary>Without the button for whoever stands near.</summary>
    string[] Screen() => [.. Me.Screen.Where(path => !path.Contains("ButtonNpcInteraction") && !path.Contains("NPCTalkEffect"))];
}
