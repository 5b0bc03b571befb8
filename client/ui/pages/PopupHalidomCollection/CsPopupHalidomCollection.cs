/*
 * Draws one block for each element with its relics and reward, and a progress bar with a marker
 * for each collection reward. The opener has to call the public InitializeUI, which stores whether
 * rewards can be claimed and redraws; until then the claim buttons get no action. A claim only
 * sends a command, and the events listed at Draw bring the new state to the screen. Markers and
 * the tip are placed by PutAt on the same scale, whose end is Most. The popup closes when the hero
 * leaves the altar.
 */
namespace Mrvn;

/// <summary>The relics found at the altar of fear this week and their rewards: for complete elements, and for the total number.</summary>
public class CsPopupHalidomCollection : Popup
{
    const float c_flPale = .3f;

    Template m_goElement, m_goHalidom, m_goReward;
    /// <summary>
    /// Read by BindTake during drawing, so a change takes effect only with a redraw.
    /// </summary>
    bool m_bRewardReceivable;

    static CsFearAltar Altar => Data.FearAltar!;
    static List<int> Found => MyHero.WeeklyFearAltarHalidomList;
    /// <summary>
    /// The largest count among the rewards is the end of the bar. The 1 stands in for an empty
    /// list, for which Max would throw and PutAt would have nothing to divide by.
    /// </summary>
    static int Most => Altar.FearAltarHalidomCollectionRewardList.Select(reward => reward.CollectionCount).DefaultIfEmpty(1).Max();

    /// <summary>Rewards can't be claimed inside the dungeon.</summary>
    public void InitializeUI(bool bRewardReceivable)
    {
        m_bRewardReceivable = bRewardReceivable;
        Redraw();
    }

    protected override void InitializeUI()
    {
        base.InitializeUI();
        var tip = Get<Node>(Progress("PopupReward"));
        Bind(tip.Get<Button>(), () => tip.Active = false);
        EscapeKey.Closes(tip, () => tip.Active = false);
    }

    static string Progress(string strPath) => "ImageBackground/ImageFrameAchievement/" + strPath;

    [Hears(
        "EventDateChanged",
        "EventFearAltarHalidomElementalRewardReceive",
        "EventFearAltarHalidomCollectionRewardReceive",
        "EventFearAltarHalidomAcquisition"
    )]
    protected override void Draw()
    {
        Rows.Fill(Get<Node>("ImageBackground/FrameContent"), m_goElement, Data.FearAltarHalidomElementalList, DrawElement);
        GetLabel(Progress("TextValueAchievement")).Text = Found.Count.ToString();
        // The bar is capped but the number isn't: with 25 relics found and a largest count of 20,
        // the bar is full and the text says 25.
        var slider = Get<Slider>(Progress("Slider"));
        (slider.Max, slider.Value) = (Most, Math.Min(Found.Count, Most));
        Rows.Fill(Get<Node>("ImageBackground/ImageFrameAchievement"), m_goReward, Altar.FearAltarHalidomCollectionRewardList, DrawReward);
    }

    void DrawElement(Node block, CsFearAltarHalidomElemental element)
    {
        // Used twice: for the pictures, and below to decide whether the element is complete.
        var halidoms = Altar
            .FearAltarHalidomList.Where(halidom => halidom.FearAltarHalidomElemental == element)
            .OrderBy(halidom => halidom.HalidomId)
            .ToArray();
        UI.SetImage(block.Get("ImageIcon"), $"GUI/PopupHalidomCollection/ico_skill_property{element.HalidomElementalId:00}");
        GetLabel(block, "TextName").Text = element.Name;
        Rows.Fill(block.Get("FrameContent"), m_goHalidom, halidoms, (image, halidom) =>
        {
            UI.SetImage(image, "GUI/PopupHalidomCollection/" + halidom.ImageName);
            image.Get<Image>().Color = Color.White with { A = MyHero.HaveFearAltarHalidom(halidom.HalidomId) ? 1 : c_flPale };
        });
        var (button, reward) = (block.Get<Button>("ButtonReceive"), element.CollectionItemReward);
        // An element may have no reward. Its button is hidden, and the method has to end here
        // because everything below reads the reward.
        button.Node.Active = reward != null;
        if (reward == null)
            return;
        // The set must be complete and its reward not yet taken. With 4 of 5 relics the button is
        // dimmed, and after the claim it is dimmed again.
        var bReceivable =
            halidoms.All(halidom => MyHero.HaveFearAltarHalidom(halidom.HalidomId))
            && !MyHero.RewardReceivedFearAltarHalidomElemental(element.HalidomElementalId);
        UI.SetImage(button.Node.Get("ImageFrame"), $"GUI/Items/frm_rank{reward.Item.Grade:00}");
        UI.SetImage(button.Node.Get("ImageIcon"), "GUI/Items/" + reward.Item.Image);
        (button.Interactable, button.Node.Get("ImageDim").Active) = (bReceivable, !bReceivable);
        BindTake(button, () => CsCommandEventManager.Instance.SendFearAltarHalidomElementalRewardReceive(element.HalidomElementalId));
    }

