using ClientCommon;
using Mrvn;
using SampleWorld;
using Tests.Ingame;

namespace Tests.Evenings;

// What a day offers besides the story: dungeons, bounties, daily quests.
public sealed partial class EveningsTests
{
    /// <summary>The minutes of an evening that are spent on these.</summary>
    const double OfTheDay = 22;

    /// <summary>In the ruins, a player has to walk to the chests.</summary>
    const EnDungeon NotByItself = EnDungeon.RuinsReclaim;

    /// <summary>A hero who has fallen this often in one dungeon goes home.</summary>
    const int Enough = 3;

    /// <summary>The minutes spent in the maze, which has no end.</summary>
    const double InTheMaze = 5;

    readonly SortedDictionary<string, Outing> _outings = [];

    /// <summary>The results of one kind of outing so far.</summary>
    sealed class Outing
    {
        public int Runs, Failed, Deaths;

        /// <summary>The last evening on which the hero did it, and how often on that evening.</summary>
        public (int Evening, int Runs) Last;

        /// <summary>The number of the latest one among all outings.</summary>
        public int No;

        /// <summary>The minutes that it took, and the minutes of hunting that would have given as much experience.</summary>
        public double Minutes, Worth;
    }

    /// <summary>What the hero is busy with.</summary>
    string _doing = "Story";

    Outing Of(string name) => _outings.TryGetValue(name, out var outing) ? outing : _outings[name] = new();

    /// <summary>All experience gained since the first level.</summary>
    long Learned => Enumerable.Range(1, Hero.Sheet.Level - 1).Sum(Numbers.NextLevelExp) + Hero.Sheet.Exp;

    string Outings =>
        string.Join(
            "\n",
            _outings.Select(outing =>
                $"{outing.Key,-16} {outing.Value.Runs,3} times, {outing.Value.Minutes,5:0} minutes, worth {outing.Value.Worth,5:0} of hunting, {outing.Value.Deaths} deaths, {outing.Value.Failed} lost"
            )
        );

    /// <summary>
    /// Picks what was done least this evening, then what wasn't done for the longest time. Returns false when nothing is left for today.
    /// </summary>
    bool GoOut()
    {
        if (
            Minutes > OfTheDay
            || _client.Do(() => CsUIData.Instance.DungeonInNow != EnDungeon.None)
            || !GoesOnUntil(() => Hero.Place is { IsContinent: true } && _client.Stands && !Player.Dead, 1, () => { })
        )
            return false;
        _house.LookAgain(); // nobody goes out without potions, or while a page is open
        GoesOnUntil(() => _house.IsTidy && !IsReading, 2, () => { });
        var next = _client.Do(() =>
            Choices()
                .Concat(Errands())
                .OrderBy(choice => RunsToday(choice.Name))
                .ThenBy(choice => _outings.GetValueOrDefault(choice.Name)?.No ?? 0)
                .FirstOrDefault()
        );
        if (next.Go == null)
            return false;
        var outing = Of(_doing = next.Name);
        var (began, deaths) = (Minutes, _deaths);
        _client.Do(() =>
        {
            Story.StopAutoPlay(this);
            CsGameEventToIngame.Instance.OnEventAutoBattleStart(EnBattleMode.None);
        });
        var level = Hero.Sheet.Level;
        var isWon = next.Go();
        if (!isWon)
        {
            outing.Failed++;
            Tell($"Lost: {Describe()}");
        }
        _fights.Add((level, isWon, _deaths - deaths));
        outing.Runs++;
        (outing.Last, outing.No) = ((_evening, RunsToday(next.Name) + 1), _fights.Count);
        outing.Minutes += Minutes - began;
        outing.Deaths += _deaths - deaths;
        return true;
    }

    /// <summary>For each outing: the level, whether it was successful, and how often the hero fell.</summary>
    readonly List<(int Level, bool IsWon, int Falls)> _fights = [];

    /// <summary>Won without a fall, won after a fall, and lost. From level 15 on, there should be some of each.</summary>
    string FightsOn(int level) => Sum(_fights.FindAll(fight => fight.Level == level));

    static string Sum(List<(int Level, bool IsWon, int Falls)> fights) =>
        $"{fights.Count(fight => fight is { IsWon: true, Falls: 0 })}/{fights.Count(fight => fight is { IsWon: true, Falls: > 0 })}/{fights.Count(fight => !fight.IsWon)}";

