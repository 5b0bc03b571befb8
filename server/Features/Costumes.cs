/*
 * Manages a hero's wardrobe: getting costumes, wearing them, enchanting them, giving them effects
 * and collecting sets. A costume is identified by its id, and Worn and the commands refer to that.
 * Every unexpired costume adds its bonus, worn or not, and an activated set adds another. Changes
 * that affect these bonuses are followed by a refresh through Growth. Expire clears out old
 * costumes every second, but the lookups check the end time themselves and don't depend on it.
 */
using ClientCommon;
using WebCommon;

namespace Server;

/// <summary>
/// Costumes, some permanent, some for a few days. They can be worn, enchanted and given an effect, and a complete set makes its owner
/// stronger.
/// </summary>
sealed class Costumes : Rules
{
    /// <summary>
    /// Certain is the chance that can't fail, so success rates are in hundredths of a percent.
    /// </summary>
    const int CostumeItem = 43, Certain = 10000;

    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        var wardrobe = StateOf(hero);
        // Expired costumes go without an event here, because the login answer carries the whole
        // list.
        wardrobe.Owned.RemoveAll(HasExpired);
        wardrobe.Worn = WornBy(hero)?.Id ?? 0; // or the hero would wear it again as soon as the player gets another
        login.costumes = wardrobe.Owned.Select(Shown).ToArray();
        (login.equippedCostumeId, login.costumeCollectionId, login.costumeCollectionActivated) = (
            WornBy(hero)?.Id ?? -1,
            wardrobe.SetId,
            wardrobe.IsSetActive
        );
    }

    /// <summary>
    /// Nothing worn is shown to others as 0, whereas the login answer uses -1 for it.
    /// </summary>
    public override void Describe(Hero hero, PDHero record) =>
        (record.equippedCostumeId, record.appliedCostumeEffectId) = WornBy(hero) is { } worn ? (worn.Id, worn.EffectId) : (0, 0);

    public override void StrengthenBesides(Hero hero, Attrs attrs)
    {
        var wardrobe = hero.Peek<Wardrobe>();
        foreach (var costume in wardrobe.Owned.Where(costume => !HasExpired(costume)))
            foreach (
                var row in Data.Many(Data.Rows.costumeEnchantLevelAttrs, row => (row.costumeId, row.enchantLevel), (costume.Id, costume.Level))
            )
                attrs.Add(row.attrId, Data.AttrValue(row.attrValueId));
        // Whether the set is complete is checked only on activation, so the bonus stays when a
        // temporary costume of the set runs out later.
        if (wardrobe.IsSetActive)
            foreach (var row in Data.Many(Data.Rows.costumeCollectionAttrs, row => row.costumeCollectionId, wardrobe.SetId))
                attrs.Add(row.attrId, Data.AttrValue(row.attrValueId));
    }

    /// <summary>A temporary costume can be extended. A permanent one that the hero already has isn't used up again.</summary>
    CostumeItemUseResponseBody CostumeItemUse(Hero hero, CostumeItemUseCommandBody command)
    {
        var row = RowOf(The<Inventory>().Usable(hero, command.slotIndex, CostumeItem).value1) ?? throw Refuse(Refusal.NotAllowed);
        var owned = StateOf(hero).Owned;
        // An expired costume that hasn't been cleared away yet counts as not owned.
        var costume = owned.Find(costume => costume.Id == row.costumeId && !HasExpired(costume));
        Require(costume == null || row.periodLimitDay > 0, Refusal.NotAllowed);
        if (costume == null)
        {
            // Drops an expired copy, so that there is one entry per id. The new one starts without
            // the old level, luck and effect.
            owned.RemoveAll(old => old.Id == row.costumeId);
            // Ends starts at the present moment, so that the days added below count from now.
            owned.Add(costume = new() { Id = row.costumeId, Ends = Now.UtcDateTime });
        }
        // Days are added to the time left: with 3 days left, a costume for 7 days then lasts 10.
        // DateTime.MaxValue marks a permanent one.
        costume.Ends = row.periodLimitDay > 0 ? costume.Ends.AddDays(row.periodLimitDay) : DateTime.MaxValue;
        var slot = The<Inventory>().TakeFrom(hero, command.slotIndex);
        The<Growth>().RefreshAndTell(hero);
        return new() { costumeId = costume.Id, remainingTime = Shown(costume).remainingTime, changedInventorySlot = slot };
    }

    void CostumeEquip(Hero hero, CostumeEquipCommandBody command)
    {
        var costume = Find(hero, command.costumeId, 101);
        // If the costume isn't in the data, the comparison with null is false and the command is
        // refused.
        Require(hero.Sheet.Level >= RowOf(costume.Id)?.requiredHeroLevel, 101);
        StateOf(hero).Worn = costume.Id;
        Tell(
            InView(hero),
            new SEBHeroCostumeEquippedEventBody
            {
                heroId = hero.Id,
                costumeId = costume.Id,
                costumeEffectId = costume.EffectId,
            }
        );
    }

    void CostumeUnequip(Hero hero)
    {
        Require(WornBy(hero) != null, Refusal.NotAllowed);
        StateOf(hero).Worn = 0;
        Tell(InView(hero), new SEBHeroCostumeUnequippedEventBody { heroId = hero.Id });
    }

    CostumeEffectApplyResponseBody CostumeEffectApply(Hero hero, CostumeEffectApplyCommandBody command)
    {
        var costume = Find(hero, command.costumeId, 101);
        var effect = Data.One(Data.Rows.costumeEffects, row => row.costumeEffectId, command.costumeEffectId)
            ?? throw Refuse(Refusal.NotAllowed);
        // Refused before anything is taken, so no item is spent on an effect that the costume
        // already has.
        Require(costume.EffectId != effect.costumeEffectId, Refusal.NotAllowed);
        costume.EffectId = effect.costumeEffectId;
        var slots = The<Inventory>().Take(hero, effect.requiredItemId, 1, 101);
        // Both are the object stored in the wardrobe, so comparing references is enough. Others
        // see only the worn costume and needn't hear about the rest.
        if (WornBy(hero) == costume)
            Tell(InView(hero), new SEBHeroCostumeEffectAppliedEventBody { heroId = hero.Id, costumeEffectId = costume.EffectId });
        return new() { changedInventorySlot = slots[0] };
    }

    /// <summary>A failed attempt costs the same but adds luck. When that is full, the next attempt can't fail.</summary>
    CostumeEnchantResponseBody CostumeEnchant(Hero hero, CostumeEnchantCommandBody command)
    {
        var costume = Find(hero, command.costumeId, Refusal.NotAllowed);
        var level = Data.One(Data.Rows.costumeEnchantLevels, row => row.enchantLevel, costume.Level);
        // The level needs a row of its own, which holds the costs, and a row for the next level.
        // If the rows end at level 5, a costume at level 5 is refused.
        Require(level != null && Data.One(Data.Rows.costumeEnchantLevels, row => row.enchantLevel, costume.Level + 1) != null, 101);
        var slots = The<Inventory>().Take(hero, Data.Config.costumeEnchantItemId, level.nextLevelUpRequiredItemCount, 101);
        // Luck counts the failures at this level. With a maximum of 3, the fourth attempt succeeds
        // without a roll. Otherwise a rate of 2500 means 25%.
        if (costume.Luck >= level.nextLevelUpMaxLuckyValue || Random.Next(Certain) < level.nextLevelUpSuccessRate)
        {
            (costume.Level, costume.Luck) = (costume.Level + 1, 0);
            // Only reaching the highest level is announced.
            if (Data.One(Data.Rows.costumeEnchantLevels, row => row.enchantLevel, costume.Level + 1) == null)
                The<Chatting>()
                    .Announce(hero, new PDCostumeEnchantmentSystemMessage { costumeId = costume.Id, enchantLevel = costume.Level });
        }
        else
            costume.Luck++;
        return new()
        {
            enchantLevel = costume.Level,
            luckyValue = costume.Luck,
            maxHP = The<Growth>().Refresh(hero).MaxHp,
            changedInventorySlots = slots,
        };
    }

    /// <summary>Picks another set to collect. The bonus of the previous one is lost.</summary>
    CostumeCollectionShuffleResponseBody CostumeCollectionShuffle(Hero hero)
    {
        var wardrobe = StateOf(hero);
        // The present set is left out, so a shuffle that is paid for always brings a different
        // one.
        var others = (Data.Rows.costumeCollections ?? []).Where(set => set.costumeCollectionId != wardrobe.SetId).ToArray();
        Require(others.Length > 0, Refusal.NotAllowed);
        var slots = The<Inventory>()
            .Take(hero, Data.Config.costumeCollectionShuffleItemId, Data.Config.costumeCollectionShuffleItemCount, 101);
        (wardrobe.SetId, wardrobe.IsSetActive) = (others[Random.Next(others.Length)].costumeCollectionId, false);
        // Refreshed after the old bonus is gone. The answer includes the current health as well as
        // the maximum.
        var (maxHp, hp) = The<Growth>().Refresh(hero);
        return new() { collectionId = wardrobe.SetId, maxHP = maxHp, hp = hp, changedInventorySlots = slots };
    }

    CostumeCollectionActivateResponseBody CostumeCollectionActivate(Hero hero)
    {
        var wardrobe = StateOf(hero);
        var set = Data.One(Data.Rows.costumeCollections, row => row.costumeCollectionId, wardrobe.SetId)
            ?? throw Refuse(Refusal.NotAllowed);
        // The costumes only have to be owned and unexpired, not worn. A set that is already active
        // is refused, so it can't be paid for twice.
        Require(!wardrobe.IsSetActive && Data.Many(Data.Rows.costumeCollectionEntries, row => row.costumeCollectionId, wardrobe.SetId)
            .All(entry => wardrobe.Owned.Exists(costume => costume.Id == entry.costumeId && !HasExpired(costume))), 101);
        var slots = The<Inventory>().Take(hero, Data.Config.costumeCollectionActivationItemId, set.activationItemCount, 102);
        wardrobe.IsSetActive = true;
        return new() { maxHP = The<Growth>().Refresh(hero).MaxHp, changedInventorySlots = slots };
    }

    [Every(1)]
    void Expire(Hero hero)
    {
        // Most seconds nothing has expired, and the method ends here without touching the state or
        // refreshing the hero.
        if (!hero.Peek<Wardrobe>().Owned.Exists(HasExpired))
            return;
        var wardrobe = StateOf(hero);
        // Copied to an array, because the loop removes from the list it was taken from.
        foreach (var costume in wardrobe.Owned.Where(HasExpired).ToArray())
        {
            wardrobe.Owned.Remove(costume);
            Tell(hero, new SEBCostumePeriodExpiredEventBody { costumeId = costume.Id });
            if (wardrobe.Worn != costume.Id)
                continue;
            wardrobe.Worn = 0;
            Tell(InView(hero), new SEBHeroCostumeUnequippedEventBody { heroId = hero.Id });
        }
        // Once after the loop, however many costumes have expired, since each of them gave a bonus
        // even if it wasn't worn.
        The<Growth>().RefreshAndTell(hero);
    }

    WPDCostume? RowOf(int id) => Data.One(Data.Rows.costumes, row => row.costumeId, id);

    /// <summary>
    /// A permanent costume ends at DateTime.MaxValue and so doesn't expire.
    /// </summary>
    bool HasExpired(Costume costume) => costume.Ends <= Now.UtcDateTime;

    /// <summary>
    /// The costume with this id if the hero has it and it hasn't expired; otherwise the command is
    /// refused with the caller's code.
    /// </summary>
    Costume Find(Hero hero, int id, int codeIfNot) =>
        StateOf(hero).Owned.Find(costume => costume.Id == id && !HasExpired(costume)) ?? throw Refuse(codeIfNot);

    /// <summary>
    /// Null if nothing is worn, and also once the worn costume has expired, even before Expire has
    /// reset Worn.
    /// </summary>
    Costume? WornBy(Hero hero) =>
        hero.Peek<Wardrobe>() is var wardrobe ? wardrobe.Owned.Find(costume => costume.Id == wardrobe.Worn && !HasExpired(costume)) : null;

    /// <summary>
    /// A remainingTime of 0 stands for a permanent costume, not for one that has run out.
    /// </summary>
    PDHeroCostume Shown(Costume costume) => new()
    {
        costumeId = costume.Id,
        costumeEffectId = costume.EffectId,
        enchantLevel = costume.Level,
        luckyValue = costume.Luck,
        remainingTime = costume.Ends == DateTime.MaxValue ? 0 : (float)(costume.Ends - Now.UtcDateTime).TotalSeconds,
    };

    /// <summary>Everybody has a set to collect from the start.</summary>
    Wardrobe StateOf(Hero hero)
    {
        var wardrobe = hero.State<Wardrobe>();
        // A SetId of 0 means that no set was chosen yet. It stays 0 if the data has no sets, and
        // activation is then refused.
        if (wardrobe.SetId == 0 && Data.Rows.costumeCollections is [var first, ..])
            wardrobe.SetId = first.costumeCollectionId;
        return wardrobe;
    }

    internal sealed class Wardrobe
    {
        public List<Costume> Owned = [];
        /// <summary>
        /// Worn is the id of a costume in Owned, or 0 for none. It may briefly name an expired one,
        /// so read it through WornBy.
        /// </summary>
        public int Worn, SetId;
        public bool IsSetActive;
    }

    internal sealed class Costume
    {
        /// <summary>
        /// Luck goes back to 0 with every level gained.
        /// </summary>
        public int Id, EffectId, Level, Luck;
        /// <summary>
        /// In UTC, like the time it is compared with.
        /// </summary>
        public DateTime Ends;
    }
}
