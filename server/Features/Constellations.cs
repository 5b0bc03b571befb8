/*
 * Keeps each hero's constellations, the stars lit in them and the essence that pays for them.
 * Every step of a constellation holds a cursor, cycle and entryNo, which names the star to light
 * next, not the last one lit. Once a step is activated, the cursor rests on its final star, and
 * that one is lit too. Lighting moves the cursor through GoOn, while StrengthenBesides reads it
 * back to find the bonuses earned. Open runs at login, after a level gain and when the story goes
 * on, and it converts old saves before it adds anything.
 */
using ClientCommon;
using WebCommon;

namespace Server;

/// <summary>
/// Constellations, which open automatically, and their stars. An attempt to light a star costs the same whether it succeeds or not.
/// </summary>
[StoredAs("Stars")]
sealed class Constellations : Rules
{
    const int EssenceItem = 46, PureEssenceItem = 47, ByLevel = 1;

    /// <summary>How much each failure raises the chance of the next attempt, in hundredths of a percent.</summary>
    const int Comfort = 500;

    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        // Opened before the list is read, so the answer already holds the new constellations and
        // no separate event is needed.
        Open(hero);
        var sky = hero.State<Sky>();
        (login.constellations, login.starEssense, login.dailyStarEssenseItemUseCount) = (
            sky.Signs.ToArray(),
            sky.Essence,
            sky.Uses.On(Today)
        );
    }

    public override void StrengthenBesides(Hero hero, Attrs attrs)
    {
        foreach (var sign in hero.Peek<Sky>().Signs)
            foreach (var step in sign.steps)
            {
                // The last completed round. A step that is still working on cycle 3 gets the
                // bonuses of round 2. Rounds before that aren't added up, so the rows of one round
                // stand for all the progress so far.
                var round = step.activated ? step.cycle : step.cycle - 1;
                foreach (
                    var row in Data.Many(
                        Data.Rows.constellationCycleBuffs,
                        row => (row.constellationId, row.step, row.cycle),
                        (sign.id, step.step, round)
                    )
                )
                    attrs.Add(row.attrId, Data.AttrValue(row.attrValueId));
                // The last star lit, one before the cursor unless the step is activated. With the
                // cursor at cycle 2, star 3, it is (2, 2). At cycle 2, star 1, it is the final
                // star of round 1. Only the rows of this one star count, not those of the stars
                // before it.
                var last =
                    step.activated ? (step.cycle, step.entryNo)
                    : step.entryNo > 1 ? (step.cycle, step.entryNo - 1)
                    : (round, LightsOf(sign.id, step.step, round));
                foreach (
                    var row in Data.Many(
                        Data.Rows.constellationEntryBuffs,
                        row => (row.constellationId, row.step, row.cycle, row.entryNo),
                        (sign.id, step.step, last.Item1, last.Item2)
                    )
                )
                    attrs.Add(row.attrId, Data.AttrValue(row.attrValueId));
            }
    }

    public override void LevelUp(Hero hero) => OpenAndTell(hero);
    public override void StoryWentOn(Hero hero) => OpenAndTell(hero);

    void OpenAndTell(Hero hero)
    {
        if (Open(hero) is { Length: > 0 } opened)
            Tell(hero, new SEBConstellationOpenedEventBody { constellations = opened });
    }

    /// <summary>Opens the constellations that the hero is ready for, each with its first step.</summary>
    PDHeroConstellation[] Open(Hero hero)
    {
        // This is the list in the hero's state itself, so adding to it below is what keeps the new
        // constellations.
        var signs = Gathered(hero.State<Sky>()).Signs;
        // The array is complete before AddRange changes the list that the query looks through.
        PDHeroConstellation[] opened =
        [
            .. from row in Data.Rows.constellations ?? []
            where !signs.Exists(sign => sign.id == row.constellationId) && IsReady(hero, row)
            select new PDHeroConstellation { id = row.constellationId, steps = [NewStep(1)] },
        ];
        signs.AddRange(opened);
        return opened;
    }

    /// <summary>
    /// Converts old saved games. A round once had twelve small lights, the last of which completed it. Stars that were lit then stay lit.
    /// </summary>
    Sky Gathered(Sky sky)
    {
        const int small = 11;
        foreach (var sign in sky.IsGathered ? [] : sky.Signs)
            foreach (var step in sign.steps)
            {
                var lights = LightsOf(sign.id, step.step, step.cycle);
                // Scales the lit stars to the new number and rounds up, so that no progress is
                // lost. With 4 stars per round, an old cursor at 6 has 5 lit: (5 * 3 + 10) / 11 =
                // 2, so the new cursor is 3. An old cursor at 1 stays at 1, and one at 12 becomes
                // 4, so an unfinished round never turns into a finished one.
                step.entryNo = step.activated ? lights : 1 + ((step.entryNo - 1) * (lights - 1) + small - 1) / small;
            }
        // Also set for a hero without constellations. Otherwise those opened next would be
        // converted at the following call, although they already count in the new way.
        sky.IsGathered = true;
        return sky;
    }

    /// <summary>
    /// Any condition type other than ByLevel is taken as a main quest that must be completed.
    /// </summary>
    bool IsReady(Hero hero, WPDConstellation sign) => sign.requiredConditionType == ByLevel
        ? hero.Peek<HeroSheet>().Level >= sign.requiredConditionValue
        : The<MainQuests>().HasCompleted(hero, sign.requiredConditionValue);

    static PDHeroConstellationStep NewStep(int step) => new() { step = step, cycle = 1, entryNo = 1 };

    ConstellationEntryActivateResponseBody ConstellationEntryActivate(Hero hero, ConstellationEntryActivateCommandBody command)
    {
        var (sky, sheet) = (hero.State<Sky>(), hero.Sheet);
        var step = StepOf(sky, command.constellationId, command.step);
        // The client must name the very star at the cursor. After a success the cursor has moved,
        // so a repeated command is refused. After a failure it hasn't, and the same command is a
        // new attempt.
        Require(step is { activated: false } && (step.cycle, step.entryNo) == (command.cycle, command.entryNo), 101);
        var light = Data.One(
            Data.Rows.constellationEntries,
            row => (row.constellationId, row.step, row.cycle, row.entryNo),
            (command.constellationId, step.step, step.cycle, step.entryNo)
        ) ?? throw Refuse(102);
        Require(sky.Essence >= light.requiredStarEssense, 103);
        sheet.PayGold(light.requiredGold, 104);
        sky.Essence -= light.requiredStarEssense;
        // The roll is from 0 to 9999. With a rate of 3000 and two failures behind it, the chance
        // is 3000 + 1000, or 40%. From a sum of 10000 on, the attempt can't fail.
        var success = Random.Next(10_000) < light.successRate + step.failPoint;
        if (success)
            GoOn(command.constellationId, step);
        // A success clears the bonus, so it isn't carried over to the next star.
        step.failPoint = success ? 0 : step.failPoint + Comfort;
        return new()
        {
            success = success,
            failPoint = step.failPoint,
            starEssense = sky.Essence,
            gold = sheet.Gold,
            maxHP = The<Growth>().Refresh(hero).MaxHp,
        };
    }

    /// <summary>On to the next star, or to the first one of the next round. After the last one the step stays activated.</summary>
    void GoOn(int sign, PDHeroConstellationStep step)
    {
        // In a round of 4 stars the cursor goes from 3 to 4, and from 4 to star 1 of the next
        // round. If that round has no stars, the cursor stays on 4 and only the flag changes.
        if (step.entryNo < LightsOf(sign, step.step, step.cycle))
            step.entryNo++;
        else if (LightsOf(sign, step.step, step.cycle + 1) > 0)
            (step.cycle, step.entryNo) = (step.cycle + 1, 1);
        else
            step.activated = true;
    }

    /// <summary>
    /// The highest star number in a round, or 0 if the data has no such round. GoOn relies on that
    /// 0 to notice that there is nothing further to light.
    /// </summary>
    int LightsOf(int sign, int step, int round) =>
        Data.Many(Data.Rows.constellationEntries, row => (row.constellationId, row.step, row.cycle), (sign, step, round))
            .Select(row => row.entryNo)
            .DefaultIfEmpty()
            .Max();

    ConstellationStepOpenResponseBody ConstellationStepOpen(Hero hero, ConstellationStepOpenCommandBody command)
    {
        var (sky, sheet) = (hero.State<Sky>(), hero.Sheet);
        var row = Data.One(Data.Rows.constellationSteps, row => (row.constellationId, row.step), (command.constellationId, command.step));
        // The step before must have gone beyond its first round. If it isn't open, the comparison
        // with null is false and the command is refused, which also holds for a first step,
        // because only Open adds that one.
        Require(
            row != null && StepOf(sky, row.constellationId, row.step) == null && StepOf(sky, row.constellationId, row.step - 1)?.cycle > 1,
            101
        );
        sheet.PayDia(row.requiredDia, 101);
        // Can't be null, because the step before was found in this same constellation.
        var sign = sky.Signs.Find(sign => sign.id == row.constellationId)!;
        sign.steps = [.. sign.steps, NewStep(row.step)];
        return new() { ownDia = sheet.OwnDia, unOwnDia = sheet.UnOwnDia };
    }

    StarEssenseItemUseResponseBody StarEssenseItemUse(Hero hero, StarEssenseItemUseCommandBody command)
    {
        var (sky, item) = (hero.State<Sky>(), The<Inventory>().Usable(hero, command.slotIndex, EssenceItem, command.useCount));
        // The limit comes from the item used, but the count is shared by all items of this kind.
        // With a limit of 10 and 8 used today, using 3 more is refused.
        Require(sky.Uses.On(Today) + command.useCount <= item.value2, 101);
        sky.Uses.Add(Today, command.useCount);
        sky.Essence += item.value1 * command.useCount;
        return new()
        {
            date = Today,
            dailyStarEssenseItemUseCount = sky.Uses.On(Today),
            starEssesne = sky.Essence,
            changedInventorySlot = The<Inventory>().TakeFrom(hero, command.slotIndex, command.useCount),
        };
    }

    PremiumStarEssenseItemUseResponseBody PremiumStarEssenseItemUse(Hero hero, PremiumStarEssenseItemUseCommandBody command)
    {
        // This kind has no daily limit and doesn't count towards that of the other one.
        var (sky, item) = (hero.State<Sky>(), The<Inventory>().Usable(hero, command.slotIndex, PureEssenceItem, command.useCount));
        sky.Essence += item.value1 * command.useCount;
        return new()
        {
            starEssesne = sky.Essence,
            changedInventorySlot = The<Inventory>().TakeFrom(hero, command.slotIndex, command.useCount),
        };
    }

    /// <summary>
    /// Null if either the constellation or the step isn't open. Otherwise it is the stored step
    /// itself, so callers change the hero's state through it.
    /// </summary>
    static PDHeroConstellationStep? StepOf(Sky sky, int sign, int step) =>
        sky.Signs.Find(known => known.id == sign)?.steps.FirstOrDefault(known => known.step == step);

    public sealed class Sky
    {
        public List<PDHeroConstellation> Signs = [];

        /// <summary>Whether the stars were converted to today's number per round.</summary>
        public bool IsGathered;
        public int Essence;
        public DailyCount Uses = new();
    }
}
