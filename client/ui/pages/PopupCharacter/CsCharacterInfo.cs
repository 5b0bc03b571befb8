namespace Mrvn;

/// <summary>Who the hero is, how far it is to the next level, what he can do and how he stands in the world.</summary>
public class CsCharacterInfo : CsPopupSub
{
    const string c_strBack = "ImageBackground/", c_strTip = c_strBack + "ButtonTip";

    protected override object[] Sources => [Hub, CsJobChangeManager.Instance, CsGuildManager.Instance, CsTitleManager.Instance];

    protected override void InitializeUI()
    {
        GetLabel(c_strBack + "TextAttrInfo").Text = Text("A05_NAME_00001");
        GetLabel(c_strBack + "TextExpName").Text = Text("A05_TXT_00011");
        Bind(c_strBack + "ButtonDetailInfo", "A05_TXT_00010", OnClickDetailInfo);
        Bind(Get<Button>(c_strTip), HideTip);
    }

    protected override void Shown()
    {
        base.Shown();
        HideTip();
    }

    void HideTip() => Get<Node>(c_strTip).Active = false;

    void OnClickDetailInfo() => Popup.Open<CsCharacterDetailInfo>("GUI/PopupCharacter/CharacterDetailInfo", this)!.StandFor(Get<Node>("ImageBackground"));

    [Hears("EventBagChanged", "EventMainGearEquip", "EventMainGearUnequip", "EventSubGearEquip", "EventSubGearUnequip", "EventHeroAttrPotionUse", "EventHeroAttrPotionUseAll",
        "EventMyHeroExpUp", "EventMyHeroLevelUp", "EventHeroJobChange", "EventDisplayTitleSet", "EventTitleLifetimeEnded")]
    protected override void Draw()
    {
        DrawOrigin("ButtonJob", "TextJob", "A05_TXT_00001", $"GUI/Common/ico_small_emblem_off_{MyHero.Job!.JobId}", MyHero.Job.Name, MyHero.Job.Description);
        DrawOrigin("ButtonNation", "TextNation", "A05_TXT_00002", $"GUI/Common/ico_nation{MyHero.Nation!.NationId}", MyHero.Nation.Name, MyHero.Nation.Description);
        DrawExp();
        Rows.Fill(Get<Node>(c_strBack + "AttrList"), Data.AttrList.OrderBy(attr => attr.AttrId), (row, attr) =>
            (GetLabel(row, "TextAttrName").Text, GetLabel(row, "TextAttrValue").Text) = (attr.Name, ValueOf(attr)));
        var guild = CsGuildManager.Instance;
        DrawFact("ImageGuild", "A05_TXT_00003", guild.GuildId == default ? null : guild.GuildName);
        DrawFact("ImageTitle", "A05_TXT_00007", CsTitleManager.Instance.GetHeroTitle(CsTitleManager.Instance.DisplayTitleId)?.Title?.Name);
        DrawFact("ImageExploit", "A05_TXT_00004", MyHero.ExploitPoint.ToString("#,##0"));
        DrawFact("ImageDayExploit", "A05_TXT_00008", MyHero.DailyExploitPoint.ToString("#,##0"));
    }

    /// <summary>Class and nation tell more about themselves when they are pressed.</summary>
    void DrawOrigin(string strButton, string strLabel, string strKey, string strIcon, string strValue, string strDescription)
    {
        var origin = Get<Node>(c_strBack + strButton);
        UI.SetImage(origin.Get("ImageIcon"), strIcon);
        GetLabel(origin, strLabel).Text = Text(strKey);
        GetLabel(origin, "TextValue").Text = strValue;
        Bind(origin.Get<Button>(), () =>
        {
            GetLabel(c_strTip + "/ImageBackground/Text").Text = strDescription;
            Get<Node>(c_strTip).Active = true;
        });
    }

    void DrawExp()
    {
        var slider = Get<Slider>(c_strBack + "SliderExp");
        (slider.Max, slider.Value) = (Math.Max(1, MyHero.RequiredExp), MyHero.Exp);
        GetLabel(c_strBack + "SliderExp/TextExpValue").Text = Text("INPUT_SLASH", MyHero.Exp.ToString("#,##0"), MyHero.RequiredExp.ToString("#,##0"));
    }

    void DrawFact(string strFact, string strKey, string? strValue)
    {
        GetLabel($"{c_strBack}InfoList/{strFact}/TextName").Text = Text(strKey);
        GetLabel($"{c_strBack}InfoList/{strFact}/TextValue").Text = strValue ?? Text("A05_TXT_00012");
    }

    /// <summary>What an attribute comes to with all that helps or hinders the hero at the moment.</summary>
    public static string ValueOf(CsAttr attr)
    {
        var buffs = CsBuffDebuffManager.Instance;
        return MyHero.DicAttrValue.TryGetValue(attr.AttrId, out var lValue)
            ? (lValue * buffs.GetBuffDebuffAttrFactor(attr) + buffs.GetBuffDebuffAttrValue(attr)).ToString("#,##0")
            : "0";
    }
}