    /// <summary>The README of the sample world has a short form of this.</summary>
    string Fights =>
        string.Join(
            "\n",
            _fights
                .Select(fight => fight.Level)
                .Distinct()
                .Order()
                .Select(level => $"{level,5}  {FightsOn(level)}")
        .Prepend($"Outings of the {(Job)Game.Data.BaseJob(Hero.Sheet.JobId)} by level: won, won after a fall, lost"));

    enum Job { Warden = 1, Blade, Archer, Witch }

    int RunsToday(string name) => _outings.GetValueOrDefault(name)?.Last is var (evening, runs) && evening == _evening ? runs : 0;

    IEnumerable<(string Name, Func<bool> Go)> Choices()
    {
        foreach (var kind in CsUIData.Instance.MenuOpen((int)EnMenuId.Dungeon) ? CsDungeonKind.All.SelectMany(kind => kind.Cards) : [])
            if (
                IsOffered(kind)
                && StageOf(kind) is var stage and > 0
                && kind.CanEnter(stage)
                && kind.Plays?.Left != 0
                && !IsHopeless(kind)
                && !IsTooHigh(kind)
            )
                yield return (
                    kind.Dungeon.ToString(),
                    kind.Dungeon == EnDungeon.FieldOfHonor ? () => Delve(kind, Rival()) : () => Delve(kind, stage)
                );
        var daily = CsDailyQuestManager.Instance;
        if (daily.IsAcceptable && CsUIData.Instance.MenuContentOpen((int)EnMenuContentId.TodayTask)
            && daily
                .HeroDailyQuestList.Where(quest => quest.DailyQuestMission != null)
                .MaxBy(quest => quest.DailyQuestMission!.DailyQuestGrade.Grade)
                is { } quest
        )
            yield return ("Daily quest", () => DoQuestOfTheDay(quest.Id));
        if (
            CsBountyHunterQuestManager.Instance.BountyHunterQuestDailyStartCount < CsGameConfig.Instance.BountyHunterQuestMaxCount
            && Me.InventorySlotList.Find(IsNotice) is { } notice
        )
            yield return ("Bounty", () => HuntForBounty(notice.Index));
    }

    /// <summary>The dungeons in the browser, and the lairs of the elite monsters, which are opened from their book.</summary>
    static bool IsOffered(CsDungeonKind kind) =>
        kind.Dungeon == EnDungeon.EliteDungeon
            ? CsUIData.Instance.MenuContentOpen(EliteBook)
            : kind.Tab != EnSubMenu.Default && kind.Dungeon != NotByItself;

    const int EliteBook = 2021;

    static bool IsNotice(CsInventorySlot slot) =>
        slot.EnType == EnInventoryObjectType.Item
        && slot.InventoryObjectItem!.Item is { ItemType.EnItemType: EnItemType.BountyHunter } item
        && item.RequiredMinHeroLevel <= Me.Level;

    /// <summary>Each floor of the tower requires a higher level.</summary>
    static bool IsTooHigh(CsDungeonKind kind) =>
        kind.Row is CsArtifactRoom tower
        && !tower.ArtifactRoomFloorList.Exists(floor =>
            floor.Floor == tower.ArtifactRoomCurrentFloor && floor.RequiredHeroLevel <= Me.Level
        );

    /// <summary>The hero doesn't return to where it has lost more often than won.</summary>
    bool IsHopeless(CsDungeonKind kind) =>
        _outings.GetValueOrDefault(kind.Dungeon.ToString()) is { } known && known.Failed > 3 + known.Runs / 2;

    /// <summary>The level of the last defeat, by dungeon and difficulty.</summary>
    readonly Dictionary<string, int> _beatenOn = [];

    static string NameOf(CsDungeonKind kind, int stage) => $"{kind.Dungeon} {kind.Index} {stage}";

    /// <summary>
    /// The hardest difficulty, floor or creature that is open and not far above the hero's power; 0 if there is none. After a defeat, the
    /// hero tries again one level later.
    /// </summary>
    int StageOf(CsDungeonKind kind)
    {
        var open = kind.Stages.Where(stage => stage.Lock == null).Select(stage => stage.Number);
        var fitting = kind.Row switch
        {
            CsStoryDungeon halls => open.Where(stage =>
                halls.GetStoryDungeonDifficulty(stage)!.RecommendBattlePower <= 1.1 * Me.BattlePower
            ),
            CsSoulCoveter => open,
            CsArtifactRoom tower => [tower.ArtifactRoomCurrentFloor],
            CsProofOfValor valour => [valour.BossMonsterArrangeId],
            CsEliteDungeon => CsGameData
                .Instance.EliteMonsterMasterList.Where(beast => Numbers.Power(beast.Level) <= 1.1 * Me.BattlePower)
                .Select(beast => beast.EliteMonsterMasterId),
            _ => [kind.DefaultStage],
        };
        return fitting.Where(stage => _beatenOn.GetValueOrDefault(NameOf(kind, stage)) < Me.Level).DefaultIfEmpty().Max();
    }

