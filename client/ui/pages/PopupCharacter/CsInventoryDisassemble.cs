/*
 * Collects gear from the bag, previews what it may yield and sends it off to be destroyed. Pieces
 * get into m_chosen by a click, through Choose, or in bulk through OnClickInputAll, and Draw
 * derives the chosen row, the results and the button from that one selection.
 * OnClickDisassembleAll asks for confirmation if IsGood finds a valuable piece, and Disassemble
 * then sends those still in the bag. The selection is cleared only once the request has been
 * accepted for sending.
 */
namespace Mrvn;

/// <summary>The highest grade that "add all" includes.</summary>
public enum EnDisassembleInputType { High, Magic, Rare, Legend }

/// <summary>Turns up to ten pieces of gear into material. The player has to confirm before valuable gear is destroyed.</summary>
public class CsInventoryDisassemble : BagWork
{
    /// <summary>The first option covers the two lowest grades, each further option one more.</summary>
    const int c_nPlainGrade = 2;

    /// <summary>These are shown even if they are empty.</summary>
    const int c_nResultFrames = 5;

    /// <summary>
    /// Used to add result frames when there are more results than frames.
    /// </summary>
    Template m_goDisassembleResultSlot;
    Dropdown m_dropdown;

    /// <summary>
    /// Shared by clicking, bulk adding, drawing and sending. After a change made here, DrawBoth
    /// must follow for it to be seen.
    /// </summary>
    readonly ChosenSlots m_chosen = new(10);

    protected override void InitializeUI()
    {
        GetLabel("Background/TextDisplayName").Text = Text("A02_NAME_00002");
        m_dropdown = Get<Dropdown>("Background/BotFrame/Dropdown");
        // The text keys run from A02_TXT_00003 to A02_TXT_00006 in the order of the enum, whose
        // values also serve as option indexes. Reordering the enum changes both the labels and the
        // grade limit in Rest.
        m_dropdown.Options = [.. Enum.GetValues<EnDisassembleInputType>().Select(enLimit => Text($"A02_TXT_0000{3 + (int)enLimit}"))];
        // Set before the handler is attached, so the initial choice doesn't play the sound through
        // it.
        m_dropdown.Value = (int)EnDisassembleInputType.Legend;
        m_dropdown.Changed.Set(_ => UI.PlayUISound(EnUISoundType.ToggleGroup));
        Bind("Background/ButtonSoul", "MMENU_NAME_30", () => Hub.OnEventPopupOpen(EnMainMenu.Soul, EnSubMenu.Soul, null));
        Bind("Background/ButtonDeCompose", "A02_BTN_00007", OnClickDisassembleAll);
        Bind("Background/BotFrame/ButtonAllInput", "A02_BTN_00008", OnClickInputAll);
        Bind("Background/BotFrame/ButtonPopupClose", "A02_BTN_00009", Close);
    }

    /// <summary>
    /// Only for slots that pass Fits: any other type has no main gear here, and the ! operators
    /// would let that through.
    /// </summary>
    static CsMainGear GearIn(CsInventorySlot slot) => slot.InventoryObjectMainGear!.HeroMainGear!.MainGear;

    public override bool Fits(CsInventorySlot slot) => slot.EnType == EnInventoryObjectType.MainGear;
    public override bool IsChosen(CsInventorySlot slot) => m_chosen.Contains(slot);
    protected override void Choose(CsInventorySlot slot) => Add(m_chosen, slot, "A02_TXT_02002");

    /// <summary>The remaining gear up to the grade the player has allowed.</summary>
    IEnumerable<CsInventorySlot> Rest =>
        MyHero.InventorySlotList.Where(slot =>
            Fits(slot) && GearIn(slot).MainGearGrade.Grade <= c_nPlainGrade + m_dropdown.Value && !IsChosen(slot)
        );

    void OnClickInputAll()
    {
        // Rest is evaluated while the loop adds to m_chosen. That works because adding doesn't
        // change the bag's list, only the answer of IsChosen. The limit is 2 + the option's index:
        // High takes grades up to 2, Legend up to 5. The first refused slot ends the loop.
        foreach (var slot in Rest)
            if (!m_chosen.Add(slot))
                break;
        DrawBoth();
    }

