/*
 * Sets up a small world in which a hero can be interrupted at any activity, and brings him there
 * and back. Furnish changes the data so that activities can be repeated without waiting or running
 * out. A test calls EnterMeadow once, then Bring to put the hero into a named situation, presses
 * something, and calls GoHome to clean up for the next round. Bring leaves keys held and actions
 * unfinished on purpose, and GoHome relies on the same names to know what to undo. Told and Used
 * collect what the client reports, once Listen has subscribed to its events.
 */
using ClientCommon;
using Mrvn;
using Mrvn.Net;
using SampleWorld;
using Server;
using WebCommon;
using static Mrvn.CsHero;

namespace Tests.Ingame;

/// <summary>
/// A meadow with everything a hero needs to be busy: people, a monster, a herb, water, and a quest of each kind. Derived tests bring him or
/// his player into the middle of something, and press what a player can press.
/// </summary>
public abstract partial class Meadow : BusyHero
{
    const int Errand = 40, WalkQuest = 1, HuntQuest = 2, TouchQuest = 4, DriveQuest = 6;
    const int Neighbour = Ids.Npc.Emil, Shape = Ids.Monster.MossHulk;

    // A meadow. Nothing hides anything else from a player who looks from behind the hero.
    static readonly Vector3 s_home = new(38, .9f, -28), s_neighbour = new(41, .9f, -25);
    /// <summary>
    /// From home, the herb is about 2 away, the person and the slime about 4.2, and the ground
    /// about 11. A hero who hasn't moved is therefore never taken for one who has reached the
    /// ground, for which less than 2 is needed.
    /// </summary>
    static readonly Vector3 s_herb = new(36.2f, .9f, -27), s_slime = new(37.6f, .8f, -23.8f), s_ground = new(36, .5f, -17);

    protected static Vector3 Home => s_home;
    protected static Vector3 Slime => s_slime;

    /// <summary>
    /// Built by an initializer, which can't use the instance; that is why Furnish is static.
    /// </summary>
    protected override WPDGameDatas Data { get; } = Furnish(World.Build());

    protected override Game Open() => new(Setup with
    {
        Wild = new() { Herds = [new(Ids.Continent.Brookhollow, Ids.Monster.DewSlime, new(s_slime.X, s_slime.Y, s_slime.Z), .1f, 1, 1)] },
    });

