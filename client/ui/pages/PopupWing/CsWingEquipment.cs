/*
 * Spends memory pieces to raise the attribute slots of the selected wings. Install checks and
 * sends a single insertion; one button calls it once, the other starts a routine that repeats it
 * as long as each insertion is confirmed. Both buttons, any new choice and hiding the page stop a
 * running routine first, because it reads the selected wings and piece type anew for each
 * insertion. Draw compares each slot with the value it last drew, to show the gain or loss.
 */
namespace Mrvn;

/// <summary>Inserts memory pieces into the selected wings, once or until the wings are full or the pieces run out.</summary>
public class CsWingEquipment : CsPopupSub
{
    const string c_strFrame = "EquipmentFrame/";
    const float c_flPause = 1.2f;

    static readonly Color s_colorFull = Color.Of(51, 153, 0), s_colorNotOwned = Color.Of(229, 155, 155);

    /// <summary>
    /// The value last drawn for each slot index. The key doesn't include the wings, so it must be
    /// emptied when others are chosen; otherwise the difference between two wings would appear as a
    /// gain or loss.
    /// </summary>
    readonly Dictionary<int, int> m_dicWingMemoryPieceSlotAccAttrValue = [];

    Template m_goToggleWing;
    int m_nSelectWingId;
    int m_nSelectMemoryPieceType;
    /// <summary>
    /// The running series of insertions; null if there is none.
    /// </summary>
    Routine? m_routineAllMemoryPieceEquipment;
    /// <summary>
    /// Set by the success event and cleared before each insertion of the series, which goes on only
    /// if it has become true again.
    /// </summary>
    bool m_bInstalled;

    static CsCommandEventManager Commands => CsCommandEventManager.Instance;

    static IEnumerable<CsWing> Wings => Data.WingList.Where(wing => wing.MemoryPieceInstallationEnabled);

    CsWing? Wing => Data.GetWing(m_nSelectWingId);
    /// <summary>
    /// Null while the hero doesn't own the selected wings, which can still be viewed.
    /// </summary>
    CsHeroWing? HeroWing => MyHero.GetHeroWing(m_nSelectWingId);
    CsWingMemoryPieceType? Type => Data.GetWingMemoryPieceType(m_nSelectMemoryPieceType);

    protected override void InitializeUI()
    {
        GetLabel(c_strFrame + "TextMemoryPieceItem").Text = Text("A118_TXT_00007");
        Bind(c_strFrame + "ButtonEquipment", "A118_TXT_00001", OnClickWingMemoryPieceInstall);
        Bind(c_strFrame + "ButtonAllEquipment", "A118_TXT_00002", OnClickWingAllMemoryPieceInstall);
    }

    /// <summary>Starts with the equipped wings, or otherwise the first in the list.</summary>
    protected override void Shown()
    {
        base.Shown();
        // Only an id without wings is replaced, so an earlier choice survives closing and
        // reopening the page.
        if (Wing == null)
            m_nSelectWingId = (
                Wings.FirstOrDefault(wing => wing.WingId == MyHero.EquippedWingId) ?? WingRows.InOrder(Wings).FirstOrDefault()
            )?.WingId
                ?? 0;
        if (Type == null)
            m_nSelectMemoryPieceType = Data.WingMemoryPieceTypeList.FirstOrDefault()?.Type ?? 0;
    }

    protected override void Hidden()
    {
        base.Hidden();
        // Otherwise the series would go on spending pieces while the page is hidden.
        StopInstalling();
        m_dicWingMemoryPieceSlotAccAttrValue.Clear();
    }

    void Choose(CsWing wing)
    {
        // Stop before the id changes, or the series would put its next piece into the newly chosen
        // wings.
        StopInstalling();
        ForgetEffects();
        m_dicWingMemoryPieceSlotAccAttrValue.Clear();
        m_nSelectWingId = wing.WingId;
        Redraw();
    }

    void Choose(CsWingMemoryPieceType type)
    {
        // The series would otherwise continue with the new type of piece. The remembered slot
        // values stay, since the wings are the same.
        StopInstalling();
        m_nSelectMemoryPieceType = type.Type;
        Redraw();
    }

    // Inserting

    static CsWingMemoryPieceStep? StepOf(CsHeroWing wing) =>
        wing.Wing.WingMemoryPieceStepList.Find(wing.MemoryPieceStep, step => step.Step);

    /// <summary>
    /// The number of pieces depends on the step the wings have reached, not on the type; without a
    /// row for the step it is 1.
    /// </summary>
    static Cost CostOf(CsHeroWing wing, CsWingMemoryPieceType type) =>
        Cost.Of(type.RequiredItem, StepOf(wing)?.RequiredMemoryPieceCount ?? 1);

