/*
 * Supplies what is particular to runes on the socket page: node paths, texts, the sockets from
 * SubGearSocket.ForRunes and the commands to send. CsSubGearSocketInfo keeps the selection, draws
 * the page and makes its own checks before it calls Mount or Unmount.
 */
namespace Mrvn;

/// <summary>Sets runes into the selected accessory. Its level unlocks the sockets.</summary>
public class CsSubGearRuneInfo : CsSubGearSocketInfo
{
    Template m_goToggleRuneItem;

    static CsCommandEventManager Commands => CsCommandEventManager.Instance;

    protected override Node Stones => Get<Node>("RuneList/ImageBackground");
    protected override Template StoneTemplate => m_goToggleRuneItem;

    protected override void InitializeUI()
    {
        BindSockets(
            Get<Button>("BotFrame/FillSocket/ButtonMount"),
            "A11_BTN_00001",
            Get<Button>("BotFrame/FillSocket/ButtonUnMount"),
            "A11_BTN_00002"
        );
        GetLabel(Stones, "Nomaterial/TextNoRune").Text = Text("A11_TXT_00001");
        BindShortCut("ButtonShortCut", "A10_BTN_00005", CsPopupDiaShop.Open);
    }

    private protected override List<SubGearSocket> SocketsOf(CsHeroSubGear gear) => SubGearSocket.ForRunes(gear);

    protected override void DrawButtons(Node fill, CsItem? csItemMounted)
    {
        // The base class calls this only with a stone to show, so null means that the socket is
        // empty and the item is the one selected in the list.
        fill.Get("ButtonMount").Active = csItemMounted == null;
        fill.Get("ButtonUnMount").Active = csItemMounted != null;
    }

    protected override bool Mount(int nSocketIndex, int nItemId) => Commands.SendRuneSocketMount(SubGearId, nSocketIndex, nItemId);
    protected override bool Unmount(int nSocketIndex, CsItem csItem) =>
        Commands.SendRuneSocketUnmount(SubGearId, nSocketIndex, csItem.ItemId);
}
