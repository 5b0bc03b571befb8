/*
 * Shows the skills that ranks unlock, with their levels, effects and the price of the next level.
 * One skill from the two lists is selected at a time, held in m_csRankActiveSkill or
 * m_csRankPassiveSkill while the other is null. Choose changes the pair and redraws; Draw fills
 * both lists and then hands the selected skill to UpdateActiveSkill or UpdatePassiveSkill. Those
 * share UpdateHead, UpdateCost and WhyNot, and ShowKind switches the effect panel and buttons to
 * the right kind. The button handlers send commands, and the level-up and select events are
 * answered with a toast.
 */
namespace Mrvn;

/// <summary>Skills from ranks. One active skill can be placed beside the hero's own; passive skills always apply.</summary>
public class CsPopupClassSkill : CsPopupSub
{
    /// <summary>
    /// Parts of node paths. c_strDetail ends with a slash and goes before a name, while c_strList
    /// starts with one and goes after the name of either skill frame.
    /// </summary>
    const string c_strDetail = "FrameSkillDetail/", c_strList = "/ImageFrameScrollView/Scroll View/Viewport/Content";

    Template m_goToggleClassSkill;
    Template m_goItemPassiveSkillAttribute;
    /// <summary>
    /// At most one of these two is set. Draw and the button handlers depend on it, so change them
    /// together, as Choose does.
    /// </summary>
    CsRankActiveSkill? m_csRankActiveSkill;
    CsRankPassiveSkill? m_csRankPassiveSkill;

    static CsCommandEventManager Commands => CsCommandEventManager.Instance;

    protected override void InitializeUI()
    {
        GetLabel("FrameActiveSkill/ImageFrameName/TextName").Text = Text("A28_TXT_00001");
        GetLabel("FramePassiveSkill/ImageFrameName/TextName").Text = Text("A28_TXT_00002");
        GetLabel(c_strDetail + "FrameActiveSkillEffect/TextNameCurrentEffect").Text = Text("A28_TXT_00003");
        GetLabel(c_strDetail + "FrameActiveSkillEffect/TextNameNextEffect").Text = Text("A28_TXT_00004");
        GetLabel(c_strDetail + "TextNameLevelUpRequired").Text = Text("A28_TXT_00005");
        GetLabel(c_strDetail + "TextMaxLevel").Text = Text("A28_TXT_00007");
        UI.SetImage(Get<Node>(c_strDetail + "FrameSkill/FrameSpiritStone/ImageIcon"), Cost.SpiritStones(0).Icon);
        Bind("FrameButtonActiveSkill/ButtonLevelUp", "A28_BTN_00001", OnClickButtonActiveSkillLevelUp);
        Bind("FrameButtonActiveSkill/ButtonUseSkill", "A28_BTN_00002", OnClickButtonUseActiveSkill);
        Bind("FrameButtonPassiveSkill/ButtonLevelUp", "A28_BTN_00003", OnClickButtonPassiveLevelUp);
    }

    protected override void Shown()
    {
        base.Shown();
        m_csRankActiveSkill = Data.RankActiveSkillList.FirstOrDefault();
        // The first passive skill is selected only if there are no active ones, which keeps the
        // pair exclusive. With both lists empty nothing is selected.
        m_csRankPassiveSkill = m_csRankActiveSkill == null ? Data.RankPassiveSkillList.FirstOrDefault() : null;
    }

    void Choose(CsRankActiveSkill? csRankActiveSkill, CsRankPassiveSkill? csRankPassiveSkill)
    {
        (m_csRankActiveSkill, m_csRankPassiveSkill) = (csRankActiveSkill, csRankPassiveSkill);
        Redraw();
    }

    /// <summary>
    /// Each handler assumes that a skill of its own kind is selected. That holds because ShowKind
    /// shows the button frame of the selected kind and hides the other.
    /// </summary>
    void OnClickButtonActiveSkillLevelUp() => Commands.SendRankActiveSkillLevelUp(m_csRankActiveSkill!.SkillId);
    void OnClickButtonPassiveLevelUp() => Commands.SendRankPassiveSkillLevelUp(m_csRankPassiveSkill!.SkillId);

