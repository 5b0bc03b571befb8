/*
 * Leads a hero through numbered ordeals, one at a time. Begin starts an ordeal at login, on a
 * level-up or right after the last one was completed, and GoOn moves a slot to its next step. Did
 * counts deeds for the current steps, OrdealQuestSlotComplete ends a step, and OrdealQuestComplete
 * ends the ordeal once no slot has a step left. The state is in Fire, one per hero, and a slot is
 * finished when MissionOf finds no row for its step number.
 */
using ClientCommon;
using SampleWorld;
using WebCommon;

namespace Server;

/// <summary>
/// Ordeals: each starts at a certain level and has three trials side by side, each in steps. Some steps can also be completed by waiting.
/// </summary>
[StoredAs("Trials")]
sealed class OrdealQuests : Rules
{
    /// <summary>Clients count down the time themselves and may be a little ahead.</summary>
    static readonly TimeSpan s_haste = TimeSpan.FromSeconds(2);

    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        // Comes before the answer is filled, so that an ordeal started just now is already in it.
        Begin(hero);
        login.ordealQuest = Seen(hero);
    }

    public override void LevelUp(Hero hero)
    {
        if (Begin(hero))
            Tell(hero, new SEBOrdealQuestAcceptedEventBody { quest = Seen(hero) });
    }

    /// <summary>Starts the first ordeal, or the one after an ordeal that was passed, as soon as the hero has the level for it.</summary>
    bool Begin(Hero hero)
    {
        var fire = hero.Peek<Fire>();
        // An ordeal that isn't passed blocks the next one. Number 0 means none so far, so the
        // first to be looked up is 1; after the last ordeal no row is found.
        if (fire.No > 0 && !fire.IsPassed || Quest(fire.No + 1) is not { } next || hero.Peek<HeroSheet>().Level < next.requiredHeroLevel)
            return false;
        fire = hero.State<Fire>();
        (fire.No, fire.IsPassed) = (next.questNo, false);
        // The data has one row per step, so grouping gives one slot per index. New slots are at
        // step 0, and GoOn below takes them to step 1.
        fire.Slots =
        [
            .. Data.Many(Data.Rows.ordealQuestMissions, row => row.questNo, next.questNo)
                .GroupBy(row => row.slotIndex)
                .Select(group => new Slot { Index = group.Key }),
        ];
        fire.Slots.ForEach(slot => GoOn(fire, slot));
        return true;
    }

    void GoOn(Fire fire, Slot slot)
    {
        (slot.Mission, slot.Progress, slot.DoneAt) = (slot.Mission + 1, 0, null);
        // After the last step there is no row and DoneAt stays null: a slot with 3 steps ends at
        // step 4.
        if (MissionOf(fire, slot) is { autoCompletionRequiredTime: > 0 and var seconds })
            slot.DoneAt = Now.AddSeconds(seconds);
    }

    public override void Did(Hero hero, Deed deed, int count)
    {
        var wanted = deed switch
        {
            Deed.Kill => OrdealQuestFacts.Monsters,
            Deed.BountyHunter => OrdealQuestFacts.Bounties,
            Deed.DimensionRaid => OrdealQuestFacts.Raids,
            Deed.HolyWar => OrdealQuestFacts.HolyWar,
            Deed.Merit => OrdealQuestFacts.Merit,
            _ => 0,
        };
        // Peek is enough to see whether the deed matters; State is fetched only when something
        // will change.
        var fire = hero.Peek<Fire>();
        if (wanted == 0 || fire.IsPassed || !fire.Slots.Exists(Wants))
            return;
        fire = hero.State<Fire>();
        // The list is fixed before counting, because a slot that reaches its target no longer
        // passes Wants and the client would not be told of its last gain.
        var slots = fire.Slots.FindAll(Wants);
        slots.ForEach(slot => slot.Progress += count);
        Tell(
            hero,
            new SEBOrdealQuestSlotProgressCountsUpdatedEventBody
            {
                progressCounts =
                [
                    .. slots.Select(slot => new PDHeroOrdealQuestSlotProgressCount { index = slot.Index, progressCount = slot.Progress }),
                ],
            }
        );

        // Counting stops at the target, though one deed may overshoot it: 9 of 10 plus 3 makes 12.
        // The surplus is lost, as GoOn starts the next step at 0.
        bool Wants(Slot slot) => MissionOf(fire, slot) is { } mission && mission.type == wanted && slot.Progress < mission.targetCount;
    }

    OrdealQuestSlotCompleteResponseBody OrdealQuestSlotComplete(Hero hero, OrdealQuestSlotCompleteCommandBody command)
    {
        var fire = hero.State<Fire>();
        var slot = fire.Slots.Find(slot => slot.Index == command.index) ?? throw Refuse(101);
        var mission = MissionOf(fire, slot) ?? throw Refuse(101);
        // Either the time or the progress is enough. For a step without a timer DoneAt is null,
        // the comparison is false and progress decides. A step due in 2 seconds is already
        // accepted.
        Require(slot.DoneAt <= Now + s_haste || ProgressOf(hero, slot, mission.type) >= mission.targetCount, 102);
        GoOn(fire, slot);
        // The sheet is read after the experience is given, so the answer shows any new level.
        var (gained, sheet) = (Teach(hero, OrdealQuestFacts.TrialMinutes), hero.Sheet);
        return new()
        {
            nextMissionNo = MissionOf(fire, slot)?.missionNo ?? 0,
            acquiredExp = gained,
            level = sheet.Level,
            exp = sheet.Exp,
            maxHP = The<Growth>().MaxHpOf(hero),
            hp = sheet.Hp,
        };
    }

    OrdealQuestCompleteResponseBody OrdealQuestComplete(Hero hero)
    {
        var fire = hero.State<Fire>();
        Require(fire.No > 0 && !fire.IsPassed, 101);
        // A slot without a row for its current step has completed its last one.
        Require(fire.Slots.TrueForAll(slot => MissionOf(fire, slot) == null), 102);
        // Has to be set before the reward, as Begin refuses to start anything while the current
        // ordeal isn't passed.
        fire.IsPassed = true;
        // The answer carries the next ordeal, even if only this reward has given the hero the level for it.
        var (gained, sheet) = (Teach(hero, OrdealQuestFacts.OrdealMinutes), hero.Sheet);
        // Does nothing if a level-up from the reward has already started the next ordeal, since
        // that one isn't passed yet. If no new ordeal starts, IsPassed stays true and nextQuest is
        // null.
        Begin(hero);
        return new()
        {
            nextQuest = fire.IsPassed ? null : Seen(hero),
            acquiredExp = gained,
            level = sheet.Level,
            exp = sheet.Exp,
            maxHP = The<Growth>().MaxHpOf(hero),
            hp = sheet.Hp,
        };
    }

    /// <summary>
    /// The experience is worth the given minutes at the level that the hero has before the gain.
    /// </summary>
    long Teach(Hero hero, int minutes) => The<Growth>().Gain(hero, Numbers.Worth(hero.Sheet.Level, minutes));

    /// <summary>Some trials look at what the hero has, the others count what it does.</summary>
    int ProgressOf(Hero hero, Slot slot, int type) => type switch
    {
        OrdealQuestFacts.MountLevel => The<Mounts>().LevelOf(hero),
        OrdealQuestFacts.WingLevel => The<Wings>().LevelOf(hero),
        OrdealQuestFacts.Rank => hero.Peek<HeroSheet>().RankNo,
        _ => slot.Progress,
    };

    WPDOrdealQuest? Quest(int no) => Data.One(Data.Rows.ordealQuests, row => row.questNo, no);
    WPDOrdealQuestMission? MissionOf(Fire fire, Slot slot) =>
        Data.One(Data.Rows.ordealQuestMissions, row => (row.questNo, row.slotIndex, row.missionNo), (fire.No, slot.Index, slot.Mission));

    /// <summary>
    /// Null until the first ordeal has started. A remaining time of 0 can mean that the wait is
    /// over or that the step has no timer.
    /// </summary>
    PDHeroOrdealQuest? Seen(Hero hero) => hero.Peek<Fire>() is not { No: > 0 } fire ? null : new()
    {
        questNo = fire.No,
        completed = fire.IsPassed,
        slots = [.. fire.Slots.Select(slot => new PDHeroOrdealQuestSlot
        {
            index = slot.Index,
            missionNo = MissionOf(fire, slot)?.missionNo ?? 0,
            progressCount = slot.Progress,
            remainingTime = slot.DoneAt is { } end ? (float)Math.Max(0, (end - Now).TotalSeconds) : 0,
        })],
    };

    sealed class Slot
    {
        /// <summary>
        /// Mission is the number of the current step, counted from 1, and Progress belongs to that
        /// step alone.
        /// </summary>
        public int Index, Mission, Progress;

        /// <summary>When waiting completes it.</summary>
        public DateTimeOffset? DoneAt;
    }

    sealed class Fire
    {
        /// <summary>
        /// Number of the current or last passed ordeal; IsPassed tells which of the two it is.
        /// </summary>
        public int No;
        public bool IsPassed;
        public List<Slot> Slots = [];
    }
}