    static WPDGameDatas Furnish(WPDGameDatas data)
    {
        // Only the hero attacks, also in the shape that a quest gives him.
        foreach (var row in data.monsters) (row.attackEnabled, row.maxHp) = (row.monsterId == Shape, 1_000_000_000);
        // It has to stay where it is, because the presses click on its fixed position.
        data.monsters.Single(row => row.monsterId == Ids.Monster.DewSlime).moveSpeed = 0;
        // Without cooldowns, the same skill can be pressed again in the next round.
        foreach (var row in data.jobSkills) row.coolTime = 0;
        // The hero's story stands at one of the first quests, so anything that waits for a later
        // one would stay locked.
        foreach (var row in data.jobSkillMasters) row.openRequiredMainQuestNo = 0;
        foreach (var row in data.jobCommonSkills) (row.coolTime, row.openRequiredMainQuestNo) = (0, 0);
        foreach (var row in data.rankActiveSkills) row.coolTime = 0;
        foreach (var row in data.menuContents) row.requiredMainQuestNo = 0;
        foreach (var row in data.items.Where(row => row.itemId is Ids.Item.SmallPotion or Ids.Item.ReturnScroll)) row.value1 = 0;
        (data.gameConfig.specialSkillMaxLak, data.gameConfig.freeImmediateRevivalDailyCount) = (1, 1000);
        data.gameConfig.cartHighSpeedDuration = 1000;
        var npc = data.npcs.Single(row => row.npcId == Neighbour);
        (npc.xPosition, npc.yPosition, npc.zPosition) = (s_neighbour.X, s_neighbour.Y, s_neighbour.Z);
        var herb = data.continentObjectArranges.First(row => row.objectId == Ids.Object.Herb);
        (herb.xPosition, herb.yPosition, herb.zPosition) = (s_herb.X, s_herb.Y, s_herb.Z);
        // Short enough for the time that GoHome lets pass, after which it waits for the herb to be
        // offered again.
        data.continentObjects.Single(row => row.objectId == Ids.Object.Herb).regenTime = 1;
        // So high that repeated work doesn't complete the quest in the middle of a test. The
        // fishing limit and the main quests use 1000 for the same effect.
        data.subQuests.Single(row => row.questId == Errand).targetCount = 1000;
        (data.fishingQuestSpots[0].xPosition, data.fishingQuestSpots[0].zPosition) = (s_home.X, s_home.Z);
        data.fishingQuest!.limitCount = 1000;
        // The numbers run from 1 without a gap, because Accept reaches the fourth and fifth quest
        // by completing the one before.
        data.mainQuests =
        [
            Quest(1, WalkQuest, new(38.5f, .5f, -17)), Quest(2, HuntQuest, s_slime), Quest(3, TouchQuest, s_herb),
            Quest(4, DriveQuest, s_home), Quest(5, HuntQuest, s_slime),
        ];
        // The index starts at 0: [3] is quest 4, which gets the cart, and [4] is quest 5, which
        // gives the hero the monster's shape.
        data.mainQuests[3].cartId = Ids.Cart.Supper;
        (data.mainQuests[4].transformationMonsterId, data.mainQuests[4].transformationLifetime) = (Shape, 10_000);
        (data.mainQuestRewards, data.mainQuestStartDialogues, data.mainQuestCompletionDialogues) = ([], [], []);
        return data;

        // Fills in a monster only for hunting and an object only for touching; other types get 0.
        // All quests share the same texts.
        static WPDMainQuest Quest(int no, int type, Vector3 at) => new()
        {
            mainQuestNo = no,
            type = type,
            targetContinentId = Ids.Continent.Brookhollow,
            targetXPosition = at.X,
            targetYPosition = at.Y,
            targetZPosition = at.Z,
            targetRadius = 4,
            targetCount = 1000,
            targetMonsterId = type == HuntQuest ? Ids.Monster.DewSlime : 0,
            targetContinentObjectId = type == TouchQuest ? Ids.Object.Herb : 0,
            titleKey = "QUEST_TITLE_1",
            startTextKey = "QUEST_START_1",
            targetTextKey = "QUEST_TARGET_1",
            completionTextKey = "QUEST_END_1",
        };
    }

    /// <summary>What the player has been told, and the skills that the hero has used.</summary>
    protected List<string> Told { get; } = [];
    /// <summary>
    /// Holds the bare number for a job skill, and texts such as "common 1 True" or "rank True" for
    /// the others. Press compares with exactly these, so both places have to change together.
    /// </summary>
    protected List<string> Used { get; } = [];

    /// <param name="quest">the main quest that the hero has accepted; the two after the third begin in the situation</param>
    protected void EnterMeadow(int quest, int job = Ids.Job.Warden)
    {
        Me = Play("Ayla", job, hero =>
        {
            (hero.Sheet.Level, hero.Sheet.RankNo, hero.Sheet.OwnDia) = (30, 3, 1000);
            Accept(hero, quest);
            // This only says which mount is equipped; the hero gets the mount itself from Give
            // below.
            hero.State<Mounts.Stable>().Equipped = Ids.Mount.Stag;
            hero.State<Ranks.Honours>().Selected = 1;
            hero.State<SubQuests.Book>().Quests[Errand] = new() { questId = Errand };
            foreach (var item in new[] { Ids.Item.SmallPotion, Ids.Item.ReturnScroll, Ids.Item.Bait })
                Game.The<Inventory>().Give(hero, item, 100, owned: true, 0);
            Game.The<Mounts>().Give(hero, Ids.Mount.Stag);
        });
        // Needs the client that Play has just returned, as it subscribes to that client's events.
        Listen();
    }

