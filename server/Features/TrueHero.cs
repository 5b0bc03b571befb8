/*
 * Leads a hero through a daily series of steps abroad, with the quest's progress in Dare and the
 * current wait in Stand. A step starts as timed work at the target object; when that finishes,
 * Shout announces the hero and fills Stand. Watch then looks twice a second whether the hero is
 * still alive and in the same place, and either cancels the wait or pays for the step and moves on
 * to the next. When StepOf finds no further step, the quest can be completed back home for the
 * final reward.
 */
using ClientCommon;
using SampleWorld;
using WebCommon;

namespace Server;

/// <summary>
/// The true hero: once a day, to several places abroad. At each one the hero shouts, which the nation that owns the land hears, and then
/// has to hold out for a while.
/// </summary>
sealed class TrueHero : NationErrands
{
    WPDTrueHeroQuest Rule => Data.Rows.trueHeroQuest;

    /// <summary>
    /// An empty id means that no quest was ever accepted. A finished quest is sent only on the day
    /// it was accepted, an unfinished one on later days too.
    /// </summary>
    public override void Login(Hero hero, HeroLoginResponseBody login) =>
        login.trueHeroQuest =
            hero.Peek<Dare>() is { Id: var id } dare && id != default && (!dare.IsDone || dare.On == Today) ? Seen(dare) : null;

    TrueHeroQuestAcceptResponseBody TrueHeroQuestAccept(Hero hero)
    {
        // On is the day of acceptance, so a quest accepted on Monday and completed on Tuesday can
        // be followed by a new one on Tuesday. An unfinished quest has to be completed first,
        // however old it is.
        var (dare, vip) = (hero.State<Dare>(), VipOf(hero).vipLevel);
        Require(hero.Sheet.Level >= Rule.requiredHeroLevel && vip >= Rule.requiredVipLevel, 101);
        Require(dare.Id == default || dare.IsDone, 102);
        Require(dare.On != Today, 103);
        Require(IsBesideAtHome(hero, Rule.questNpcId), 104);
        (dare.Id, dare.On, dare.Vip, dare.Step, dare.IsDone) = (Guid.NewGuid(), Today, vip, 1, false);
        return new() { trueHeroQuest = Seen(dare) };
    }

    void TrueHeroQuestStepInteractionStart(Hero hero)
    {
        // StepOf gives null without a running quest and also when the steps are all done, so both
        // are refused here.
        var step = StepOf(hero.Peek<Dare>()) ?? throw Refuse(101);
        Require(!IsHoldingOut(hero), 102);
        Require(IsAbroad(hero) && hero.Place!.ContinentId == step.targetContinentId, 103);
        // Height is left out by using the hero's own, and 3 is added to the range: a maximum of 2
        // accepts a distance of up to 5.
        Require(
            hero.Position.DistanceTo(new(step.targetObjectXPosition, hero.Position.y, step.targetObjectZPosition))
                <= Rule.targetObjectInteractionMaxRange + 3,
            104
        );
        Require(hero.Sheet.Hp > 0, 105);
        // The step found now is the one that Shout uses, so its waiting time belongs to the object
        // at which the hero began.
        The<TimedWork>().Begin(this, hero, Rule.targetObjectInteractionDuration, () => Shout(hero, step), () => BreakOff(hero));
        Tell(InView(hero), new SEBHeroTrueHeroQuestStepInteractionStartedEventBody { heroId = hero.Id });
    }

    void TrueHeroQuestStepInteractionCancel(Hero hero) => The<TimedWork>().BreakOff(this, hero);

    void BreakOff(Hero hero)
    {
        Tell(hero, new SEBTrueHeroQuestStepInteractionCanceledEventBody());
        Tell(InView(hero), new SEBHeroTrueHeroQuestStepInteractionCanceledEventBody { heroId = hero.Id });
    }

