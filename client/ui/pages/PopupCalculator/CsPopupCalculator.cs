/*
 * Lets the player settle on a number between zero or one and a limit, then hands it to the
 * question's Answer. Ask must run before anything draws or changes the number, because both steps
 * read m_question. Digit buttons, plus and minus, the slider and Backspace go through Choose,
 * which caps the number at Most() and redraws. Draw asks for the limit again, since it can shrink
 * while the popup is open, and closes the popup when nothing is left. OnClickBuyItem repeats the
 * checks before it answers.
 */
namespace Mrvn;

/// <summary>
/// Asks for a number: with digits how many to buy or give up, and shows the total; with a slider how many of a stack to use. Pages use one
/// of the questions in CsPopupCalculator.Questions.cs and pass an action for the answer.
/// </summary>
public partial class CsPopupCalculator : Popup
{
    /// <summary>
    /// Positions among the children of ButtonList, so the template's order matters: 0 to 8 are the
    /// digits 1 to 9, then come 0, 00 and reset.
    /// </summary>
    const int c_nZero = 9, c_nTwoZeros = 10, c_nReset = 11;

    Slider m_slider;
    Button m_buttonBuy;
    Question m_question;
    int m_nBuyCount;

    protected override void InitializeUI()
    {
        m_buttonBuy = Get<Button>("ButtonBuy");
        Bind(m_buttonBuy, OnClickBuyItem);
        // Only the lower bound is needed here and none for plus, because Choose applies the upper
        // one.
        Bind(Get<Button>("ButtonMinus"), () => Choose(Math.Max(1, m_nBuyCount - 1)));
        Bind(Get<Button>("ButtonPlus"), () => Choose(m_nBuyCount + 1));
        m_slider = Get<Slider>("Slider");
        m_slider.Min = 1;
        m_slider.Changed.Set(OnValueChangedSelectCount);
        foreach (var (i, key) in Get<Node>("ButtonList").Children.Index())
        {
            Bind(key.Get<Button>(), () => OnClickNum(i));
            GetLabel(key, "Text").Text = i switch { c_nReset => Text("PUBLIC_DIAL_RESET"), _ => DigitsOf(i) };
            // Button 0 gets Digit1, button 8 gets Digit9, and the remainder wraps button 9 round
            // to Digit0, so each key matches its label. The 00 button has no shortcut.
            if (i <= c_nZero)
                key.Add<Shortcut>().Key = Key.Digit0 + (i + 1) % 10;
            else if (i == c_nReset)
                key.Add<Shortcut>().Key = Key.Delete;
        }
    }

    static string DigitsOf(int nButtonIndex) => nButtonIndex switch { c_nZero => "0", c_nTwoZeros => "00", _ => $"{nButtonIndex + 1}" };

    void Ask(Question question)
    {
        m_question = question;
        // Not capped yet; Draw lowers it if the limit is smaller.
        m_nBuyCount = question.First;
        Get<Node>("ButtonList").Active = !question.HasSlider;
        foreach (var strPart in (ReadOnlySpan<string>)["ButtonMinus", "Slider", "ButtonPlus"])
            Get<Node>(strPart).Active = question.HasSlider;
        GetLabel("TextPopupName").Text = Text(question.Title);
        GetLabel("TextItemName").Text = question.Name;
        GetLabel("TextBuyCount1").Text = Text(question.CountKey);
        GetLabel("ButtonBuy/Text").Text = Text(question.ButtonKey);
        question.DrawSlot(Get<Node>("ItemSlot"));
    }

    // The number

    void OnClickNum(int nButtonIndex) => Choose(nButtonIndex == c_nReset ? 0 : long.Parse($"{m_nBuyCount}{DigitsOf(nButtonIndex)}"));

