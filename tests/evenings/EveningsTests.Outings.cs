using ClientCommon;
using Mrvn;
using SampleWorld;
using Tests.Ingame;

namespace Tests.Evenings;

// What a day holds besides the story: dungeons, bounties, daily quests.
public sealed partial class EveningsTests
{
    /// <summary>Minutes of an evening that go to such things.</summary>
    const double OfTheDay = 22;

    /// <summary>There are chests in the ruins to which a player has to walk.</summary>
    const EnDungeon NotByItself = EnDungeon.RuinsReclaim;

    /// <summary>Who has fallen so often in one dungeon goes home.</summary>
    const int Enough = 3;

    /// <summary>As long as he stays in the maze, which has no end.</summary>
    const double InTheMaze = 5;

    readonly SortedDictionary<string, Outing> _outings = [];

    /// <summary>How one kind went so far.</summary>
    sealed class Outing
    {
        public int Runs, Failed, Deaths;

        /// <summary>The last evening on which he did it, and how often then.</summary>
        public (int Evening, int Runs) Last;

        /// <summary>Which of all his outings that was.</summary>
        public int No;

        /// <summary>How long it took, and how long he would have had to hunt for as much experience.</summary>
        public double Minutes, Worth;
    }

    /// <summary>What he is busy with.</summary>
    string _doing = "Story";

    Outing Of(string name) => _outings.TryGetValue(name, out var outing) ? outing : _outings[name] = new();

    /// <summary>All experience since the first level.</summary>
    long Learned => Enumerable.Range(1, Hero.Sheet.Level - 1).Sum(Numbers.NextLevelExp) + Hero.Sheet.Exp;

    string Outings => string.Join("\n", _outings.Select(outing => $"{outing.Key,-16} {outing.Value.Runs,3} times, {outing.Value.Minutes,5:0} minutes, worth {outing.Value.Worth,5:0} of hunting, {outing.Value.Deaths} deaths, {outing.Value.Failed} lost"));

