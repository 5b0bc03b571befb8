/*
 * Checks the client's main quest manager against the rules of a real server. The constructor logs
 * a hero in and turns the manager's events into short texts in _heard, which the tests compare in
 * order through Heard. Play does a whole quest: it puts the hero beside the first NPC, accepts,
 * calls DoDeed until the objective is met, and completes beside the last NPC. The hero is moved
 * and his deeds are reported directly on the server through Game.Run, while accepting and
 * completing go through the client.
 */
using Mrvn;
using SampleWorld;
using Server;
using Tests.Events;

namespace Tests.Managers;

/// <summary>The sample world's story, played by the main quest manager with a real server.</summary>
public class MainQuestTests : Playground
{
    /// <summary>
    /// There are no herds in the wild; DoDeed makes up the monsters it reports as killed.
    /// </summary>
    protected override Game Open() => new(Setup with { Wild = new() { Herds = [] } });

    readonly GameClient _client;
    readonly CsMainQuestManager _story;
    /// <summary>
    /// Holds what has been reported since the last call of Heard, in the order of arrival.
    /// </summary>
    readonly List<string> _heard = [];

    public MainQuestTests()
    {
        _client = Play("Ayla");
        // Needs _client from the line above, because Ask puts its question through it.
        _story = Ask(() => CsMainQuestManager.Instance);
        _client.Now(_ => CsErrorMessageManager.Instance.EventAlert += text => _heard.Add("alert " + text));
        _client.Events.EventQuestCompltedError += text => _heard.Add("refused " + text);
        _story.EventAccepted += (_, _) => _heard.Add("accepted");
        _story.EventExecuteDataUpdated += count => _heard.Add($"progress {count}");
        _story.EventCompleted += (quest, levelUp, _) => _heard.Add($"completed {quest.GetMainQuestNo()}");
        _story.EventStartAutoPlay += () => _heard.Add("start");
        _story.EventNextAutoPlay += () => _heard.Add("next");
        // Tells apart whether the manager ended automatic play of its own accord or was told to by
        // another caller.
        _story.EventStopAutoPlay += caller => _heard.Add(caller == _story ? "stop by itself" : "stop");
    }

    Hero Hero => HeroOf(_client);
    MainQuests Rules => Game.The<MainQuests>();

    /// <summary>
    /// Now takes an action without a result, so the answer is carried out in a captured variable.
    /// This relies on the action having run by the time Now returns.
    /// </summary>
    T Ask<T>(Func<T> question)
    {
        T answer = default!;
        _client.Now(_ => answer = question());
        return answer;
    }

    /// <summary>
    /// Copies the texts before clearing the list, so each check sees only what is new since the
    /// previous one.
    /// </summary>
    string[] Heard()
    {
        string[] heard = [.. _heard];
        _heard.Clear();
        return heard;
    }

    void Accept() => _client.Do(_ => _story.Accept());
    void Complete() => _client.Do(_ => _story.Complete());

    Place PlaceOf(int continentId) => Game.The<Continents>().PlaceOf(continentId, Hero.Sheet.NationId);

    /// <summary>
    /// Continent, place and position are set in one go, so that the server finds the hero beside
    /// the NPC in all three respects.
    /// </summary>
    void StandBeside(CsNpcInfo npc) => Game.Run(() =>
    {
        Hero.Sheet.ContinentId = npc.ContinentId;
        Hero.Place = PlaceOf(npc.ContinentId);
        Hero.Position = new(npc.Position.X, npc.Position.Y, npc.Position.Z);
    });

    /// <summary>Does one step of the quest's objective on the server.</summary>
    void DoDeed(CsMainQuest quest)
    {
        // Kill and Collect both advance by a kill at the hero's own position. Types without a
        // branch of their own are treated as a journey: the hero is put at the target and the
        // server is told that he has moved.
        Game.Run(() =>
        {
            if (quest.MainQuestType is EnMainQuestType.Kill or EnMainQuestType.Collect)
                Rules.Killed(
                    Hero,
                    new(0, Data.monsters.First(row => row.monsterId == quest.TargetMonster!.MonsterId), Hero.Place!, Hero.Position)
                );
            else if (quest.MainQuestType == EnMainQuestType.Interaction)
                Rules.Interacted(Hero, quest.TargetContinentObject!.ObjectId);
            else if (quest.MainQuestType == EnMainQuestType.Dungeon)
                Rules.Cleared(Hero, quest.MainQuestDungeonTarget!.DungeonId);
            else
            {
                Hero.Place = PlaceOf(quest.TargetContinent!.ContinentId);
                Hero.Position = new(quest.TargetPosition.X, quest.TargetPosition.Y, quest.TargetPosition.Z);
                Rules.Moved(Hero);
            }
        });
        Settle();
    }

    /// <summary>
    /// Keeps to the quest it was given, although _story.MainQuest moves on once that quest is
    /// completed.
    /// </summary>
    void Play(CsMainQuest quest)
    {
        StandBeside(quest.StartNpc);
        Accept();
        // A quest that is only talk is executed as soon as it is accepted and skips the loop. The
        // limit of 100 keeps a quest that makes no progress from hanging the test; the caller's
        // checks then fail instead.
        for (var tries = 0; _story.MainQuestState != EnMainQuestState.Executed && tries < 100; tries++)
            DoDeed(quest);
        StandBeside(quest.CompletionNpc);
        Complete();
    }

