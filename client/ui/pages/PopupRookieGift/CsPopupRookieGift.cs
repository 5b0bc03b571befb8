/*
 * Counts down to the hero's current gift, lets the player scratch it free and sends the request to
 * receive it. EverySecond redraws the countdown and, once the time is up, starts the automatic
 * scratch. When the scratch image reports that it is finished, FinishScratch sets m_bRevealed, and
 * Draw then swaps the card for the receive button. OnEventRookieGiftReceive resets both fields for
 * the next gift, and Draw closes the popup once no gift matches the hero's gift number.
 */
namespace Mrvn;

/// <summary>A series of gifts for a new hero. Each becomes available after a while and is hidden under a scratch card.</summary>
public class CsPopupRookieGift : Popup
{
    const string c_strFrame = "ImageBackground/ImageFrameBackground/";

    CsScratchImage m_csScratchImage;
    Routine? m_routineScratch;
    bool m_bRevealed;

    /// <summary>
    /// Looked up again on each use, so it follows MyHero.RookieGiftNo; null if no gift in the list
    /// has that number.
    /// </summary>
    static CsRookieGift? Current => Data.RookieGiftList.Find(gift => gift.GiftNo == MyHero.RookieGiftNo);

    protected override void InitializeUI()
    {
        GetLabel("ImageBackground/TextName").Text = Text("A100_NAME_00001");
        GetLabel(c_strFrame + "TextScratch").Text = Text("A100_TXT_00001");
        GetLabel(c_strFrame + "ButtonReceive/TextReceive").Text = Text("A100_BTN_00001");
        Bind(Get<Button>(c_strFrame + "ButtonReceive"), OnClickRookieGiftReceive);
        m_csScratchImage = Get<CsScratchImage>(c_strFrame + "ImageScratch");
        m_csScratchImage.EventScratchFinish += FinishScratch;
    }

    protected override void Draw()
    {
        if (Current is not { } gift)
        {
            CloseWhenDone();
            return;
        }
        // EverySecond starts the automatic scratch at this same limit, so change both together.
        var bReady = MyHero.RookieGiftRemainingTime < 1;
        Rows.Fill(
            Get<Node>(c_strFrame + "FrameItemSlot"),
            gift.RookieGiftRewardList.OrderBy(reward => reward.RewardNo).Select(reward => reward.ItemReward),
            (slot, reward) => UI.DisplayItem(slot, reward));
        Get<Node>(c_strFrame + "FrameItemSlot").Active = bReady;
        m_csScratchImage.Node.Active = !m_bRevealed;
        m_csScratchImage.Scratchable = bReady;
        Get<Node>(c_strFrame + "TextScratch").Active = bReady && !m_bRevealed;
        Get<Node>(c_strFrame + "ButtonReceive").Active = m_bRevealed;
        Get<Node>(c_strFrame + "TextRemainingTime").Active = !bReady;
        GetLabel(c_strFrame + "TextRemainingTime").Text = Times.Clock(MyHero.RookieGiftRemainingTime);
    }

    /// <summary>If the player doesn't scratch, the card reveals the gift after a while.</summary>
    protected override void EverySecond()
    {
        // Runs every second, but ??= starts the routine just once per card.
        if (MyHero.RookieGiftRemainingTime < 1)
            m_routineScratch ??= Run(m_csScratchImage.AutoScratch(Config.RookieGiftScratchOpenDuration));
        Redraw();
    }

    void FinishScratch()
    {
        m_bRevealed = true;
        Redraw();
    }

    static void OnClickRookieGiftReceive()
    {
        if (Current is not { } gift)
            return;
        if (MyHero.CheckAddItemAvailable(gift.RookieGiftRewardList.Select(reward => reward.ItemReward)))
            CsCommandEventManager.Instance.SendRookieGiftReceive();
        else
            Hub.OnEventToastMessage(EnToastType.Normal, Text("A100_TXT_03001"));
    }

    /// <summary>The next gift has a new scratch card.</summary>
    void OnEventRookieGiftReceive()
    {
        // Without the null, ??= in EverySecond would never start a routine for the next card.
        Stop(m_routineScratch);
        (m_routineScratch, m_bRevealed) = (null, false);
    }
}