    [Hears("EventBagChanged")]
    protected override void Draw()
    {
        DrawChosen(Get<Node>("Background/DeComposeList"), m_chosen);
        // Results is computed at each read, so it is read once for the whole draw.
        var listResult = Results;
        var content = Get<Node>("Background/Scroll View/Viewport/Content");
        // Frames are added but not removed. After 7 results, a draw with 2 hides the sixth and
        // seventh frame and leaves three empty ones on view. The loop creates frames for results
        // only, not to reach the minimum of five.
        for (var i = content.Children.Count(); i < listResult.Count; i++)
            m_goDisassembleResultSlot.Create(content, $"ResultSlot{i}");
        foreach (var (i, frame) in content.Children.Index())
        {
            frame.Active = i < Math.Max(c_nResultFrames, listResult.Count);
            DrawResult(frame.Get("ItemSlot"), listResult.ElementAtOrDefault(i));
        }
        UI.DisplayButtonInteractable(Get<Button>("Background/ButtonDeCompose"), listResult.Count > 0);
        UI.DisplayButtonInteractable(
            Get<Button>("Background/ButtonSoul"),
            CsArtifactManager.Instance.ArtifactNo != 0 && MenuButtons.IsOffered(EnMainMenu.Soul, EnSubMenu.Soul)
        );
    }

    /// <summary>The possible results, each item listed once.</summary>
    List<CsDisassembleResultItem> Results =>
    [
        .. from slot in m_chosen.Things
           let gear = GearIn(slot)
           from entry in Data.GetMainGearDisassembleAvailableResultEntryList(gear.MainGearTier.Tier, gear.MainGearGrade.Grade)
           group entry by (entry.Item, entry.ItemOwned) into same
           select new CsDisassembleResultItem(same.Key.Item, same.Sum(entry => entry.ItemCount), same.Key.ItemOwned),
    ];

    static void DrawResult(Node slot, CsDisassembleResultItem? result)
    {
        slot.Active = result != null;
        // The count is passed as 0, not as the sum that Results has worked out.
        if (result != null)
            UI.DisplayItem(slot, result.Item, result.Owned, 0);
    }

    void OnClickDisassembleAll()
    {
        // The same array serves the question and the confirmed action, so a piece chosen while the
        // question is open is not destroyed with it.
        var aSlot = m_chosen.Things;
        if (aSlot.Length == 0)
            return;
        if (Array.Exists(aSlot, IsGood))
            Hub.OnEventConfirm(
                Text("A02_TXT_MELTGOOD", aSlot.Count(IsGood)),
                Text("PUBLIC_BTN_YES"),
                () => Disassemble(aSlot),
                Text("PUBLIC_BTN_NO"),
                null,
                true
            );
        else
            Disassemble(aSlot);
    }

    /// <summary>
    /// A grade 2 piece at enchant level 1 needs confirmation; at level 0 it doesn't.
    /// </summary>
    static bool IsGood(CsInventorySlot slot) =>
        GearIn(slot).MainGearGrade.Grade > c_nPlainGrade || slot.InventoryObjectMainGear!.HeroMainGear!.EnchantLevel > 0;

    /// <summary>Only the pieces the player was asked about. The workbench is empty as soon as they are on their way.</summary>
    void Disassemble(CsInventorySlot[] aSlot)
    {
        // The bag may have changed while the question was open, so pieces that are gone are
        // dropped. If none is left or the request isn't sent, the selection stays.
        var aLeft = Array.FindAll(aSlot, slot => MyHero.GetSame(slot) != null);
        if (
            aLeft.Length == 0
            || !CsCommandEventManager.Instance.SendMainGearDisassemble([
                .. aLeft.Select(slot => slot.InventoryObjectMainGear!.HeroMainGear!.Id),
            ])
        )
            return;
        m_chosen.Clear();
        DrawBoth();
    }
}