    /// <summary>The wings have reached their last step, and all slots are at their maximum.</summary>
    static bool IsFull(CsHeroWing wing) => wing.MemoryPieceStep == wing.Wing.WingMemoryPieceStepList.LastOrDefault()?.Step
        && wing.HeroWingMemoryPieceSlotList.TrueForAll(slot =>
            slot.AccAttrValue
            >= wing.Wing.GetWingMemoryPieceSlot(slot.Index)?.GetWingMemoryPieceSlotStep(wing.MemoryPieceStep)?.AttrMaxValue
        );

    void OnClickWingMemoryPieceInstall()
    {
        StopInstalling();
        Install();
    }

    void OnClickWingAllMemoryPieceInstall()
    {
        StopInstalling();
        m_routineAllMemoryPieceEquipment = Run(AllMemoryPieceEquipment());
    }

    void StopInstalling()
    {
        Stop(m_routineAllMemoryPieceEquipment);
        m_routineAllMemoryPieceEquipment = null;
    }

    /// <summary>Returns whether a command has been sent.</summary>
    bool Install()
    {
        // Ends without a message if the wings aren't owned, no type is selected or nothing is left
        // to fill.
        if (HeroWing is not { } wing || Type is not { } type || IsFull(wing))
            return false;
        if (CostOf(wing, type).IsCovered)
            Commands.SendWingMemoryPieceInstall(wing.Wing.WingId, type.Type);
        else
            Hub.OnEventToastMessage(EnToastType.Normal, Text("A118_TXT_00006"));
        // The same check that decided above, so true means sent. This relies on the bag not
        // changing before the server has answered.
        return CostOf(wing, type).IsCovered;
    }

    /// <summary>Slow enough to see the effect of each piece. An error ends it.</summary>
    IEnumerator<Wait> AllMemoryPieceEquipment()
    {
        do
        {
            // Lets an earlier command finish first, such as a single insertion just before. Its
            // success would otherwise count for the next one.
            yield return Wait.Until(() => !Commands.WaitResponse);
            // Must come before sending, or it could wipe out the confirmation.
            m_bInstalled = false;
            if (!Install())
                break;
            // Waits at least 1.2 seconds, and longer if the answer is still missing, so the flag
            // is read only once the result is known. After an error it is still false and the loop
            // ends.
            yield return Wait.Seconds(c_flPause);
            yield return Wait.Until(() => !Commands.WaitResponse);
        }
        while (m_bInstalled);
        m_routineAllMemoryPieceEquipment = null;
    }

    void OnEventWingMemoryPieceInstall() => m_bInstalled = true;

    // What the page shows

    [Hears("EventBagChanged", "EventWingEquip", "EventWingAcquisition", "EventWingItemUse")]
    protected override void Draw()
    {
        WingRows.Fill(
            Get<Node>("ImageBackground/Scroll View/Viewport/Content"),
            Get<Node>("ImageBackground/Scroll View/Viewport/Content/TextNoHeroWing"),
            m_goToggleWing,
            Wings,
            Wing,
            Choose
        );
        // Comes before the null check, so the buttons are hidden even if there are no wings to
        // select.
        UpdateMemoryPieceInstallFrame();
        if (Wing is not { } wing)
            return;
        GetLabel(c_strFrame + "ImageNameBack/TextName").Text = wing.Name;
        // Wings the hero doesn't own show the first step of their list; without any steps the text
        // is empty.
        GetLabel(c_strFrame + "ImageNameBack/Text").Text = (
            HeroWing?.MemoryPieceStep ?? wing.WingMemoryPieceStepList.FirstOrDefault()?.Step
        )
            is { } nStep
            ? Text("A118_TXT_00003", nStep)
            : "";
        Rows.Fill(Get<Node>(c_strFrame + "WingMemoryPieceSlotList"), wing.WingMemoryPieceSlotList, DrawSlot);
        Stage.On(Get<Node>(c_strFrame + "3DWing")).Show("Prefab/WingObject/" + wing.TemplateName);
    }