    [Fact]
    public void The_story_is_played_to_its_end()
    {
        Game.Run(() => Hero.Sheet.Level = 30);
        _client.Misunderstandings(); // logs in again, now at the new level
        for (var no = 1; no <= Data.mainQuests.Length; no++)
        {
            Assert.Equal((no, EnMainQuestState.None), (_story.MainQuest!.GetMainQuestNo(), _story.MainQuestState));
            // Read before playing, because afterwards _story.MainQuest is already the next quest.
            var isFromDungeon = _story.MainQuest.MainQuestType == EnMainQuestType.Dungeon;
            Play(_story.MainQuest);
            var heard = Heard();
            Assert.Contains($"completed {no}", heard);
            Assert.Equal(!isFromDungeon && no < Data.mainQuests.Length, heard.Contains("next")); // automatic play ends after a dungeon
        }
        Assert.Equal(EnMainQuestState.Completed, _story.MainQuestState);
        // Past the end, the manager keeps the last quest's object, which is also the previous
        // quest, but its MainQuestNo is one higher than the last number: with 40 quests it would
        // be 41.
        Assert.Equal(Data.mainQuests.Length + 1, Ask(() => _story.MainQuest!.MainQuestNo));
        Assert.Same(_story.MainQuest, Ask(() => _story.PrevMainQuest));
        Assert.Same(_story.MainQuest, Ask(() => CsGameData.Instance.GetMainQuest(Data.mainQuests.Length)));
        Assert.Equal("A12_TXT_00003", Ask(() => _story.ObjectiveMessage));
        Assert.Empty(_client.Alerts);
        Assert.Empty(_client.Misunderstandings());
        // Asked once more because Misunderstandings has logged in again, and the end of the story
        // must survive that.
        Assert.Equal(EnMainQuestState.Completed, _story.MainQuestState);
        Assert.DoesNotContain(_client.Log, line => line.Level >= LogLevel.Error && !line.Text.Contains("asset"));
    }

    [Fact]
    public void Refusals_are_reported_and_change_nothing()
    {
        // Far away from the NPC, so the server refuses; the state must stay None.
        Game.Run(() => Hero.Position = new(-90, 0, -90));
        Accept();
        Assert.Equal(["alert A12_ERROR_00103"], Heard());
        Assert.Equal(EnMainQuestState.None, _story.MainQuestState);

        StandBeside(_story.MainQuest!.StartNpc);
        // Both calls happen in one action, before an answer can be handled. The second must cause
        // neither another "accepted" nor an alert.
        _client.Do(_ =>
        {
            _story.Accept();
            _story.Accept(); // a second tap
        });
        Assert.Equal(["accepted"], Heard());
        Assert.Equal(EnMainQuestState.Executed, _story.MainQuestState); // talking is the only thing left to do

        Game.Run(() => Hero.Position = new(-90, 0, -90));
        Complete();
        // A refused completion is reported by an event of its own, hence "refused" here and
        // "alert" above.
        Assert.Equal(["refused A12_ERROR_00203"], Heard());
        Assert.Equal(EnMainQuestState.Executed, _story.MainQuestState);
    }

    [Fact]
    public void Progress_survives_a_new_login_and_the_end_is_reported_once()
    {
        // Finishes the first quest, so that the second, which has several steps, can be left
        // halfway.
        Play(_story.MainQuest!);
        StandBeside(_story.MainQuest!.StartNpc);
        Accept();
        DoDeed(_story.MainQuest);
        DoDeed(_story.MainQuest);
        Assert.Equal(["accepted", "completed 1", "next", "accepted", "progress 1", "progress 2"], Heard());

        _client.Misunderstandings();
        // The two steps done before the login must come back from the server.
        Assert.Equal((2, EnMainQuestState.Accepted), (_story.ProgressCount, _story.MainQuestState));
        // Two deeds were done before and five follow, but the quest needs only five in all: steps
        // 3, 4 and 5 are reported, and the last two deeds change nothing.
        for (var more = 0; more < 5; more++)
            DoDeed(_story.MainQuest);
        Assert.Equal(["progress 3", "progress 4", "progress 5"], Heard());
        Assert.True(Ask(() => _story.IsMainQuestNpc(_story.MainQuest.CompletionNpc.NpcId)));
    }

    [Fact]
    public void Auto_play_stops_when_the_heros_level_is_too_low()
    {
        var quest = QuestFrom(level: 3);
        // Pretends that the story has been completed up to the quest before. If the first quest
        // for level 3 were number 7, the server would hold number 6 as completed, and 7 would come
        // next after the login.
        Game.Run(() => (Hero.State<MainQuests.Story>().No, Hero.State<MainQuests.Story>().IsCompleted) = (quest - 1, true));
        _client.Misunderstandings();
        // Stopping what isn't running must raise no event.
        _client.Do(_ => _story.StopAutoPlay(this));
        Assert.Empty(Heard());
        _client.Do(_ => _story.StartAutoPlay());
        // The second start is ignored: "start" is heard once. Accepting then makes the manager
        // stop by itself.
        _client.Do(_ => _story.StartAutoPlay());
        Accept();
        Assert.Equal(["start", "stop by itself"], Heard());
        Assert.False(_story.Auto);
    }

    int QuestFrom(int level) => Data.mainQuests.First(quest => quest.requiredHeroLevel == level).mainQuestNo;
}
