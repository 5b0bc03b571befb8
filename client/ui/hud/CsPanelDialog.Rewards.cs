using System.Globalization;

namespace Mrvn;

// The end of a main quest's conversation: what it brings, and the player's answer.
public partial class CsPanelDialog
{
    Node? m_trImageFrameReward;
    Node? m_trFrameItemReward;
    Label? m_textExp;
    Label? m_textGold;
    Node? m_trPopupList;
    Template? m_goPopupItemInfo;
    Node? m_trItemInfo;
    CsPopupItemInfo? m_csPopupItemInfo;

    void BindRewards()
    {
        (m_trImageFrameReward, m_trFrameItemReward, m_trPopupList) = (GetRef("ImageFrameReward"), GetRef("FrameItemReward"), GetRef("PopupList"));
        (m_textExp, m_textGold) = (GetLabel("TextExp"), GetLabel("TextGold"));
    }

    void HideEnd()
    {
        Show(m_trButtonAccept, false);
        Show(m_trButtonCancel, false);
        Show(m_trImageFrameReward, false);
    }

    void ShowEndButtons()
    {
        Show(m_trImageNextLeft, false);
        Show(m_trImageNextRight, false);
        Show(m_trButtonAccept, true);
        Show(m_trButtonCancel, !MainQuest.IsExecuted);
        Show(m_trImageFrameReward, true);
        if (m_textAccept != null)
            m_textAccept.Text = CsConfiguration.Instance.GetString(MainQuest.IsExecuted ? "PUBLIC_BTN_COMPLETE" : "PUBLIC_BTN_ACCEPT");
        if (MainQuest.MainQuest is { } quest)
            ShowRewards(quest);
    }

    void ShowRewards(CsMainQuest quest)
    {
        SetName(m_textExp, quest.RewardExp.ToString("#,##0", CultureInfo.CurrentCulture));
        SetName(m_textGold, quest.RewardGold.ToString("#,##0", CultureInfo.CurrentCulture));
        var rewards = Rewards(quest);
        Show(m_trFrameItemReward, rewards.Length > 0);
        if (m_trFrameItemReward == null)
            return;
        foreach (var (i, slot) in m_trFrameItemReward.Children.Index())
        {
            slot.Active = i < rewards.Length;
            if (i < rewards.Length)
                ShowReward(slot, rewards[i]);
        }
    }

    /// <summary>Gear is promised to each job; the hero gets that of its own.</summary>
    static CsMainQuestReward[] Rewards(CsMainQuest quest)
    {
        var job = CsGameData.Instance.MyHeroInfo!.Job;
        return [.. quest.MainQuestRewardItemList.Where(reward => reward.JobId == 0 || reward.JobId == job?.JobId || reward.JobId == job?.ParentJobId)];
    }

    void ShowReward(Node slot, CsMainQuestReward reward)
    {
        UI.SetButton(slot, () => OnClickRewardItem(reward));
        switch ((EnMainQuestRewardType)reward.Type)
        {
            case EnMainQuestRewardType.MainGear: UI.DisplayItemSlot(slot, reward.MainGear, 0, 0, reward.MainGearOwned, EnItemSlotSize.Small); break;
            case EnMainQuestRewardType.SubGear: UI.DisplayItemSlot(slot, reward.SubGear, 1, 1, EnItemSlotSize.Small); break;
            case EnMainQuestRewardType.Item: UI.DisplayItemSlot(slot, reward.Item!, reward.ItemOwned, reward.ItemCount, false, EnItemSlotSize.Small, false); break;
            case EnMainQuestRewardType.Mount: UI.DisplayMount(slot, reward.Mount, EnItemSlotSize.Small); break;
            case EnMainQuestRewardType.CreatureCard: UI.DisplayCreatureCard(slot, reward.CreatureCard, EnItemSlotSize.Small); break;
            default: slot.Active = false; break;
        }
    }

    void OnClickRewardItem(CsMainQuestReward reward)
    {
        if ((EnMainQuestRewardType)reward.Type != EnMainQuestRewardType.Mount)
            OpenPopupItemInfoAsync(reward).Forget();
    }

    async Task OpenPopupItemInfoAsync(CsMainQuestReward reward)
    {
        m_goPopupItemInfo ??= await CsTaskHelper.Await(UI.LoadAssetAsync<Template>("GUI/PopupItemInfo/PopupItemInfo"), m_csLifetime.Token) as Template;
        if (m_goPopupItemInfo != null && m_trPopupList != null)
            OpenPopupItemInfo(m_goPopupItemInfo.Create(m_trPopupList), reward);
    }

    void OpenPopupItemInfo(Node trItemInfo, CsMainQuestReward reward)
    {
        if (trItemInfo.Find<CsPopupItemInfo>() is not { } popup)
        {
            trItemInfo.Destroy();     // nobody could close it
            return;
        }
        (m_trItemInfo, m_csPopupItemInfo) = (trItemInfo, popup);
        popup.EventClosePopupItemInfo += OnEventClosePopupItemInfo;
        Display(popup, reward);
    }

    static void Display(CsPopupItemInfo popup, CsMainQuestReward reward)
    {
        const EnPopupItemInfoPositionType c_enCenter = EnPopupItemInfoPositionType.Center;
        switch ((EnMainQuestRewardType)reward.Type)
        {
            case EnMainQuestRewardType.MainGear: popup.DisplayType(c_enCenter, reward.MainGear, false); break;
            case EnMainQuestRewardType.SubGear: popup.DisplayType(c_enCenter, reward.SubGear, false); break;
            case EnMainQuestRewardType.Item: popup.DisplayType(c_enCenter, reward.Item!, 0, reward.ItemOwned, -1, false, true, EnItemLocationType.None, 0); break;
            case EnMainQuestRewardType.CreatureCard: popup.DisplayType(c_enCenter, reward.CreatureCard, false); break;
        }
    }

    void OnEventClosePopupItemInfo(EnPopupItemInfoPositionType enPopupItemInfoPositionType)
    {
        m_csPopupItemInfo!.EventClosePopupItemInfo -= OnEventClosePopupItemInfo;
        m_trItemInfo!.Destroy();
        (m_trItemInfo, m_csPopupItemInfo) = (null, null);
    }
}
