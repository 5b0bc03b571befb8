using ClientCommon;

namespace Mrvn;

/// <summary>
/// The ruins are won. The player turns one of the cards, and each shows what it was. The one that he turns is what the server has given him already,
/// whichever he takes.
/// </summary>
public class CsPopupRuinsReclaimClear : HudPanel
{
    Template m_goRewardItemSlot;

    static IReadOnlyList<CsRuinsReclaimRandomRewardPoolEntry> Pool => Data.RuinsReclaim!.RuinsReclaimRandomRewardPoolEntryList;

    public void Show(PDItemBooty[] aBooty, PDItemBooty randomBooty, string strMonsterTerminator, string strUltimateAttackKing, string strPartyVolunteer, Action exit)
    {
        if (CsIngameData.Instance.InGameCamera != null)
            CsIngameData.Instance.InGameCamera.ShowBeside(Node);
        foreach (var (i, card) in Cards.Index())
        {
            Turn(card, "ImageButtonBack");
            Bind(card.Get<Button>("ImageButtonBack"), () => OnClickRuinsReclaimRewardCard(i, randomBooty));
        }
        foreach (var (strRow, strName) in new[] { ("ImageMonster", strMonsterTerminator), ("ImageAttacker", strUltimateAttackKing), ("ImageSupporter", strPartyVolunteer) })
            GetLabel($"FrameSpecialReward/{strRow}/TextName").Text = strName;
        Rows.Fill(Get<Node>("FrameReward/Scroll View/Viewport/Content"), m_goRewardItemSlot, aBooty, (slot, booty) => UI.DisplayItem(slot, Data.GetItem(booty.id)!, booty.owned, booty.count));
        Bind("ButtonExit", "A13_BTN_00004", exit);
        UI.DisplayButtonInteractable(Get<Button>("ButtonExit"), false);
    }

    IReadOnlyList<Node> Cards => [.. Get<Node>("FrameTop/RewardCardList").Children];

    static void Turn(Node card, string strFace)
    {
        foreach (var face in card.Children)
            face.Active = face.Name == strFace;
    }

    void OnClickRuinsReclaimRewardCard(int nButtonIndex, PDItemBooty randomBooty)
    {
        var others = Others(randomBooty).GetEnumerator();
        foreach (var (i, card) in Cards.Index())
            if (i == nButtonIndex)
                Draw(card, "ImageSelected", Data.GetItem(randomBooty.id)!, randomBooty.owned, randomBooty.count);
            else if (others.MoveNext())
                Draw(card, "ImageFront", others.Current.Item, others.Current.ItemOwned, others.Current.ItemCount);
            else
                Turn(card, "");     // he takes one card only, even if there was nothing for the others
        UI.DisplayButtonInteractable(Get<Button>("ButtonExit"), true);
    }

    /// <summary>What the other cards could have been: the first entry that is like the one he has got is left out.</summary>
    static IEnumerable<CsItemReward> Others(PDItemBooty randomBooty)
    {
        var bFound = false;
        foreach (var reward in Pool.Select(entry => entry.ItemReward))
            if (bFound || (reward.Item.ItemId, reward.ItemCount) != (randomBooty.id, randomBooty.count))
                yield return reward;
            else
                bFound = true;
    }

    static void Draw(Node card, string strFace, CsItem csItem, bool bOwned, int nCount)
    {
        Turn(card, strFace);
        var face = card.Get(strFace);
        UI.DisplayItem(face.Get("ItemSlot"), csItem, bOwned, nCount);
        GetLabel(face, "TextName").Text = csItem.Name;
    }
}