    protected override void Update()
    {
        base.Update();
        // Integer division drops the last digit: 125 becomes 12, and 7 becomes 0. Tying this to
        // the reset button leaves the key without effect when the digits are hidden for a slider
        // question.
        if (Input.WasHit(Key.Backspace) && !App.Input.IsWriting && Ui.CanBePressed(Get<Node>("ButtonList").Children[c_nReset]))
            Choose(m_nBuyCount / 10);
    }

    /// <summary>
    /// Takes a long because appending 00 to a large int can exceed the int range; the limit brings
    /// it back before the cast. With 12 entered and a limit of 999, pressing 00 gives 1200 and
    /// stores 999.
    /// </summary>
    void Choose(long lCount)
    {
        m_nBuyCount = (int)Math.Min(lCount, m_question.Most());
        Redraw();
    }

    void OnValueChangedSelectCount(float flValue)
    {
        // Ignoring an unchanged number stops the redraw that would otherwise follow when
        // DrawSlider itself sets the value.
        if ((int)MathF.Round(flValue) is var nCount && nCount != m_nBuyCount)
            Choose(nCount);
    }

    [Hears("EventBagChanged")]
    protected override void Draw()
    {
        var nMost = m_question.Most();
        if (nMost < 1)
        {
            Close(); // the items are gone
            return;
        }
        m_nBuyCount = Math.Min(m_nBuyCount, nMost);
        if (m_question.HasSlider)
            DrawSlider(nMost);
        DrawOwn(m_question.OwnKey, nMost);
        DrawTotal(m_question.Total);
        var color = IsCovered ? UI.ColorWhite : UI.ColorRed;
        var count = GetLabel("TextBuyCountValue1");
        (count.Text, count.Color) = (m_nBuyCount.ToString("#,##0"), color);
        GetLabel("TextBuyGoldValue").Color = color;
        UI.DisplayButtonInteractable(m_buttonBuy, m_nBuyCount > 0 ? WhyNot : "");
    }

    /// <summary>This order keeps the slider from changing the number.</summary>
    void DrawSlider(int nMost)
    {
        // The maximum may only grow before the value is set and shrink afterwards. Going from 5 to
        // 10 with the number 8, the old maximum would cut it to 5; going from 10 to 4, the old
        // value would still lie above the new maximum.
        m_slider.Max = Math.Max(m_slider.Max, nMost);
        m_slider.Value = m_nBuyCount;
        m_slider.Max = nMost;
    }

    /// <summary>
    /// Null means nothing stands in the way. That includes questions without a total and those
    /// where the total is a yield, so their numbers stay white.
    /// </summary>
    string? WhyNot => m_question is { IsPrice: true, Total: { } price } ? Cost.WhyNot(price.Times(m_nBuyCount)) : null;
    bool IsCovered => WhyNot == null;

    /// <summary>
    /// The limit doubles as the owned count, which holds for Disassemble, where Most() returns the
    /// number of cards.
    /// </summary>
    void DrawOwn(string? strOwnKey, int nOwn)
    {
        Get<Node>("TextBuyCount0").Active = Get<Node>("TextBuyCountValue0").Active = strOwnKey != null;
        if (strOwnKey == null)
            return;
        GetLabel("TextBuyCount0").Text = Text(strOwnKey);
        GetLabel("TextBuyCountValue0").Text = nOwn.ToString("#,##0");
    }

    /// <summary>The total price or yield, and at the bottom the hero's balance.</summary>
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
        // Both kinds of gems are accepted, so show both balances.
        var bGems = one.Type == EnResourceType.OwnDia;
        // The amount 0 is irrelevant, as DrawBalance reads only the icon and the balance.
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
        // Checked again because the limit or the balance may have changed since the last draw. An
        // invalid number closes the popup without calling Answer; an Answer of false keeps it
        // open.
        var bValid = m_nBuyCount > 0 && m_nBuyCount <= m_question.Most() && IsCovered;
        if (!bValid || m_question.Answer(m_nBuyCount))
            Close();
    }
}
