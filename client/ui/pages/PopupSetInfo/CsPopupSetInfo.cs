namespace Mrvn;

public enum EnPopupSetInfoType { MainGear, SubGear }

/// <summary>
/// The set bonus of all equipped gear, based on enchant levels or on soulstones. For the player's hero it also shows the next step and can
/// activate it. Opens in the middle of the screen, whichever page requested it.
/// </summary>
public class CsPopupSetInfo : Popup
{
    const string c_strTemplate = "GUI/PopupSetInfo/PopupSetInfo", c_strBack = "ImageBackground/";

    /// <summary>One step of a set bonus.</summary>
    sealed record Step(string Name, int RequiredLevel, IEnumerable<(CsAttr Attr, int Value, long BattlePower)> Attrs);

    /// <summary>A set bonus: its texts, the hero's current step, and what he has reached.</summary>
    sealed record Track(string Now, string Next, string Activate, string None, string Progress, string Done,
        Func<int, Step?> GetStep, Func<CsHeroInfo?, int> StepOf, Func<long> GetLevel, Func<bool> IsReady, Action<int> Activation);

    static readonly Track s_mainGear = new(
        "A06_TXT_00008",
        "A06_TXT_00009",
        "A06_BTN_00005",
        "A06_TXT_00010",
        "A06_TXT_01004",
        "A06_TXT_02004",
        nSetNo => Data.GetMainGearEnchantLevelSet(nSetNo) is { } set
            ? new(
                set.Name,
                set.RequiredTotalEnchantLevel,
                set.MainGearEnchantLevelSetAttrList.Select(attr => (attr.Attr, attr.AttrValueInfo.Value, attr.BattlePower))
            )
            : null,
        csHeroInfo => csHeroInfo?.MainGearEnchantLevelSetNo ?? MyHero.MainGearEnchantLevelSetNo,
        () => MyHero.EnchantLevelSum,
        () => MyHero.CheckMainGearEnchantLevelSet(),
        nSetNo => CsCommandEventManager.Instance.SendMainGearEnchantLevelSetActivate(nSetNo)
    );

    static readonly Track s_subGear = new(
        "A10_TXT_00003",
        "A10_TXT_00004",
        "A10_BTN_00007",
        "A10_TXT_00005",
        "A10_TXT_01003",
        "A10_TXT_02002",
        nSetNo => Data.GetSubGearSoulstoneLevelSet(nSetNo) is { } set
            ? new(
                set.Name,
                set.RequiredTotalLevel,
                set.SubGearSoulstoneLevelSetAttrList.Select(attr => (attr.Attr, attr.AttrValueInfo.Value, attr.BattlePower))
            )
            : null,
        csHeroInfo => csHeroInfo?.SubGearSoulstoneLevelSetNo ?? MyHero.SubGearSoulstoneLevelSetNo,
        () => MyHero.EquippedSoulstoneLevelSum,
        () => MyHero.CheckSubGearSoulstoneLevelSet(),
        nSetNo => CsCommandEventManager.Instance.SendSubGearSoulstoneLevelSetActivate(nSetNo)
    );

    Template m_goTextAttrName;
    Track m_track;
    CsHeroInfo? m_csHeroInfo;

    /// <summary>Opens the popup for the player's hero, or for another one if given.</summary>
    public static void Show(Component owner, EnPopupSetInfoType enPopupSetInfoType, CsHeroInfo? csHeroInfo = null)
    {
        var popup = Open<CsPopupSetInfo>(c_strTemplate, owner)!;
        (popup.m_track, popup.m_csHeroInfo) = (enPopupSetInfoType == EnPopupSetInfoType.MainGear ? s_mainGear : s_subGear, csHeroInfo);
    }

    protected override void InitializeUI() => Bind(Get<Button>("ButtonCancel"), Close);

    [Hears("EventBagChanged", "EventMainGearEnchant")]
    protected override void Draw()
    {
        var nSetNo = m_track.StepOf(m_csHeroInfo);
        var (now, next) = (m_track.GetStep(nSetNo), m_csHeroInfo == null ? m_track.GetStep(nSetNo + 1) : null);
        GetLabel(c_strBack + "TextSetName").Text = now?.Name ?? Text(m_track.None);
        GetLabel(c_strBack + "TextBattlePower").Text = Text("INPUT_CP", (now?.Attrs.Sum(attr => attr.BattlePower) ?? 0).ToString("#,##0"));
        DrawAttrs("Now", m_track.Now, now);
        DrawAttrs("Next", m_track.Next, next);
        var bReady = next != null && m_track.IsReady();
        Get<Node>(c_strBack + "ButtonActivation").Active = bReady;
        Get<Node>(c_strBack + "TextActivation").Active = next != null && !bReady;
        if (next != null)
            GetLabel(c_strBack + "TextActivation").Text = Text(
                m_track.Progress,
                next.RequiredLevel,
                m_track.GetLevel(),
                next.RequiredLevel
            );
        Bind(c_strBack + "ButtonActivation", m_track.Activate, OnClickActivation);
    }

    /// <summary>Steps are activated one at a time, however high the levels are.</summary>
    void OnClickActivation()
    {
        if (m_track.IsReady())
            m_track.Activation(m_track.StepOf(null) + 1);
    }

    /// <summary>Hides the list if there is no such step.</summary>
    void DrawAttrs(string strWhich, string strTitleKey, Step? step)
    {
        Get<Node>($"{c_strBack}{strWhich}Attr").Active = step != null;
        GetLabel($"{c_strBack}{strWhich}Attr/Text{strWhich}Attr").Text = Text(strTitleKey);
        Rows.Fill(Get<Node>($"{c_strBack}{strWhich}Attr/{strWhich}AttrList"), m_goTextAttrName, step?.Attrs ?? [], (row, attr) =>
        {
            row.Get<Label>().Text = attr.Attr.Name;
            GetLabel(row, "TextAttrValue").Text = attr.Value.ToString("#,##0");
        });
    }

    // The popup may be showing the other bonus by the time the answer arrives.
    void OnEventMainGearEnchantLevelSetActivate() => Hub.OnEventToastMessage(EnToastType.Normal, Text(s_mainGear.Done));
    void OnEventSubGearSoulstoneLevelSetActivate() => Hub.OnEventToastMessage(EnToastType.Normal, Text(s_subGear.Done));
}
