namespace Mrvn;

/// <summary>
/// The hero's stamina and the time until the next point. Tapping the bar shows when meals restore more; the plus button sells some.
/// </summary>
public class CsStaminaBar : Page
{
    protected override void InitializeUI()
    {
        ButtonTip.Bind(Get<Button>());
        Bind(Get<Button>("ButtonChargeStamina"), OnClickChargeStamina);
        GetLabel("ButtonClose/ImageBack/PurchaseStaminaCount/TextInfo").Text = Text("A13_TXT_04004");
    }

    protected override void EverySecond() => Redraw();

    [Hears("EventStaminaBuy", "EventStaminaScheduleRecovery", "EventStaminaAutoRecovery")]
    protected override void Draw()
    {
        GetLabel("TextStaminaCount").Text = Text("A17_TXT_00010", MyHero.Stamina, Config.MaxStamina, NextPoint);
        GetLabel("ButtonClose/ImageBack/PurchaseStaminaCount/TextCount").Text = Text(
            "A13_TXT_04005",
            MyHero.DailyStaminaBuyCount,
            MyHero.VipLevel?.StaminaBuyMaxCount ?? 0
        );
        for (var i = 0; Find<Label>($"ButtonClose/ImageBack/TextStaminaRecovery{i}") is var label && label != null; i++)
        {
            var meal = Data.StaminaRecoveryScheduleList.ElementAtOrDefault(i);
            label.Node.Active = meal != null;
            if (meal != null)
                label.Text = Text("A13_TXT_04006", (meal.RecoveryTime / 3600).ToString("00"), meal.RecoveryStamina);
        }
    }

    static string NextPoint =>
        MyHero.Stamina >= Config.MaxStamina ? Text("A13_TITLE_00003") : Times.Clock(MyHero.StaminaAutoRecoveryRemainingTime);

    /// <summary>The price rises with each purchase of the day until the last one in the list, which then stays.</summary>
    static CsStaminaBuyCount? Offer =>
        Data.GetStaminaBuyCount(MyHero.DailyStaminaBuyCount + 1) ?? Data.GetStaminaBuyCount(Data.StaminaBuyCountList.Count);

    /// <summary>Asks whether the player wants to buy stamina.</summary>
    public static void OnClickChargeStamina()
    {
        if (Offer is not { } offer)
            return;
        Hub.OnEventConfirm(
            Text("A13_TXT_03001", offer.RequiredDia, offer.Stamina),
            Text("PUBLIC_BTN_YES"),
            () => OnClickChargeStaminaOK(offer),
            Text("PUBLIC_BTN_NO"),
            null,
            true
        );
        CsPanelModal.AskOnlyWhile(() => Offer == offer); // a purchase still under way raises the price
    }

    static void OnClickChargeStaminaOK(CsStaminaBuyCount offer)
    {
        if (MyHero.Dia >= offer.RequiredDia)
            CsCommandEventManager.Instance.SendStaminaBuy();
    }
}
