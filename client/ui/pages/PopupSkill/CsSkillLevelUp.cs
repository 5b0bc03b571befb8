/*
 * Draws UI.ChosenSkill and sends the requests to level it up. The skill isn't kept here: each
 * click and each Draw reads it again, and the events listed at Draw refresh the page when the
 * selection, bag, hero or quests change. NextOf supplies the requirements that DrawNeed turns into
 * either an obstacle or a price, and ProductOf finds the book to buy when books are what is
 * missing.
 */
namespace Mrvn;

/// <summary>
/// The selected skill: its effect, and the changes and cost of its next level. Missing skill books can be bought right here.
/// </summary>
public class CsSkillLevelUp : CsPopupSub
{
    const string c_strJobChange = "GUI/MainUI/PopupJobChange";

    Node m_trBack;

    /// <summary>The list has moved on by itself, so the next press may still be meant for the skill before.</summary>
    bool m_bMovedOn;

    static CsCommandEventManager Commands => CsCommandEventManager.Instance;

    /// <summary>
    /// The objects whose events this page listens to.
    /// </summary>
    protected override object[] Sources => [Hub, MainQuests, CsJobChangeManager.Instance];

    protected override void InitializeUI()
    {
        m_trBack = Get<Node>("Background");
        Bind("Background/ButtonLevelUp", "A14_BTN_00001", OnClickSkillLevelUp);
        Bind("Background/ButtonAllLevelUp", "A14_BTN_00002", OnClickSkillLevelUpTotally);
        Bind("Background/ButtonBuySkillBook", "A14_BTN_00003", OnClickOpenCalculator);
        Bind("Background/ButtonPreview", "A14_BTN_00006", OnClickPreview);
        GetLabel(m_trBack, "TextNowState").Text = Text("A14_TXT_00001");
        GetLabel(m_trBack, "TextNextState").Text = Text("A14_TXT_00002");
        GetLabel(m_trBack, "TextLevelNeed").Text = Text("A14_TXT_00003");
    }

    void OnClickSkillLevelUp() => Raise(Commands.SendSkillLevelUp);
    void OnClickSkillLevelUpTotally() => Raise(Commands.SendSkillLevelUpTotally);
    void OnClickPreview() => Popup.Open<Popup>(c_strJobChange, this);

    /// <summary>
    /// Each link can be missing: no skill chosen, highest level reached, or no product for the
    /// book. Then the click does nothing.
    /// </summary>
    void OnClickOpenCalculator()
    {
        if (UI.ChosenSkill is { } skill && NextOf(skill) is { } next && ProductOf(next) is { } product)
            CsPopupCalculator.Buy(this, product);
    }

    /// <summary>
    /// Checks IsLevelUp again at the click, so a press on a button that is merely displayed as
    /// disabled sends nothing.
    /// </summary>
    static void Raise(Action<int> send)
    {
        if (UI.ChosenSkill is { IsLevelUp: true } skill)
            send(skill.JobSkill!.SkillId);
    }

    /// <summary>The requirements of the next level; null at the highest level.</summary>
    static CsJobSkillLevelMaster? NextOf(CsHeroSkill skill) =>
        skill.JobSkillMaster!.IsMaxLevel(skill.JobSkillLevel!.Level)
            ? null
            : skill.JobSkillMaster.GetJobSkillLevelMaster(skill.JobSkillLevel.Level);

    /// <summary>The honour shop's product for the required skill book.</summary>
    static CsHonorShopProduct? ProductOf(CsJobSkillLevelMaster next) =>
        Data.HonorShopProductList.Find(product => product.Item == next.NextLevelUpItem);

    /// <summary>
    /// Draw passes this on to both level-up buttons as Careful. It becomes false again when a
    /// selection comes with App.Input.Switched set.
    /// </summary>
    void OnEventSkillSelected() => m_bMovedOn = App.Input.Switched == null;

    [Hears(
        "EventSkillSelected",
        "EventBagChanged",
        "EventMyHeroLevelUp",
        "EventCompleted",
        "EventSkillLevelUp",
        "EventSkillLevelUpTotally",
        "EventHeroJobChange"
    )]
    protected override void Draw()
    {
        // Past this point ChosenSkill isn't null, which the ! below relies on.
        if (!ShowWork(UI.ChosenSkill != null))
            return;
        var skill = UI.ChosenSkill!;
        var next = NextOf(skill);
        m_trBack.Rect.Meaning = skill;
        UpdateSkillInfo(skill);
        // The description is looked up by the level to reach, but the requirements in NextOf by
        // the current one. At level 3 this reads the summary of level 4, while NextOf reads the
        // entry for level 3.
        GetLabel(m_trBack, "TextNextDesc").Text =
            next == null ? "" : skill.JobSkill!.GetJobSkillLevel(skill.JobSkillLevel!.Level + 1)?.Summary ?? "";
        m_trBack.Get("TextNextState").Active = next != null;
        foreach (var strButton in (ReadOnlySpan<string>)["ButtonLevelUp", "ButtonAllLevelUp"])
        {
            m_trBack.Get(strButton).Active = next != null;
            m_trBack.Get<Button>(strButton).Careful = m_bMovedOn;
            UI.DisplayButtonInteractable(m_trBack.Get<Button>(strButton), skill.IsLevelUp);
        }
        DrawNeed(skill, next);
        UpdateButtonPreview();
    }