    void OnClickButtonUseActiveSkill()
    {
        // A cooldown gets an explanation instead of a command. It is read again at the click, as
        // it runs on between draws.
        if (MyHero.RankActiveSkillRemainingCoolTime > 0)
            Tell("A28_TXT_02004");
        else
            Commands.SendRankActiveSkillSelect(m_csRankActiveSkill!.SkillId);
    }

    void OnEventRankActiveSkillLevelUp() => Tell("A28_TXT_02002");
    void OnEventRankActiveSkillSelect() => Tell("A28_TXT_02001");
    void OnEventRankPassiveSkillLevelUp() => Tell("A28_TXT_02003");

    static void Tell(string strKey) => Hub.OnEventToastMessage(EnToastType.Normal, Text(strKey));

    // The use button is disabled until the cooldown is over.
    protected override void EverySecond()
    {
        if (m_csRankActiveSkill is { } skill)
            UI.DisplayButtonInteractable(Get<Button>("FrameButtonActiveSkill/ButtonUseSkill"), CanSelect(skill));
    }

    /// <summary>
    /// Three conditions: the hero has learned the skill, it is not the one already in use, and no
    /// cooldown is left. Draw and EverySecond both ask here, so the button follows the same rule in
    /// both.
    /// </summary>
    static bool CanSelect(CsRankActiveSkill skill) =>
        MyHero.GetHeroRankActiveSkill(skill.SkillId) != null
        && skill.SkillId != MyHero.SelectedRankActiveSkillId
        && MyHero.RankActiveSkillRemainingCoolTime <= 0;

    /// <summary>
    /// These events change what the page shows without a click on it: items and spirit stones pay
    /// for level-ups, and a new rank changes which skills are within reach.
    /// </summary>
    [Hears("EventBagChanged", "EventSpiritStoneItemUse", "EventRankAcquire")]
    protected override void Draw()
    {
        GetLabel(c_strDetail + "FrameSkill/FrameSpiritStone/Text").Text = MyHero.SpiritStone.ToString("#,##0");
        // The selected skill is passed to both lists, so the list of the other kind receives null
        // as its selection.
        Rows.Fill(Get<Node>("FrameActiveSkill" + c_strList), m_goToggleClassSkill, Data.RankActiveSkillList,
            (row, skill) => DrawSkill(row, skill.ImageName, MyHero.GetHeroRankActiveSkill(skill.SkillId)?.Level),
            m_csRankActiveSkill,
            skill => Choose(skill, null)
        );
        Rows.Fill(Get<Node>("FramePassiveSkill" + c_strList), m_goToggleClassSkill, Data.RankPassiveSkillList,
            (row, skill) => DrawSkill(row, skill.ImageName, MyHero.GetHeroRankPassiveSkill(skill.SkillId)?.Level),
            m_csRankPassiveSkill,
            skill => Choose(null, skill)
        );
        // The details are drawn after the lists. With nothing selected, neither branch runs and
        // the details are left as they are.
        if (m_csRankActiveSkill is { } active)
            UpdateActiveSkill(active);
        else if (m_csRankPassiveSkill is { } passive)
            UpdatePassiveSkill(passive);
    }

    static void DrawSkill(Node row, string strImageName, int? nLevel)
    {
        UI.SetImage(row.Get("ImageSkillIcon"), "GUI/PopupClass/" + strImageName);
        // A null level means the hero hasn't learned the skill. The label is hidden in that case
        // and the lock appears in its place.
        GetLabel(row, "TextSkillLevel").Text = Text("INPUT_LEVEL", nLevel);
        row.Get("TextSkillLevel").Active = nLevel != null;
        row.Get("ImageLock").Active = nLevel == null;
    }