    void UpdateMemoryPieceInstallFrame()
    {
        // False both for wings not owned and for full ones; the text below tells the two apart.
        var bOpen = HeroWing is { } wing && !IsFull(wing);
        foreach (
            var strPart in (ReadOnlySpan<string>)
                ["MemoryPieceList", "TextMemoryPieceItem", "TextDescription", "ImageLine", "ButtonEquipment", "ButtonAllEquipment"]
        )
            Get<Node>(c_strFrame + strPart).Active = bOpen;
        var no = GetLabel(c_strFrame + "TextNoInstall");
        no.Node.Active = !bOpen;
        (no.Text, no.Color) = HeroWing == null ? (Text("A118_TXT_00004"), s_colorNotOwned) : (Text("A118_TXT_00005"), s_colorFull);
        // DrawType needs the hero's own wings, so the list is filled only when they exist and have
        // room.
        if (!bOpen)
            return;
        GetLabel(c_strFrame + "TextDescription").Text = Type?.Description ?? "";
        Rows.Fill(Get<Node>(c_strFrame + "MemoryPieceList"), Data.WingMemoryPieceTypeList, DrawType);
    }

    void DrawType(Node row, CsWingMemoryPieceType type)
    {
        var cost = CostOf(HeroWing!, type);
        // The grade is padded to two digits: 3 gives frm_rank03, no item gives frm_rank00.
        UI.SetImage(row.Get("ImageFrameRank"), $"GUI/Items/frm_rank{type.RequiredItem?.Grade ?? 0:00}");
        UI.SetImage(row.Get("ImageIcon"), cost.Icon);
        var count = GetLabel(row, "Text");
        (count.Text, count.Color) = (Text("INPUT_SLASH", cost.Have, cost.Need), cost.IsCovered ? UI.ColorWhite : UI.ColorRed);
        Rows.Offer(row.Get<Toggle>(), type, type == Type, Choose);
    }

    void DrawSlot(Node row, CsWingMemoryPieceSlot slot)
    {
        // For wings not owned the step is null and the comparison false, so every slot is locked.
        // That also protects each "HeroWing!" below.
        var bOpen = HeroWing?.MemoryPieceStep >= slot.OpenStep;
        // SignOf turns ids 12 to 19 into icons 5 to 12; a slot without an attribute gets 0.
        UI.SetImage(row.Get("Image"), "GUI/PopupWing/ico_wing_ability_" + SignOf(slot.Attr?.AttrId ?? 0));
        row.Get("Image/ImageLock").Active = !bOpen;
        row.Get("WingAttrInfo").Active = bOpen;
        GetLabel(row, "WingAttrInfo/TextName").Text = slot.Attr?.Name ?? "";
        if (!bOpen)
            return;
        // Takes the last entry at or below the current step, so the list must be in ascending
        // order: with entries for steps 1, 3 and 5, step 4 uses the one for 3.
        var nMost = slot.WingMemoryPieceSlotStepList.LastOrDefault(step => step.Step <= HeroWing!.MemoryPieceStep)?.AttrMaxValue ?? 0;
        var nValue = HeroWing!.GetHeroWingMemoryPieceSlot(slot.SlotIndex)?.AccAttrValue ?? 0;
        var gauge = row.Get<Slider>("WingAttrInfo/Slider");
        (gauge.Max, gauge.Value) = (nMost, nValue);
        GetLabel(row, "WingAttrInfo/Text").Text = Text("INPUT_SLASH", nValue, nMost);
        AddMemoryPieceSlotAccAttrValue(slot.SlotIndex, nValue, GetLabel(row, "Image/TextCount"), row.Get("Image/SubGear_Soulstone_Equip"));
    }

    /// <summary>The icon of an attribute; 0 is the heart.</summary>
    static int SignOf(int nAttrId) => nAttrId switch
    {
        2 => 1,
        3 => 3,
        4 => 2,
        5 => 4,
        >= 12 and <= 19 => nAttrId - 7,
        (int)EnAttr.Attack => MyHero.Job.OffenseType == EnOffenseType.Physical ? 1 : 3,
        _ => 0,
    };

    /// <summary>Shows how much a slot has changed since it was last drawn.</summary>
    void AddMemoryPieceSlotAccAttrValue(int nSlotIndex, int nAccAttrValue, Label textCount, Node trUiEffect)
    {
        // A slot not yet remembered is compared with its own new value, so the first drawing gives
        // 0 and plays nothing. Later, 120 followed by 150 gives 30.
        var nChange = nAccAttrValue - m_dicWingMemoryPieceSlotAccAttrValue.GetValueOrDefault(nSlotIndex, nAccAttrValue);
        // Stored even without a change, because the first drawing has to set the value to compare
        // with.
        m_dicWingMemoryPieceSlotAccAttrValue[nSlotIndex] = nAccAttrValue;
        if (nChange == 0)
            return;
        // Always written with its sign: +30 or -10.
        textCount.Text = nChange.ToString("+0;-0");
        Play(trUiEffect, nChange > 0);
        Play(textCount.Node);
    }
}
