using System.Diagnostics;
using Mrvn;
using SampleWorld;
using Server;
using Tests.Ingame;
using Tests.Managers;

namespace Tests.Evenings;

// The hero's life on the road: the story, and hunting whenever it demands a higher level.
public sealed partial class EveningsTests
{
    /// <summary>How many seconds the story may stand still.</summary>
    const int Patience = 900;

    int _second, _quest, _stuck;

    /// <summary>Seconds without a step, a hit or a chore, and the state of all of these at the last one.</summary>
    int _still;
    (ClientCommon.PDVector3 Spot, int Chores, int Kills, int FoesHp) _stand;

    /// <summary>One second of the hero's life.</summary>
    void Live()
    {
        _doing = "Story";
        Of(_doing).Minutes += 1 / 60.0;
        if (Second(Follow))
            Hunt();
        var quest = Hero.Peek<MainQuests.Story>().No;
        (_stuck, _quest) = quest == _quest ? (_stuck + 1, _quest) : (0, quest);
        Assert.False(_stuck > Patience, $"Quest {QuestsDone + 1} ({_client.Do(() => Story.MainQuest?.Title)}) doesn't go on: {Describe()}");
        if (_still >= 120)
            StartAnew(Describe());
    }

    /// <summary>Reports a hero who stands still for a minute, whatever it was sent to do.</summary>
    void Watch()
    {
        var stand = (
            Hero.Position,
            _house.Done,
            _kills,
            Hero.Place?.Monsters.Values.Where(monster => monster.Position.DistanceTo(Hero.Position) < 15).Sum(monster => monster.Hp) ?? 0
        );
        (_still, _stand) = stand.Equals(_stand) && !_client.Do(() => Fish.Fishing) ? (_still + 1, _stand) : (0, stand);
        if (_still == 60)
            Tell($"Stood still for a minute: {Describe()}");
    }

    /// <summary>
    /// Reports when the game gives up playing a quest automatically. The hero simply starts it again, so nobody would notice otherwise. One
    /// who has fallen or steps aside is meant to stop.
    /// </summary>
    void Watch(CsQuestKind kind) => kind.EventStopAutoPlay += caller =>
    {
        if (caller is CsPlayTheme && Hero.Sheet.Hp > 0 && _held == null)
            Tell($"Stopped playing \"{kind.Running.FirstOrDefault()?.Title}\" because of {Cause}: {Describe()}");
    };

    /// <summary>The last methods before automatic play stopped, without those that only pass this on.</summary>
    static string Cause =>
        string.Join(
            " < ",
            new StackTrace()
                .GetFrames()
                .Select(frame => frame.GetMethod()!)
                .Where(method => method.DeclaringType?.Namespace == nameof(Mrvn))
                .Where(method => !method.Name.Contains("Stop") && method.Name[0] != '<' && method.Name != nameof(CsMyPlayer.SetAutoPlay))
                .Select(method => $"{method.DeclaringType!.Name}.{method.Name}")
                .Take(2)
        );

    /// <summary>Everything that helps to find out why the hero is standing still.</summary>
    string Describe() => _client.Do(() =>
    {
        var player = CsGameData.Instance.MyHeroTransform?.Find<CsMyPlayer>();
        var talk =
            Scenes.FindNode("Canvas2/PanelDialog") is { } panel && panel.Get<CsPanelDialog>().IsDialogShowing
                ? panel.Get("Frame").Children.Where(part => part.ActiveInTree).Select(part => part.Name)
                : [];
        return $"{player?.State} at {Hero.Position.x:0} {Hero.Position.z:0} in {CsIngameData.Instance.Scene?.Node.Name}, busy with {_doing}, quest {Story.MainQuestState}, led by {player?.AutoPlay}, "
            + $"hunts {CsIngameData.Instance.AutoBattleMode}, looks at {player?.Target?.Find<CsMonster>()?.Name}, skill {Skill(player?.SkillStatus)}, board {Fight(Scenes.FindNode("PanelDungeonQuest/ToggleDungeonQuest")?.Get<Toggle>())}, can strike {player?.IsAttackable()}, may walk {player?.IsMovable()}, talk {string.Join(" ", talk)}, asked {(CsPanelModal.IsAsking ? Scenes.GetNode("PanelModal/CommonModal/TextMessage").Get<Label>().Text : "nothing")}, waits {Commands.WaitResponse}";
    });

