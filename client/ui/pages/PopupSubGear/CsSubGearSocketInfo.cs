namespace Mrvn;

/// <summary>
/// The sockets of the selected accessory, the items that fit the selected socket, and the available actions. The socket stays selected as
/// long as the player works on this accessory.
/// </summary>
public abstract class CsSubGearSocketInfo : CsPopupSub
{
    int m_nSubGearId; // the accessory whose sockets are shown; 0 after the page was hidden
    int m_nSocketIndex;
    int m_nItemId; // the selection in the list

    /// <summary>Where the last stone was inserted or removed. The player may select another socket before the answer arrives.</summary>
    protected (int SubGearId, int Index) Worked { get; private set; }

    private protected SubGearSocket? Socket { get; private set; }
    protected int SubGearId => m_nSubGearId;

    /// <summary>The part of the page that lists the fitting items.</summary>
    protected abstract Node Stones { get; }
    protected abstract Template StoneTemplate { get; }
    private protected abstract List<SubGearSocket> SocketsOf(CsHeroSubGear gear);

    /// <summary>The socket to select when another accessory is shown.</summary>
    private protected virtual SubGearSocket? GetFirst(List<SubGearSocket> listSocket) => listSocket.FirstOrDefault();

    /// <summary>Returns false if the command was dropped.</summary>
    protected abstract bool Mount(int nSocketIndex, int nItemId);
    protected abstract bool Unmount(int nSocketIndex, CsItem csItem);

    protected void BindSockets(Button mount, string strMountKey, Button unmount, string strUnmountKey)
    {
        GetLabel(mount.Node, "Text").Text = Text(strMountKey);
        GetLabel(unmount.Node, "Text").Text = Text(strUnmountKey);
        Bind(mount, OnClickMount);
        Bind(unmount, OnClickUnmount);
    }

    /// <summary>A button that leads to a source of stones.</summary>
    protected void BindShortCut(string strButton, string strKey, Action go)
    {
        var button = Stones.Get<Button>("Nomaterial/ShortCutList/" + strButton);
        GetLabel(button.Node, "Text").Text = Text(strKey);
        Bind(button, go);
    }

    bool Fits(CsItem? csItem) => csItem != null && Socket?.Takes(csItem) == true;

    protected override void Shown()
    {
        base.Shown();
        m_nSubGearId = 0;
    }

    [Hears("EventSubGearSelected", "EventBagChanged", "EventMyHeroLevelUp", "EventSubGearSoulstoneLevelSetActivate")]
    protected override void Draw()
    {
        if (!ShowWork(UI.ChosenSubGear != null))
            return;
        var gear = UI.ChosenSubGear!;
        var listSocket = SocketsOf(gear);
        if (m_nSubGearId != gear.SubGear.SubGearId)
        {
            ForgetEffects();
            Choose(gear.SubGear.SubGearId, GetFirst(listSocket)?.Index ?? 0);
        }
        Socket = listSocket.Find(socket => socket.Index == m_nSocketIndex);
        UI.DisplayItemSlot(Get<Node>("ImageSocketBack/ItemSlot"), gear);
        foreach (var (i, place) in Get<Node>("ImageSocketBack/SocketList").Children.Index())
            DrawSocket(place, listSocket.Find(socket => socket.Index == i));
        DrawStones();
        DisplayFrameBottom();
    }

    void DrawSocket(Node place, SubGearSocket? socket)
    {
        place.Active = socket != null;
        if (socket == null)
            return;
        UI.SetImage(place.Get("Background"), "GUI/PopupSubGear/" + socket.Frame);
        ShowImage(place.Get("ImageIcon"), socket.Stone == null ? null : "GUI/Items/" + socket.Stone.Image);
        place.Get("ImageLock").Active = socket.IsLocked;
        place.Get<Toggle>().SetSilently(socket == Socket);
        place.Get<Toggle>().Changed.Set(bOn => OnValueChangedSocket(bOn, socket.Index));
    }

