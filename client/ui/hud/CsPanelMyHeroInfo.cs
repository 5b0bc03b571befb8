/*
 * Paints the hero's values from MyHero and the device's status from events. InitializeUI finds the
 * labels and sliders, draws everything once and starts the clock, which then refreshes itself
 * every second. After that each Update method for the hero rereads the current state, so event
 * handlers can call it without passing values. LevelUpEvent is called by Gain and passes a new
 * level on to the rest of the program.
 */
using System.Globalization;

namespace Mrvn;

/// <summary>
/// The status frame of the player's hero: level, battle power, hit points, experience, server time and device status. It also notifies
/// everything else when the hero levels up.
/// </summary>
public partial class CsPanelMyHeroInfo : HudPanel
{
    Label m_textLevel;
    Label m_textBattlePower;
    Label m_textSliderValue;
    Label m_textExp;
    Label m_textTime;
    Slider m_sliderHp;
    Slider m_sliderExp;
    /// <summary>
    /// This and the three nodes below are optional in the template: they are looked up with Find,
    /// and the device handlers test them for null.
    /// </summary>
    Slider? m_sliderBattery;
    Node? m_trNetwork;
    Node? m_goBatteryFull;
    Node? m_goCharge;

    protected override void InitializeUI()
    {
        UpdateEmblem();
        var (hero, exp) = (Get<Node>("MyheroInfo"), Get<Node>("Exp"));
        (m_textLevel, m_textBattlePower, m_textSliderValue) = (
            GetLabel(hero, "TextLevel"),
            GetLabel(hero, "TextBattlePower"),
            GetLabel(hero, "TextSliderValue")
        );
        (m_textExp, m_textTime) = (GetLabel(exp, "TextExp"), GetLabel(exp, "TextTime"));
        (m_sliderHp, m_sliderExp) = (hero.Get<Slider>("SliderHp"), exp.Get<Slider>("Slider"));
        (m_trNetwork, m_sliderBattery) = (exp.Find("Network"), exp.Find<Slider>("Battery/Slider"));
        (m_goBatteryFull, m_goCharge) = (exp.Find("Battery/ImageFull"), exp.Find("Battery/ImageCharge"));
        // In ENGINE_ONLY mode both groups keep the visibility that the template gives them.
        if (CsConfiguration.Instance.ConnectMode != CsConfiguration.EnConnectMode.ENGINE_ONLY)
            foreach (var strGroup in (ReadOnlySpan<string>)["Network", "Battery"])
                if (exp.Find(strGroup) is { } group)
                    group.Active = true;
        // Writes to the labels and sliders, so it has to come after the assignments above.
        UpdateLevelUpInfo();
        Run(UpdateCurrentTimeRoutine());
    }

    IEnumerator<Wait> UpdateCurrentTimeRoutine()
    {
        while (true)
        {
            UpdateCurrentTime();
            yield return Wait.RealSeconds(1); // the server may correct the time, for example after this machine has slept
        }
    }

    void UpdateCurrentTime() =>
        m_textTime.Text = Text("INPUT_TIME", MyHero.CurrentDateTime.ToString("HH"), MyHero.CurrentDateTime.ToString("mm"));

    void UpdateEmblem()
    {
        // The icon may sit inside ImageEmblem or directly under MyheroInfo; with neither, no
        // emblem is drawn.
        var emblem = Find<Node>("MyheroInfo/ImageEmblem/ImageIcon");
        if (emblem == null)
            emblem = Find<Node>("MyheroInfo/ImageIcon");
        if (emblem != null)
            UI.SetImage(emblem, "GUI/Common/ico_small_emblem_off_" + MyHero.Job.JobId);
    }

    // The hero

    void UpdateLevel() => m_textLevel.Text = Text("INPUT_LEVEL", MyHero.Level);

    /// <summary>
    /// This format groups the thousands and gives an empty text for zero, whereas the one in
    /// UpdateHp prints 0.
    /// </summary>
    void UpdateBattlePower() => m_textBattlePower.Text = Text("INPUT_CP", MyHero.BattlePower.ToString("#,###"));

