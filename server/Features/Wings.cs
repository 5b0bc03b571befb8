/*
 * Keeps a hero's wings in its Plumage: those it owns, the one it wears, the step and level that
 * all share, the enchantments of each part, and the memory pieces of each wing. StateOf sets the
 * starting level and adds missing parts, so code that changes wings begins there. Strengthen turns
 * the state into attributes, and commands that alter these call Growth's Refresh afterwards to
 * report the new maximum HP. Enchant loops over CanEnchant, Improve and Grow, and Grow hands out a
 * wing through Give when a step is completed.
 */
using ClientCommon;
using SampleWorld;
using WebCommon;

namespace Server;

/// <summary>Wings: collecting and wearing them, the parts that all of them share, and the memory pieces of each.</summary>
sealed class Wings : Rules
{
    /// <summary>
    /// The item type that WingItemUse asks Usable for.
    /// </summary>
    const int WingItem = 29;

    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        var plumage = StateOf(hero);
        (login.wings, login.equippedWingId, login.wingStep, login.wingLevel, login.wingExp) = (
            plumage.Wings.ToArray(),
            plumage.Equipped,
            plumage.Step,
            plumage.Level,
            plumage.Exp
        );
        login.wingParts = plumage.Parts.ToArray();
    }

    /// <summary>
    /// 0 while the hero wears none.
    /// </summary>
    public override void Describe(Hero hero, PDHero record) => record.equippedWingId = hero.Peek<Plumage>().Equipped;

    public int LevelOf(Hero hero) => hero.Peek<Plumage>().Level;

    public void Show(Hero hero, HeroInfoResponseBody info)
    {
        var plumage = StateOf(hero);
        (info.wingStep, info.wingLevel, info.equippedWingId) = (plumage.Step, plumage.Level, plumage.Equipped);
        (info.wings, info.heroWingParts) = (plumage.Wings.Select(wing => wing.wingId).ToArray(), plumage.Parts.ToArray());
    }

    /// <summary>A champion gets its first wings when heroes do and the next ones some levels later. It wears the latest.</summary>
    public void Show(Champion champion, HeroInfoResponseBody info)
    {
        const int levelsPerWing = 6;
        // If wings open at level 20, a champion of level 33 has 13 / 6 = 2 further wings, 3 in
        // all, and wears the third in table order. The test for a negative number is needed
        // because -5 / 6 rounds to 0, which would give a wing too early.
        var levels = champion.Level - Data.Config.wingOpenRequiredHeroLevel;
        info.wings = levels < 0 ? [] : [.. (Data.Rows.wings ?? []).Take(1 + levels / levelsPerWing).Select(row => row.wingId)];
        info.equippedWingId = info.wings.LastOrDefault();
    }

    public override void Strengthen(Hero hero, Attrs attrs)
    {
        // All wings owned count here, not just the one worn, which is why WingEquip needs no
        // Refresh.
        var plumage = hero.Peek<Plumage>();
        foreach (var wing in plumage.Wings)
        {
            if (RowOf(wing.wingId) is { } row)
                attrs.Add(row.attrId, Data.AttrValue(row.attrValueId));
            // Only slots open at the wing's memory step count. One without a stored piece adds 0.
            foreach (var slot in SlotsOf(wing))
                attrs.Add(slot.attrId, wing.memoryPieceSlots?.FirstOrDefault(piece => piece.index == slot.slotIndex)?.accAttrValue ?? 0);
        }
        // Enchantments keep the gain of the step they were made in: 5 at step 1 with a gain of 10
        // and 3 at step 2 with a gain of 20 add 50 + 60 = 110.
        foreach (var part in plumage.Parts)
            foreach (var enchant in part.enchants ?? [])
                attrs.Add(
                    Data.One(Data.Rows.wingParts, row => row.partId, part.partId)?.attrId ?? 0,
                    enchant.enchantCount * GainOf(enchant.step, part.partId)
                );
    }

    /// <summary>Heroes get the first wing automatically at the level that opens wings.</summary>
    public override void LevelUp(Hero hero)
    {
        var config = Data.Config;
        // This is tested at each level-up, but Give returns null once the hero has the wing, so
        // the event isn't repeated. An id of 0 in the configuration turns the gift off.
        if (
            config.wingOpenProvideWingId > 0
            && hero.Sheet.Level >= config.wingOpenRequiredHeroLevel
            && Give(hero, config.wingOpenProvideWingId) is { } wing
        )
            Tell(hero, new SEBWingAcquisitionEventBody { wing = wing });
    }

    /// <summary>Gives a wing, unless the hero already has it or it doesn't exist.</summary>
    public PDHeroWing? Give(Hero hero, int wingId)
    {
        var wings = StateOf(hero).Wings;
        if (RowOf(wingId) is not { } row || wings.Exists(wing => wing.wingId == wingId))
            return null;
        // The wing starts at its lowest memory step, or at 0 if the table has none for it. Slots
        // are made for all steps at once, because PieceIn expects to find one whenever a later
        // step opens it.
        wings.Add(new()
        {
            wingId = wingId,
            memoryPieceStep = Data.Many(Data.Rows.wingMemoryPieceSteps, step => step.wingId, wingId)
                .Select(step => step.step)
                .DefaultIfEmpty()
                .Min(),
            memoryPieceSlots = Data.Many(Data.Rows.wingMemoryPieceSlots, slot => slot.wingId, row.wingId)
                .Select(slot => new PDHeroWingMemoryPieceSlot { index = slot.slotIndex })
                .ToArray(),
        });
        return wings[^1];
    }

    void WingEquip(Hero hero, WingEquipCommandBody command)
    {
        var plumage = StateOf(hero);
        Require(plumage.Wings.Exists(wing => wing.wingId == command.wingId), Refusal.NotAllowed);
        plumage.Equipped = command.wingId;
        Tell(InView(hero), new SEBHeroEquippedWingChangedEventBody { heroId = hero.Id, wingId = command.wingId });
    }

    WingItemUseResponseBody WingItemUse(Hero hero, WingItemUseCommandBody command)
    {
        var item = The<Inventory>().Usable(hero, command.slotIndex, WingItem);
        // Give comes before TakeFrom, so a hero who already has the wing is refused and keeps the
        // item.
        var wing = Give(hero, item.value1) ?? throw Refuse(101);
        return new()
        {
            addedWing = wing,
            changedInventorySlot = The<Inventory>().TakeFrom(hero, command.slotIndex),
            maxHP = The<Growth>().Refresh(hero).MaxHp,
        };
    }

    WingEnchantResponseBody WingEnchant(Hero hero, WingEnchantCommandBody command) => Enchant(hero, command.wingPartId, once: true);

    WingEnchantTotallyResponseBody WingEnchantTotally(Hero hero, WingEnchantTotallyCommandBody command) =>
        Enchant(hero, command.wingPartId, once: false).CopyTo(new WingEnchantTotallyResponseBody());

    /// <summary>Enchants a part once, or until the material runs out, the limit is reached or the wings rise a level.</summary>
    WingEnchantResponseBody Enchant(Hero hero, int partId, bool once)
    {
        // The step and level are noted at the start. Once Grow changes either, the loop ends, so
        // all passes have the same cost and improve the same entry.
        var (plumage, answer, count) = (StateOf(hero), new WingEnchantResponseBody(), 0);
        var part = plumage.Parts.Find(part => part.partId == partId) ?? throw Refuse(Refusal.NotAllowed);
        var (step, level, slots) = (plumage.Step, plumage.Level, Array.Empty<PDInventorySlot>());
        while ((count == 0 || !once) && CanEnchant(hero, plumage, part) && (plumage.Step, plumage.Level) == (step, level))
        {
            slots = [.. slots, .. The<Inventory>().Take(hero, Data.Config.wingEnchantItemId, StepOf(step)!.enchantMaterialItemCount, 101)];
            answer.changedEnchant = Improve(part, step, level);
            // The operator would skip Grow once a wing had been added, but a wing comes only with
            // a rise in level, which ends the loop anyway.
            answer.addedWing ??= Grow(hero, plumage);
            count++;
        }
        // If not even one pass was possible, nothing has been taken yet.
        Require(count > 0, 101);
        // Slots are gathered over all passes and looked up once at the end, to report their final
        // state.
        answer.changedInventorySlots = The<Inventory>().Current(hero, slots);
        (answer.wingStep, answer.wingLevel, answer.wingExp, answer.maxHp) = (
            plumage.Step,
            plumage.Level,
            plumage.Exp,
            The<Growth>().Refresh(hero).MaxHp
        );
        return answer;
    }

    /// <summary>
    /// False at the last level, where NextOf is null. The limit applies to the part's enchantments
    /// of all levels together: a limit of 10 with 6 made earlier leaves 4. Each step in use needs
    /// its row in wingSteps.
    /// </summary>
    bool CanEnchant(Hero hero, Plumage plumage, PDHeroWingPart part) =>
        LevelOf(plumage) is { } level
        && NextOf(plumage) != null
        && (part.enchants ?? []).Sum(enchant => enchant.enchantCount) < level.accEnchantLimitCount
        && The<Inventory>().CountOf(hero, Data.Config.wingEnchantItemId) >= StepOf(plumage.Step)!.enchantMaterialItemCount;

    static PDHeroWingEnchant Improve(PDHeroWingPart part, int step, int level)
    {
        // A part has one entry per step and level, and it is created with the first enchantment
        // there.
        var enchant = part.enchants?.FirstOrDefault(enchant => (enchant.step, enchant.level) == (step, level));
        if (enchant == null)
            part.enchants = [.. part.enchants ?? [], enchant = new() { step = step, level = level }];
        enchant.enchantCount++;
        return enchant;
    }

    /// <summary>Every enchantment brings the wings closer to the next level. Completing a step gives a new wing.</summary>
    PDHeroWing? Grow(Hero hero, Plumage plumage)
    {
        // At least 1, so a configured 0 can't halt the progress.
        plumage.Exp += Math.Max(1, Data.Config.wingEnchantExp);
        // With 100 required, 95 + 10 = 105 reaches the next level and 5 carry over. One call rises
        // a single level at most.
        if (plumage.Exp < LevelOf(plumage)!.nextLevelUpRequiredExp || NextOf(plumage) is not { } next)
            return null;
        // The reward must be read before the step changes, as it belongs to the completed one.
        // Within a step the id is 0, for which Give is expected to find no wing.
        var reward = next.step > plumage.Step ? StepOf(plumage.Step)!.rewardWingId : 0;
        (plumage.Exp, plumage.Step, plumage.Level) = (plumage.Exp - LevelOf(plumage)!.nextLevelUpRequiredExp, next.step, next.level);
        return Give(hero, reward);
    }

    /// <summary>
    /// Each piece raises the open slots. The simplest kind sometimes lowers one a little. When all slots are full, the next step opens.
    /// </summary>
    WingMemoryPieceInstallResponseBody WingMemoryPieceInstall(Hero hero, WingMemoryPieceInstallCommandBody command)
    {
        var wing = StateOf(hero).Wings.Find(wing => wing.wingId == command.wingId) ?? throw Refuse(Refusal.NotAllowed);
        var type = Data.One(Data.Rows.wingMemoryPieceTypes, row => row.type, command.wingMemoryPieceType)
            ?? throw Refuse(Refusal.NotAllowed);
        Require(
            hero.Sheet.Level >= Data.Config.wingMemoryPieceInstallationRequiredHeroLevel
                && RowOf(wing.wingId) is { memoryPieceInstallationEnabled: true },
            102
        );
        // A slot without a limit row compares with null, which is false, so it isn't open and
        // Shift gets a real limit. The list is fixed here because Shift may fill slots, which
        // would then be missing from the answer.
        var open = SlotsOf(wing).Where(slot => PieceIn(wing, slot).accAttrValue < LimitOf(wing, slot)?.attrMaxValue).ToArray();
        Require(open.Length > 0, 102);
        // Without a row for the wing's step, one piece is enough.
        var needed = Data.One(
            Data.Rows.wingMemoryPieceSteps,
            row => (row.wingId, row.step),
            (wing.wingId, wing.memoryPieceStep)
        )?.requiredMemoryPieceCount
            ?? 1;
        var slots = The<Inventory>().Take(hero, type.requiredItemId, needed, 101);
        // PieceIn returns the stored object, so Shift changes the wing itself. Only the first type
        // in the table can lower a slot.
        foreach (var slot in open)
            Shift(PieceIn(wing, slot), LimitOf(wing, slot)!, canFall: type == Data.Rows.wingMemoryPieceTypes[0]);
        // Goes up one step only if every open slot is full and the next number has a row. At the
        // last step the wing stays where it is.
        if (SlotsOf(wing).All(slot => PieceIn(wing, slot).accAttrValue >= LimitOf(wing, slot)?.attrMaxValue)
            && Data.One(Data.Rows.wingMemoryPieceSteps, row => (row.wingId, row.step), (wing.wingId, wing.memoryPieceStep + 1)) != null)
            wing.memoryPieceStep++;
        var (maxHp, hp) = The<Growth>().Refresh(hero);
        return new()
        {
            memoryPieceStep = wing.memoryPieceStep,
            changedWingMemoryPieceSlots = open.Select(slot => PieceIn(wing, slot)).ToArray(),
            maxHP = maxHp,
            hp = hp,
            changedInventorySlots = slots,
        };
    }

    void Shift(PDHeroWingMemoryPieceSlot piece, WPDWingMemoryPieceSlotStep limit, bool canFall)
    {
        const int oneIn = 5;
        // One time in five, a piece that can fall lowers the slot. The clamp keeps the value in
        // range: 95 + 10 with a maximum of 100 gives 100, and 3 - 5 gives 0.
        var change = canFall && Random.Next(oneIn) == 0 ? -limit.attrDecValue : limit.attrIncBaseValue;
        piece.accAttrValue = Math.Clamp(piece.accAttrValue + change, 0, limit.attrMaxValue);
    }

    static PDHeroWingMemoryPieceSlot PieceIn(PDHeroWing wing, WPDWingMemoryPieceSlot slot) =>
        wing.memoryPieceSlots.First(piece => piece.index == slot.slotIndex);

    IEnumerable<WPDWingMemoryPieceSlot> SlotsOf(PDHeroWing wing) =>
        Data.Many(Data.Rows.wingMemoryPieceSlots, row => row.wingId, wing.wingId).Where(slot => slot.openStep <= wing.memoryPieceStep);

    /// <summary>
    /// The limit in force is the last row not above the wing's step: with rows for steps 1 and 3, a
    /// wing at step 2 uses that of step 1. This relies on the rows standing in ascending order.
    /// </summary>
    WPDWingMemoryPieceSlotStep? LimitOf(PDHeroWing wing, WPDWingMemoryPieceSlot slot) =>
        Data.Many(Data.Rows.wingMemoryPieceSlotSteps, row => (row.wingId, row.slotIndex), (slot.wingId, slot.slotIndex))
            .LastOrDefault(row => row.step <= wing.memoryPieceStep);

    WPDWing? RowOf(int wingId) => Data.One(Data.Rows.wings, row => row.wingId, wingId);
    WPDWingStep? StepOf(int step) => Data.One(Data.Rows.wingSteps, row => row.step, step);
    WPDWingStepLevel? LevelOf(Plumage plumage) =>
        Data.One(Data.Rows.wingStepLevels, row => (row.step, row.level), (plumage.Step, plumage.Level));
    /// <summary>
    /// The order of the table is the path of advancement, across steps too. Null after the last
    /// row, or if the current level isn't listed.
    /// </summary>
    WPDWingStepLevel? NextOf(Plumage plumage) =>
        (Data.Rows.wingStepLevels ?? []).SkipWhile(row => (row.step, row.level) != (plumage.Step, plumage.Level)).Skip(1).FirstOrDefault();
    int GainOf(int step, int partId) =>
        Data.AttrValue(Data.One(Data.Rows.wingStepParts, row => (row.step, row.partId), (step, partId))?.increaseAttrValueId ?? 0);

    /// <summary>Everybody has all parts, including those added to the game later.</summary>
    Plumage StateOf(Hero hero)
    {
        var plumage = hero.State<Plumage>();
        // Step 0 means that the hero hasn't started yet, and the first row of the table is the
        // start.
        if (plumage.Step == 0 && Data.Rows.wingStepLevels is [var first, ..])
            (plumage.Step, plumage.Level) = (first.step, first.level);
        // Only parts the hero lacks are added, so further calls change nothing and enchantments
        // are kept.
        plumage.Parts.AddRange(
            (Data.Rows.wingParts ?? [])
                .Where(row => !plumage.Parts.Exists(part => part.partId == row.partId))
                .Select(row => new PDHeroWingPart { partId = row.partId })
        );
        return plumage;
    }

    sealed class Plumage
    {
        public List<PDHeroWing> Wings = [];
        public List<PDHeroWingPart> Parts = [];
        /// <summary>
        /// Exp counts towards the next level only, since Grow subtracts what a level cost.
        /// </summary>
        public int Equipped, Step, Level, Exp;
    }
}
