/*
 * Shows one artifact next to the main gear in the bag that can be fed to it. m_nDisplayArtifactNo
 * is the artifact being viewed, while Artifacts.ArtifactNo is the current one, the only one that
 * accepts gear. Taps on cells and grade buttons collect ids in m_setChosen through Choose, and
 * OnClickDecomposition sends them. The event handlers clear the selection after a level-up and
 * return the view to the current artifact. Draw rebuilds the page from these fields and from
 * CsArtifactManager.
 */
namespace Mrvn;

/// <summary>The current artifact, and the gear that can be fed to it. Previous artifacts and the next one can be viewed too.</summary>
public class CsPopupArtifact : CsPopupSub
{
    /// <summary>Buttons that select all gear of a grade, from normal to legendary.</summary>
    static readonly string[] s_astrGrade = ["ButtonNormal", "ButtonHigh", "ButtonMagic", "ButtonRare", "ButtonLegend"];

    const string c_strBonuses = "CumulativePassive";

    /// <summary>
    /// Holds ids, which may outlive the gear they belong to. Use Chosen for sums and requests,
    /// since it leaves out what is no longer in the bag.
    /// </summary>
    readonly HashSet<Guid> m_setChosen = [];
    /// <summary>
    /// Grades whose button is on, counted from 1. Kept apart from the chosen gear, so deselecting a
    /// single piece doesn't switch its grade off.
    /// </summary>
    readonly HashSet<int> m_setGrade = [];

    Template m_goInventorySlot;
    Template m_goItemSlot;
    Template m_goArtifactAttr;
    int m_nDisplayArtifactNo;

    static CsArtifactManager Artifacts => CsArtifactManager.Instance;
    static CsArtifactLevel? Level => Data.GetArtifact(Artifacts.ArtifactNo)?.GetArtifactLevel(Artifacts.ArtifactLevel);
    /// <summary>
    /// True if the level needs no more experience, but also if there is no level at all. Code that
    /// must tell the two apart has to test ArtifactNo first.
    /// </summary>
    static bool IsComplete => Level is not { NextLevelUpRequiredExp: > 0 };

    protected override object[] Sources => [Hub, Artifacts];

    protected override void InitializeUI()
    {
        Bind(Get<Button>("ButtonPrev"), OnClickPrevArtifact);
        Bind(Get<Button>("ButtonNext"), OnClickNextArtifact);
        Bind("ButtonDecomposition", "A157_BTN_00001", OnClickDecomposition);
        // The index starts at 0 and grades at 1, so ButtonNormal selects grade 1 and ButtonLegend
        // grade 5.
        foreach (var (i, strButton) in s_astrGrade.Index())
            Bind("ButtonList/" + strButton, $"IGRADE_NAME_{i + 1}", () => SwitchMainGearMultiSelect(i + 1));
        GetLabel(c_strBonuses + "/ImageBackground/TextBonusAttr").Text = Text("A157_TXT_00008");
        Bind("ArtifactInfo/ButtonBonusAttr", "A157_TXT_00007", () => Get<Node>(c_strBonuses).Active = true);
        Bind(Get<Button>(c_strBonuses), HideBonuses);
        EscapeKey.Closes(Get<Node>(c_strBonuses), HideBonuses);
    }

    void HideBonuses() => Get<Node>(c_strBonuses).Active = false;

    /// <summary>
    /// Returns to the current artifact, wherever the player had browsed to before.
    /// </summary>
    protected override void Shown()
    {
        base.Shown();
        m_nDisplayArtifactNo = Artifacts.ArtifactNo;
    }

    void OnClickPrevArtifact() => Browse(-1);
    void OnClickNextArtifact() => Browse(1);

    /// <summary>
    /// Doesn't check the range. UpdateArtifact keeps it by hiding the button at either end.
    /// </summary>
    void Browse(int nStep)
    {
        m_nDisplayArtifactNo += nStep;
        Redraw();
    }

    // The gear