    /// <summary>
    /// The maximum is set along with the value, because the events that lead here can change
    /// either.
    /// </summary>
    void UpdateHp()
    {
        (m_sliderHp.Max, m_sliderHp.Value) = (MyHero.MaxHp, MyHero.Hp);
        m_textSliderValue.Text = MyHero.Hp.ToString("#,##0");
    }

    void UpdateExperience()
    {
        // A hero who cannot learn is shown with a full bar. The text keeps at most two decimals:
        // 45.678 becomes 45.68 and 50 stays 50.
        var flPercent = MyHero.CanLearn ? MyHero.ExpPercent : 100;
        (m_sliderExp.Max, m_sliderExp.Value) = (100, flPercent);
        m_textExp.Text = Text("INPUT_EXP", flPercent.ToString("0.##"));
        // Raised on each redraw, including the first one and the one at login, so listeners must
        // not take it as proof that experience was gained.
        Hub.OnEventMyHeroExpUp();
    }

    void UpdateLevelUpInfo()
    {
        UpdateLevel();
        UpdateBattlePower();
        UpdateHp();
        UpdateExperience();
    }

    /// <summary>
    /// The hero may have gained experience or a new class that the server could no longer report before the connection was lost.
    /// </summary>
    void OnEventHeroLogin()
    {
        UpdateLevelUpInfo();
        UpdateEmblem();
    }

    /// <summary>Lets everything else show what the new level unlocks.</summary>
    static void LevelUpEvent()
    {
        // Popups are closed first; in the opposite order, one opened in response to the new level
        // would be closed again at once.
        Hub.OnEventCloseAllPopup();
        Hub.OnEventMyHeroLevelUp();
        ToIngame.OnEventMyHeroLevelUp();
        // The invariant culture keeps the logged number the same whatever the language of the
        // device.
        CsConfiguration.Instance.SendFirebaseLogEvent("level_up", MyHero.Level.ToString(CultureInfo.InvariantCulture));
        CsSharingEventManager.Instance.RequestFirebaseDynamicLinkReward();
    }

    // The device

    [Hears("EventNetworkStatus")]
    void UpdateNetworkState(string strNetworkType, string strSignalStrength)
    {
        if (m_trNetwork == null)
            return;
        // All icons are switched off first, so an unknown type or a missing icon leaves none
        // showing.
        foreach (var icon in m_trNetwork.Children)
            icon.Active = false;
        // Wi-Fi strength is capped at 3, so 5 gives ImageWIFI3. A strength of zero, or one that is
        // not a number, fails the guard and ends in the null case.
        var strIcon = strNetworkType.ToUpperInvariant() switch
        {
            "3G" => "Image3G",
            "LTE" => "ImageLTE",
            "WIFI" when int.TryParse(strSignalStrength, out var nStrength) && nStrength > 0 => "ImageWIFI" + Math.Min(nStrength, 3),
            _ => null,
        };
        if (strIcon != null && m_trNetwork.Find(strIcon) is { } shown)
            shown.Active = true;
    }

    [Hears("EventBatteryStatus")]
    void UpdateBatteryState(string strBatteryLevel, string strChargeType)
    {
        // A level that cannot be read leaves the whole battery display unchanged, the charging
        // icon included.
        if (!float.TryParse(strBatteryLevel, CultureInfo.InvariantCulture, out var flLevel))
            return;
        // The level arrives in percent and the slider gets a fraction: 85 becomes 0.85.
        if (m_sliderBattery != null)
            m_sliderBattery.Value = flLevel * 0.01f;
        if (m_goBatteryFull != null)
            m_goBatteryFull.Active = flLevel >= 100;
        // Any type other than "unplugged", in upper or lower case, counts as charging, even an
        // unknown one.
        if (m_goCharge != null)
            m_goCharge.Active = !strChargeType.Equals("unplugged", StringComparison.OrdinalIgnoreCase);
    }
}