    /// <summary>
    /// Continues until something has happened. Returns false if that takes too long. A hero who has meanwhile accepted to fight in a dungeon
    /// of the story does that first.
    /// </summary>
    bool GoesOnUntil(Func<bool> happened, double minutes, Action act)
    {
        for (var end = Minutes + minutes; Minutes < end;)
        {
            if (_client.Do(happened))
                return true;
            Second(() =>
            {
                if (CsUIData.Instance.DungeonInNow == EnDungeon.MainQuestDungeon)
                    Follow();
                else
                    act();
                return true;
            });
        }
        return false;
    }

    /// <summary>Of the rivals that the arena proposes, the nearest one.</summary>
    int Rival()
    {
        var place = 0;
        void See(PDFieldOfHonorHistory[] history, PDFieldOfHonorHero[] rivals) => place = rivals.Max(rival => rival.ranking);
        _client.Do(() =>
        {
            CsDungeonManager.Instance.EventFieldOfHonorInfo += See;
            CsDungeonManager.Instance.SendFieldOfHonorInfo();
        });
        GoesOnUntil(() => place > 0, .5, () => { });
        _client.Do(() => CsDungeonManager.Instance.EventFieldOfHonorInfo -= See);
        return place;
    }

    /// <summary>In, through, and home again. Returns true for a victory.</summary>
    bool Delve(CsDungeonKind kind, int stage)
    {
        _client.Do(() =>
        {
            if (kind.IsForSeveral)
                kind.Search(false, stage);
            else
                kind.Enter(stage);
        });
        if (!GoesOnUntil(() => CsUIData.Instance.DungeonInNow != EnDungeon.None, 1, () => { }))
            return false;
        var (hasWon, began, falls) = (false, Minutes, _deaths);
        GoesOnUntil(() => CsUIData.Instance.DungeonInNow == EnDungeon.None && CsIngameData.Instance.ActiveScene, 20, () =>
        {
            if (Scenes.FindNode("Canvas2/PanelDungeon/PopupResult") is { } result)
            {
                hasWon |= result.Get("ImageResult").Active;
                App.Current.Input.Tap(result.Get("ButtonExit"));
            }
            else if (_deaths - falls >= Enough && !Player.Dead)
                kind.Leave();
            else if (kind.Dungeon == EnDungeon.UndergroundMaze && Minutes - began > InTheMaze)
            {
                hasWon = true;
                kind.Leave();
            }
            else if (
                !CsDungeonManager.Instance.Auto
                && Scenes.FindNode("PanelDungeonQuest/ToggleDungeonQuest")?.Get<Toggle>()
                    is { Interactable: true, Node.ActiveInTree: true } fight
            )
                App.Current.Input.Tap(fight.Node);
            else if (!kind.HasEntry && CsIngameData.Instance.AutoBattleMode == EnBattleMode.None)
                CsGameEventToIngame.Instance.OnEventAutoBattleStart(EnBattleMode.Auto);
        });
        if (!hasWon)
            _beatenOn[NameOf(kind, stage)] = Hero.Sheet.Level;
        return hasWon;
    }

    bool DoQuestOfTheDay(Guid id)
    {
        var quests = _client.Do(() => CsDailyQuestManager.Instance);
        return GoesOnUntil(() => quests.GetHeroDailyQuest(id) == null, 8, () =>
        {
            if (quests.GetHeroDailyQuest(id) is not { } quest)
                return;
            if (!quest.IsAccepted)
                quests.SendDailyQuestAccept(id);
            else if (quest.Completed)
                quests.SendDailyQuestComplete(id);
            else if (!quests.Auto)
                quests.StartAutoPlay(id);
        });
    }

    bool HuntForBounty(int notice)
    {
        var bounties = _client.Do(() => CsBountyHunterQuestManager.Instance);
        _client.Do(() => Commands.SendItemUse(notice, 1));
        Pass(.5f);
        return GoesOnUntil(() => bounties.BountyHunterQuest == null, 8, () =>
        {
            if (!bounties.Auto)
                bounties.StartAutoPlay();
        });
    }
}