    static IEnumerable<CsInventorySlot> Slots => MyHero.InventorySlotList.Where(slot => slot.EnType == EnInventoryObjectType.MainGear);
    /// <summary>
    /// Valid only for slots that come from Slots, which lets through main gear alone.
    /// </summary>
    static CsHeroMainGear GearIn(CsInventorySlot slot) => slot.InventoryObjectMainGear!.HeroMainGear!;

    /// <summary>The selected gear that is still in the bag.</summary>
    CsHeroMainGear[] Chosen => [.. Slots.Select(GearIn).Where(gear => m_setChosen.Contains(gear.Id))];

    /// <summary>
    /// Looks up the experience by tier and grade together. Gear without a matching entry is worth
    /// 0.
    /// </summary>
    static int ExpOf(CsHeroMainGear gear) => Data.ArtifactLevelUpMaterialList
        .Find((gear.MainGear.MainGearTier.Tier, gear.MainGear.MainGearGrade.Grade), material => (material.Tier, material.Grade))?.Exp ?? 0;

    void OnClickInventorySlot(Node cell, CsHeroMainGear gear)
    {
        // A long press has already opened the item details, so the click that ends it must not
        // change the selection. TakeHeld also resets its answer for the next press.
        if (cell.Get<CsArtifactInventorySlot>().TakeHeld())
            return;
        // Remove returns true if the gear was selected, which completes the deselection. Otherwise
        // the gear is new and Choose decides whether it may be added.
        if (!m_setChosen.Remove(gear.Id))
            Choose(gear);
        Redraw();
    }

    /// <summary>False if the artifact can't use any more than what is already selected.</summary>
    bool Choose(CsHeroMainGear gear)
    {
        // The sum is checked before adding, so the last piece may overshoot: if 100 is needed and
        // 80 is selected, a piece worth 40 is accepted and the next one refused. Once past the
        // checks the result is true even if the gear was already in the set.
        if (IsComplete)
            Hub.OnEventToastMessage(EnToastType.Normal, Text("A157_ERROR_00102"));
        else if (Chosen.Sum(ExpOf) >= Artifacts.GetRequireExpForCurrentLevelToMaxLevel())
            Hub.OnEventToastMessage(EnToastType.Normal, Text("A157_TXT_03001"));
        else
            return m_setChosen.Add(gear.Id) || true;
        return false;
    }

    void SwitchMainGearMultiSelect(int nGrade)
    {
        // Flips the grade. If Remove succeeds the grade was on, and bSelect is false without Add
        // being called. Otherwise Add switches it on and bSelect is true.
        var bSelect = !m_setGrade.Remove(nGrade) && m_setGrade.Add(nGrade);
        // Visits only gear whose state has to change. The loop changes m_setChosen but walks
        // through the bag, so the enumeration stays valid. It stops at the first refusal, which
        // means one toast and not one for each remaining piece.
        foreach (
            var gear in Slots
                .Select(GearIn)
                .Where(gear => gear.MainGear.MainGearGrade.Grade == nGrade && m_setChosen.Contains(gear.Id) != bSelect)
        )
            if (!bSelect)
                m_setChosen.Remove(gear.Id);
            else if (!Choose(gear))
                break;
        Redraw();
    }

    void OnClickDecomposition()
    {
        // Has to come before IsComplete, which is also true without an artifact and would give the
        // wrong alert.
        if (Artifacts.ArtifactNo == 0)
            Hub.OnEventAlert(Text("A157_ERROR_00101"));
        else if (IsComplete)
            Hub.OnEventAlert(Text("A157_TXT_03001"));
        else if (Chosen is { Length: > 0 } aGear)
            Artifacts.SendArtifactLevelUp([.. aGear.Select(gear => gear.Id)]);
        else
            Hub.OnEventAlert(Text("A157_ERROR_00103"));
    }

    void OnEventInventoryLongClick(int nIndex)
    {
        // The cell reports an inventory index, which is looked up again here. If there is no main
        // gear at that index, nothing opens.
        if (Slots.FirstOrDefault(slot => slot.Index == nIndex) is { } slot)
            CsPopupItemInfo.Show(this, slot, ItemPlace.Shown with { ButtonOn = true });
    }

