/*
 * Lets a player reroll the bonuses of a piece of gear in two stages. MainGearRefine takes payment
 * and stores proposals on the gear; MainGearRefinementApply later copies one of them over the real
 * bonuses and drops the rest. The wardrobe's Refined list holds gear ids in the order of their
 * last refinement, so that ForgetOldProposals can trim the oldest at login. RollBonuses also
 * serves newly given gear, with nothing kept.
 */
using ClientCommon;
using SampleWorld;

namespace Server;

/// <summary>The bonuses of gear: rolled when it is found, and rerolled as often as the player likes.</summary>
sealed partial class MainGears
{
    const int MultiRefinement = 3;

    /// <summary>
    /// At a new login, only this many pieces keep their open proposals, those refined last. The login carries them all and has to fit into
    /// one frame.
    /// </summary>
    const int MostRefined = 10;

    /// <summary>Rolls one or three proposals. Nothing changes on the gear until one is applied.</summary>
    MainGearRefineResponseBody MainGearRefine(Hero hero, MainGearRefineCommandBody command)
    {
        var (wardrobe, gear, turns) = (
            hero.State<Wardrobe>(),
            GearOf(hero, command.heroMainGearId),
            command.isSingleRefinement ? 1 : MultiRefinement
        );
        // Indices that match no bonus of this gear drop out here, so the price counts only bonuses
        // that are really kept.
        var kept = (gear.optionAttrs ?? []).Where(attr => command.protectedIndices?.Contains(attr.index) == true).ToArray();
        Require(BonusCountOf(gear) > kept.Length, 101);
        // The whole batch has to fit into the daily limit: with 8 of 10 used, a single turn passes
        // (9) but three are refused (11).
        Require(wardrobe.Refinements.On(Today) + turns <= VipOf(hero).mainGearRefinementMaxCount, 103);
        var slots = The<Inventory>().Take(hero, Data.Config.mainGearRefinementItemId, turns, 102);
        // Protection is paid for each turn, and the kind of item depends on how many bonuses are
        // kept.
        if (kept.Length > 0)
            slots = The<Inventory>().Current(hero, slots, The<Inventory>().Take(hero, ProtectionFor(kept.Length), turns, 102));
        wardrobe.Refinements.Add(Today, turns);
        gear.refinements = Enumerable.Range(1, turns).Select(turn => new PDHeroMainGearRefinement
        {
            turn = turn,
            attrs = RollBonuses(gear, kept).Select(attr => attr.CopyTo(new PDHeroMainGearRefinementAttr())).ToArray(),
        }).ToArray();
        // Removing before adding moves the id to the end, which marks it as refined last and
        // avoids duplicates.
        wardrobe.Refined.Remove(gear.id);
        wardrobe.Refined.Add(gear.id);
        Count(hero, Deed.Refine, turns);
        return new()
        {
            date = Today,
            refinementDailyCount = wardrobe.Refinements.On(Today),
            refinements = gear.refinements,
            changedInventorySlots = slots,
        };
    }

    MainGearRefinementApplyResponseBody MainGearRefinementApply(Hero hero, MainGearRefinementApplyCommandBody command)
    {
        var gear = GearOf(hero, command.heroMainGearId);
        var chosen = gear.refinements?.FirstOrDefault(refinement => refinement.turn == command.turn) ?? throw Refuse(Refusal.NotAllowed);
        gear.optionAttrs = chosen.attrs.Select(attr => attr.CopyTo(new PDHeroMainGearOptionAttr())).ToArray();
        // The proposals go together, so one refinement can't be applied twice.
        gear.refinements = [];
        var (maxHp, hp) = The<Growth>().Refresh(hero);
        return new() { optionAttrs = gear.optionAttrs, maxHp = maxHp, hp = hp };
    }

    static void ForgetOldProposals(Wardrobe wardrobe)
    {
        // With 13 ids the first 3 go; with 4 the difference is -6, and Max turns it into 0, since
        // a negative count would throw.
        wardrobe.Refined.RemoveRange(0, Math.Max(0, wardrobe.Refined.Count - MostRefined));
        foreach (var gear in wardrobe.Gears.Where(gear => !wardrobe.Refined.Contains(gear.id)))
            gear.refinements = [];
    }

    /// <summary>Better gear has more bonuses. All gear of one grade has the same number.</summary>
    int BonusCountOf(PDFullHeroMainGear gear) =>
        Math.Clamp(
            Data.MainGear(gear.mainGearId)?.grade ?? 0,
            Data.Config.mainGearOptionAttrMinCount,
            Math.Max(Data.Config.mainGearOptionAttrMinCount, Data.Config.mainGearOptionAttrMaxCount)
        );

    /// <summary>
    /// A kept bonus stays at its own index; the other places are rolled anew.
    /// </summary>
    PDHeroMainGearOptionAttr[] RollBonuses(PDFullHeroMainGear gear, PDHeroMainGearOptionAttr[] kept) =>
        Enumerable
            .Range(0, BonusCountOf(gear))
            .Select(index => kept.FirstOrDefault(attr => attr.index == index) ?? RollBonus(gear, index))
            .ToArray();

    PDHeroMainGearOptionAttr RollBonus(PDFullHeroMainGear gear, int index)
    {
        var bonus = Pick(Game.Luck.Bonuses.Where(bonus => bonus.Tier == Data.MainGear(gear.mainGearId)?.tier).ToArray(), bonus =>
            bonus.Weight
        );
        return new() { index = index, grade = bonus.Grade, attrId = bonus.AttrId, attrValueId = bonus.Amount };
    }

    int ProtectionFor(int count) =>
        Data.One(Data.Rows.mainGearRefinementRecipes, row => row.protectionCount, count)?.protectionItemId ?? throw Refuse(101);
}
