/*
 * Fills the wing tables: wings, steps and levels, the parts that grow with each step, and memory
 * pieces. World.Build finds Wings by its attribute, and Wings calls MemoryPieces itself. Later
 * tables are queried from earlier ones in _data, so the order of the statements matters. Amounts
 * that pass through Value double as ids, and Finish writes their rows.
 */
using WebCommon;

namespace SampleWorld;

sealed partial class WorldBuilder
{
    const int WingSteps = 3, LevelsPerWingStep = 5;

    /// <summary>
    /// Three wings. The first one comes with a level, the second at the end of the first step, and the third is sold for honour.
    /// </summary>
    [Feature]
    void Wings()
    {
        // Templates and worth are matched by index, so a new wing needs an entry in both.
        string[] templates = ["wing-sparrow", "wing-robin", "wing-heron"];
        (int Attr, int Amount)[] worth = [(Ids.Attr.MaxHp, 300), (Ids.Attr.Attack, 30), (Ids.Attr.MaxHp, 900)];
        _data.wings += [.. templates.Select((template, i) => new WPDWing
        {
            wingId = i + 1,
            nameKey = $"WING_NAME_{i + 1}",
            templateName = template,
            attrId = worth[i].Attr,
            attrValueId = Value(worth[i].Amount),
            acquisitionTextKey = $"WING_FROM_{i + 1}",
            memoryPieceInstallationEnabled = i > 0,
        })];
        // Only step 1 names a reward wing, number 2; the others carry 0. s_gradeColors must have
        // an entry at each step's index.
        _data.wingSteps += [.. Enumerable.Range(1, WingSteps).Select(step => new WPDWingStep
        {
            step = step,
            nameKey = $"WING_STEP_{step}",
            colorCode = s_gradeColors[step],
            enchantMaterialItemCount = step,
            rewardWingId = step == 1 ? 2 : 0,
        })];
        _data.wingStepLevels +=
        [
            .. from step in _data.wingSteps
            from level in Enumerable.Range(1, LevelsPerWingStep)
            select new WPDWingStepLevel
        {
            // The enchant limit counts levels across all steps: step 1 level 5 gives 3 * 5 * 2 =
            // 30, and step 2 level 1 gives 3 * 6 * 3 = 54.
            step = step.step,
            level = level,
            nextLevelUpRequiredExp = 40 * step.step * level,
            accEnchantLimitCount = 3 * ((step.step - 1) * LevelsPerWingStep + level) * (step.step + 1),
        }];
        (int Attr, int Amount)[] parts =
        [
            (Ids.Attr.MaxHp, 12),
            (Ids.Attr.Attack, 1),
            (Ids.Attr.PhysicalDefense, 1),
            (Ids.Attr.MagicalDefense, 1),
        ];
        _data.wingParts += [.. parts.Select((part, i) => new WPDWingPart { partId = i + 1, attrId = part.Attr })];
        _data.wingStepParts += [.. from step in _data.wingSteps from part in _data.wingParts select new WPDWingStepPart
        {
            // Part ids start at 1, so partId - 1 leads back to the entry in parts; health at step
            // 3 gets 12 * 3 = 36.
            step = step.step, partId = part.partId, increaseAttrValueId = Value(parts[part.partId - 1].Amount * step.step),
        }];
        MemoryPieces();
        _data.gameConfig.wingOpenRequiredHeroLevel = 16;
        _data.gameConfig.wingOpenProvideWingId = 1;
    }

    void MemoryPieces()
    {
        int[] attrs = [Ids.Attr.MaxHp, Ids.Attr.Attack];
        _data.gameConfig.wingMemoryPieceInstallationRequiredHeroLevel = 18;
        _data.wingMemoryPieceTypes +=
        [
            new()
            {
                type = 1,
                descriptionKey = "MEMORY_DESC_1",
                requiredItemId = Ids.Item.PaleMemory,
            },
            new()
            {
                type = 2,
                descriptionKey = "MEMORY_DESC_2",
                requiredItemId = Ids.Item.BrightMemory,
            },
        ];
        // Wing 1 has the flag off, so two wings remain, which makes 4 slots, 6 steps and 12 slot
        // steps. The wings must already be in the table here.
        var wings = _data.wings.Where(wing => wing.memoryPieceInstallationEnabled).ToArray();
        _data.wingMemoryPieceSlots +=
        [
            .. from wing in wings
            from slot in Enumerable.Range(0, attrs.Length)
            select new WPDWingMemoryPieceSlot
            {
                wingId = wing.wingId,
                slotIndex = slot,
                attrId = attrs[slot],
                openStep = slot + 1,
            },
        ];
        _data.wingMemoryPieceSteps +=
        [
            .. from wing in wings
            from step in Enumerable.Range(1, 3)
            select new WPDWingMemoryPieceStep
            {
                wingId = wing.wingId,
                step = step,
                requiredMemoryPieceCount = step,
            },
        ];
        _data.wingMemoryPieceSlotSteps +=
        [
            .. from slot in _data.wingMemoryPieceSlots
            from step in Enumerable.Range(1, 3)
            let unit = slot.slotIndex == 0 ? 20 : 2
            select new WPDWingMemoryPieceSlotStep
        {
            // These are plain amounts, not ids from Value. Slot 0 at step 3 gets a maximum of 10 *
            // 20 * 3 = 600, with 40 up and 20 down; slot 1 gets a tenth of that.
            wingId = slot.wingId,
            slotIndex = slot.slotIndex,
            step = step,
            attrMaxValue = 10 * unit * step,
            attrIncBaseValue = 2 * unit,
            attrDecValue = unit,
        }];
    }
}