    void OnEventArtifactLevelUp()
    {
        // Both sets are cleared together, so no grade button stays lit for gear that has been used
        // up.
        m_setChosen.Clear();
        m_setGrade.Clear();
        m_nDisplayArtifactNo = Artifacts.ArtifactNo;
    }

    /// <summary>Equip the artifact that has just been unlocked.</summary>
    void OnEventArtifactOpened()
    {
        m_nDisplayArtifactNo = Artifacts.ArtifactNo;
        // Nothing is sent if the artifact is already equipped. The delayed call reads ArtifactNo
        // when it runs, not when it is queued.
        if (Artifacts.EquippedArtifactNo != Artifacts.ArtifactNo)
            Artifacts.WhenFree(() => Artifacts.SendArtifactEquip(Artifacts.ArtifactNo)); // the feeding that unlocked it may be pending
    }

    // What the page shows

    [Hears("EventBagChanged")]
    protected override void Draw()
    {
        // Everything below needs the artifact, and the lookup on the next line relies on this
        // check.
        if (!ShowWork(Data.GetArtifact(m_nDisplayArtifactNo) != null))
            return;
        var artifact = Data.GetArtifact(m_nDisplayArtifactNo)!;
        UpdateArtifact(artifact, Artifacts.LevelOf(artifact));
        // Takes the current artifact and not the one being viewed, so browsing doesn't change
        // these bonuses.
        UpdateBonuses(Data.GetArtifact(Artifacts.ArtifactNo));
        UpdateExp(artifact);
        Rows.Fill(Get<Node>("Inventory/Scroll View/Viewport/Content"), m_goInventorySlot, Slots, UpdateInventorySlot);
        GetLabel("Inventory/Bottom/TextDesc").Text = Text(Slots.Any() ? "A157_TXT_00004" : "A157_TXT_NOGEAR");
        foreach (var (i, strButton) in s_astrGrade.Index())
            Get<Node>($"ButtonList/{strButton}/ImageSelect").Active = m_setGrade.Contains(i + 1);
        var bNext = m_nDisplayArtifactNo > Artifacts.ArtifactNo;
        GetLabel("ButtonDecomposition/Text").Text = Text(bNext ? "A157_BTN_00002" : "A157_BTN_00001");
        // The selection is kept while browsing, but it can be fed only while the current artifact
        // is in view.
        UI.DisplayButtonInteractable(Get<Button>("ButtonDecomposition"), m_nDisplayArtifactNo == Artifacts.ArtifactNo && Chosen.Length > 0);
    }

    void UpdateArtifact(CsArtifact artifact, CsArtifactLevel? level)
    {
        GetLabel("ArtifactInfo/TextTier").Text = Text("A157_TXT_00003", artifact.ArtifactNo);
        GetLabel("TextArtifact").Text = Text("A157_TXT_00001", level?.Level, artifact.Name);
        GetLabel("TextBattlePower").Text = Text("A157_TXT_00002", Artifacts.GetBattlePower(artifact.ArtifactNo).ToString("#,##0"));
        Get<Node>("ButtonPrev").Active = artifact.ArtifactNo > 1;
        // Allows a look at one artifact beyond the current one: with 3 as the current, the button
        // shows on 1 to 3 and is hidden on 4.
        Get<Node>("ButtonNext").Active = artifact.ArtifactNo <= Artifacts.ArtifactNo && Data.GetArtifact(artifact.ArtifactNo + 1) != null;
        // The addition is done before the fallback: level 4 gives 5, and no level gives 0.
        var next = artifact.GetArtifactLevel(level?.Level + 1 ?? 0);
        Rows.Fill(Get<Node>("Attribute/Scroll View/Viewport/Content"), m_goArtifactAttr, level?.ArtifactLevelAttrList ?? [], (row, attr) =>
        {
            var nValue = attr.AttrValue?.Value ?? 0;
            // The gain from the next level: 120 now and 150 then give 30. Without a next level the
            // result is 0 minus the current value, and the label is hidden because it isn't above
            // 0.
            var nGain = (next?.ArtifactLevelAttrList.Find(attr.Attr, other => other.Attr)?.AttrValue?.Value ?? 0) - nValue;
            GetLabel(row, "TextName").Text = attr.Attr?.Name ?? "";
            GetLabel(row, "Attr/TextCurrentAttr").Text = nValue.ToString("#,##0");
            GetLabel(row, "Attr/TextBonusAttr").Text = nGain.ToString("#,##0");
            row.Get("Attr/TextBonusAttr").Active = nGain > 0;
        });
        UI.SetImage(Get<Node>("ImageArtifact"), $"GUI/PopupArtifact/artifact_{artifact.ArtifactNo}");
        Stage.On(Get<Node>("3DArtifact")).Show($"Prefab/ArteffectObject/{artifact.TemplateName}");
    }