    static string Fight(Toggle? board) => board == null ? "none" : !board.Interactable ? "closed" : board.On ? "on" : "off";

    static string Skill(CsHero.CsSkillStatus? skill) => skill == null || skill.IsSkillTypeNone ? "none"
        : $"{skill.JobSkill?.SkillId}{(skill.Chained ? " chained" : "")}{(skill.IsNextSkill ? " with another" : "")} {(skill.IsStatusReady ? "ready" : skill.IsStatusPlay ? "ordered" : "played")}";

    const string Board = "QuestPartyPanel/Quest/Scroll View/Viewport/Content/MainQuest";

    /// <summary>
    /// Whatever the hero is busy with, it answers questions, revives, drinks and looks after its things first. Then it does what was asked.
    /// </summary>
    T? Second<T>(Func<T> act)
    {
        _second++;
        var (before, chores) = (Learned, _house.Done);
        var result = _client.Do(() => LooksAfterHimself() ? default : act());
        Pass(.5f);
        _client.Do(AnswerTalk);
        Pass(.5f);
        Watch();
        Of(_house.Done > chores ? "Gifts and finds" : _doing).Worth += (Learned - before) / (double)Numbers.Worth(Hero.Sheet.Level, 1);
        return result;
    }

    /// <summary>
    /// The hero reacts to two out of three great blows, a moment after they were announced. HEED=100 makes it react to all of them, HEED=0
    /// to none.
    /// </summary>
    static readonly double s_heed = Asked("HEED", 65) / 100.0;
    const double Startled = .4;

    readonly Random _luck = new(11);
    AnnouncedBlow? _known;
    bool _minds;
    Key? _held;

    /// <summary>Leaves the ring by the keys, as a player would, and stays outside until the blow has landed.</summary>
    void StepAside()
    {
        const float clear = 1.5f;
        var blow = CsGameData.Instance.MyHeroTransform == null || Player.Dead ? null
            : Hero
                .Place?.Monsters.Values.Select(monster => monster.Announced)
                .FirstOrDefault(blow => blow != null && blow.At.DistanceTo(Hero.Position) < blow.Skill.hitAreaValue1 + clear);
        if (blow != null && blow.Skill.ssStartDelay - (blow.LandsAt - Clock.GetUtcNow()).TotalSeconds < Startled)
            return;
        if (blow != null && blow != _known)
            (_known, _minds) = (blow, _luck.NextDouble() < s_heed);
        if (blow != null && _minds && _held == null)
            App.Current.Input.KeyDown((_held = WayOut(blow.Skill.hitAreaValue1 + clear)).Value);
        else if ((blow == null || !_minds) && _held is { } key)
        {
            App.Current.Input.KeyUp(key);
            _held = null;
        }
    }

    /// <summary>The key that leads the farthest away.</summary>
    static Key WayOut(float way)
    {
        var (at, camera) = (Player.Node.Position, CsIngameData.Instance.InGameCamera!.Node);
        return new[] { (Key.W, camera.Forward), (Key.S, -camera.Forward), (Key.D, camera.Right), (Key.A, -camera.Right) }
            .MaxBy(key =>
                Navigation.Raycast(at, at + way * Vector3.Normalize(key.Item2 with { Y = 0 }), out var end)
                    ? Vector3.Distance(at, end)
                    : way
            )
            .Item1;
    }

