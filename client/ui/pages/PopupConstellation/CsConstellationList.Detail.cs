/*
 * Draws the detail view of the selected constellation and handles its clicks. InitializeDetail
 * must run first, as it creates m_trDetail and sets the fixed texts. The view depends on
 * m_SelectedConstellation and m_nSelectedStep: click handlers change them and ask for a redraw,
 * and UpdateDisplay then draws the step toggles, the star map and the attributes. The hero's
 * progress is not stored here but read from Stars each time, where a step that hasn't been
 * unlocked is null.
 */
namespace Mrvn;

// A single constellation: its four steps, the stars of the selected step, and the price and bonus of the next star.
public partial class CsConstellationList
{
    /// <summary>
    /// Steps are numbered from 1, and the layout must have a node for each number up to this one.
    /// </summary>
    const int m_nStepCount = 4;
    /// <summary>
    /// Rates and fail points are stored in hundredths of a percent, so 2550 means 25.50 percent.
    /// </summary>
    const float c_flPercent = 100;

    /// <summary>
    /// The index is the colour: 0 is unlit, 1 to 3 are the cycles. UpdateStarIcon calculates with
    /// these positions, so the order matters.
    /// </summary>
    static readonly string[] s_astrStar =
        [.. new[] { "off", "1", "2", "3" }.Select(strStar => "GUI/PopupConstellation/ico_constellation_star_" + strStar)];

    Node m_trDetail;
    int m_nSelectedStep = 1;

    void InitializeDetail()
    {
        var detail = m_trDetail = m_goConstellationDetail.Create(Node, "ConstellationDetail");
        detail.Active = false;
        // Escape does the same as the back button, so both clear the selection.
        EscapeKey.Closes(detail, OnClickButtonPrev);
        Bind(detail.Get<Button>("ButtonPrev"), OnClickButtonPrev);
        Bind(detail.Get<Button>("AttrInfo/ButtonDetail"), OpenPopupBonus);
        Bind(detail.Get<Button>("AttrInfo/FrameNonActivation/ButtonActive"), OnClickButtonActive);
        GetLabel(detail, "AttrInfo/ButtonDetail/Text").Text = Text("A163_TXT_00007");
        GetLabel(detail, "AttrInfo/FrameNonActivation/ButtonActive/Text").Text = Text("A163_TXT_00014");
        GetLabel(detail, "Description/TextDesc").Text = Text("A163_TXT_00003");
        GetLabel(detail, "AttrInfo/FrameActivation/TextDescription").Text = Text("A163_TXT_00018");
        GetLabel(detail, "AttrInfo/FrameNonActivation/ActiveRate/TextRate").Text = Text("A163_TXT_00012");
        var condition = detail.Get("AttrInfo/FrameNonActivation/ActiveCondition");
        GetLabel(condition, "ImageBackground/TextActive").Text = Text("A163_TXT_00008");
        GetLabel(condition, "ConditionLevel/TextInfo").Text = Text("A163_TXT_00009");
        GetLabel(condition, "ConditionSoul/TextInfo").Text = Text("A163_TXT_00010");
        GetLabel(condition, "ConditionRuppy/TextInfo").Text = Text("A163_TXT_00011");
    }

    /// <summary>
    /// The step goes back to 1, because the new constellation may not have the previously viewed
    /// step unlocked.
    /// </summary>
    void OnClickConstellation(CsConstellation constellation)
    {
        (m_SelectedConstellation, m_nSelectedStep) = (constellation, 1);
        Redraw();
    }

    void OnClickButtonPrev()
    {
        m_SelectedConstellation = null;
        Redraw();
    }

    void OnClickButtonActive()
    {
        // Skips a step that is missing or already fully activated. The cycle and entry are sent
        // along, so the request names exactly the star that the hero's data points to at the
        // click.
        if (SelectedStep is { Activated: false } step)
            Stars.SendConstellationEntryActivate(m_SelectedConstellation!.ConstellationId, step.Step, step.Cycle, step.EntryNo);
    }

    void OpenPopupBonus() =>
        Popup
            .Open<CsPopupConstellationBonus>("GUI/PopupConstellation/PopupConstellationBonus", this)!
            .Show(m_SelectedConstellation!, SelectedStep);

    CsHeroConstellationStep? SelectedStep => StepOf(m_nSelectedStep);
    /// <summary>
    /// Needs a selected constellation. Calling this or SelectedStep after OnClickButtonPrev has
    /// cleared the selection would fail.
    /// </summary>
    CsHeroConstellationStep? StepOf(int nStep) => Stars.GetHeroConstellationStep(m_SelectedConstellation!.ConstellationId, nStep);

    /// <summary>A step can be unlocked once the step before it has reached its second cycle.</summary>
    bool IsOpenable(int nStep) => StepOf(nStep) == null && StepOf(nStep - 1)?.Cycle > 1;