    void UpdateSkillInfo(CsHeroSkill skill)
    {
        SkillIcon.Draw(m_trBack.Get("ImageSkillIcon"), m_trBack.Get("ImageFrame"), skill);
        GetLabel(m_trBack, "TextLevel").Text = Text("INPUT_LEVEL", skill.JobSkillLevel!.Level);
        GetLabel(m_trBack, "TextName").Text = skill.JobSkill!.Name;
        GetLabel(m_trBack, "TextDesc").Text = skill.JobSkill.Description;
        GetLabel(m_trBack, "TextCoolTime").Text = Text("A14_TXT_01002", skill.JobSkill.CoolTime);
        GetLabel(m_trBack, "TextNowDesc").Text = skill.Summary ?? "";
    }

    /// <summary>Shows what is still missing for the next level: main quest progress, the hero's level, or the price.</summary>
    void DrawNeed(CsHeroSkill skill, CsJobSkillLevelMaster? next)
    {
        // The first obstacle that applies wins: highest level, skill still locked, hero's level
        // too low. With a required level of 35, a hero at level 30 sees that number in red. An
        // empty text means nothing but the price is left. Testing next first also keeps the third
        // test from reading null.
        var (strNeed, color) = next == null ? (Text("A14_TXT_00007"), UI.ColorGray)
            : !skill.IsOpen ? (Text("A14_TXT_00008"), UI.ColorRed)
            : MyHero.Level < next.NextLevelUpRequiredHeroLevel ? (Text("A14_TXT_01001", next.NextLevelUpRequiredHeroLevel), UI.ColorRed)
            : ("", UI.ColorWhite);
        var need = GetLabel(m_trBack, "TextNeedLevel");
        (need.Text, need.Color) = (strNeed, color);
        // The price and an obstacle are never shown together.
        m_trBack.Get("LevelUpResource").Active = strNeed == "";
        // Hidden first, because the two returns below would otherwise leave the state of the skill
        // drawn before.
        m_trBack.Get("ButtonBuySkillBook").Active = false;
        if (next == null)
            return;
        var gold = Cost.Gold(next.NextLevelUpGold);
        DrawCost(GetLabel(m_trBack, "LevelUpResource/TextNeedGold"), gold, gold.Need.ToString("#,##0"));
        // A level may cost gold alone; then the book row is hidden and the button stays off.
        var bBook = next.NextLevelUpItem != null && next.NextLevelUpItemCount > 0;
        m_trBack.Get("LevelUpResource/TextNeedSkillBook").Active = bBook;
        if (!bBook)
            return;
        var books = Cost.Of(next.NextLevelUpItem!, next.NextLevelUpItemCount);
        GetLabel(m_trBack, "LevelUpResource/TextNeedSkillBook").Text = books.Item!.Name;
        DrawCost(GetLabel(m_trBack, "LevelUpResource/TextNeedSkillBook/TextCount"), books, Text("INPUT_SLASH", books.Have, books.Need));
        // Offered if books are the only cost missing: with 3 of 5 books and enough gold it
        // appears, but with too little gold it doesn't, nor if the shop has no such product.
        m_trBack.Get("ButtonBuySkillBook").Active = gold.IsCovered && !books.IsCovered && ProductOf(next) != null;
    }

    static void DrawCost(Label label, Cost cost, string strText) =>
        (label.Text, label.Color) = (strText, cost.IsCovered ? UI.ColorWhite : UI.ColorRed);

    /// <summary>A hero who has already changed to an advanced class can't change again.</summary>
    void UpdateButtonPreview()
    {
        // The button needs the page to exist; whether it is enabled depends on the hero's class.
        m_trBack.Get("ButtonPreview").Active = CsUIData.HasPage(c_strJobChange);
        // A class that has no parent, or is its own parent, counts as not yet changed.
        UI.DisplayButtonInteractable(
            m_trBack.Get<Button>("ButtonPreview"),
            MyHero.Job.ParentJobId == 0 || MyHero.Job.ParentJobId == MyHero.JobId
        );
    }
}