    /// <summary>Time passes in the steps of a slow machine, because there is a month to get through.</summary>
    void Pass(float seconds)
    {
        const float step = .1f;
        for (var passed = 0f; passed < seconds - .01f; passed += step)
        {
            _client.Do(StepAside);
            if (_held == null)
                _client.Do(ShownWay.Walk);
            Steps(1, step);
        }
    }

    /// <summary>Returns true if this takes the whole second.</summary>
    bool LooksAfterHimself()
    {
        AnswerTalk();
        if (!CsIngameData.Instance.ActiveScene)
            return true;
        if (CsPanelModal.IsAsking)
            AnswerQuestion();
        else if (Scenes.FindNode("PopupGetCreature/ImageBackground/ButtonOK") is { } seen)
            App.Current.Input.Tap(seen);
        // After returning from a dungeon, its page is open.
        else if (IsReading)
        {
            Press(Key.Escape);
            return true;
        }
        else if (Player.Dead)
            GetUp();
        else if (!Commands.WaitResponse && !Drinks())
            return CsUIData.Instance.DungeonInNow == EnDungeon.None && _house.DoNext();
        return CsPanelModal.IsAsking || Player.Dead;
    }

    /// <summary>Drinks the best potion, before the client automatically takes the small ones.</summary>
    bool Drinks()
    {
        const float thirsty = .6f;
        if (
            Me.Hp > thirsty * Me.MaxHp
            || CsUIData.Instance.HpPotionRemainingCoolTime > Time.Real
            || CsUIData.Instance.DungeonInNow == EnDungeon.FieldOfHonor
        )
            return false;
        var best = Me
            .InventorySlotList.Where(slot =>
                slot.EnType == EnInventoryObjectType.Item
                && slot.InventoryObjectItem!.Item is { } item
                && item.ItemType.EnItemType == EnItemType.HpPotion
                && item.RequiredMinHeroLevel <= Me.Level
            )
            .MaxBy(slot => slot.InventoryObjectItem!.Item!.Value2);
        if (best == null)
            return false;
        _drunk++;
        Commands.SendItemUse(best.Index, 1);
        return true;
    }

    /// <summary>Revives on the spot as long as that is cheap, otherwise at the safe place.</summary>
    void GetUp()
    {
        // Without enough gems, the game would only offer to sell some.
        var canPay = Me.Dia >= CsGameData.Instance.PaidImmediateRevivalList.Max(price => price.RequiredDia);
        string[] ways = canPay ? ["ButtonImmediateRevive", "ButtonSaftyRevive"] : ["ButtonSaftyRevive"];
        var choice = ways.Select(name => Scenes.FindNode("PopupRevive/ImageBackGround/ReviveList/" + name)?.Get<Button>())
            .Where(button => button is { Interactable: true })
            .ToArray();
        if (choice.Length == 0)
            return;
        _deaths++;
        _isBeaten = true;
        Tell($"Fell: {_doing}, level {Hero.Sheet.Level}, {Chores.Flasks} potions left, among {Foes}");
        App.Current.Input.Tap(choice[(_deaths + 1) % choice.Length]!.Node);
    }

    /// <summary>The monsters around the hero, who may already be on his way to the safe place.</summary>
    string Foes => string.Join(" and ", (Hero.Place?.Monsters.Values.AsEnumerable() ?? [])
        .Where(monster => monster.Position.DistanceTo(Hero.Position) < 8)
        .CountBy(monster => CsGameData.Instance.GetMonsterInfo(monster.Row.monsterId)!.Name).Select(kind => $"{kind.Value} {kind.Key}"));

    /// <summary>The hero has fallen, and hasn't reacted to that yet.</summary>
    bool _isBeaten;

    /// <summary>
    /// Nobody continues with only a few potions left. A hero who falls without any leaves the dungeon and comes back with more.
    /// </summary>
    void MindFlasks()
    {
        const int few = 15;
        if (Chores.Flasks >= few)
            return;
        if (_isBeaten && Chores.Flasks == 0 && CsUIData.Instance.DungeonInNow == EnDungeon.MainQuestDungeon)
            CsMainQuestDungeonManager.Instance.SendMainQuestDungeonAbandon();
        _isBeaten = false;
        _house.LookAgain();
    }

