namespace Mrvn;

// The available questions. All shops use these to buy.
public partial class CsPopupCalculator
{
    const string c_strTemplate = "GUI/PopupCalculator/PopupCalculator";

    sealed record Question(
        string Title,
        string CountKey,
        string ButtonKey,
        string Name,
        Action<Node> DrawSlot,
        Func<int> Most,
        Func<int, bool> Answer
    )
    {
        public int First { get; init; } = 1;

        /// <summary>The price or yield of a single piece.</summary>
        public Cost? Total { get; init; }
        public string TotalKey { get; init; } = "";
        public bool IsPrice { get; init; } = true;

        /// <summary>A slider instead of digits.</summary>
        public bool HasSlider { get; init; }

        /// <summary>Set if the player should see how many he has.</summary>
        public string? OwnKey { get; init; }
    }

    static CsCommandEventManager Commands => CsCommandEventManager.Instance;

    public static void Buy(Component owner, CsSimpleShopProduct product) =>
        Buy(owner, product.Item, product.ItemOwned, Cost.Gold(product.SaleGold), nCount =>
            Commands.SendSimpleShopBuy(product.ProductId, nCount)
        );

    public static void Buy(Component owner, CsHonorShopProduct product) =>
        Buy(owner, product.Item, product.ItemOwned, Cost.Honor(product.RequiredHonorPoint), nCount =>
            Commands.SendHonorShopProductBuy(product.ProductId, nCount)
        );

    /// <summary>
    /// For any other item with a unit price. The limit is one full stack, what the shop still offers, or one of what the hero can have only
    /// once.
    /// </summary>
    /// <param name="nPack">How many pieces are sold together.</param>
    public static void Buy(
        Component owner, CsItem csItem, bool bOwned, Cost price, Func<int, bool> buy, int nMost = int.MaxValue, int nPack = 1)
    {
        if (ItemUse.WhyNotBuy(csItem) is { } strWhyNot)
            Hub.OnEventToastMessage(EnToastType.Normal, strWhyNot);
        else
            Open(owner, new("A14_NAME_00002", "A14_TXT_00005", "A14_BTN_00005", NameOf(csItem, nPack),
                slot => UI.DisplayItemSlot(slot, csItem, bOwned, 0),
                () => Math.Min(nMost, ItemUse.IsForOnce(csItem) ? 1 : csItem.ItemType.MaxCountPerInventorySlot),
                nCount => BuyIfItFits(csItem, bOwned, nCount * nPack, () => buy(nCount)))
            { Total = price, TotalKey = "A14_TXT_00006" });
    }

    public static string NameOf(CsItem csItem, int nPack) => nPack > 1 ? $"{csItem.Name} x {nPack}" : csItem.Name;

    static bool BuyIfItFits(CsItem csItem, bool bOwned, int nCount, Func<bool> buy)
    {
        if (!MyHero.IsInventoryFull || MyHero.GetRemainingItemCount(csItem.ItemId, bOwned) >= nCount)
            return buy();
        Hub.OnEventToastMessage(EnToastType.Normal, Text("A02_TXT_02004"));
        return true;
    }

    /// <summary>How many cards to turn into soul powder.</summary>
    public static void Disassemble(Component owner, CsHeroCreatureCard csHeroCreatureCard, Func<int, bool> disassemble)
    {
        var csCard = csHeroCreatureCard.CreatureCard;
        Open(owner, new("A25_NAME_00002", "A25_TXT_00006", "A25_BTN_00005", csCard.Name,
            slot => UI.DisplayItemSlot(slot, csCard, false),
            () => CsCreatureCardManager.Instance.GetHeroCreatureCard(csCard.CreatureCardId)?.Count ?? 0,
            disassemble)
        {
            First = 0,
            Total = new Cost(EnResourceType.SoulPowder, csCard.CreatureCardGrade.DisassembleSoulPowder),
            TotalKey = "A25_TXT_00007",
            IsPrice = false,
            OwnKey = "A25_TXT_00005",
        });
    }

    /// <summary>How many items of a stack to use. The proposed number is all of them.</summary>
    public static void Use(Component owner, CsInventorySlot csInventorySlot, Func<int> most, Func<int, bool> use)
    {
        var stack = csInventorySlot.InventoryObjectItem!;
        Open(
            owner,
            new("A02_BTN_00038", "A02_TXT_00025", "A02_BTN_00038", stack.Item!.Name, slot => UI.DisplayItemSlot(slot, stack), most, use)
            {
                First = most(),
                HasSlider = true,
            }
        );
    }

    static void Open(Component owner, Question question) => Open<CsPopupCalculator>(c_strTemplate, owner)!.Ask(question);
}