    /// <summary>
    /// Puts the hero's record into its starting state, for a new hero as well as before he logs in
    /// again.
    /// </summary>
    protected void Accept(Hero hero, int quest)
    {
        // Quest 2 becomes (2, false), accepted and under way. Quest 4 becomes (3, true), so that
        // Bring can accept it later and the cart appears only then.
        var story = hero.State<MainQuests.Story>();
        (story.No, story.IsCompleted) = quest > 3 ? (quest - 1, true) : (quest, false);
        hero.Sheet.Hp = Game.The<Growth>().MaxHpOf(hero); // nobody drinks a potion on his own
        (hero.Sheet.ContinentId, hero.Sheet.Position, hero.Sheet.RotationY) =
            (Ids.Continent.Brookhollow, new(s_home.X, s_home.Y, s_home.Z), 180); // the player first sees his face
    }

    /// <summary>
    /// To be called once for each client: a second call on the same one would record everything
    /// twice.
    /// </summary>
    protected void Listen()
    {
        Me.App.Input.IsMouse = true;
        Me.Do(() =>
        {
            var (hub, toUI) = (CsGameEventUIToUI.Instance, CsGameEventToUI.Instance);
            hub.EventToastMessage += (_, text) => Told.Add(text);
            hub.EventAlert += Told.Add;
            CsErrorMessageManager.Instance.EventAlert += Told.Add;
            CsMrvnSession.Instance.AddDelegate<SEBSkillCastResultEventBody>(
                ServerEventName.SkillCastResult,
                cast => Used.Add($"{cast.skillId}")
            );
            toUI.EventConfirmUseCommonSkill += (isUsed, skill) => Used.Add($"common {skill} {isUsed}");
            toUI.EventConfirmUseRankActiveSkill += (isUsed, _) => Used.Add($"rank {isUsed}");
        });
    }

    /// <summary>The player lets go of what he holds, a moment after his press.</summary>
    protected void LetGo()
    {
        Me.App.Input.KeyUp(Key.W);
        Me.App.Input.SetButton(PointerButton.Right, false);
    }

    /// <summary>Ends whatever the hero and the player are doing, and puts him back where he was.</summary>
    protected void GoHome(string during, int quest)
    {
        LetGo();
        Until(() => Me.Stands);
        // These situations exist only around a login, or need a shape that the hero has lost. They
        // can't be restored by cleaning up, so his record is reset and he logs in again.
        if (IsAfterLogin(during) || during == "is a monster" && !Ask(() => Player.IsTransformationStateMonster()))
        {
            Game.Run(() => Accept(MyHero, quest));
            // This is another client, so the events have to be subscribed to anew.
            Me = Return(Me);
            Listen();
            return;
        }
        // Comes first, because the wait below can't end while he is dead.
        if (Ask(() => Player.Dead))
            Me.Do(() => CsCommandEventManager.Instance.SendImmediateRevive());
        // The closing is repeated at each check, since one window or talk may give way to the
        // next. It ends only when nothing is left.
        Until(() => Ask(() =>
        {
            CsGameEventUIToUI.Instance.OnEventCommonModalClose();
            CsGameEventUIToUI.Instance.OnEventCloseAllPopup();
            if (EscapeKey.HasWork || CsPanelToast.IsTalking) Hit(Key.Escape);
            return !Player.Dead && !EscapeKey.HasWork && !CsPanelToast.IsTalking;
        }));
        Me.Do(() =>
        {
            // Stops whatever would give the hero new orders before his skills, shape and state are
            // reset. If no quest is on auto-play, Find returns null and nothing is stopped.
            CsQuestKinds.Instance.All.Find(kind => kind.Auto)?.Stop(this);
            Player.SetAutoPlay(null);
            CsIngameData.Instance.Fight = CsFight.None;
            CsMyPlayer.Begin(CsFight.None);
            Player.DropSkills();
            // In these two situations the shape or the cart is the situation itself and is kept
            // for the next round. Anything else, such as a mount, is taken from him.
            if (during is not ("is a monster" or "drives")) Player.ChangeTransformationState(EnTransformationState.None, true, null);
            Player.ResetTarget();
            Player.ChangeState(EnState.Idle);
            CsIngameData.Instance.InGameCamera!.FirstEnter = false;
            CsIngameData.Instance.InGameCamera.ResetCamera();
        });
        Game.Run(() => Game.The<AbnormalStates>().LiftAll(MyHero));
        Settle();
        Clock.Pass(9); // the fight ends, and the herb grows again
        Settle(); // he recovers before he is put home
        Put(s_home);
        // Idle alone isn't enough: the battle and the skill must be over on the client too, and an
        // offer shows that there is something to use again.
        Until(() => Ask(() =>
            Player is { IsStateIdle: true, BattleMode: false, SkillStatus.IsStatusNo: true }
            && Player.Form is not CsTransformationMonster { IsAttack: true }
            && CsOffers.Instance.Offer != null
        ));
        // Put turns him towards +Z, and these three ways lead there. Starting 3 further back, he
        // is still close to home when the press comes.
        if (during is "runs by keys" or "runs to a click" or "walks for a quest")
            Put(s_home - new Vector3(0, 0, 3));
        Steps(12, LongFrame); // otherwise the next press would be taken for one of the last ones
    }

