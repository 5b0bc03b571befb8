namespace Mrvn;

/// <summary>
/// A price and whether the hero can pay it. Pages that show costs listen to "EventBagChanged", which also fires for gold, gems and points.
/// </summary>
public readonly record struct Cost(EnResourceType Type, long Need, CsItem? Item = null)
{
    public static Cost Of(CsItem? csItem, int nNeed = 1) => new(EnResourceType.Item, nNeed, csItem);
    public static Cost Gold(long lNeed) => new(EnResourceType.Gold, lNeed);
    public static Cost Gems(int nNeed) => new(EnResourceType.OwnDia, nNeed);
    public static Cost Honor(int nNeed) => new(EnResourceType.Honor, nNeed);

    public static Cost SpiritStones(int nNeed) => new(EnResourceType.SpiritStone, nNeed);

    /// <summary>The price of several pieces.</summary>
    public Cost Times(int nCount) => this with { Need = Need * nCount };

    static CsUIData UI => CsUIData.Instance;
    static CsMyHeroInfo MyHero => CsGameData.Instance.MyHeroInfo!;

    public long Have => Type switch
    {
        EnResourceType.Item => Item == null ? 0 : MyHero.GetItemCount(Item.ItemId),
        EnResourceType.OwnDia => MyHero.Dia, // paid and free gems both count
        EnResourceType.UnOwnDia => MyHero.UnOwnDia,
        EnResourceType.Gold => MyHero.Gold,
        EnResourceType.Honor => MyHero.HonorPoint,
        EnResourceType.SoulPowder => MyHero.SoulPowder,
        EnResourceType.SpiritStone => MyHero.SpiritStone,
        _ => 0,
    };

    public bool IsCovered => Have >= Need;

    /// <summary>The icon of whatever is paid with.</summary>
    public string Icon => Type switch
    {
        EnResourceType.Item => "GUI/Items/" + Item?.Image,
        EnResourceType.SpiritStone => "GUI/Items/item_31001",
        _ => $"GUI/Common/ico_goods{(int)Type:00}",
    };

    /// <summary>What is paid with.</summary>
    public string Name => Type switch
    {
        EnResourceType.Item => Item?.Name ?? "",
        EnResourceType.OwnDia => Text("PUBLIC_TXT_DIA"),
        EnResourceType.UnOwnDia => Text("PUBLIC_TXT_DIA_BOUGHT"),
        EnResourceType.Gold => Text("PUBLIC_TXT_RUPEE"),
        EnResourceType.Honor => Text("PUBLIC_TXT_HONOUR"),
        EnResourceType.SoulPowder => Text("PUBLIC_TXT_SOULP"),
        EnResourceType.SpiritStone => Text("PUBLIC_TXT_SPIRITS"),
        _ => "",
    };

    static string Text(string strKey) => CsConfiguration.Instance.GetString(strKey);

    /// <summary>The item or currency in a picture; null if the picture shows something else.</summary>
    public static Cost? In(Sprite? picture) => picture == null ? null
        : Currencies.FirstOrDefault(cost => cost.Icon == picture.Location) is { Type: not EnResourceType.Item } currency ? currency
        : CsGameData.Instance.ItemList.Find(item => Of(item).Icon == picture.Location) is { } item ? Of(item)
        : null;

    static IEnumerable<Cost> Currencies => Enum.GetValues<EnResourceType>().Select(enType => new Cost(enType, 0));

    /// <summary>What the hero doesn't have enough of, as the reason why a button can't be pressed. Null if all is covered.</summary>
    public static string? WhyNot(params IEnumerable<Cost> costs)
    {
        var lack = costs.Where(cost => !cost.IsCovered).Select(cost => $"{cost.Name} x {cost.Need - cost.Have:#,##0}");
        return lack.Any() ? string.Format(Text("PUBLIC_TXT_LACK"), string.Join(", ", lack)) : null;
    }

    /// <summary>
    /// Shows an item in a slot made from the "cost" part, as owned / needed. The slot is shaded if there are too few or it isn't wanted.
    /// </summary>
    public void Draw(Node slot, bool bWanted = true)
    {
        if (Type != EnResourceType.Item)
        {
            DrawAmount(slot);
            return;
        }
        UI.DisplayItem(slot, Item, false, (int)Have);
        var name = slot.Get<Label>("TextName");
        (name.Text, name.Color) = (Item?.Name ?? "", bWanted ? UI.ColorWhite : UI.ColorGray);
        var count = slot.Get<Label>("Item/TextCount");
        count.Text = CsConfiguration.Instance.GetString("INPUT_SLASH", Have, Need);
        count.Color = !IsCovered ? UI.ColorRed : bWanted ? UI.ColorWhite : UI.ColorGray;
        slot.Get<Image>("ImageCooltime").Fill = IsCovered && bWanted ? 0 : 1;
    }

    /// <summary>For gold and other currencies the amount is shown where items have their name.</summary>
    void DrawAmount(Node slot)
    {
        UI.DisplayGoods(slot, this);
        var amount = slot.Get<Label>("TextName");
        (amount.Text, amount.Color) = (Need.ToString("#,##0"), IsCovered ? UI.ColorWhite : UI.ColorRed);
        slot.Get<Image>("ImageCooltime").Fill = 0;
    }

    /// <summary>Shows the price on a button made from the "price" part and enables it only if the hero can pay.</summary>
    public void Draw(Button button)
    {
        var value = button.Get<Label>("TextValue");
        (value.Text, value.Color) = (Need.ToString("#,##0"), IsCovered ? UI.ColorWhite : UI.ColorRed);
        button.Interactable = IsCovered;
        Tip.On(button.Node).Text = WhyNot(this) ?? "";
    }
}