    void UpdateActiveSkill(CsRankActiveSkill skill)
    {
        var nLevel = MyHero.GetHeroRankActiveSkill(skill.SkillId)?.Level;
        // The addition binds tighter than ??, so level 3 reads levels 3 and 4, while an unlearned
        // skill reads level 1 for both. At the highest level the lookup of the following one gives
        // null, and next != null is the test used for "can still rise" below.
        var (now, next) = (skill.GetRankActiveSkillLevel(nLevel ?? 1), skill.GetRankActiveSkillLevel(nLevel + 1 ?? 1));
        UpdateHead(skill.ImageName, skill.Name, skill.Description, nLevel, skill.RequiredRankNo, Text("A28_TXT_01001", skill.CoolTime));
        const string c_strEffect = c_strDetail + "FrameActiveSkillEffect/";
        GetLabel(c_strEffect + "TextCurrentEffect").Text = now?.EffectDescription ?? "";
        GetLabel(c_strEffect + "TextNextEffect").Text = next?.EffectDescription ?? "";
        Get<Node>(c_strEffect + "TextNameNextEffect").Active = Get<Node>(c_strEffect + "TextNextEffect").Active = next != null;
        // The price of rising is stored with the level the hero has now, not with the next one. If
        // the level asks for no item, a gold cost of 0 takes its place: its Need of 0 makes
        // UpdateCost hide the item row and adds nothing to pay in WhyNot.
        var (gold, item) = (
            Cost.Gold(now?.NextLevelUpRequiredGold ?? 0),
            now?.NextLevelUpRequiredItem is { } csItem ? Cost.Of(csItem, now.NextLevelUpRequiredItemCount) : Cost.Gold(0)
        );
        // Items are shown as owned and needed, because the page doesn't show the owned number
        // elsewhere. For passive skills the spirit stones owned already stand in the head, so only
        // the need is written.
        UpdateCost(next != null, gold, item, item.Item == null ? "" : Text("INPUT_SLASH", item.Have, item.Need));
        ShowKind(bActive: true);
        UI.DisplayButtonInteractable(
            Get<Button>("FrameButtonActiveSkill/ButtonLevelUp"),
            WhyNot(nLevel, next != null, skill.RequiredRankNo, gold, item)
        );
        UI.DisplayButtonInteractable(Get<Button>("FrameButtonActiveSkill/ButtonUseSkill"), CanSelect(skill));
    }

    void UpdatePassiveSkill(CsRankPassiveSkill skill)
    {
        var nLevel = MyHero.GetHeroRankPassiveSkill(skill.SkillId)?.Level;
        var (now, next) = (skill.GetRankPassiveSkillLevel(nLevel ?? 1), skill.GetRankPassiveSkillLevel(nLevel + 1 ?? 1));
        UpdateHead(skill.ImageName, skill.Name, skill.Description, nLevel, skill.RequiredRankNo, null);
        // The rows come from the skill's own attribute list, not from a level, so they stay the
        // same from level to level.
        Rows.Fill(
            Get<Node>(c_strDetail + "FramePassiveSkillEffect/Viewport/Content"),
            m_goItemPassiveSkillAttribute,
            skill.RankPassiveSkillAttrList,
            (row, attr) =>
        {
            GetLabel(row, "TextName").Text = attr.Attr.Name;
            GetLabel(row, "TextCurrentValue").Text = ValueOf(now, attr.Attr);
            GetLabel(row, "TextNextValue").Text = ValueOf(next, attr.Attr);
            // At the highest level ValueOf would write 0 for the next value; hiding the arrow and
            // the label keeps that off the screen.
            row.Get("ImageArrow").Active = row.Get("TextNextValue").Active = next != null;
        });
        var (gold, stones) = (Cost.Gold(now?.NextLevelUpRequiredGold ?? 0), Cost.SpiritStones(now?.NextLevelUpRequiredSpiritStone ?? 0));
        UpdateCost(next != null, gold, stones, stones.Need.ToString("#,##0"));
        ShowKind(bActive: false);
        UI.DisplayButtonInteractable(
            Get<Button>("FrameButtonPassiveSkill/ButtonLevelUp"),
            WhyNot(nLevel, next != null, skill.RequiredRankNo, gold, stones)
        );
    }

    /// <summary>
    /// Gives the first reason that applies. An unlearned skill names the rank it needs, a skill at
    /// its highest level gives an empty text, and only otherwise are the costs checked, so a
    /// missing rank is never reported as a lack of gold.
    /// </summary>
    static string? WhyNot(int? nLevel, bool bNext, int nRankNo, Cost gold, Cost other) =>
        nLevel == null ? Text("A28_TXT_01002", Data.GetRank(nRankNo)?.Name)
        : bNext ? Cost.WhyNot(gold, other)
        : "";

    /// <summary>
    /// Gives 0 if there is no such level or the level has no entry for this attribute.
    /// </summary>
    static string ValueOf(CsRankPassiveSkillLevel? level, CsAttr attr) =>
        (level?.GetRankPassiveSkillAttrLevel(attr.AttrId)?.AttrValue.Value ?? 0).ToString("#,##0");