    protected static bool IsAfterLogin(string during) => during is "arrives" or "turns into a monster" or "turns back";

    /// <summary>
    /// Moves the hero on the server and on the client alike; if only one of them were moved, they
    /// would disagree about where he is.
    /// </summary>
    protected void Put(Vector3 at)
    {
        Game.Run(() =>
        {
            Game.The<Movement>().Put(MyHero, new(at.X, at.Y, at.Z), 0);
            // Both sides use the same formula for 70 percent, so they agree. Being below the
            // maximum leaves room for healing.
            MyHero.Sheet.Hp = Game.The<Growth>().MaxHpOf(MyHero) / 10 * 7;
            // One is enough for the great skill, as Furnish sets the maximum to 1.
            Game.The<Battle>().GainLak(MyHero, 1);
        });
        Me.Do(() =>
        {
            Player.Node.Get<Agent>().Warp(at);
            Player.ChangeEulerAngles(0);
            Me.Hero.Hp = Me.Hero.MaxHp / 10 * 7;
        });
    }

    /// <summary>
    /// Returns while the situation is still going on, so the caller has to press at once. The
    /// numbers of steps choose the phase. A name without a case leaves the hero standing.
    /// </summary>
    protected void Bring(string during)
    {
        switch (during)
        {
            // The key stays down until LetGo releases it.
            case "runs by keys": Me.App.Input.KeyDown(Key.W); Steps(15); break;
            case "runs to a click": Click(s_ground); Steps(15); break;
            // This case and the next are the same blow and differ only in the frames after its
            // animation has begun, 2 or 16.
            case "begins a blow": Strike(Key.Space, 2); break;
            case "ends a blow": Strike(Key.Space, 16); break;
            case "dashes": Strike(Key.Digit3, 2); break;
            case "staggers": Stun(2); break;
            case "is stunned": Stun(20); break;
            case "uses something": Hit(Key.E); Until(() => Ask(() => CsOffers.Instance.Work != null)); break;
            case "reads a scroll": Use(Ids.Item.ReturnScroll); Until(() => Ask(() => CsOffers.Instance.Work != null)); break;
            case "fishes":
                // Bait that is already in use from an earlier round isn't used again; the hero
                // just starts fishing.
                if (Ask(() => CsFishingQuestManager.Instance.BaitItemId == 0)) Use(Ids.Item.Bait);
                else Me.Do(() => CsFishingQuestManager.Instance.HeroFishingStart());
                Until(() => Ask(() => CsFishingQuestManager.Instance.Fishing));
                break;
            // The lag holds back the server's answer, so after one step he is still in the middle
            // of mounting.
            case "mounts": Lag = 9; Hit(Key.R); Steps(1); break;
            case "rides": Hit(Key.R); Until(() => Ask(() => Player.IsTransformationStateMount())); Steps(30); break;
            case "drives":
                var frame = 0;
                // Tries again at the checks 0, 90, 180 and so on. The first try normally accepts
                // the quest, and a later one boards the cart that has come with it.
                Until(() => Ask(() =>
                {
                    if (Player.IsTransformationStateCart()) return true;
                    if (frame++ % 90 == 0) GetOn(); // on a bad line, the server may have believed that he was too far away
                    return false;
                }));
                // Getting on may have moved him, and the presses expect him at home.
                Put(s_home);
                Steps(30);
                break;
            case "turns into a monster" or "is a monster" or "turns back":
                // GoHome leaves him his shape, so in a later round there is nothing to do.
                if (Ask(() => Player.IsTransformationStateMonster())) break;
                Steps(40, LongFrame);
                Put(s_home);
                // The hero has completed quest 4, so this accepts quest 5, which changes his
                // shape. It works only if the meadow was entered with quest 5.
                Me.Do(() => CsMainQuestManager.Instance.SendMainQuestAccept());
                Until(() => Ask(() => Player.IsTransformationStateMonster()));
                // The three situations share one way and leave it at different points: right after
                // the change, once it has settled, or after the shape has ended again.
                if (during == "turns into a monster") break;
                Steps(40);
                Put(s_home);
                if (during == "is a monster") break;
                // Ended on the server, so the client has to learn of it in the usual way.
                Game.Run(() => Game.The<Transformations>().End(MyHero, isOver: true));
                Until(() => Ask(() => Player.IsTransformationStateNone()));
                break;
            case "hunts":
                Me.Do(() =>
                {
                    var world = CsIngameData.Instance;
                    // Switched off so that the automatic fight doesn't use skills which would then
                    // be taken for the player's own press.
                    world.AutoSkill2 = world.AutoSkill3 = world.AutoSkill4 = world.AutoSkill5 = false;
                    CsMyPlayer.Begin(CsFight.None.Switch(EnBattleMode.Auto));
                });
                Steps(30);
                break;
            case "walks for a quest" or "fights for a quest" or "works for a quest":
                // What the hero does now depends on the quest given to EnterMeadow: he walks for
                // 1, fights for 2 and works for 3.
                Me.Do(() => CsMainQuestManager.Instance.StartAutoPlay());
                Steps(20);
                break;
            case "arrives": Steps(15); break;
            case "collapses":
                Game.Run(() =>
                {
                    // Changing the health tells the client nothing, so the hit is announced by
                    // hand, and the test waits until the client takes him for dead.
                    MyHero.Sheet.Hp = 0;
                    var hit = new PDHitResult { attacker = new PDMonsterAttacker() };
                    Game.Tell([MyHero], new SEBHeroHitEventBody { heroId = MyHero.Id, hitResult = hit });
                });
                Until(() => Ask(() => Player.Dead));
                break;
            case "stands while the player turns the view":
                Me.App.Input.Move(640, 400);
                // Stays pressed until LetGo, so the press that follows happens during the turning.
                Me.App.Input.SetButton(PointerButton.Right, true);
                Steps(3);
                break;
            case "stands while the chat is open": Hit(Key.Enter); Steps(3); break;
            case "stands while a card is open":
                Me.Do(() => CsUIManager.Instance.Get<CsPanelAttainment>()!.OpenPanelAttainment());
                Steps(3);
                break;
            case "stands while the player is asked":
                // Has no texts and nothing to do on either answer; it only matters that a question
                // is open.
                Me.Do(() => CsGameEventUIToUI.Instance.OnEventConfirm("", "", null, "", null, true));
                Steps(3);
                break;
        }

        static void GetOn()
        {
            // There is no cart before the quest is accepted. The same call thus accepts first and
            // gets on later, and accepts again if the first attempt was lost.
            if (CsGameData.Instance.ListCartObjectInfo.FirstOrDefault() is { } cart)
                CsCartManager.Instance.SendCartGetOn(cart.GetInstanceId());
            else
                CsMainQuestManager.Instance.SendMainQuestAccept();
        }

        void Strike(Key key, int frames)
        {
            // Blows from earlier rounds would otherwise be counted as the effect of the next
            // press.
            Used.Clear();
            Hit(key);
            // Counting starts when the animation does, so the phase doesn't depend on how long the
            // key took to have an effect.
            Until(() => Ask(() => Player.SkillStatus.IsStatusAnim));
            Steps(frames);
        }

        void Stun(int frames)
        {
            const int stun = 1;
            Game.Run(() => Game.The<AbnormalStates>().Give(MyHero, stun, 1, seconds: 2));
            // The state is given on the server; the steps count from the moment when the client
            // can no longer move.
            Until(() => Ask(() => !Player.IsMovable()));
            Steps(frames);
        }
    }
}
