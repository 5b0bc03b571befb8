/*
 * Holds the choices for a merge, namely two creature ids and the protected slots of the main
 * creature, and draws everything from them. Showing the page resets these choices; picking
 * creatures and holding skills change them, each followed by a redraw. The button asks for
 * confirmation and then sends the request through the manager. OnEventCreatureCompose handles the
 * outcome: it resets the page and opens the result popup for the remaining creature.
 */
namespace Mrvn;

/// <summary>Merges two creatures: the first one stays and learns from the second, which is lost.</summary>
public partial class CsPopupCreatureComposition : CsPopupSub
{
    const string c_strMain = "FrameMainCreature", c_strSub = "FrameSubCreature";

    Template m_goCreatureComposeSelectItem;
    /// <summary>
    /// Only ids are kept and the creatures are looked up at each use. One that the manager no
    /// longer finds becomes null, so its place is drawn as empty and the button is disabled.
    /// </summary>
    Guid m_guidMainCreature;
    Guid m_guidSubCreature;
    /// <summary>
    /// Slot indices of the main creature, without duplicates. Their count also determines the
    /// price, so the list must be cleared whenever the main creature changes.
    /// </summary>
    readonly List<int> m_listProtectedIndices = [];

    static CsCreatureManager Manager => CsCreatureManager.Instance;
    CsHeroCreature? MainCreature => Manager.GetHeroCreature(m_guidMainCreature);
    CsHeroCreature? SubCreature => Manager.GetHeroCreature(m_guidSubCreature);

    static CsItem ProtectionItem => Data.GetItem(Config.CreatureCompositionSkillProtectionItemId)!;
    /// <summary>
    /// The entry for the present number of protected slots: two indices select the entry for 2.
    /// Null if there is no entry for that number.
    /// </summary>
    CsCreatureSkillSlotProtection? Protection => Data.GetCreatureSkillSlotProtection(m_listProtectedIndices.Count);

    protected override object[] Sources => [Hub, Manager];

    protected override void InitializeUI()
    {
        InitializePlace(c_strMain, "A146_TXT_00019", "A146_TXT_00021", true);
        InitializePlace(c_strSub, "A146_TXT_00020", "A146_TXT_00022", false);
        GetLabel("TextInfo").Text = Text("A146_TXT_00023");
        UI.SetImage(Get<Node>("ImageFrameLockItem/ImageIcon"), "GUI/Items/" + ProtectionItem.Image);
        GetLabel("ImageFrameLockItem/TextName").Text = ProtectionItem.Name;
        Bind("ButtonComposition", "A146_BTN_00012", OnClickButtonComposition);
        InitializeSelecting();
    }

    void InitializePlace(string strPlace, string strTitleKey, string strPromptKey, bool bMain)
    {
        GetLabel(strPlace + "/TextTitle").Text = Text(strTitleKey);
        GetLabel(strPlace + "/FrameNonSelected/TextPrompt").Text = Text(strPromptKey);
        Bind(Get<Button>(strPlace + "/FrameNonSelected/ButtonPlus"), () => OpenPopupSelectingCreature(bMain));
        // A filled place opens the same window, so a chosen creature can be replaced without
        // resetting the page.
        Bind(Get<Button>(strPlace + "/FrameSelected"), () => OpenPopupSelectingCreature(bMain));
    }

    protected override void Shown()
    {
        base.Shown();
        ResetPopup();
    }

    /// <summary>
    /// Used on showing and after a merge. Both skill descriptions are hidden too, because one left
    /// open would keep ShowSkill from opening any for the other creature. Redraw comes last so that
    /// it sees the cleared values.
    /// </summary>
    void ResetPopup()
    {
        (m_guidMainCreature, m_guidSubCreature) = (default, default);
        m_listProtectedIndices.Clear();
        SkillInfo(c_strMain).Active = SkillInfo(c_strSub).Active = false;
        Redraw();
    }

    [Hears("EventBagChanged", "EventCreatureEggUse")]
    protected override void Draw()
    {
        DrawPlace(c_strMain, MainCreature, DrawMainSkill);
        // These slots get a tap handler but none for holding, since only skills of the main
        // creature can be protected.
        DrawPlace(c_strSub, SubCreature, (slot, i) =>
            slot.Get<CsProtectCreatureSkill>().Tapped = () => ShowSkill(c_strSub, c_strMain, slot, SubCreature!, i)
        );
        // Without a protection entry both numbers are 0, and 0 >= 0 lets an unprotected merge
        // through. Having 3 items where 5 are needed turns the count red and disables the button.
        var (nHave, nNeed) = Protection is { } protection
            ? (MyHero.GetItemCount(ProtectionItem.ItemId), protection.RequiredItemCount)
            : (0, 0);
        var count = GetLabel("ImageFrameLockItem/TextCount");
        (count.Text, count.Color) = (Text("A146_TXT_00004", nHave, nNeed), nHave >= nNeed ? UI.ColorWhite : UI.ColorRed);
        UI.DisplayButtonInteractable(
            Get<Button>("ButtonComposition"),
            MainCreature != null && SubCreature != null && nHave >= nNeed
        );
    }

