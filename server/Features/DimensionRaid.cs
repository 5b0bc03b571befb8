/*
 * Defines the dimension raid on top of WorkAbroad: the step table, the opening hours, the messages
 * and the reward. The raid's Count holds the number of steps done, and the current step, its
 * target and the readiness for the reward follow from it through StepOf.
 */
using ClientCommon;
using SampleWorld;
using WebCommon;

namespace Server;

/// <summary>The dimension raid: a few tasks in foreign lands, one after another.</summary>
sealed class DimensionRaid : WorkAbroad
{
    WPDDimensionRaidQuest Rule => Data.Rows.dimensionRaidQuest;

    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        var raid = hero.Peek<Raid>();
        (login.dailyDimensionRaidQuestStartCount, login.dimensionRaidQuest) = (raid.Starts.On(Today), raid.IsOn ? Seen(raid) : null);
    }

    DimensionRaidQuestAcceptResponseBody DimensionRaidQuestAccept(Hero hero)
    {
        var raid = Accept(hero);
        return new() { quest = Seen(raid), date = Today, dailyStartCount = raid.Starts.On(Today) };
    }

    protected override (int Start, int End) HoursOfThanks =>
        Data.Rows.dimensionInfiltrationEvent is { } hours ? (hours.startTime, hours.endTime) : default;

    protected override string Work => "Interaction";

    /// <summary>
    /// Count goes up first, so the message already names the next step, or 0 when none is left.
    /// </summary>
    protected override void Done(Hero hero, Errand raid)
    {
        raid.Count++;
        Tell(hero, new SEBDimensionRaidInteractionCompletedEventBody { nextStep = StepOf(raid)?.step ?? 0 });
    }

    void DimensionRaidInteractionCancel(Hero hero) => The<TimedWork>().BreakOff(this, hero);

    protected override bool IsReady(Errand raid) => StepOf(raid) == null;

    protected override Thanks Reward(Hero hero, Errand raid)
    {
        Count(hero, Deed.DimensionRaid);
        // A level without a reward row pays with ids of 0.
        var reward = Data.One(Data.Rows.dimensionRaidQuestRewards, row => row.level, hero.Sheet.Level);
        return Pay(hero, reward?.expRewardId ?? 0, reward?.exploitPointRewardId ?? 0, reward?.itemRewardId ?? 0);
    }

    protected override Errand StateOf(Hero hero) => hero.State<Raid>();

    /// <summary>
    /// The target changes with Count, so the order has to be made anew for each step; it is 0 after
    /// the last one.
    /// </summary>
    protected override Order OrderOf(Errand raid) =>
        new(Rule.requiredHeroLevel, Rule.limitCount, Rule.questNpcId, StepOf(raid)?.targetNpcId ?? 0, Rule.targetInteractionDuration);

    /// <summary>
    /// Count 0 gives step 1. With three steps, Count 3 finds no row and the raid is ready. Step
    /// numbers must therefore run from 1 without gaps.
    /// </summary>
    WPDDimensionRaidQuestStep? StepOf(Errand raid) => Data.One(Data.Rows.dimensionRaidQuestSteps, row => row.step, raid.Count + 1);

    PDHeroDimensionRaidQuest Seen(Errand raid) => new() { step = StepOf(raid)?.step ?? 0 };

    internal sealed class Raid : Errand;
}