    /// <summary>Takes what he has done least this evening, then what he hasn't done for longest. False when there is nothing left for today.</summary>
    bool GoOut()
    {
        if (Minutes > OfTheDay || _client.Do(() => CsUIData.Instance.DungeonInNow != EnDungeon.None) || !GoesOnUntil(() => Hero.Place is { IsContinent: true } && _client.Stands && !Player.Dead, 1, () => { }))
            return false;
        _house.LookAgain();         // nobody goes out without potions, or while a page is open
        GoesOnUntil(() => _house.IsTidy && !IsReading, 2, () => { });
        var next = _client.Do(() => Choices().Concat(Errands()).OrderBy(choice => RunsToday(choice.Name)).ThenBy(choice => _outings.GetValueOrDefault(choice.Name)?.No ?? 0).FirstOrDefault());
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

    /// <summary>Of each outing: on which level, whether he came home with what he went for, and how often he fell.</summary>
    readonly List<(int Level, bool IsWon, int Falls)> _fights = [];

    /// <summary>Won without a fall, won after one, and lost: from level 15 on there should be some of each kind.</summary>
    string FightsOn(int level) => Sum(_fights.FindAll(fight => fight.Level == level));

    static string Sum(List<(int Level, bool IsWon, int Falls)> fights) =>
        $"{fights.Count(fight => fight is { IsWon: true, Falls: 0 })}/{fights.Count(fight => fight is { IsWon: true, Falls: > 0 })}/{fights.Count(fight => !fight.IsWon)}";

    /// <summary>The short form of it stands in the README of the sample world.</summary>
    string Fights => string.Join("\n", _fights.Select(fight => fight.Level).Distinct().Order().Select(level => $"{level,5}  {FightsOn(level)}")
        .Prepend($"Outings of the {(Job)Game.Data.BaseJob(Hero.Sheet.JobId)} by level: won, won after a fall, lost"));

    enum Job { Warden = 1, Blade, Archer, Witch }

    int RunsToday(string name) => _outings.GetValueOrDefault(name)?.Last is var (evening, runs) && evening == _evening ? runs : 0;

    IEnumerable<(string Name, Func<bool> Go)> Choices()
    {
        foreach (var kind in CsUIData.Instance.MenuOpen((int)EnMenuId.Dungeon) ? CsDungeonKind.All.SelectMany(kind => kind.Cards) : [])
            if (IsOffered(kind) && StageOf(kind) is var stage and > 0 && kind.WhyNot(stage) == null && kind.Plays?.Left != 0 && !IsHopeless(kind) && !IsTooHigh(kind))
                yield return (kind.Dungeon.ToString(), kind.Dungeon == EnDungeon.FieldOfHonor ? () => Delve(kind, Rival()) : () => Delve(kind, stage));
        var daily = CsDailyQuestManager.Instance;
        if (daily.IsAcceptable && CsUIData.Instance.MenuContentOpen((int)EnMenuContentId.TodayTask)
            && daily.HeroDailyQuestList.Where(quest => quest.DailyQuestMission != null).MaxBy(quest => quest.DailyQuestMission!.DailyQuestGrade.Point) is { } quest)
            yield return ("Daily quest", () => DoQuestOfTheDay(quest.Id));
        if (CsBountyHunterQuestManager.Instance.BountyHunterQuestDailyStartCount < CsGameConfig.Instance.BountyHunterQuestMaxCount && Me.InventorySlotList.Find(IsNotice) is { } notice)
            yield return ("Bounty", () => HuntForBounty(notice.Index));
    }

    /// <summary>What the browser shows, and the lairs of the great beasts, to which their book leads.</summary>
    static bool IsOffered(CsDungeonKind kind) => kind.Dungeon == EnDungeon.EliteDungeon ? CsUIData.Instance.MenuContentOpen(EliteBook) : kind.Tab != EnSubMenu.Default && kind.Dungeon != NotByItself;

    const int EliteBook = 2021;

    static bool IsNotice(CsInventorySlot slot) =>
        slot.EnType == EnInventoryObjectType.Item && slot.InventoryObjectItem!.Item is { ItemType.EnItemType: EnItemType.BountyHunter } item && item.RequiredMinHeroLevel <= Me.Level;

    /// <summary>Each floor of the tower asks for a level more.</summary>
    static bool IsTooHigh(CsDungeonKind kind) => kind.Row is CsArtifactRoom tower && !tower.ArtifactRoomFloorList.Exists(floor => floor.Floor == tower.ArtifactRoomCurrentFloor && floor.RequiredHeroLevel <= Me.Level);

    /// <summary>Where he has lost more often than won, he goes no more.</summary>
    bool IsHopeless(CsDungeonKind kind) => _outings.GetValueOrDefault(kind.Dungeon.ToString()) is { } known && known.Failed > 3 + known.Runs / 2;

    /// <summary>On which level he was beaten last, by dungeon and grade.</summary>
    readonly Dictionary<string, int> _beatenOn = [];

    static string NameOf(CsDungeonKind kind, int stage) => $"{kind.Dungeon} {kind.Index} {stage}";

    /// <summary>The hardest grade, floor or creature that is open to him and not far above his power; 0 if there is none. Where he was beaten he tries again with a level more.</summary>
    int StageOf(CsDungeonKind kind)
    {
        var open = kind.Stages.Where(stage => stage.Lock == null).Select(stage => stage.Number);
        var fitting = kind.Row switch
        {
            CsStoryDungeon halls => open.Where(stage => halls.GetStoryDungeonDifficulty(stage)!.RecommendBattlePower <= 1.1 * Me.BattlePower),
            CsSoulCoveter => open,
            CsArtifactRoom tower => [tower.ArtifactRoomCurrentFloor],
            CsProofOfValor valour => [valour.BossMonsterArrangeId],
            CsEliteDungeon => CsGameData.Instance.EliteMonsterMasterList.Where(beast => Numbers.Power(beast.Level) <= 1.1 * Me.BattlePower).Select(beast => beast.EliteMonsterMasterId),
            _ => [kind.DefaultStage],
        };
        return fitting.Where(stage => _beatenOn.GetValueOrDefault(NameOf(kind, stage)) < Me.Level).DefaultIfEmpty().Max();
    }

    /// <summary>Goes on until something has happened. False if it takes too long.</summary>
    bool GoesOnUntil(Func<bool> happened, double minutes, Action act)
    {
        for (var end = Minutes + minutes; Minutes < end;)
        {
            if (_client.Do(happened))
                return true;
            Second(() =>
            {
                act();
                return true;
            });
        }
        return false;
    }

    /// <summary>Of those whom the arena proposes, the one who comes next.</summary>
    int Rival()
    {
        var place = 0;
        void See(PDFieldOfHonorHistory[] history, PDFieldOfHonorHero[] rivals) => place = rivals.Max(rival => rival.ranking);
        _client.Do(() =>
        {
            CsDungeonManager.Instance.EventFieldOfHonorInfo += See;
            CsDungeonManager.Instance.SendFieldOfHonorInfo();
        });
        Pass(1);
        _client.Do(() => CsDungeonManager.Instance.EventFieldOfHonorInfo -= See);
        return place;
    }

    /// <summary>In, through, and home again. True if he has won.</summary>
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
            else if (!CsDungeonManager.Instance.Auto && Scenes.FindNode("PanelDungeonQuest/ToggleDungeonQuest")?.Get<Toggle>() is { Interactable: true, Node.ActiveInTree: true } fight)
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
