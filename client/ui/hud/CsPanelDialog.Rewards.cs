/*
 * Closes a conversation by showing its choices or, for a quest, the rewards and the buttons to
 * answer with. ShowEndButtons runs once the last line has been typed and fills the reward rows and
 * item slots that already exist in the panel. HideEnd takes it all away again and gives the input
 * back to the button that advances the lines.
 */
using System.Globalization;

namespace Mrvn;

// The end of a conversation: the quest's rewards and the player's answer.
public partial class CsPanelDialog
{
    Node? m_trImageFrameReward;
    Node? m_trFrameItemReward;
    Node? m_trPopupList;

    void BindRewards() =>
        (m_trImageFrameReward, m_trFrameItemReward, m_trPopupList) = (
            GetRef("ImageFrameReward"),
            GetRef("FrameItemReward"),
            GetRef("PopupList")
        );

    void HideEnd()
    {
        TakeAnswer(false);
        Show(m_trButtonAccept, false);
        Show(m_trButtonCancel, false);
        Show(m_trImageFrameReward, false);
        HideChoices();
    }

    /// <summary>The key that advanced the lines now accepts.</summary>
    void TakeAnswer(bool bAnswer)
    {
        // The next button is disabled while an answer is expected, so it can't compete with the
        // accept button for the same key.
        if (m_buttonNext != null)
            m_buttonNext.Interactable = !bAnswer;
    }

    void ShowEndButtons()
    {
        if (m_csNpcTalk != null)
            ShowChoices(m_csNpcTalk);
        // Talk without a quest ends here, with only the choices shown and the next button still
        // working.
        if (m_csQuestTalk is not { } talk)
            return;
        TakeAnswer(true);
        Show(m_trImageNextLeft, false);
        Show(m_trImageNextRight, false);
        Show(m_trButtonAccept, true);
        // A finished quest can only be completed, so there is nothing to decline.
        Show(m_trButtonCancel, !talk.Done);
        // A hero at the highest level may get nothing, because experience has no effect.
        Show(m_trImageFrameReward, talk.Rewards.Things.Count + talk.Rewards.Amounts.Count > 0);
        if (m_textAccept != null)
            m_textAccept.Text = CsConfiguration.Instance.GetString(talk.Done ? "PUBLIC_BTN_COMPLETE" : "PUBLIC_BTN_ACCEPT");
        ShowAmounts(talk.Rewards.Amounts);
        ShowThings(talk.Rewards.Things);
    }

    /// <summary>Each kind of reward has its own row.</summary>
    void ShowAmounts(IReadOnlyList<(EnQuestReward Kind, long Amount)> amounts)
    {
        if (m_trImageFrameReward == null)
            return;
        var rows = m_trImageFrameReward.Get("FrameReward");
        // Rows may still be showing from an earlier quest, so all are hidden before those needed
        // are turned on.
        foreach (var row in rows.Children)
            row.Active = false;
        foreach (var (enKind, lAmount) in amounts)
        {
            // Rows and labels are found by the name of the enum value, so renaming a value means
            // renaming its nodes in the panel too.
            var row = rows.Get("Reward" + enKind);
            row.Active = true;
            // An amount that isn't known gets a fixed text, so that the marker value isn't printed
            // as a number.
            row.Get<Label>("Text" + enKind).Text =
                lAmount == CsQuestRewards.Unknown
                    ? CsConfiguration.Instance.GetString("PUBLIC_TXT_QUE")
                    : lAmount.ToString("#,##0", CultureInfo.CurrentCulture);
        }
    }

    void ShowThings(IReadOnlyList<CsMainQuestReward> things)
    {
        Show(m_trFrameItemReward, things.Count > 0);
        if (m_trFrameItemReward == null)
            return;
        // Slots are reused, not created: with five slots and three things, the first three are
        // filled and the last two hidden.
        foreach (var (i, slot) in m_trFrameItemReward.Children.Index())
        {
            slot.Active = i < things.Count;
            if (i < things.Count)
                ShowReward(slot, things[i]);
        }
    }

    void ShowReward(Node slot, CsMainQuestReward reward)
    {
        UI.SetButton(slot, () => OnClickRewardItem(reward));
        // Each kind of reward fills its own property, so the type must be checked before one is
        // read. An unlisted type hides the slot that ShowThings has just activated.
        switch ((EnMainQuestRewardType)reward.Type)
        {
            case EnMainQuestRewardType.MainGear: UI.DisplayReward(slot, reward.MainGear, reward.MainGearOwned); break;
            case EnMainQuestRewardType.SubGear: UI.DisplayItemSlot(slot, reward.SubGear, 1, 1); break;
            case EnMainQuestRewardType.Item:
                UI.DisplayItemSlot(
                    slot,
                    reward.Item!,
                    reward.ItemOwned,
                    reward.ItemCount,
                    bIsMine: false,
                    EnItemSlotSize.Medium,
                    bDisplayRecommend: false
                );
                break;
            case EnMainQuestRewardType.Mount: UI.DisplayMount(slot, reward.Mount); break;
            case EnMainQuestRewardType.CreatureCard: UI.DisplayCreatureCard(slot, reward.CreatureCard); break;
            default: slot.Active = false; break;
        }
    }

    void OnClickRewardItem(CsMainQuestReward reward)
    {
        // A reward that has no details to show leaves the tap without effect.
        if (CsPopupItemInfo.Thing.Of(reward) is { } thing)
            CsPopupItemInfo.Show(this, thing);
    }
}