    /// <summary>For skills the hero hasn't learned yet, shows the rank that unlocks them.</summary>
    void UpdateHead(string strImageName, string strName, string strDescription, int? nLevel, int nRankNo, string? strCoolTime)
    {
        // Whether the skill is learned decides most of this head: a learned one shows its
        // description, an unlearned one the lock and the blank panel.
        var bOpen = nLevel != null;
        UI.SetImage(Get<Node>(c_strDetail + "FrameSkill/ImageFrameSkillIcon/ImageSkillIcon"), "GUI/PopupClass/" + strImageName);
        Get<Node>(c_strDetail + "FrameSkill/ImageFrameSkillIcon/ImageSkillLock").Active = !bOpen;
        // An unlearned skill is shown at level 1, matching the level whose effects are read for
        // it.
        GetLabel(c_strDetail + "FrameSkill/TextSkillLevel").Text = Text("INPUT_LEVEL", nLevel ?? 1);
        GetLabel(c_strDetail + "FrameSkill/TextSkillName").Text = strName;
        GetLabel(c_strDetail + "TextDescription").Text = strDescription;
        Get<Node>(c_strDetail + "TextDescription").Active = bOpen;
        Get<Node>(c_strDetail + "Blank").Active = !bOpen;
        Get<Node>(c_strDetail + "FrameCoolTime/ImageCoolTimeIcon").Active = bOpen && strCoolTime != null;
        Get<Node>(c_strDetail + "FrameCoolTime/ImageLockIcon").Active = !bOpen;
        // One label serves two purposes. It shows the cooldown of a learned active skill or the
        // required rank of an unlearned skill of either kind; for a learned passive skill
        // strCoolTime is null and the label is hidden.
        Get<Node>(c_strDetail + "FrameCoolTime/TextCoolTime").Active = !bOpen || strCoolTime != null;
        GetLabel(c_strDetail + "FrameCoolTime/TextCoolTime").Text = bOpen
            ? strCoolTime ?? ""
            : Text("A28_TXT_01002", Data.GetRank(nRankNo)?.Name);
    }

    void UpdateCost(bool bNext, Cost gold, Cost other, string strOther)
    {
        Get<Node>(c_strDetail + "TextMaxLevel").Active = !bNext;
        Get<Node>(c_strDetail + "FrameLevelUpRequiredGold").Active = bNext;
        // The second price needs its own check, since a level may cost only gold.
        Get<Node>(c_strDetail + "FrameLevelUpRequiredItem").Active = bNext && other.Need > 0;
        DrawCost("FrameLevelUpRequiredGold/TextGold", gold, gold.Need.ToString("#,##0"));
        UI.SetImage(Get<Node>(c_strDetail + "FrameLevelUpRequiredGold/ImageGoldIcon"), gold.Icon);
        DrawCost("FrameLevelUpRequiredItem/TextItem", other, strOther);
        // The row has two icon nodes, and just one gets a picture: a cost with an Item uses the
        // item icon, and one without, such as spirit stones, uses the other.
        ShowImage(Get<Node>(c_strDetail + "FrameLevelUpRequiredItem/ImageItemIcon"), other.Item == null ? null : other.Icon);
        ShowImage(Get<Node>(c_strDetail + "FrameLevelUpRequiredItem/ImageSpiritStoneIcon"), other.Item == null ? other.Icon : null);
    }

    void DrawCost(string strLabel, Cost cost, string strText)
    {
        // Red marks a cost the hero can't cover.
        var label = GetLabel(c_strDetail + strLabel);
        (label.Text, label.Color) = (strText, cost.IsCovered ? UI.ColorWhite : UI.ColorRed);
    }

    /// <summary>
    /// Switches effect panels and button frames together, so a button can't be shown beside a skill
    /// of the other kind.
    /// </summary>
    void ShowKind(bool bActive)
    {
        Get<Node>(c_strDetail + "FrameActiveSkillEffect").Active = Get<Node>("FrameButtonActiveSkill").Active = bActive;
        Get<Node>(c_strDetail + "FramePassiveSkillEffect").Active = Get<Node>("FrameButtonPassiveSkill").Active = !bActive;
    }
}
