/*
 * Shows the card album from a few fields: the chosen category, the owned-only switch and the id of
 * the card in the detail window. Input handlers change these fields and ask for a redraw; Draw
 * then rebuilds the filters, the sorted card grid and, while it is open, the detail window. Counts
 * and activated sets are read from the card manager at each draw, so nothing is cached here.
 * Composing and disassembling go out as requests through that same manager, and the OnEvent
 * methods turn outcomes into toasts.
 */
namespace Mrvn;

/// <summary>The card album: all existing cards, or only those the hero owns. A single card opens in its own window.</summary>
public class CsPopupCardInventory : CsPopupSub
{
    const string c_strKinds = "PanelCategory/CardCategoryList", c_strMine = "PanelCategory/ToggleMyCard";

    Template m_goCreatureCard;
    Template m_goCardInfoCollection;
    Template m_goCardCategory;

    /// <summary>0 for all categories.</summary>
    int m_nCategoryId;
    /// <summary>
    /// Starts as true and is set back to true by Shown, so the album first lists owned cards only.
    /// </summary>
    bool m_bMyCard = true;
    /// <summary>
    /// Keeps its value after the window closes, so Draw checks that the window is active before
    /// using it.
    /// </summary>
    int m_nCardInfoId;
    Node m_trCardInfo;

    static CsCreatureCardManager Manager => CsCreatureCardManager.Instance;

    protected override object[] Sources => [Hub, Manager];

    /// <summary>
    /// Sets the texts that stay the same and binds the fixed buttons. Whatever depends on the hero
    /// or the filters belongs in Draw.
    /// </summary>
    protected override void InitializeUI()
    {
        GetLabel(c_strKinds + "/ToggleAll/Label").Text = Text("A25_BTN_00001");
        GetLabel(c_strMine + "/Label").Text = Text("A25_TXT_00001");
        Get<Toggle>(c_strMine).Changed.Set(OnValueChengedCardCheck);
        GetLabel("TextNoCard/Text").Text = Text("A25_TXT_NOBODY");
        // The category is read at the moment of the click, so the request covers the one then
        // chosen; 0 is passed on for all of them.
        Bind("ButtonDisassembleAll", "A25_BTN_00002", () => Manager.SendCreatureCardDisassembleAll(m_nCategoryId));
        InitializeCardInfo();
    }

    void InitializeCardInfo()
    {
        const string strInfo = "PopupCardInfo/ImageBackground/";
        m_trCardInfo = InitializeWindow("PopupCardInfo");
        foreach (
            var (strLabel, strKey) in new[]
            {
                ("TextPopupName", "A25_NAME_00001"),
                ("TextCollection", "A25_TXT_00002"),
                ("TextStory", "A25_TXT_00003"),
                ("TextAcquisition", "A25_TXT_00004"),
            ("TextAcquisitionValue", "A25_TXT_00008"), ("TextOwn", "A25_TXT_00005") })
            GetLabel(strInfo + strLabel).Text = Text(strKey);
        Bind(strInfo + "ButtonCompose", "A25_BTN_00003", OnClickCompose);
        Bind(strInfo + "ButtonDisassemble", "A25_BTN_00004", OnClickDisassemble);
    }

    /// <summary>
    /// Drops the filters of the last visit: all categories, owned cards only.
    /// </summary>
    protected override void Shown()
    {
        base.Shown();
        (m_nCategoryId, m_bMyCard) = (0, true);
    }

    void Choose(int nCategoryId)
    {
        m_nCategoryId = nCategoryId;
        Redraw();
    }

    void OnValueChengedCardCheck(bool bOn)
    {
        m_bMyCard = bOn;
        UI.PlayUISound(EnUISoundType.Toggle);
        Redraw();
    }

    [Hears(
        "EventBagChanged",
        "EventCreatureCardShopRandomProductBuy",
        "EventCreatureCardCollectionActivate",
        "EventCreatureCardDisassemble"
    )]
    protected override void Draw()
    {
        // The "all" toggle isn't a data row, so it is offered apart from the list with the value
        // 0, which DrawCards takes as no category filter.
        Rows.Offer(Get<Toggle>(c_strKinds + "/ToggleAll"), 0, m_nCategoryId == 0, Choose);
        Rows.Fill(
            Get<Node>(c_strKinds),
            m_goCardCategory,
            Data.CreatureCardCategoryList,
            (row, kind) => GetLabel(row, "Label").Text = kind.Name,
            Data.GetCreatureCardCategory(m_nCategoryId), kind => Choose(kind.CategoryId));
        // Set silently, because OnValueChengedCardCheck would play the sound and ask for yet
        // another redraw.
        Get<Toggle>(c_strMine).SetSilently(m_bMyCard);
        GetLabel("TextSoulPowder").Text = MyHero.SoulPowder.ToString("#,##0");
        DrawCards();
        // An open window is redrawn along with the grid, so its count and set marks follow the
        // same events. A closed window or an unknown id is skipped.
        if (m_trCardInfo.Active && Data.GetCreatureCard(m_nCardInfoId) is { } card)
            DrawCardInfo(card);
    }

