namespace Mrvn;

/// <summary>One reward of a dungeon: an item, or a value with a fixed place in the list, such as "Exp" or "Gold".</summary>
public sealed record CsDungeonReward(string Name, string Count, CsItem? Item = null, string? Place = null, CsCreatureCard? Card = null)
{
    /// <summary>An item that the game data doesn't have.</summary>
    public bool IsNothing => Place == null && Item == null;

    static string Text(string strKey) => CsConfiguration.Instance.GetString(strKey);

    public static CsDungeonReward Exp(long lValue) => new(Text("PUBLIC_TXT_EXP"), lValue.ToString("#,##0"), Place: "Exp");
    public static CsDungeonReward Gold(long lValue) => new(Text("PUBLIC_TXT_RUPEE"), lValue.ToString("#,##0"), Place: "Gold");
    public static CsDungeonReward Honor(long lValue) => new(Text("A31_TXT_03010"), lValue.ToString("#,##0"), Place: "Honor");
    public static CsDungeonReward SoulPowder(long lValue) => new(Text("PUBLIC_TXT_SOULP"), lValue.ToString("#,##0"), Place: "SoulPowder");

    /// <summary>Heroes with a higher VIP level get more.</summary>
    public static CsDungeonReward Vip =>
        new(string.Format(Text("PUBLIC_TXT_VIPLV"), CsGameData.Instance.MyHeroInfo!.VipLevel?.VipLevel ?? 0), "", Place: "Vip");

    public static CsDungeonReward Of(CsItem? csItem, int nCount = 0) =>
        new(csItem?.Name ?? "", nCount > 0 ? string.Format(Text("A12_TXT_01004"), nCount) : "", csItem);

    public static CsDungeonReward Of(CsCreatureCard card) =>
        new(card.Name, string.Format(Text("A12_TXT_01004"), 1), Card: card, Place: "Card");

    public static CsDungeonReward Of(ClientCommon.PDItemBooty booty) => Of(CsGameData.Instance.GetItem(booty.id), booty.count);

    /// <summary>Fills a list that has fixed places for values, and adds places for items. Tapping an item shows its details.</summary>
    public static void Draw(Node content, Template template, IEnumerable<CsDungeonReward> rewards)
    {
        var (nItem, setShown) = (0, new HashSet<Node>());
        foreach (var reward in rewards)
        {
            var strPlace = reward.Place ?? $"Reward{nItem++}";
            var tile = content.Find(strPlace) ?? template.Create(content, strPlace);
            tile.Active = true;
            setShown.Add(tile);
            reward.Draw(tile);
        }
        foreach (var child in content.Children)
            child.Active = setShown.Contains(child);
    }

    void Draw(Node tile)
    {
        var ui = CsUIData.Instance;
        ui.SetText(tile.Get("TextName"), Name, bStringIsKey: false);
        ui.SetText(tile.Get("TextCount"), Count, bStringIsKey: false);
        if (Card != null)
            ui.SetImage(tile.Get("Image"), $"GUI/Common/ico_card_{Card.CreatureCardGrade.Grade}");
        if (Item == null)
            return;
        ui.SetImage(tile.Get("Image"), "GUI/Items/" + Item.Image);
        tile.Get<Button>().Clicked.Set(() => CsGameEventUIToUI.Instance.OnEventOpenPopupItemInfo(Item), ui.PlayButtonSound);
    }
}
