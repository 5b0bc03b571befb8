using Mrvn;
using SampleWorld;
using Server;
using Tests.Ingame;

namespace Tests.Evenings;

/// <summary>
/// A hero who plays on its own from the first level on, evening by evening, as a player would who follows the quest board: a few things of
/// the day, then the story, and hunting when that demands a higher level. <c>./evenings</c> runs it, and reports how long each level took.
/// </summary>
[Collection("Measured")]
public sealed partial class EveningsTests : SceneTest
{
    /// <summary>Takes many minutes, so it only runs on request.</summary>
    sealed class OnRequestAttribute : FactAttribute
    {
        public OnRequestAttribute() => Skip = Environment.GetEnvironmentVariable("LEVELS") == null ? "./evenings runs it" : null;
    }

    /// <summary>
    /// The minutes of an evening. The hero never reads or hesitates, so these are shorter than the three quarters of an hour that others
    /// need.
    /// </summary>
    const double Played = 36;

    /// <summary>A hero who hasn't finished by then never will.</summary>
    const int LastEvening = 60;

    readonly Household _house = new();
    readonly List<string> _errors = [];
    SceneClient _client = null!;
    DateTimeOffset _began;
    int _evening, _deaths, _kills, _drunk;

    static CsMyPlayer Player => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>();
    static CsCommandEventManager Commands => CsCommandEventManager.Instance;
    static CsMyHeroInfo Me => CsGameData.Instance.MyHeroInfo!;
    static CsMainQuestManager Story => CsMainQuestManager.Instance;

    Hero Hero => Game.People.Hero(_client.HeroId)!;
    int QuestsDone => Hero.Peek<MainQuests.Story>() is var story && story.IsCompleted ? story.No : story.No - 1;
    bool IsThrough => Hero.Sheet.Level >= s_last && (s_last < 30 || QuestsDone == Data.mainQuests.Length);

    /// <summary>The minutes played this evening.</summary>
    double Minutes => (Clock.GetUtcNow() - _began).TotalMinutes;

    static readonly int s_last = Asked("LEVELS", 30);

    static int Asked(string name, int otherwise) =>
        int.TryParse(Environment.GetEnvironmentVariable(name), out var number) ? number : otherwise;

    /// <summary>With everything that the real world has: drops, letters, champions to compete with, and ground for its monsters.</summary>
    protected override Game Open()
    {
        Unpack();
        return new(Setup with { Wild = new(), Luck = new(), Champions = Champions.All });
    }

    [OnRequest]
    public void A_hero_plays_on_its_own_to_the_last_level()
    {
        const int fromNoonToEvening = 7 * 3600;
        Lag = Asked("LAG", 1);
        if (_from == null)
            Clock.Pass(fromNoonToEvening);
        _client = _from != null ? Return(_from.Token, _from.HeroId) : Play("Ayla", Asked("JOB", 1), hero =>
        {
            if (Asked("QUEST", 1) is > 1 and var from)
                Skip(hero, from);
        });
        _began = Clock.GetUtcNow();
        if (Environment.GetEnvironmentVariable("FIGHTS") is { } wishes)
        {
            Fight(wishes);
            return;
        }
        if (Asked("STAND", 0) > 0)
        {
            Stand();
            return;
        }
        Tell("level  evening  minutes  quests  kills  deaths  won/fell/lost  potions     gold   power  health  attack  defence  what grew");
        var first = _from?.Evening ?? 1;
        Row row = new(Hero.Sheet.Level, first, 0);
        for (_evening = first; !IsThrough; _evening++)
        {
            Assert.True(_evening <= LastEvening, $"Level {Hero.Sheet.Level} after {LastEvening} evenings.\n{Outings}");
            if (_evening > first)
                SleepUntilNextEvening();
            _began = Clock.GetUtcNow();
            SitDown();
            while (Minutes < Played && !IsThrough)
            {
                if (!GoOut())
                    Live();
                if (Hero.Sheet.Level > row.Level)
                    row = Close(row);
            }
            StandUp();
        }
        Close(row);
        Tell($"The story ended on evening {_evening - 1}.\n{Outings}\n{Fights}");
        Assert.False(_errors.Count > 0, string.Join("\n", _errors.Take(20)));
    }

