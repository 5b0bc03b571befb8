/*
 * Starts the activities that derived tests interrupt, one method for each. A method raises client
 * events, calls a client manager or lets the client hear a server event, and many then wait with
 * Until for a node that shows the activity has begun. Fight, Follow and Travel return at once, so
 * a test that needs a visible sign has to wait for it itself. Do starts an activity by its method
 * name, and Screen lists what is visible, to be compared before and after.
 */
using ClientCommon;
using Mrvn;
using SampleWorld;
using Server;
using Tests.Managers;

namespace Tests.Ingame;

/// <summary>
/// A hero in the middle of an activity. Derived tests interrupt it and check that nothing of it is left on the main screen.
/// </summary>
public abstract class BusyHero : QuestRoad
{
    protected static CsGameEventUIToUI Hub => CsGameEventUIToUI.Instance;
    static CsGameEventToIngame ToIngame => CsGameEventToIngame.Instance;

    protected override void Prepare(Hero hero) => Game.The<Mounts>().Give(hero, Ids.Mount.SnowStag);

    protected void Talk()
    {
        // Takes the first normal NPC that has neither a part in a quest nor a shop, so that
        // touching him opens a plain talk. First throws if the data holds no such NPC.
        Me.Do(() => CsGameEventToUI.Instance.OnEventArrivalNpcByTouch(CsGameData.Instance.NpcInfoList.First(npc =>
            npc.NpcType == (int)EnNpcType.Normal
            && CsQuestKinds.Instance.RoleOf(npc.NpcId).Kind == null
            && !CsGameData.Instance.NpcShopList.Exists(shop => shop.NpcId == npc.NpcId)
        )
        .NpcId
)
);
        Until(() => Me.Shown("Canvas2/PanelDialog/Frame"));
    }

    protected void Fish()
    {
        Use(Ids.Item.Bait);
        Settle(9);
        Me.Do(() => Hub.OnEventCommonModalClose());
        Me.Do(() => Hub.OnEventAutoQuestStart(EnAutoStateType.Fishing, 0));
        Until(() => Me.Shown("Canvas/PanelFishing/PopupFishingParty/ImageBackground"), 300);
    }

    protected void Fight() => Me.Do(() =>
    {
        // The world and the interface are told separately. With only one of the two events, they
        // would disagree about the battle mode.
        ToIngame.OnEventAutoBattleStart(EnBattleMode.Auto);
        Hub.OnEventChangeAutoBattleMode(EnBattleMode.Auto);
    });

    /// <summary>Only the client knows that the hero has died.</summary>
    protected void Fall()
    {
        Me.Hear(new SEBHeroHitEventBody { heroId = Me.HeroId, hitResult = new() { attacker = new PDMonsterAttacker() } });
        Until(() => Me.Shown("PopupRevive"));
    }

    protected void Follow() => Me.Do(() =>
    {
        Hub.OnEventAutoCancelButtonOpen(EnAutoStateType.Move);
        // The caller stands 30 away on both x and z, about 42 in a straight line, so the hero is
        // still on his way when a test interrupts him.
        ToIngame.OnEventPartyCalled(1, Me.Hero.Nation!.NationId, Me.Position + new Vector3(30, 0, 30));
    });

    protected void BeInvited()
    {
        Me.Hear(
            new SEBGuildInvitationArrivedEventBody
            {
                invitation = new()
                {
                    id = Guid.NewGuid(),
                    guildName = "Beacon",
                    inviterName = "Bo",
                },
            }
        );
        Until(() => Me.Shown("PanelTimerModal/GuildModal"));
    }

    protected void Travel() =>
        Me.Do(() => ToIngame.OnEventNpcAutoMove(Me.Hero.Nation!.NationId, CsGameData.Instance.GetNpcInfo(Ids.Npc.Selma)!));

    protected void PlayStory()
    {
        Me.Do(() => CsQuestAutoPlayDispatcher.StartAutoPlay(EnQuestType.MainQuest, 0, false));
        Until(() => Me.Shown("Canvas/PanelQuest/ButtonAutoCancel"));
    }

    protected void Read()
    {
        Use(Ids.Item.ReturnScroll);
        Until(() => Me.Shown("Canvas/PanelInteraction/InteractionSlider"));
    }

    protected void GoUnderground()
    {
        Me.Do(() => CsDungeonKind.Of(EnDungeon.GoldDungeon)!.Cards.First(card => card.Lock == null).Enter(1));
        // Standing alone proves nothing, since the hero also stands before he leaves. The client
        // must name a current dungeon too, and only then can auto play begin inside.
        Until(() => Me.Stands && Ask(() => CsDungeonKind.Now) != null);
        Me.Do(() => CsDungeonManager.Instance.StartAutoPlay());
        Steps(60);
    }

    protected void Search()
    {
        Me.Do(() => CsDungeonKind.Of(EnDungeon.SoulCoveter)!.Search(false, 1));
        Steps(30);
    }

    /// <summary>The time limit runs out before the player returns.</summary>
    protected void DriveSupplies()
    {
        Me.Do(() => GoTo.Go(EnTodayTaskType.SupplySupportQuest));
        Play("SupplySupport", EnQuestType.SupplySupport, () => Scenes.FindNode("PopupCart") != null);
        Tap("PopupCart/ImageBackground/FlagList/ToggleFlag0");
        Tap("PopupCart/ImageBackground/ButtonAccept");
        Until(() => Me.Shown("Canvas/PanelSkill/ButtonCartGetOff"));
    }

    /// <summary>
    /// Looks the method up in this class, so a name declared only in a derived test isn't found and
    /// Invoke fails on null. The method must be non-public, without parameters and without
    /// overloads. What it throws arrives wrapped in a TargetInvocationException.
    /// </summary>
    protected void Do(string work) =>
        typeof(BusyHero)
            .GetMethod(work, System.Reflection.BindingFlags.Instance | System.Reflection.BindingFlags.NonPublic)!
            .Invoke(this, null);

    /// <summary>Everything on the screen except the button for talking to nearby NPCs.</summary>
    protected string[] Screen() => [.. Me.Screen.Where(path => !path.Contains("ButtonNpcInteraction") && !path.Contains("NPCTalkEffect"))];
}
