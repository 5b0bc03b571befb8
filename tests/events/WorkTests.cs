/*
 * Plays quests through a client against a running server and checks what the client's quest
 * managers know afterwards. A test first calls Begin, which creates the client in _me and starts
 * collecting error messages in _refusals. GoTo then moves the hero on the server, requests go out
 * through _me.Do, and Ask reads the managers from within the client. AssertSameAfterLogin compares
 * the client's knowledge with a snapshot of the same values. Time moves by Clock.Pass, which the
 * tests use to reach a certain hour or to cross midnight.
 */
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Events;

/// <summary>Quests at home and abroad, between manager and server: the client must know the same as after a new login.</summary>
public sealed class WorkTests : Playground
{
    /// <summary>
    /// The with expression copies the setup and replaces only Wild, so these games run with an
    /// empty list of herds.
    /// </summary>
    protected override Game Open() => new(Setup with { Wild = new() { Herds = [] } });

    static CsMysteryBoxQuestManager Boxes => CsMysteryBoxQuestManager.Instance;
    static CsSecretLetterQuestManager Letters => CsSecretLetterQuestManager.Instance;

    static CsDimensionRaidQuestManager Raid => CsDimensionRaidQuestManager.Instance;
    static CsHolyWarQuestManager War => CsHolyWarQuestManager.Instance;
    static CsTrueHeroQuestManager Dare => CsTrueHeroQuestManager.Instance;
    static CsThreatOfFarmQuestManager Watch => CsThreatOfFarmQuestManager.Instance;
    static CsCreatureFarmQuestManager Farm => CsCreatureFarmQuestManager.Instance;

    /// <summary>
    /// Messages stay in order of arrival, so a test can check the newest one with [^1] or the whole
    /// list. Nothing is added before Begin has subscribed.
    /// </summary>
    readonly List<string> _refusals = [];
    GameClient _me = null!;

    void Begin()
    {
        _me = Play("Ayla", hero => hero.Sheet.Level = 30);
        _me.Now(_ => CsErrorMessageManager.Instance.EventAlert += _refusals.Add);
    }

    /// <summary>
    /// Carries a value out of the client's callback through a captured variable. This relies on Now
    /// having run the callback when it returns; otherwise the answer would still be the default.
    /// </summary>
    T Ask<T>(Func<T> question)
    {
        T answer = default!;
        _me.Now(_ => answer = question());
        return answer;
    }

    /// <summary>Puts the hero beside an NPC, at home or in another nation.</summary>
    void GoTo(int npcId, int nationId = 0) => Server.Run(() =>
    {
        var (hero, npc) = (HeroOf(_me), Data.npcs.First(npc => npc.npcId == npcId));
        Server.The<Continents>().Send(hero, npc.continentId, new(npc.xPosition, npc.yPosition, npc.zPosition), 0, nationId);
        Server.The<Continents>().Arrive(hero);
    });

    /// <summary>
    /// Joins the quest values to one text, so two moments can be compared with a single assertion.
    /// A missing step or mission becomes an empty entry.
    /// </summary>
    static string Known() =>
        string.Join(
            " ",
            Boxes.MysteryBoxState,
            Boxes.PickCount,
            Boxes.PickedBoxGrade,
            Boxes.DailyMysteryBoxQuestStartCount,
        Letters.SecretLetterState,
        Letters.TargetNationId,
        Letters.SecretLetterQuestTargetNationId,
        Letters.DailySecretLetterQuestStartCount,
        Raid.Step,
        Raid.DailyDimensionRaidQuestStartCount,
        War.HolyWarQuestState,
        War.CheckAvailability(),
        Dare.TrueHeroQuestState,
        Dare.TrueHeroQuestStep?.StepNo,
        Watch.QuestState, Watch.Mission?.MissionId, Farm.CreatureFarmQuestState, Farm.DailyCreatureFarmQuestAcceptionCount);

    void AssertSameAfterLogin()
    {
        // The snapshot has to be taken before Misunderstandings is called, because the last
        // assertion compares it with the state after that call.
        var known = Ask(Known);
        var differences = _me.Misunderstandings().Where(line => !line.Contains("Entrance") && !line.Contains("Previous")).ToArray(); // the test has moved the hero
        Assert.True(differences.Length == 0, string.Join("\n", differences));
        Assert.Equal(known, Ask(Known));
    }

