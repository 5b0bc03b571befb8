/*
 * Lists the dungeons of the current tab as cards and swaps the list for a dungeon's own page when
 * a card is clicked. Open replaces a page that is already there, creates the new one under this
 * node, gives it its kind through Display and hides the list; going back destroys the page and
 * shows the list again. CsDungeonInfo is the base of those pages: it holds the kind they read,
 * ties their back buttons and the Escape key to the way back, and asks before a sweep. Its Kind
 * has no value until Display has run, so a page must be displayed right after it is opened.
 */
namespace Mrvn;

/// <summary>The dungeons of a tab as cards. The page of the selected dungeon replaces them until it is closed.</summary>
public class CsDungeonCartegory : CsPopupSub
{
    Template m_goDungeonCartegory;
    /// <summary>
    /// The tab that the cards or the open page belong to. Update compares it with the current tab
    /// and returns to the list when they differ.
    /// </summary>
    EnSubMenu m_enShownTab;
    /// <summary>
    /// Null while the list is showing.
    /// </summary>
    CsDungeonInfo? m_csDungeonInfo;

    Node List => Get<Node>("Scroll View");

    /// <summary>
    /// The methods here check this before they read Tab or draw the cards.
    /// </summary>
    bool IsInFrame => EngineObject.Exists(m_iPopupMain);

    protected override void Update()
    {
        base.Update();
        // All dungeon tabs share this page.
        if (IsInFrame && Tab != m_enShownTab)
            OnEventGoBackDungeonCartegoryList();
    }

    protected override void EverySecond() => Redraw();

    [Hears("EventMyHeroLevelUp")]
    protected override void Draw()
    {
        if (!IsInFrame)
            return;
        m_enShownTab = Tab;
        Rows.Fill(List.Get("Viewport/Content"), m_goDungeonCartegory, CsDungeonKind.CardsOn(Tab), DrawCard);
    }

    void DrawCard(Node card, CsDungeonKind kind)
    {
        // Null means the dungeon is open. Otherwise this is the text shown over the card, and the
        // card can't be clicked.
        var strLock = kind.Lock;
        UI.SetImage(card.Get("ImageDungeon"), $"GUI/PopupDungeon/frm_dungeon_{kind.Picture}");
        ShowText(card, "FrameDungeon/TextChapter", kind.Chapter);
        ShowText(card, "FrameDungeon/TextName", kind.Title);
        ShowText(card, "FrameDungeon/TextInfo", kind.Info);
        ShowText(card, "FrameDungeon/TextCount", kind.Count);
        card.Get("FrameLock").Active = strLock != null;
        ShowText(card, "FrameLock/TextLock", strLock ?? "");
        card.Get<Button>().Interactable = strLock == null;
        Bind(card.Get<Button>(), () => Open(kind));
    }

    static void ShowText(Node trFrom, string strPath, string strText)
    {
        var label = GetLabel(trFrom, strPath);
        (label.Text, label.Node.Active) = (strText, strText != "");
    }

    /// <summary>Opens the page of a dungeon on this tab. If the tab doesn't have it, the list stays as it is.</summary>
    public void ShortCutDungeonInfo(int nIndex)
    {
        if (IsInFrame && CsDungeonKind.CardsOn(Tab).FirstOrDefault(kind => kind.Index == nIndex) is { } kind)
            Open(kind);
    }

    void Open(CsDungeonKind kind)
    {
        var strPage = $"GUI/PopupDungeon/{kind.Page}";
        // Checked before anything is closed, so a missing page leaves the list or the current page
        // as it was.
        if (!CsUIData.HasPage(strPage))
        {
            Log.Error($"[CsDungeonCartegory] 副本信息预制体加载失败: {kind.Dungeon}");
            return;
        }
        ClosePage();
        // Without this, a page opened before the list was drawn for the new tab would be closed
        // again by the next Update.
        m_enShownTab = Tab;
        m_csDungeonInfo = Popup.Open<CsDungeonInfo>(strPage, strName: "DungeonInfo", layer: Node)!;
        m_csDungeonInfo.Display(kind);
        List.Active = false;
    }

    void ClosePage()
    {
        if (m_csDungeonInfo != null)
            m_csDungeonInfo.Node.DestroyNow();
        m_csDungeonInfo = null;
    }

    void OnEventGoBackDungeonCartegoryList()
    {
        ClosePage();
        List.Active = true;
        Redraw();
    }
}

/// <summary>Base class of the pages that describe a single dungeon and lead into it.</summary>
public abstract class CsDungeonInfo : Page
{
    protected CsDungeonKind Kind { get; private set; }

    protected override object[] Sources => [Hub, Dungeons];

    protected override void InitializeUI()
    {
        // A page may contain several back buttons, so they are found by name rather than by path.
        foreach (var button in Node.FindAll<Button>().Where(button => button.Node.Name == "ButtonBackDungeonList"))
            Bind(button, Hub.OnEventGoBackDungeonCartegoryList);
        EscapeKey.Closes(Node, Hub.OnEventGoBackDungeonCartegoryList);
    }

    /// <summary>
    /// This redraws at once, so an override must set whatever its Draw reads before calling it.
    /// </summary>
    public virtual void Display(CsDungeonKind kind)
    {
        Kind = kind;
        Redraw();
    }

    // Sweeping

    protected static int FreeSweepsLeft => Config.DungeonFreeSweepDailyCount - MyHero.FreeSweepDailyCount;

    /// <summary>
    /// Free sweeps are used up first, then sweep items; with neither, the question leads to the
    /// shop. With 3 free sweeps a day and 3 used, 0 are left and the item count decides. The stage
    /// is fixed when the question is asked, so choosing another one meanwhile doesn't change what
    /// is swept.
    /// </summary>
    protected void AskSweep(int nStage)
    {
        if (FreeSweepsLeft > 0)
            Ask(Text("A13_TXT_03004", Kind.Stamina, FreeSweepsLeft), () => Kind.Sweep(nStage));
        else if (MyHero.GetItemCount(Config.DungeonSweepItemId) > 0)
            Ask(Text("A13_TXT_03006", Kind.Stamina), () => Kind.Sweep(nStage));
        else
            Ask(Text("DUN_GOTO_SHOP"), CsPopupDiaShop.Open);
    }

    static void Ask(string strMessage, Action yes) =>
        Hub.OnEventConfirm(strMessage, Text("PUBLIC_BTN_YES"), yes, Text("PUBLIC_BTN_NO"), null, true);
}