    void UpdateDisplay(CsConstellation constellation)
    {
        UI.SetImage(m_trDetail.Get("ButtonPrev/ImageConstellation"), IconOf(constellation));
        GetLabel(m_trDetail, "ButtonPrev/Description/TextConstellation").Text = constellation.Name;
        GetLabel(m_trDetail, "ButtonPrev/Description/TextLevel").Text = Text("A163_TXT_00002", m_nSelectedStep);
        GetLabel(m_trDetail, "UserSoul/TextSoul").Text = Stars.StarEssense.ToString("#,##0");
        for (var nStep = 1; nStep <= m_nStepCount; nStep++)
            UpdateToggleStep(m_trDetail.Get($"LevelLayout/{nStep}"), nStep, constellation.GetConstellationStep(nStep));
        // A step that isn't unlocked has no stars or attributes to draw. The toggles above are
        // already up to date by then.
        if (SelectedStep is not { } step)
            return;
        UpdateStarIcon(constellation, step);
        UpdateAttrInfo(constellation, step);
    }

    void UpdateToggleStep(Node toggle, int nStep, CsConstellationStep? row)
    {
        // A constellation may define fewer steps than the layout has room for; the spare toggles
        // are hidden.
        toggle.Active = row != null;
        if (row == null)
            return;
        // A toggle has three states. With step 1 in cycle 2 and nothing further unlocked, step 1
        // shows its progress text, step 2 is openable and shows its price in gems, and step 3 is
        // dimmed with a text that names step 2, because step 2 does not exist yet for the hero.
        var (step, bOpenable) = (StepOf(nStep), IsOpenable(nStep));
        GetLabel(toggle, "TextLevel").Text = Text("A163_TXT_00002", nStep);
        toggle.Get("Description").Active = step != null || bOpenable;
        toggle.Get("Description/ImageDia").Active = bOpenable;
        GetLabel(toggle, "Description/TextDesc").Text = bOpenable
            ? row.RequiredDia.ToString("#,##0")
            : Text(step?.Activated == true ? "A163_TXT_00004" : "A163_TXT_00005");
        toggle.Get("ImageDim").Active = step == null && !bOpenable;
        GetLabel(toggle, "ImageDim/TextDesc").Text = Text("A163_TXT_00006", nStep - 1);
        // Marks only steps that can be unlocked right now, with enough gems; the click handler
        // asks for the same two conditions before it offers the purchase.
        toggle.Get("ImageNew").Active = bOpenable && MyHero.Dia >= row.RequiredDia;
        Rows.Offer(toggle.Get<Toggle>(), row, nStep == m_nSelectedStep, OnValueChangedToggleConstellationStep);
    }

    /// <summary>Locked steps can't be viewed, but the player is offered to unlock them if he has enough gems.</summary>
    void OnValueChangedToggleConstellationStep(CsConstellationStep row)
    {
        Redraw();
        // Only an unlocked step becomes the selected one. For the others m_nSelectedStep stays, so
        // the details never switch to a step without data.
        if (StepOf(row.Step) != null)
            m_nSelectedStep = row.Step;
        else if (IsOpenable(row.Step) && MyHero.Dia >= row.RequiredDia)
        {
            // Copied now because the answer comes later, when m_SelectedConstellation may have
            // been cleared or changed. The request must name the constellation the question was
            // about.
            var nConstellationId = m_SelectedConstellation!.ConstellationId;
            Hub.OnEventConfirm(
                Text("A163_TXT_00019"),
                Text("PUBLIC_BTN_YES"),
                () => Stars.SendConstellationStepOpen(nConstellationId, row.Step),
                Text("PUBLIC_BTN_NO"),
                null,
                true
            );
            CsPanelModal.AskOnlyWhile(() => IsOpenable(row.Step)); // an earlier answer may still have been on its way
        }
    }

    /// <summary>
    /// Each cycle has its own colour, and each activated entry lights its share of the stars. The remaining stars keep the colour of the
    /// previous cycle.
    /// </summary>
    void UpdateStarIcon(CsConstellation constellation, CsHeroConstellationStep step)
    {
        // Each map is created at its first use and named after the constellation id. Later draws
        // find it by that name, so it is not loaded again.
        var (sky, strName) = (m_trDetail.Get("ConstellationMap"), $"{constellation.ConstellationId}");
        if (sky.Find(strName) == null)
            UI.LoadAsset<Template>("GUI/PopupConstellation/Constellation" + strName)?.Create(sky, strName);
        // Maps of constellations viewed earlier stay as children of the sky and are hidden here.
        foreach (var known in sky.Children)
            known.Active = known.Name == strName;
        // Still missing if the asset could not be loaded; the sky then stays empty.
        if (sky.Find(strName) is not { } map)
            return;
        UI.SetImage(map.Get("ImageBackground"), $"GUI/PopupConstellation/frm_constellation_back_{step.Step}");
        var icons = map.Get("IconList").Children.ToArray();
        // Both lower limits of 1 have a purpose: this one prevents a division by zero for a cycle
        // without entries, and the next one keeps a share from rounding down to 0 when there are
        // fewer icons than entries.
        var nLights = Math.Max(1, step.ConstellationCycle?.ConstellationEntryList.Count ?? 0);
        // EntryNo is the entry to be activated next, so the ones before it are lit. With 12 icons,
        // 4 entries and EntryNo 3, each entry lights 3 icons and the first 6 are lit.
        var nLit = (step.EntryNo - 1) * Math.Max(1, icons.Length / nLights);
        // In cycle 2 of that example, the first 6 icons get colour 2 and the other 6 keep colour
        // 1. In cycle 1 the unlit ones get index 0, "off". A fully activated step uses the last
        // colour throughout, and Math.Min keeps cycles beyond the last colour inside the array.
        foreach (var (i, icon) in icons.Index())
            UI.SetImage(
                icon,
                s_astrStar[
                    Math.Min(
                        step.Activated ? s_astrStar.Length - 1
                            : i < nLit ? step.Cycle
                            : step.Cycle - 1,
                        s_astrStar.Length - 1
                    )
                ]
            );
    }