    /// <summary>
    /// A hero who has come this far in the story, with its rewards up to there. It has learned less than one who has really played all of
    /// it.
    /// </summary>
    void Skip(Hero hero, int quest)
    {
        (hero.Sheet.Level, hero.Sheet.Gold) = (Data.mainQuests[quest - 1].requiredHeroLevel, 50_000);
        (hero.State<MainQuests.Story>().No, hero.State<MainQuests.Story>().IsCompleted) = (quest - 1, true);
        foreach (
            var reward in Data.mainQuestRewards.Where(row => row.mainQuestNo < quest && (row.jobId == 0 || row.jobId == hero.Sheet.JobId))
        )
            if (reward.mainGearId > 0 && reward.mainQuestNo > quest - 15)
                Game.The<MainGears>().Give(hero, reward.mainGearId, true, 0);
            else if (reward.subGearId > 0)
                Game.The<SubGears>().Give(hero, reward.subGearId, 0);
            else if (reward.mountId > 0)
                Game.The<Mounts>().Give(hero, reward.mountId);
            else if (Game.Data.ItemReward(reward.itemRewardId) is { } item)
                Game.The<Inventory>().Give(hero, item.itemId, item.itemCount, true, 0);
    }

    void SitDown()
    {
        _house.BeginAnew();
        _client.Do(() => CsGameEventUIToUI.Instance.EventExpAcquisition += (_, _) => _kills++);
        _client.Do(() => CsQuestKinds.Instance.All.ForEach(Watch));
    }

    void StandUp() => _errors.AddRange(_client.Errors);

    /// <summary>What a player does when nothing else helps. Each time is a fault of the game, so the table ends with them.</summary>
    void StartAnew(string why)
    {
        Tell($"Evening {_evening}, quest {QuestsDone + 1}, restarted: {why}");
        StandUp();
        _client = Return(_client, 61);
        _still = 0;
        SitDown();
    }

    void SleepUntilNextEvening()
    {
        const int day = 24 * 3600;
        _client = Return(_client, day - (Clock.GetUtcNow() - _began).TotalSeconds);
    }

    /// <summary>The beginning of a level.</summary>
    sealed record Row(int Level, int Evening, double Minutes);

    /// <summary>Reports on a level, and begins the next.</summary>
    Row Close(Row row)
    {
        var minutes = (_evening - row.Evening) * Played + Minutes - row.Minutes;
        var grown = string.Join(", ", _house.Grown.OrderByDescending(thing => thing.Value).Select(thing => $"{thing.Key} {thing.Value}"));
        Tell(
            $"{row.Level,5}  {row.Evening,7}  {minutes,7:0}  {QuestsDone,6}  {_kills,5}  {_deaths,6}  {FightsOn(row.Level),13}  {_drunk,7}  {Hero.Sheet.Gold,7:#,0}  {_client.Hero.BattlePower,6:#,0}  {Values}  {grown}"
        );
        Pack();
        (_kills, _deaths, _drunk) = (0, 0, 0);
        _house.Grown.Clear();
        _house.BeginAnew();
        return new(Hero.Sheet.Level, _evening, Minutes);
    }

    /// <summary>Health, attack and defence as used in fights.</summary>
    string Values
    {
        get
        {
            var attrs = Game.Run(() => Game.The<Growth>().AttrsOf(Hero));
            return $"{attrs[Attr.MaxHp],6:#,0}  {Math.Max(attrs[Attr.PhysicalOffense], attrs[Attr.MagicalOffense]) + attrs[Attr.Attack],6:#,0}  {attrs[Attr.PhysicalDefense],7:#,0}";
        }
    }

    // Printed at once, because the run takes a while.
    static void Tell(string line) => Console.WriteLine(line);
}
