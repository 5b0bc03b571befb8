namespace Mrvn;

public partial class CsPopupItemInfo
{
    /// <summary>A button that opens a page for working on the item.</summary>
    public readonly record struct Shortcut(string Key, Action Do);

    /// <summary>
    /// What the popup needs to know about one kind of item. Each kind has its own file; pages can pass their objects directly.
    /// </summary>
    public abstract class Thing
    {
        public CsInventorySlot? InBag { get; private set; }
        public CsWarehouseSlot? InWarehouse { get; private set; }

        /// <summary>Tells it from all other things in the same bag or warehouse.</summary>
        public object? Id =>
            InBag != null ? (InBag.Index, InBag.ThingId)
            : InWarehouse != null ? (InWarehouse.Index, InWarehouse.ThingId)
            : null;

        /// <summary>False if something else is in the slot by now.</summary>
        public bool IsThere =>
            (InBag == null || MyHero.GetSame(InBag) != null) && (InWarehouse == null || MyHero.GetSame(InWarehouse) != null);

        public abstract string Name { get; }

        /// <summary>The parts of the template used for this kind.</summary>
        public abstract string Area { get; }
        public virtual string ShortcutArea => Area;

        public abstract void DrawSlot(Node slot);

        /// <summary>The same in a bag cell, where accessories and mount gear also show whether they are better than what is worn.</summary>
        public virtual void DrawCell(Node slot) => DrawSlot(slot);
        public abstract void Draw(CsPopupItemInfo popup, Node head, Node body);

        public virtual IEnumerable<Shortcut> Shortcuts => [];

        public virtual bool HasUse => false;
        public virtual bool HasUseSeveral => false;
        public virtual bool IsUsable => true;
        public virtual string UseKey => "A02_BTN_00036";
        public virtual void Use(Popup popup) { }
        public virtual void UseSeveral(Popup popup) { }

        /// <summary>The remaining share of the cooldown, from 0 to 1.</summary>
        public virtual float CoolTime => 0;

        /// <summary>Shows the time left, for items that expire.</summary>
        public virtual void DrawClock(Node head) { }

        protected static Shortcut Open(string strKey, EnMainMenu enMainMenu, EnSubMenu enSubMenu) =>
            new(strKey, () => Hub.OnEventPopupOpen(enMainMenu, enSubMenu, null));

        /// <summary>Posts the item in the chat, if there is one.</summary>
        protected static IEnumerable<Shortcut> Share(CsHeroObject gear) =>
            CsUIManager.Instance.Get("PanelChat") != null ? [new("A02_BTN_00030", () => Hub.OnEventGearShare(gear))] : [];

        public static implicit operator Thing(CsItem item) => new Item(item, false, 0);
        public static implicit operator Thing(CsItemReward reward) => new Item(reward.Item, reward.ItemOwned, reward.ItemCount);
        public static implicit operator Thing(CsMainGear gear) => new MainGear(gear);
        public static implicit operator Thing(CsHeroMainGear gear) => new MainGear(gear);
        public static implicit operator Thing(CsSubGear gear) => new SubGear(gear);
        public static implicit operator Thing(CsHeroSubGear gear) => new SubGear(gear);
        public static implicit operator Thing(CsHeroMountGear gear) => new MountGear(gear);
        public static implicit operator Thing(CsHeroCostume costume) => new Costume(costume);
        public static implicit operator Thing(CsCreatureCard card) => new Card(card);

        /// <summary>A quest reward. Mounts have no details to show.</summary>
        public static Thing? Of(CsMainQuestReward reward) => (EnMainQuestRewardType)reward.Type switch
        {
            EnMainQuestRewardType.MainGear => reward.MainGear,
            EnMainQuestRewardType.SubGear => reward.SubGear,
            EnMainQuestRewardType.Item => reward.Item!,
            EnMainQuestRewardType.CreatureCard => reward.CreatureCard,
            _ => null,
        };

        /// <summary>All wings of a hero, for the player's hero or another.</summary>
        public static implicit operator Thing(CsMyHeroInfo hero) =>
            new Wings(
                hero.EquippedWingId,
                hero.WingLevel,
                hero.WingStep,
                [.. hero.HeroWingList.Select(wing => wing.Wing).OfType<CsWing>()],
                hero.HeroWingPartList
            );
        public static implicit operator Thing(CsHeroInfo hero) =>
            new Wings(
                hero.EquippedWingId,
                hero.WingLevel,
                hero.WingStep,
                [.. hero.WingList.Select(Data.GetWing).OfType<CsWing>()],
                hero.HeroWingPartsList
            );

        public static implicit operator Thing(CsInventorySlot slot)
        {
            Thing thing = slot.EnType switch
            {
                EnInventoryObjectType.MainGear => slot.InventoryObjectMainGear!.HeroMainGear!,
                EnInventoryObjectType.SubGear => slot.InventoryObjectSubGear!.HeroSubGear!,
                EnInventoryObjectType.MountGear => slot.InventoryObjectMountGear!.HeroMountGear!,
                _ => new Item(slot.InventoryObjectItem!.Item!, slot.InventoryObjectItem.Owned, slot.InventoryObjectItem.Count),
            };
            thing.InBag = slot;
            return thing;
        }

        public static implicit operator Thing(CsWarehouseSlot slot)
        {
            Thing thing = slot.EnType switch
            {
                EnWarehouseObjectType.MainGear => slot.WarehouseObjectMainGear!.HeroMainGear!,
                EnWarehouseObjectType.SubGear => slot.WarehouseObjectSubGear!.HeroSubGear!,
                EnWarehouseObjectType.MountGear => slot.WarehouseObjectMountGear!.HeroMountGear!,
                _ => new Item(slot.WarehouseObjectItem!.Item!, slot.WarehouseObjectItem.Owned, slot.WarehouseObjectItem.Count),
            };
            thing.InWarehouse = slot;
            return thing;
        }
    }
}