    /// <summary>Lets the quest board lead the hero. Returns true when the story demands a higher level.</summary>
    bool Follow()
    {
        MindFlasks();
        if (Me.Level < (Story.MainQuest?.RequiredHeroLevel ?? 99) && Hero.Place?.ContinentId > 0)
            return true;
        if (
            Scenes.FindNode("Canvas2/PanelDialog") is { } panel
            && !panel.Get<CsPanelDialog>().IsDialogShowing
            && Scenes.FindNode(Board) is { ActiveInTree: true }
        )
            AutoPlayTests.IsLed(Story, "MainQuest");
        if (_second % 3 == 0)
            AutoPlayTests.FightOn();
        return false;
    }

    static bool IsReading => Scenes.FindNode("Canvas2/MainPopupSubMenu/SubMenu1/PopupDungeonCategory") != null;

    static void Press(Key key)
    {
        App.Current.Input.KeyDown(key);
        App.Current.Input.KeyUp(key);
    }

    /// <summary>Goes to the most suitable herd, and hunts until the hero has levelled up or has to look after its things again.</summary>
    void Hunt()
    {
        var herd = Wildlife
            .Herds.Where(herd => LevelOf(herd) <= Hero.Sheet.Level && herd.ContinentId != Ids.Continent.TallowCross)
            .MaxBy(WorthOf)!;
        Vector3 center = new(herd.Center.X, herd.Center.Y, herd.Center.Z);
        _doing = "Hunting";
        const double noPrey = 3, stretch = 5;
        var (began, deeds, last) = (Minutes, Deeds, Minutes);
        for (
            var level = Hero.Sheet.Level;
            Minutes < Math.Min(Played, began + stretch) && Hero.Sheet.Level == level && Minutes - last < noPrey;
            (deeds, last) = Deeds > deeds ? (Deeds, Minutes) : (deeds, last)
        )
            Second(() =>
            {
                // Starts in the middle of the herd, and returns there when no monster is in sight any more.
                var isHunting = CsIngameData.Instance.AutoBattleMode != EnBattleMode.None && Minutes - last < 1;
                var isThere =
                    Hero.Sheet.ContinentId == herd.ContinentId
                    && Vector3.Distance(Player.Node.Position, center) < (isHunting ? herd.Radius + 15 : 4);
                if (!isThere && (Player.State == CsHero.EnState.Idle || _second % 60 == 0))
                    CsGameEventToIngame.Instance.OnEventMapMove(herd.ContinentId, Me.InitEntranceLocationParam, center, 0);
                else if (isThere && CsIngameData.Instance.AutoBattleMode == EnBattleMode.None)
                    CsGameEventToIngame.Instance.OnEventAutoBattleStart(EnBattleMode.Auto);
                return isThere;
            });
        Of(_doing).Minutes += Minutes - began;
        if (Minutes - last >= noPrey)
            StartAnew(Describe());
        _client.Do(() => CsGameEventToIngame.Instance.OnEventAutoBattleStart(EnBattleMode.None));
        _house.LookAgain();
    }

    /// <summary>Increases as long as the hero gets something done: hunting, or looking after its things before it sets out.</summary>
    int Deeds => _kills + _house.Done;

    /// <summary>The experience in relation to the time that the kill takes.</summary>
    double WorthOf(Herd herd) =>
        Numbers.KillExp(LevelOf(herd))
        / (Data.monsters.First(row => row.monsterId == herd.MonsterId).maxHp / Numbers.MonsterHp(LevelOf(herd)));

    int LevelOf(Herd herd) => Data.monsters.First(row => row.monsterId == herd.MonsterId).level;
}