    void OnValueChangedSocket(bool bOn, int nSocketIndex)
    {
        if (!bOn || nSocketIndex == m_nSocketIndex)
            return;
        Choose(m_nSubGearId, nSocketIndex);
        UI.PlayUISound(EnUISoundType.ToggleGroup);
        Redraw();
    }

    /// <summary>Other stones fit there, so the list starts from the top.</summary>
    void Choose(int nSubGearId, int nSocketIndex)
    {
        (m_nSubGearId, m_nSocketIndex, m_nItemId) = (nSubGearId, nSocketIndex, 0);
        Stones.Get<ScrollView>("Scroll View").ToStart();
    }

    /// <summary>One row for each kind of stone, best first.</summary>
    void DrawStones()
    {
        List<CsItem> listItem = [.. MyHero.Stacks.Select(stack => stack.Item)
            .Where(Fits).Distinct().OrderByDescending(item => item.ItemId)];
        var chosen = listItem.Find(item => item.ItemId == m_nItemId);
        m_nItemId = chosen?.ItemId ?? 0;
        Rows.Fill(Stones.Get("Scroll View/Viewport/Content"), StoneTemplate, listItem, DrawStone, chosen, item =>
        {
            m_nItemId = item.ItemId;
            Redraw();
        });
        Stones.Get("Nomaterial").Active = listItem.Count == 0;
    }

    static void DrawStone(Node row, CsItem csItem)
    {
        UI.DisplayItemSlot(row.Get("ItemSlot"), csItem, false, MyHero.GetItemCount(csItem.ItemId));
        DrawAttr(row, "TextAttr", csItem);
    }

    /// <summary>The name and bonus of a stone.</summary>
    static void DrawAttr(Node area, string strAttr, CsItem csItem)
    {
        GetLabel(area, "TextName").Text = csItem.Name;
        GetLabel(area, strAttr).Text = Data.GetAttr(csItem.Value1)?.Name ?? "";
        GetLabel(area, strAttr + "/TextValue").Text = Data.GetAttrValueInfo(csItem.LongValue1)?.Value.ToString("#,##0") ?? "";
    }

    /// <summary>Shows the stone in the socket, the one that could be inserted, or why there is none.</summary>
    void DisplayFrameBottom()
    {
        var (bLocked, csItem) = (Socket?.IsLocked == true, Socket?.Stone ?? Data.GetItem(m_nItemId));
        var fill = Get<Node>("BotFrame/FillSocket");
        fill.Active = !bLocked && csItem != null;
        Get<Node>("BotFrame/TextLock").Active = bLocked;
        Get<Node>("BotFrame/TextEmpty").Active = !bLocked && csItem == null;
        GetLabel("BotFrame/TextLock").Text = Socket?.Lock ?? "";
        GetLabel("BotFrame/TextEmpty").Text = Socket?.Empty ?? "";
        if (!fill.Active)
            return;
        UI.DisplayItem(fill.Get("ItemSlot"), csItem!, false, 0);
        DrawAttr(fill, "TextSocketAttr", csItem!);
        DrawButtons(fill, Socket?.Stone);
    }

    protected abstract void DrawButtons(Node fill, CsItem? csItemMounted);

    void OnClickMount()
    {
        if (Socket is { IsLocked: false, Stone: null } && m_nItemId != 0 && Mount(m_nSocketIndex, m_nItemId))
            Worked = (m_nSubGearId, m_nSocketIndex);
    }

    void OnClickUnmount()
    {
        if (Socket?.Stone is not { } csItem)
            return;
        if (MyHero.GetInventorySlotByItemId(csItem.ItemId) == null && MyHero.IsInventoryFull)
            Hub.OnEventToastMessage(EnToastType.Normal, Text("A10_TXT_02001"));
        else if (Unmount(m_nSocketIndex, csItem))
            Worked = (m_nSubGearId, m_nSocketIndex);
    }

    // The selection in the list was made for the socket's previous contents.
    [Hears("EventSoulstoneSocketMount", "EventSoulstoneSocketUnmount", "EventRuneSocketMount", "EventRuneSocketUnmount")]
    void ForgetItem()
    {
        if (Worked == (m_nSubGearId, m_nSocketIndex))
            m_nItemId = 0;
    }
}
