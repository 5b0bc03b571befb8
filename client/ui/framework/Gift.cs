namespace Mrvn;

/// <summary>Listed in display order, so that lists can be sorted by it.</summary>
public enum EnGift { Ready, Later, Taken }

/// <summary>Rows made from the "gift" part: a reward for the player and the button to claim it.</summary>
public static class Gift
{
    static CsUIData UI => CsUIData.Instance;

    /// <param name="strCount"><c>strCount</c> is the progress; leave it empty for gifts without conditions.</param>
    public static void Draw(Node row, string strTitle, string strCount, IEnumerable<CsItemReward> rewards, EnGift enGift, Action take)
    {
        UI.SetText(row.Get("TextMission"), strTitle, bStringIsKey: false);
        UI.SetText(row.Get("TextProgressCount"), strCount, bStringIsKey: false);
        row.Get("TextProgressCount").Active = strCount != "";
        Rows.Fill(row.Get("Rewards"), UI.LoadAsset<Template>("GUI/Common/ItemSlot")!, rewards, (slot, reward) =>
            DrawReward(slot, reward, enGift == EnGift.Taken)
        );
        var button = row.Get<Button>("ButtonReceive");
        button.Node.Active = enGift != EnGift.Taken;
        button.Clicked.Set(take, UI.PlayButtonSound);
        UI.SetText(button.Get<Node>("Text"), "A37_BTN_00001", bStringIsKey: true);
        UI.DisplayButtonInteractable(button, enGift == EnGift.Ready);
        UI.SetText(row.Get("TextReceiveComplete"), "A37_TXT_00003", bStringIsKey: true);
        row.Get("TextReceiveComplete").Active = enGift == EnGift.Taken;
    }

    /// <summary>For tasks: also shows the progress, capped at the target.</summary>
    public static void Draw(
        Node row,
        string strTitle,
        int nProgress,
        int nTarget,
        IEnumerable<CsItemReward> rewards,
        EnGift enGift,
        Action take
    )
    {
        nProgress = Math.Min(nProgress, nTarget);
        var slider = row.Get<Slider>("Slider");
        (slider.Max, slider.Value) = (nTarget, nProgress);
        Draw(row, strTitle, CsConfiguration.Instance.GetString("A37_TXT_01007", nProgress, nTarget), rewards, enGift, take);
    }

    static void DrawReward(Node slot, CsItemReward reward, bool bTaken)
    {
        UI.DisplayItem(slot, reward, EnItemSlotSize.Small);
        slot.Get<Image>("ImageCooltime").Fill = bTaken ? 1 : 0;
    }
}