    /// <summary>
    /// A card the hero has no entry for counts as 0, so callers need no null check.
    /// </summary>
    static int CountOf(CsCreatureCard card) => Manager.GetHeroCreatureCard(card.CreatureCardId)?.Count ?? 0;

    void DrawCards()
    {
        // Both filters must pass. With category 3 and the owned-only switch on, a card of category
        // 3 with count 0 is left out, and so is an owned card of category 2. A card without a
        // category appears only under 0.
        var cards = Data.CreatureCardList.FindAll(card =>
            (m_nCategoryId == 0 || card.CreatureCardCategory?.CategoryId == m_nCategoryId) && (!m_bMyCard || CountOf(card) > 0)
        );
        // Sorted by grade, then category, then id. The id settles ties, so cards keep their places
        // from one draw to the next.
        Rows.Fill(Get<Node>("Scroll View/Viewport/Content"), m_goCreatureCard,
            cards
                .OrderBy(card => card.CreatureCardGrade?.Grade)
                .ThenBy(card => card.CreatureCardCategory?.CategoryId)
                .ThenBy(card => card.CreatureCardId),
            DrawCard
        );
        Get<Node>("TextNoCard").Active = cards.Count == 0;
    }

    void DrawCard(Node face, CsCreatureCard card)
    {
        CardView.Draw(face, card, CountOf(card));
        face.Get("ImageDim").Active = CountOf(card) == 0;
        // Bound at each draw, because the handler holds the card this face shows now.
        Bind(face.Get<Button>(), () => OnClickPopupCardInfoOpen(card));
    }

    // One card

    void OnClickPopupCardInfoOpen(CsCreatureCard card)
    {
        // The id and the active flag must both be set before the redraw, since Draw fills the
        // window only when it is active and the id leads to a card.
        m_nCardInfoId = card.CreatureCardId;
        m_trCardInfo.Active = true;
        // Otherwise the list of sets would stay where it was scrolled to for the previous card.
        m_trCardInfo.Get<ScrollView>("ImageBackground/Scroll View").ToStart();
        Redraw();
    }

    void DrawCardInfo(CsCreatureCard card)
    {
        var (info, nCount) = (m_trCardInfo.Get("ImageBackground"), CountOf(card));
        CardView.Draw(info, card, nCount);
        GetLabel(info, "TextOwnValue").Text = nCount.ToString("#,##0");
        GetLabel(info, "TextStoryValue").Text = card.Description;
        UI.DisplayButtonInteractable(info.Get<Button>("ButtonDisassemble"), nCount > 0);
        new Cost(EnResourceType.SoulPowder, card.CreatureCardGrade.CompositionSoulPowder).Draw(info.Get<Button>("ButtonCompose"));

        // One card can belong to several sets. Each entry leads to its set, and the label gives
        // activated against all: two active sets out of five are passed as 2 and 5.
        var sets = Data.GetCreatureCardCollectionEntryListByCreatureCard(card.CreatureCardId)
            .ConvertAll(entry => entry.CreatureCardCollection);
        GetLabel(info, "TextCollectionValue").Text = Text("INPUT_SLASH", sets.Count(IsActivated), sets.Count);
        Rows.Fill(info.Get("Scroll View/Viewport/Content"), m_goCardInfoCollection, sets, (row, set) =>
        {
            var label = GetLabel(row, "TextName");
            (label.Text, label.Color) = (set.Name, IsActivated(set) ? UI.ColorSkyblue : UI.ColorGray);
            row.Get("ImageCheck").Active = IsActivated(set);
        });
    }

    static bool IsActivated(CsCreatureCardCollection set) => Manager.GetActivatedCreatureCardCollection(set.CollectionId);

    static void Toast(string strKey, params ReadOnlySpan<object?> arguments) =>
        Hub.OnEventToastMessage(EnToastType.Normal, Text(strKey, arguments));

    /// <summary>
    /// Composing depends on the hero's VIP level. If it isn't enabled, the toast names the first
    /// level in the list that enables it, or 0 if none does.
    /// </summary>
    void OnClickCompose()
    {
        if (MyHero.VipLevel.CreatureCardCompositionEnabled)
            Manager.SendCreatureCardCompose(m_nCardInfoId);
        else
            Toast("A25_TXT_02002", Data.VipLevelList.Find(vip => vip.CreatureCardCompositionEnabled)?.VipLevel ?? 0);
    }

    void OnClickDisassemble()
    {
        // Does nothing if the hero has no entry for this card. Otherwise the calculator asks for a
        // number, and the request is sent only from its callback.
        if (Manager.GetHeroCreatureCard(m_nCardInfoId) is { } card)
            CsPopupCalculator.Disassemble(this, card, nCount =>
                Manager.SendCreatureCardDisassemble(card.CreatureCard.CreatureCardId, nCount)
            );
    }

    void OnEventCreatureCardCompose() => Toast("A25_TXT_02001");

    /// <summary>
    /// Only a gain of 0 is answered here, to tell the player that nothing came of it.
    /// </summary>
    void OnEventCreatureCardDisassembleAll(int nGained)
    {
        if (nGained == 0)
            Toast("A25_TXT_02005");
    }
}