    [Fact]
    public void A_mystery_box_never_gets_worse_and_their_number_per_day_is_limited()
    {
        Begin();
        _me.Do(_ => Boxes.SendMysteryBoxQuestAccept());
        Assert.Equal(["A49_ERROR_00101"], _refusals); // the NPC isn't here
        var limit = Data.mysteryBoxQuest.limitCount;
        for (var i = 0; i < limit; i++)
        {
            GoTo(Ids.Npc.Bertil);
            _me.Do(_ => Boxes.SendMysteryBoxQuestAccept());
            Assert.Equal((EnMysteryBoxState.Accepted, i + 1), Ask(() => (Boxes.MysteryBoxState, Boxes.DailyMysteryBoxQuestStartCount)));
            GoTo(Ids.Npc.Boxes);
            _me.Do(_ => Boxes.SendMysteryBoxPickStart());
            Assert.Equal("A49_ERROR_00303", _refusals[^1]); // boxes of the hero's own nation don't count
            GoTo(Ids.Npc.Boxes, 2);
            // At most four picks, fewer if grade 5 comes earlier. The previous grade is the lower
            // bound for the next one: after a 3, only 3 to 5 pass.
            for (int tries = 0, grade = 0; tries < 4 && grade < 5; tries++)
            {
                _me.Do(_ => Boxes.SendMysteryBoxPickStart());
                // The second pick is cancelled and started again. PickCount must still be 1 in
                // between, so a cancelled pick does not count.
                if (tries == 1)
                {
                    _me.Do(_ => Boxes.SendMysteryBoxPickCancel());
                    Assert.Equal((1, false), Ask(() => (Boxes.PickCount, Boxes.MysteryBoxPick)));
                    _me.Do(_ => Boxes.SendMysteryBoxPickStart());
                }
                Clock.Pass(Data.mysteryBoxQuest.interactionDuration);
                Settle();
                Assert.InRange(Ask(() => Boxes.PickedBoxGrade), Math.Max(1, grade), 5);
                grade = Ask(() => Boxes.PickedBoxGrade);
            }
            AssertSameAfterLogin();
            GoTo(Ids.Npc.Bertil);
            _me.Do(_ => Boxes.SendMysteryBoxQuestComplete());
            Assert.Equal(EnMysteryBoxState.None, Ask(() => Boxes.MysteryBoxState));
        }
        Assert.True(Ask(() => Boxes.IsUsedUp));
        // The hero still stands beside Bertil from the last completion, so this refusal comes from
        // the used-up limit and not from the distance, although the code is the same.
        _me.Do(_ => Boxes.SendMysteryBoxQuestAccept());
        Assert.Equal("A49_ERROR_00101", _refusals[^1]);
        AssertSameAfterLogin();
    }

    [Theory]
    [InlineData(13, 1)]
    [InlineData(20, 2)]
    public void During_battlefield_support_the_holy_war_gives_twice_the_merit(int hour, int times)
    {
        // The offsets count from noon: hour 13 passes 3600 seconds, hour 20 passes 28800.
        Clock.Pass((hour - 12) * 3600);
        Begin();
        GoTo(Ids.Npc.Roan);
        _me.Do(_ => War.SendHolyWarQuestAccept());
        var before = HeroOf(_me).Sheet.ExploitPoint;
        // Sets the server's state directly instead of fighting: the kills are enough for the last
        // glory level, whose reward is looked up below, and the time ends now, so the quest can be
        // completed.
        Server.Run(() => (HeroOf(_me).State<HolyWar.War>().Kills, HeroOf(_me).State<HolyWar.War>().Until) = (1000, Clock.GetUtcNow()));
        _me.Do(_ => War.SendHolyWarQuestComplete());
        var reward = Data.exploitPointRewards.First(row =>
            row.exploitPointRewardId == Data.holyWarQuestGloryLevels[^1].exploitPointRewardId
        );
        Assert.Equal(times * reward.value, HeroOf(_me).Sheet.ExploitPoint - before);
    }

    [Fact]
    public void Quests_in_progress_at_midnight_continue_and_daily_limits_are_reset()
    {
        // Half a day less 20 seconds is 43180 seconds, which leaves 20 seconds before midnight to
        // accept the quests.
        Clock.Pass(.5 * 24 * 3600 - 20);
        Begin();
        GoTo(Ids.Npc.Tamsin);
        _me.Do(_ => Watch.AcceptQuest());
        GoTo(Ids.Npc.Hob);
        _me.Do(_ => Farm.Accept());
        GoTo(Ids.Npc.Ansel);
        _me.Do(_ => Letters.SendSecretLetterQuestAccept());
        GoTo(Ids.Npc.Roan);
        _me.Do(_ => Raid.SendDimensionRaidQuestAccept());
        _me.Do(_ => War.SendHolyWarQuestAccept());
        GoTo(Ids.Npc.Elske);
        _me.Do(_ => Dare.Accept());
        Assert.Empty(_refusals);
        AssertSameAfterLogin();
        // Two nations are remembered: the one of the accepted quest must survive midnight, while
        // the one offered for the day must change.
        var nation = Ask(() => (Letters.TargetNationId, Letters.SecretLetterQuestTargetNationId));
        Clock.Pass(20);
        Settle();
        Assert.Equal(nation.TargetNationId, Ask(() => Letters.TargetNationId));
        Assert.NotEqual(nation.SecretLetterQuestTargetNationId, Ask(() => Letters.SecretLetterQuestTargetNationId));
        Assert.Equal((0, 0), Ask(() => (Letters.DailySecretLetterQuestStartCount, Farm.DailyCreatureFarmQuestAcceptionCount)));
        AssertSameAfterLogin();
    }
}
