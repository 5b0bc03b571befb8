using WebCommon;

namespace SampleWorld;

/// <summary>The items that light stars. The plain kind can only be used a limited number of times a day.</summary>
public static class ConstellationFacts
{
    public const int Essence = 4601, PureEssence = 4701;
}

sealed partial class WorldBuilder
{
    /// <summary>
    /// Three constellations with four steps each, of three rounds with four stars. The first round of a step gives health, the second
    /// attack, the third defense. All of them together add a tenth to what a hero has.
    /// </summary>
    [Feature]
    void OpenConstellations()
    {
        const int ByLevel = 1, Signs = 3, Steps = 4, Rounds = 3, Lights = 4, PerDay = 20;
        int[] levels = [22, 25, 28], gems = [0, 60, 120, 200];

        Type(46, Treasures, 999); Type(47, Treasures, 999);
        Item(ConstellationFacts.Essence, 46, grade: 3, price: 10, use: 2, v1: 10, v2: PerDay, level: levels[0], tip: true);
        Item(ConstellationFacts.PureEssence, 47, grade: 4, price: 20, use: 2, v1: 10, level: levels[0], tip: true);
        _data.honorShopProducts +=
        [
            new()
            {
                productId = 4701,
                itemId = ConstellationFacts.PureEssence,
                itemOwned = true,
                requiredHonorPoint = 25,
                sortNo = 4701,
            },
        ];

        _data.constellations += [.. Enumerable.Range(1, Signs).Select(sign => new WPDConstellation
        {
            constellationId = sign,
            nameKey = $"STARSIGN_NAME_{sign}",
            requiredConditionType = ByLevel,
            requiredConditionValue = levels[sign - 1],
        })];
        _data.constellationSteps +=
        [
            .. from sign in _data.constellations
            from step in Enumerable.Range(1, Steps)
            select new WPDConstellationStep
        {
            constellationId = sign.constellationId, step = step, requiredDia = gems[step - 1],
        }];
        _data.constellationCycles +=
        [
            .. from step in _data.constellationSteps
            from round in Enumerable.Range(1, Rounds)
            select new WPDConstellationCycle
        {
            constellationId = step.constellationId, step = step.step, cycle = round,
        }];
        _data.constellationEntries +=
        [
            .. from round in _data.constellationCycles
            from light in Enumerable.Range(1, Lights)
            select new WPDConstellationEntry
        {
            constellationId = round.constellationId, step = round.step, cycle = round.cycle, entryNo = light,
            requiredStarEssense = 15 * (round.step + round.cycle),
            requiredGold = 300 * (round.step + round.cycle),
            successRate = 9500 - 1000 * round.cycle - 500 * round.step,
        }];

        // Only the last star and the last complete round of a step count, so each row contains the sum of those before it. The last star of
        // a round also gives the round's bonus.
        (int Attr, int Round, int Amount)[] gains =
        [
            (Ids.Attr.MaxHp, 1, 20),
            (Ids.Attr.Attack, 2, 1),
            (Ids.Attr.PhysicalDefense, 3, 1),
            (Ids.Attr.MagicalDefense, 3, 1),
        ];
        _data.constellationEntryBuffs +=
        [
            .. from light in _data.constellationEntries
            from gain in gains
            let lit = Math.Clamp((light.cycle - gain.Round) * Lights + light.entryNo, 0, Lights)
            where lit > 0
            select new WPDConstellationEntryBuff
        {
            constellationId = light.constellationId,
            step = light.step,
            cycle = light.cycle,
            entryNo = light.entryNo,
            attrId = gain.Attr,
            attrValueId = Value(gain.Amount * lit),
        }];
        (int Attr, int[] Amounts)[] gifts =
        [
            (Ids.Attr.MaxHp, [15, 15, 15]),
            (Ids.Attr.Attack, [1, 2, 2]),
            (Ids.Attr.PhysicalDefense, [0, 1, 2]),
            (Ids.Attr.MagicalDefense, [0, 1, 2]),
        ];
        _data.constellationCycleBuffs +=
        [
            .. from round in _data.constellationCycles
            from gift in gifts
            let amount = gift.Amounts[round.cycle - 1]
            where amount > 0
            select new WPDConstellationCycleBuff
        {
            constellationId = round.constellationId,
            step = round.step,
            cycle = round.cycle,
            attrId = gift.Attr,
            attrValueId = Value(amount),
        }];
    }
}