    /// <summary>How the artifact helps heroes who have died.</summary>
    void UpdateBonuses(CsArtifact? artifact)
    {
        (string Row, string Key, int? Value)[] bonuses =
        [
            ("SafeRevivalAdditionalHpRecoveryRate", "A157_TXT_00009", artifact?.SafeRevivalAdditionalHpRecoveryRate),
            ("FreeImmediateRevivalAdditionalDailyCount", "A157_TXT_00010", artifact?.FreeImmediateRevivalAdditionalDailyCount),
            ("SafeRevivalWaitingDecRate", "A157_TXT_00011", artifact?.SafeRevivalWaitingDecRate),
        ];
        foreach (var (strRow, strKey, nValue) in bonuses)
        {
            var row = Get<Node>($"{c_strBonuses}/ImageBackground/ArtifactBonusAttr/{strRow}");
            GetLabel(row, "TextAttr").Text = Text(strKey);
            // A null value is written as an empty text, so the rows stay blank without an
            // artifact, while a real 0 is shown as "0".
            GetLabel(row, "TextValue").Text = $"{nValue:#,##0}";
        }
    }

    /// <summary>The progress of an artifact. That of the current one has a preview with the selected gear.</summary>
    void UpdateExp(CsArtifact artifact)
    {
        var bCurrent = artifact.ArtifactNo == Artifacts.ArtifactNo;
        var (nHave, nNeed) = (bCurrent ? Artifacts.ArtifactExp : 0, Artifacts.LevelOf(artifact)?.NextLevelUpRequiredExp ?? 0);
        // With 300 of 1,000 and selected gear worth 250 this is 550. The bars then stand at 0.3
        // and 0.55, and the text reads 550/1,000.
        var nThen = nHave + (bCurrent ? Chosen.Sum(ExpOf) : 0);
        // At the last level nothing is needed, so the bar is shown full and the division by zero
        // is avoided. The cast to float keeps the fraction, which integer division would drop.
        Get<Image>("ProgressBar/Progress").Fill = nNeed == 0 ? 1 : (float)nHave / nNeed;
        // Capped at a full bar, as the selected gear may be worth more than this level needs. The
        // text below still shows the whole sum.
        Get<Image>("ProgressBar/PreviewProgress").Fill = nNeed == 0 ? 0 : Math.Min(1, (float)nThen / nNeed);
        GetLabel("ProgressBar/TextProgress").Text = $"{(nNeed == 0 ? 0 : nThen):#,##0}/{nNeed:#,##0}";
    }

    void UpdateInventorySlot(Node cell, CsInventorySlot slot)
    {
        var gear = GearIn(slot);
        UI.DisplayItemSlot(SlotGrid.PictureIn(cell, m_goItemSlot), gear);
        cell.Get("ImageCheck").Active = m_setChosen.Contains(gear.Id);
        // Set on every draw, because the cell may stand for another slot once the bag has changed,
        // and a long press reports this index.
        cell.Get<CsArtifactInventorySlot>().Index = slot.Index;
        Bind(cell.Get<Button>(), () => OnClickInventorySlot(cell, gear));
    }
}
