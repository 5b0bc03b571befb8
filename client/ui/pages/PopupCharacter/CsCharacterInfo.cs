/*
 * Fills the character page from the hero and from the job, guild and title managers. Fixed labels
 * are set once in InitializeUI; everything that can change is read afresh in Draw, which the
 * listed events trigger. DrawExp handles the experience bar and DrawFact the name and value rows.
 * ValueOf is shared with CsCharacterDetailInfo, so both pages compute attributes the same way.
 */
namespace Mrvn;

/// <summary>The hero's identity, experience, attributes and standing.</summary>
public class CsCharacterInfo : CsPopupSub
{
    const string c_strBack = "ImageBackground/";

    protected override object[] Sources => [Hub, CsJobChangeManager.Instance, CsGuildManager.Instance, CsTitleManager.Instance];

    protected override void InitializeUI()
    {
        GetLabel(c_strBack + "TextAttrInfo").Text = Text("A05_NAME_00001");
        GetLabel(c_strBack + "TextExpName").Text = Text("A05_TXT_00011");
        Bind(c_strBack + "ButtonDetailInfo", "A05_TXT_00010", OnClickDetailInfo);
    }

    /// <summary>
    /// Hands over the background node, which stays hidden until the detail popup is finalized.
    /// </summary>
    void OnClickDetailInfo() =>
        Popup.Open<CsCharacterDetailInfo>("GUI/PopupCharacter/CharacterDetailInfo", this)!.StandFor(Get<Node>("ImageBackground"));

    [Hears(
        "EventBagChanged",
        "EventMainGearEquip",
        "EventMainGearUnequip",
        "EventSubGearEquip",
        "EventSubGearUnequip",
        "EventHeroAttrPotionUse",
        "EventHeroAttrPotionUseAll",
        "EventMyHeroExpUp",
        "EventMyHeroLevelUp",
        "EventHeroJobChange",
        "EventDisplayTitleSet",
        "EventTitleLifetimeEnded",
        "EventGuildApplicationAccepted",
        "EventGuildInvitationAccept",
        "EventGuildBanished",
        "EventDateChanged",
        "EventToastChangeBattlePower"
    )]
    protected override void Draw()
    {
        Origins.Draw(Get<Node>("ImageBackground"), MyHero.Job!, MyHero.Nation!, "A05_TXT_0000");
        DrawExp();
        Rows.Fill(Get<Node>(c_strBack + "AttrList"), Data.AttrList.OrderBy(attr => attr.AttrId), (row, attr) =>
            (GetLabel(row, "TextAttrName").Text, GetLabel(row, "TextAttrValue").Text) = (attr.Name, ValueOf(attr)));
        var guild = CsGuildManager.Instance;
        // A default guild id means no guild, and null makes DrawFact show its fallback text.
        DrawFact("ImageGuild", "A05_TXT_00003", guild.GuildId == default ? null : guild.GuildName);
        // Any missing link, whether no hero title or no title data, ends in null and so in the
        // same fallback.
        DrawFact("ImageTitle", "A05_TXT_00007", CsTitleManager.Instance.GetHeroTitle(CsTitleManager.Instance.DisplayTitleId)?.Title?.Name);
        DrawFact("ImageExploit", "A05_TXT_00004", MyHero.ExploitPoint.ToString("#,##0"));
        DrawFact("ImageDayExploit", "A05_TXT_00008", MyHero.DailyExploitPoint.ToString("#,##0"));
    }

    /// <summary>At the last level, where nothing is left to gain, the bar is full.</summary>
    void DrawExp()
    {
        var slider = Get<Slider>(c_strBack + "SliderExp");
        // At the last level the required amount stands in for the hero's own, so the label shows
        // the same number on both sides of the slash. The bar then uses 1 of 1. Below that level,
        // its maximum is kept at 1 or more even if the required amount is 0.
        var lExp = MyHero.CanLearn ? MyHero.Exp : MyHero.RequiredExp;
        (slider.Max, slider.Value) = MyHero.CanLearn ? (Math.Max(1, MyHero.RequiredExp), lExp) : (1, 1);
        GetLabel(c_strBack + "SliderExp/TextExpValue").Text = Text(
            "INPUT_SLASH",
            lExp.ToString("#,##0"),
            MyHero.RequiredExp.ToString("#,##0")
        );
    }

    /// <summary>
    /// A null value is replaced by one common text for all facts.
    /// </summary>
    void DrawFact(string strFact, string strKey, string? strValue)
    {
        GetLabel($"{c_strBack}InfoList/{strFact}/TextName").Text = Text(strKey);
        GetLabel($"{c_strBack}InfoList/{strFact}/TextValue").Text = strValue ?? Text("A05_TXT_00012");
    }

    /// <summary>The value of an attribute including all current buffs and debuffs.</summary>
    public static string ValueOf(CsAttr attr)
    {
        var buffs = CsBuffDebuffManager.Instance;
        // The factor applies to the base value before the flat amount is added: 1000 with a factor
        // of 1.2 and an amount of 50 shows 1,250. An attribute the hero has no entry for shows 0,
        // without asking for buffs.
        return MyHero.DicAttrValue.TryGetValue(attr.AttrId, out var lValue)
            ? (lValue * buffs.GetBuffDebuffAttrFactor(attr) + buffs.GetBuffDebuffAttrValue(attr)).ToString("#,##0")
            : "0";
    }
}