    void BindTake(Button button, Action send)
    {
        // Without permission to claim, no action is bound, although the caller draws the button by
        // the hero's progress alone.
        if (m_bRewardReceivable)
            Bind(button, send);
    }

    /// <summary>The server only hands out rewards in order, whichever button is clicked.</summary>
    static int NextRewardNo =>
        Altar
            .FearAltarHalidomCollectionRewardList.Where(reward =>
                reward.ItemReward != null && reward.RewardNo > MyHero.WeeklyFearAltarHalidomCollectionRewardNo
            )
            .Min(reward => reward.RewardNo);

    /// <summary>Places the marker above the progress bar at the number it stands for. Some markers have no reward.</summary>
    void DrawReward(Node marker, CsFearAltarHalidomCollectionReward reward)
    {
        PutAt(marker.Rect, reward);
        GetLabel(marker, "TextCount").Text = reward.CollectionCount.ToString();
        // Only the number of the last reward taken is stored, so a 3 means that 1, 2 and 3 are
        // taken. At most one of the three pictures is shown, and a marker without a reward shows
        // none.
        var (bGift, bReached, bTaken) = (
            reward.ItemReward != null,
            Found.Count >= reward.CollectionCount,
            MyHero.WeeklyFearAltarHalidomCollectionRewardNo >= reward.RewardNo
        );
        (marker.Get("ButtonUnreceivable").Active, marker.Get("ButtonReceive").Active, marker.Get("ImageReceived").Active) = (
            bGift && !bReached,
            bGift && bReached && !bTaken,
            bGift && bReached && bTaken
        );
        Bind(marker.Get<Button>("ButtonUnreceivable"), () => ShowTip(reward));
        // NextRewardNo is evaluated at the click, not while drawing. If 1 was the last reward
        // taken and the hero clicks 3, the command asks for 2, provided 2 has a reward. Min needs
        // at least one match, and the clicked reward is one as long as it hasn't been taken.
        BindTake(
            marker.Get<Button>("ButtonReceive"),
            () => CsCommandEventManager.Instance.SendFearAltarHalidomCollectionRewardReceive(NextRewardNo)
        );
    }

    static void PutAt(Rect rect, CsFearAltarHalidomCollectionReward reward)
    {
        // The cast matters: 5 of 20 gives 0.25, where integer division would give 0. Only the
        // horizontal anchors move; the vertical ones keep their values.
        var flShare = (float)reward.CollectionCount / Most;
        (rect.AnchorMin, rect.AnchorMax) = (new(flShare, rect.AnchorMin.Y), new(flShare, rect.AnchorMax.Y));
    }

    /// <summary>
    /// Tells a second click on the same marker from a click on another. It keeps its value when the
    /// tip is closed, so ShowTip also looks at whether the tip is open.
    /// </summary>
    CsFearAltarHalidomCollectionReward? m_csShown;

    /// <summary>Shows what the reward will be. Clicking again closes it.</summary>
    void ShowTip(CsFearAltarHalidomCollectionReward reward)
    {
        var tip = Get<Node>(Progress("PopupReward"));
        // Must run before m_csShown is replaced. With the tip open for one reward, clicking that
        // marker closes it, while clicking another keeps it open with the new contents.
        tip.Active = !tip.Active || m_csShown != reward;
        m_csShown = reward;
        PutAt(tip.Rect, reward);
        // Reads the anchor that PutAt has just set. At a share of 0.25, a quarter of the tip's
        // width lies to the left of the marker.
        tip.Rect.Pivot = tip.Rect.Pivot with { X = tip.Rect.AnchorMin.X }; // so that it never leaves the window
        // The reward can't be missing here, since the button that leads to this method is shown
        // only on markers that have one.
        GetLabel(tip, "TextTitle").Text = reward.ItemReward.Item.Name;
        GetLabel(tip, "TextDescription").Text = reward.ItemReward.Item.Description;
        UI.DisplayItemSlot(
            tip.Get("ItemSlot"),
            reward.ItemReward.Item,
            reward.ItemReward.ItemOwned,
            reward.ItemReward.ItemCount,
            bDisplayRecommend: false
        );
    }

    protected override object[] Sources => [Hub, Dungeons];

    [Hears("EventFearAltarExit", "EventFearAltarAbandon", "EventFearAltarBanished")]
    void OnLeftFearAltar() => Close();
}
