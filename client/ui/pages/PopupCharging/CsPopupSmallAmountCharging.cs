/*
 * Offers the products whose type is not c_nGems, together with the hero's VIP progress.
 * InitializeUI sets the fixed texts and the VIP button; after that StorePopup.Draw calls
 * DrawGoods, which takes a fresh VipRoad and fills a row per pack through DrawPack. A click on a
 * pack goes to Buy in the base class, which sends the purchase and asks for a redraw.
 */
namespace Mrvn;

/// <summary>Small packs for play coins, bought with a single click, and the hero's progress to the next VIP level.</summary>
public class CsPopupSmallAmountCharging : StorePopup
{
    const int c_nGems = 1;
    const string c_strVip = "ImageBackground/FrameVip/";

    protected override void InitializeUI()
    {
        GetLabel("ImageBackground/TextTitle").Text = Text("A125_TXT_00022");
        GetLabel(c_strVip + "ButtonVip/TextVip").Text = Text("A125_TXT_00024");
        Bind(Get<Button>(c_strVip + "ButtonVip"), OnClickButtonVip);
    }

    protected override void DrawGoods()
    {
        var road = VipRoad.Now;
        GetLabel(c_strVip + "TextVip").Text = Text("A125_TXT_00025", road.Level);
        road.Draw(Get<Slider>(c_strVip + "Slider"), GetLabel(c_strVip + "TextValueVipPoint"));
        Get<Node>(c_strVip + "ImageIconDia").Active = Get<Node>(c_strVip + "TextDescription").Active = road.HasNext;
        // At the highest level this text would name a level that does not exist, but the label has
        // just been hidden through HasNext.
        GetLabel(c_strVip + "TextDescription").Text = Text("A125_TXT_00026", road.Missing, road.Level + 1);
        Rows.Fill(
            Get<Node>("ImageBackground/ImageFrameContent/Scroll View/Viewport/Content"),
            UI.LoadAsset<Template>("GUI/PopupCharging/SmallAmountChargingItem")!,
            Data.CashProductList.Where(product => product.Type != c_nGems), DrawPack);
    }

    void DrawPack(Node row, CsCashProduct product)
    {
        row.Get("TextFirstBuy").Active = row.Get("ImageIconFirstBuy").Active = false;
        DrawPicture(row.Get("ImageIcon"), product);
        GetLabel(row, "TextValueName").Text = product.Name;
        GetLabel(row, "ButtonBuy/TextBuy").Text = PriceOf(product);
        Bind(row.Get<Button>("ButtonBuy"), () => Buy(product));
    }

    static void OnClickButtonVip()
    {
        Hub.OnEventCloseAllPopup();
        Hub.OnEventPopupOpen(EnMainMenu.Vip, EnSubMenu.VipInfo, null);
    }
}

/// <summary>Progress towards the next VIP level. At the highest level it is complete.</summary>
public readonly record struct VipRoad(int Level, bool HasNext, int Need, int Have)
{
    public static VipRoad Now
    {
        get
        {
            var (data, hero) = (CsGameData.Instance, CsGameData.Instance.MyHeroInfo!);
            var next = data.GetVipLevel(hero.VipLevel.VipLevel + 1);
            // Without a next level, the current level's own requirement is the target. Capping
            // Have at Need keeps Missing from falling below zero: with Need 500 and 620 points,
            // Have is 500 and Missing 0.
            var nNeed = (next ?? hero.VipLevel).RequiredAccVipPoint;
            return new(hero.VipLevel.VipLevel, next != null, nNeed, Math.Min(nNeed, hero.VipPoint));
        }
    }

    public int Missing => Need - Have;

    public void Draw(Slider slider, Label points)
    {
        // A requirement of 0 would give 0 / 0, which is NaN for floats, so the bar is set full.
        // The cast keeps the fraction: 150 of 600 gives 0.25.
        slider.Value = Need == 0 ? 1 : (float)Have / Need;
        points.Text = CsConfiguration.Instance.GetString("INPUT_SLASH", Have, Need);
    }
}
