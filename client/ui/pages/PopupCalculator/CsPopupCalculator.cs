namespace Mrvn;

/// <summary>
/// Asks how many: to buy, to use, to give up. By slider, steps or digits, and it says what that comes to. Pages call one of the
/// questions in CsPopupCalculator.Questions.cs and say what is to happen with the answer.
/// </summary>
public partial class CsPopupCalculator : Popup
{
    const int c_nZero = 9, c_nTwoZeros = 10, c_nReset = 11;

    Slider m_slider;
    Button m_buttonBuy;
    Question m_question;
    int m_nBuyCount;

    /// <summary>Nobody has chosen a number yet.</summary>
    bool m_bProposed;

    protected override void InitializeUI()
    {
        m_buttonBuy = Get<Button>("ButtonBuy");
        Bind(m_buttonBuy, OnClickBuyItem);
        Bind(Get<Button>("ButtonMinus"), () => Choose(Math.Max(1, m_nBuyCount - 1)));
        Bind(Get<Button>("ButtonPlus"), () => Choose(m_nBuyCount + 1));
        m_slider = Get<Slider>("Slider");
        m_slider.Min = 1;
        m_slider.Changed.Set(OnValueChangedSelectCount);
        foreach (var (i, key) in Get<Node>("ButtonList").Children.Index())
        {
            Bind(key.Get<Button>(), () => OnClickNum(i));
            GetLabel(key, "Text").Text = i switch { c_nReset => Text("PUBLIC_DIAL_RESET"), _ => DigitsOf(i) };
            if (i <= c_nZero)
                key.Add<Shortcut>().Key = Key.Digit0 + (i + 1) % 10;
        }
    }

    static string DigitsOf(int nButtonIndex) => nButtonIndex switch { c_nZero => "0", c_nTwoZeros => "00", _ => $"{nButtonIndex + 1}" };

    void Ask(Question question)
    {
        m_question = question;
        (m_nBuyCount, m_bProposed) = (question.First, true);
        GetLabel("TextPopupName").Text = Text(question.Title);
        GetLabel("TextItemName").Text = question.Name;
        GetLabel("TextBuyCount1").Text = Text(question.CountKey);
        GetLabel("ButtonBuy/Text").Text = Text(question.ButtonKey);
        question.DrawSlot(Get<Node>("ItemSlot"));
    }

    // The count

    /// <summary>The first digit takes the place of the number that is only proposed.</summary>
    void OnClickNum(int nButtonIndex) =>
        Choose(nButtonIndex == c_nReset ? 0 : long.Parse($"{(m_bProposed ? 0 : m_nBuyCount)}{DigitsOf(nButtonIndex)}"));

    void Choose(long lCount)
    {
        m_bProposed = false;
        m_nBuyCount = (int)Math.Min(lCount, m_question.Most());
        Redraw();
    }

    // The slider has no 0: it stays at its end while nothing is chosen.
    void OnValueChangedSelectCount(float flValue)
    {
        if ((int)MathF.Round(flValue) is var nCount && nCount != Math.Max(1, m_nBuyCount))
            Choose(nCount);
    }

    [Hears("EventBagChanged")]
    protected override void Draw()
    {
        var nMost = m_question.Most();
        if (nMost < 1)
        {
            Close();            // what it is about is gone
            return;
        }
        m_nBuyCount = Math.Min(m_nBuyCount, nMost);
        // In this order the slider never has to change the count.
        m_slider.Max = Math.Max(m_slider.Max, nMost);
        m_slider.Value = m_nBuyCount;
        m_slider.Max = nMost;
        DrawOwn(m_question.OwnKey, nMost);
        DrawTotal(m_question.Total);
        var color = IsCovered ? UI.ColorWhite : UI.ColorRed;
        var count = GetLabel("TextBuyCountValue1");
        (count.Text, count.Color) = (m_nBuyCount.ToString("#,##0"), color);
        GetLabel("TextBuyGoldValue").Color = color;
        UI.DisplayButtonInteractable(m_buttonBuy, m_nBuyCount > 0 && IsCovered);
    }

    bool IsCovered => !m_question.IsPrice || m_question.Total is not { } price || price.Times(m_nBuyCount).IsCovered;

    void DrawOwn(string? strOwnKey, int nOwn)
    {
        Get<Node>("TextBuyCount0").Active = Get<Node>("TextBuyCountValue0").Active = strOwnKey != null;
        if (strOwnKey == null)
            return;
        GetLabel("TextBuyCount0").Text = Text(strOwnKey);
        GetLabel("TextBuyCountValue0").Text = nOwn.ToString("#,##0");
    }

    /// <summary>What all of them cost or bring, and at the foot what the hero has of it.</summary>
    void DrawTotal(Cost? total)
    {
        foreach (var strPart in (ReadOnlySpan<string>)["TextBuyGold", "ImageGold", "TextBuyGoldValue", "ImageResourceFrame"])
            Get<Node>(strPart).Active = total != null;
        Get<Node>("ImageResourceFrameOwnDia").Active = total is { Type: EnResourceType.OwnDia };
        if (total is not { } one)
            return;
        GetLabel("TextBuyGold").Text = Text(m_question.TotalKey);
        GetLabel("TextBuyGoldValue").Text = one.Times(m_nBuyCount).Need.ToString("#,##0");
        UI.SetImage(Get<Node>("ImageGold"), one.Icon);
        // Gems of both kinds pay, and the player sees how many there are of each.
        var bGems = one.Type == EnResourceType.OwnDia;
        DrawBalance("ImageResourceFrame", bGems ? new Cost(EnResourceType.UnOwnDia, 0) : one, null);
        if (bGems)
            DrawBalance("ImageResourceFrameOwnDia", one, MyHero.OwnDia);
    }

    void DrawBalance(string strFrame, Cost cost, long? lHave)
    {
        UI.SetImage(Get<Node>(strFrame + "/ImageIcon"), cost.Icon);
        GetLabel(strFrame + "/Text").Text = (lHave ?? cost.Have).ToString("#,##0");
    }

    void OnClickBuyItem()
    {
        var (question, nCount) = (m_question, m_nBuyCount);
        var bValid = nCount > 0 && nCount <= question.Most() && IsCovered;
        Close();
        if (bValid)
            question.Answer(nCount);
    }
}