    void UpdateAttrInfo(CsConstellation constellation, CsHeroConstellationStep step)
    {
        // dicNow collects the bonus of the cycle and of the entries, dicNext the values after the
        // next activation. An attribute missing from a dictionary counts as 0, and a row appears
        // if either value differs from 0.
        Dictionary<CsAttr, int> dicNow = [], dicNext = [];
        Stars.GetCycleBuff(dicNow, constellation.ConstellationId, step.Step);
        Stars.GetEntryBuff(dicNow, constellation.ConstellationId, step.Step);
        Stars.GetNextEntryCycleBuff(dicNext, constellation.ConstellationId, step.Step);
        Rows.Fill(
            m_trDetail.Get("AttrInfo/AttrLayout"),
            m_goConstellationAttr,
            Data.AttrList.Where(attr => dicNow.GetValueOrDefault(attr) != 0 || dicNext.GetValueOrDefault(attr) != 0),
            (row, attr) =>
        {
            // The next value is a total, so the gain is the difference: 100 now and 130 next show
            // 30. Without a next value the difference would be negative, so the gain and its arrow
            // are hidden.
            var (nNow, nNext) = (dicNow.GetValueOrDefault(attr), dicNext.GetValueOrDefault(attr));
            GetLabel(row, "TextTitle").Text = attr.Name;
            GetLabel(row, "TextCurrentAttr").Text = nNow.ToString("#,##0");
            GetLabel(row, "TextBonusAttr").Text = (nNext - nNow).ToString("#,##0");
            row.Get("ImageUp").Active = row.Get("TextBonusAttr").Active = nNext > 0;
        });
        m_trDetail.Get("AttrInfo/FrameActivation").Active = step.Activated;
        m_trDetail.Get("AttrInfo/FrameNonActivation").Active = !step.Activated;
        // Price and chance exist only while an entry is left to activate.
        if (!step.Activated && step.ConstellationEntry is { } entry)
            UpdateActivation(m_trDetail.Get("AttrInfo/FrameNonActivation"), constellation, step, entry);
    }

    static void UpdateActivation(Node frame, CsConstellation constellation, CsHeroConstellationStep step, CsConstellationEntry entry)
    {
        var (bEssence, gold) = (Stars.StarEssense >= entry.RequiredStarEssense, Cost.Gold(entry.RequiredGold));
        // The level condition is shown only for constellations that ask for a level;
        // RequiredConditionValue is written as a level, which would make no sense for another
        // type.
        frame.Get("ActiveCondition/ConditionLevel").Active = constellation.RequiredConditionType == c_nByLevel;
        GetLabel(frame, "ActiveCondition/ConditionLevel/TextDetail").Text = Text("INPUT_LEVEL", constellation.RequiredConditionValue);
        DrawNeed("ActiveCondition/ConditionSoul/TextDetail", entry.RequiredStarEssense, bEssence);
        DrawNeed("ActiveCondition/ConditionRuppy/TextDetail", entry.RequiredGold, gold.IsCovered);
        // With a success rate of 2550 and 130 fail points, the text receives 25.50 and 1.3.
        GetLabel(frame, "ActiveRate/TextPercent").Text = Text(
            "A163_TXT_00013",
            (entry.SuccessRate / c_flPercent).ToString("#.#0"),
            (step.FailPoint / c_flPercent).ToString("#0.0")
        );
        // Both prices must be covered, by the same two checks that colour the labels, so a red
        // price always comes with a disabled button.
        UI.DisplayButtonInteractable(frame.Get<Button>("ButtonActive"), bEssence && gold.IsCovered);

        void DrawNeed(string strLabel, long lNeed, bool bCovered)
        {
            var label = GetLabel(frame, strLabel);
            (label.Text, label.Color) = (lNeed.ToString("#,##0"), bCovered ? UI.ColorWhite : UI.ColorRed);
        }
    }
}