    void DrawPlace(string strPlace, CsHeroCreature? creature, Action<Node, int> drawSkill)
    {
        Get<Node>(strPlace + "/FrameNonSelected").Active = creature == null;
        var frame = Get<Node>(strPlace + "/FrameSelected");
        frame.Active = creature != null;
        if (creature != null)
            DrawCreature(frame, creature, drawSkill);
    }

    /// <summary>
    /// Also draws the rows of the selection window, which pass no drawSkill and so show the skills
    /// without tap handlers.
    /// </summary>
    static void DrawCreature(Node frame, CsHeroCreature creature, Action<Node, int>? drawSkill = null)
    {
        UI.DisplayCreature(frame.Get("ItemSlot"), creature.Creature);
        GetLabel(frame, "TextLevel").Text = Text("A146_TXT_01001", creature.Level);
        GetLabel(frame, "TextName").Text = CreatureView.NameOf(creature.Creature);
        GetLabel(frame, "TextGrade").Text = Text("A146_TXT_00030", creature.GetCreatureGrade().ToString("#,##0"));
        CreatureView.DrawSkills(frame.Get("ImageFrameSkill"), creature, drawSkill);
    }

    Node SkillInfo(string strPlace) => Get<Node>(strPlace + "/FrameSelected/PopupSkillInfo");

    /// <summary>The player closes the description of one creature's skill before opening one of the other creature's.</summary>
    void ShowSkill(string strPlace, string strOther, Node slot, CsHeroCreature creature, int nSlotIndex)
    {
        if (!SkillInfo(strOther).Active)
            CreatureView.ShowSkill(SkillInfo(strPlace), slot, creature, nSlotIndex);
    }

    // Protecting skills: holding a skill protects or releases it, tapping it shows its description.

    void DrawMainSkill(Node slot, int nSlotIndex)
    {
        slot.Get("ImageProtect").Active = m_listProtectedIndices.Contains(nSlotIndex);
        var skill = slot.Get<CsProtectCreatureSkill>();
        // The creature is looked up when the player taps and not when the slot is drawn.
        skill.Tapped = () => ShowSkill(c_strMain, c_strSub, slot, MainCreature!, nSlotIndex);
        skill.Held = () => Protect(nSlotIndex);
    }

    /// <summary>
    /// An iterator that never waits: its body runs when the caller advances it, not at the call
    /// itself, and completes in one step.
    /// </summary>
    IEnumerator<Wait> Protect(int nSlotIndex)
    {
        // Remove returns true if the slot was protected, and with that it is already released.
        // Otherwise the slot gets protected, provided that it holds a skill.
        if (!m_listProtectedIndices.Remove(nSlotIndex) && CreatureView.SkillAt(MainCreature!, nSlotIndex) != null)
        {
            // Checks the entry for the count after adding: with one slot protected, the entry for
            // 2 must exist, or the limit is reached. If that entry requires 4 skills, a creature
            // with 3 is refused.
            if (Data.GetCreatureSkillSlotProtection(m_listProtectedIndices.Count + 1) is not { } protection)
                Toast("A146_TXT_00043");
            else if (MainCreature!.HeroCreatureSkillList.Count < protection.RequiredSkillCount)
                Toast("A146_TXT_00042");
            else
                m_listProtectedIndices.Add(nSlotIndex);
        }
        // Updates the protection mark, the item count and the button, which all depend on the
        // list.
        Redraw();
        yield break;
    }

    static void Toast(string strKey) => Hub.OnEventToastMessage(EnToastType.Normal, Text(strKey));

    /// <summary>
    /// Both creatures are checked again on confirmation, because either may be gone by the time the
    /// player answers. The request gets a copy of the protected indices, so clearing the list later
    /// doesn't affect it.
    /// </summary>
    void OnClickButtonComposition() => Ask("A146_TXT_00047", () =>
    {
        if (MainCreature != null && SubCreature != null)
            Manager.SendCreatureCompose(m_guidMainCreature, m_guidSubCreature, [.. m_listProtectedIndices]);
    });

    static void Ask(string strKey, Action yes) =>
        Hub.OnEventConfirm(Text(strKey), Text("PUBLIC_BTN_YES"), yes, Text("PUBLIC_BTN_NO"), null, true);

    /// <summary>
    /// Resets first, since the second creature is gone and the protected slots have served their
    /// purpose. That also clears the main id, so the result is looked up with the id from the
    /// event.
    /// </summary>
    void OnEventCreatureCompose(Guid guidMainInstanceId)
    {
        ResetPopup();
        if (Manager.GetHeroCreature(guidMainInstanceId) is { } creature)
            Popup.Open<CsPopupCreatureCompositionResult>("GUI/PopupCreature/PopupCreatureCompositionResult", this)!.DisplayResult(creature);
    }
}