    /// <summary>Tells everybody in that nation who is there, so that they can come.</summary>
    void Shout(Hero hero, WPDTrueHeroQuestStep step)
    {
        // Setting Until starts the wait and makes IsHoldingOut true; Place is remembered so that
        // Watch notices when the hero leaves. The step isn't advanced yet. The message goes to the
        // nation whose land this is, but carries the hero's own nation id.
        var sheet = hero.Peek<HeroSheet>();
        (hero.Moment<Stand>().Place, hero.Moment<Stand>().Until) = (hero.Place, Now.AddSeconds(step.objectiveWaitingTime));
        Tell(hero, new SEBTrueHeroQuestStepInteractionFinishedEventBody());
        Tell(InView(hero), new SEBHeroTrueHeroQuestStepInteractionFinishedEventBody { heroId = hero.Id });
        Tell(
            InNation(Continents.NationShownTo(hero)),
            new SEBTrueHeroQuestTauntedEventBody
            {
                nationId = sheet.NationId,
                heroId = hero.Id,
                heroName = sheet.Name,
                continentId = hero.Place!.ContinentId,
                position = hero.Position,
            }
        );
    }

    /// <summary>Whether the hero has shouted and is waiting for whoever comes.</summary>
    public bool IsHoldingOut(Hero hero) => hero.Moment<Stand>().Until != default;

    /// <summary>A hero who falls or leaves has to shout again.</summary>
    [Every(.5)]
    void Watch(Hero hero)
    {
        var stand = hero.Moment<Stand>();
        if (stand.Until == default)
            return;
        // This is checked before the time, so a hero found dead or elsewhere gets nothing even if
        // the wait has just run out. Step stays as it was, and the same step can be started again.
        if (hero.Place != stand.Place || hero.Peek<HeroSheet>().Hp <= 0)
        {
            stand.Until = default;
            Tell(hero, new SEBTrueHeroQuestStepWaitingCanceledEventBody());
        }
        else if (stand.Until <= Now)
        {
            // Cleared first, as the next pass would otherwise pay for the step again.
            stand.Until = default;
            var dare = hero.State<Dare>();
            // The reward is looked up before Step is raised, so it belongs to the step just held.
            // With three steps allowed, the third raises Step to 4, for which StepOf gives null,
            // and that opens completion.
            var slots = The<Mails>().Hand(hero, [StepOf(dare)?.itemRewardId ?? 0]);
            Tell(hero, new SEBTrueHeroQuestStepCompletedEventBody { nextStepNo = ++dare.Step, changedInventorySlots = slots });
        }
    }

    TrueHeroQuestCompleteResponseBody TrueHeroQuestComplete(Hero hero)
    {
        var dare = hero.State<Dare>();
        // This has to come before the next check, because StepOf also gives null for a quest that
        // was never accepted or is already done.
        Require(dare.Id != default && !dare.IsDone, 101);
        Require(StepOf(dare) == null, 102);
        Require(IsBesideAtHome(hero, Rule.questNpcId), 103);
        dare.IsDone = true;
        Count(hero, Deed.TrueHero);
        // The row follows the level at completion; without one for that level, both reward ids are
        // 0.
        var reward = Data.One(Data.Rows.trueHeroQuestRewards, row => row.level, hero.Sheet.Level);
        return Pay(hero, reward?.expRewardId ?? 0, reward?.exploitPointRewardId ?? 0).CopyTo(new TrueHeroQuestCompleteResponseBody());
    }

    /// <summary>The number of steps depends on the VIP level at the start of the quest.</summary>
    WPDTrueHeroQuestStep? StepOf(Dare dare) =>
        dare.Id == default
        || dare.IsDone
        || dare.Step > (Data.One(Data.Rows.vipLevels, row => row.vipLevel, dare.Vip)?.trueHeroQuestStepNo ?? 0)
        ? null : Data.One(Data.Rows.trueHeroQuestSteps, row => row.stepNo, dare.Step);

    static PDHeroTrueHeroQuest Seen(Dare dare) =>
        new()
        {
            instanceId = dare.Id,
            stepNo = dare.Step,
            vipLevel = dare.Vip,
            acceptedDate = dare.On,
            completed = dare.IsDone,
        };

    internal sealed class Dare
    {
        public Guid Id;
        public DateTime On;
        /// <summary>
        /// Vip is fixed at acceptance, so a later change of VIP level doesn't alter the number of
        /// steps. Step counts from 1 and ends one past the last.
        /// </summary>
        public int Vip, Step;
        public bool IsDone;
    }

    /// <summary>Where the hero has to hold out, and until when.</summary>
    sealed class Stand
    {
        public Place? Place;
        /// <summary>
        /// The default value means that the hero isn't holding out.
        /// </summary>
        public DateTimeOffset Until;
    }
}
