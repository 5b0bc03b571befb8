using ClientCommon;

namespace Mrvn;

/// <summary>
/// The ruins have been reclaimed. The player turns over one of the cards, and then all of them show what they were. Whichever card is
/// chosen, it shows what the server has already given.
/// </summary>
public class CsPopupRuinsReclaimClear : HudPanel
{
    Template m_goRewardItemSlot;

    static IReadOnlyList<CsRuinsReclaimRandomRewardPoolEntry> Pool => Data.RuinsReclaim!.RuinsReclaimRandomRewardPoolEntryList;

    public void Show(
        PDItemBooty[] aBooty,
        PDItemBooty randomBooty,
        string strMonsterTerminator,
        string strUltimateAttackKing,
        string strPartyVolunteer,
        Action exit
    )
    {
        foreach (var (i, card) in Cards.Index())
        {
            Turn(card, "ImageButtonBack");
            Bind(card.Get<Button>("ImageButtonBack"), () => OnClickRuinsReclaimRewardCard(i, randomBooty));
        }
        foreach (
            var (strRow, strName) in new[]
            {
                ("ImageMonster", strMonsterTerminator),
                ("ImageAttacker", strUltimateAttackKing),
                ("ImageSupporter", strPartyVolunteer),
            }
        )
            GetLabel($"FrameSpecialReward/{strRow}/TextName").Text = strName;
        Rows.Fill(Get<Node>("FrameReward/Scroll View/Viewport/Content"), m_goRewardItemSlot, aBooty, (slot, booty) =>
            UI.DisplayItem(slot, Data.GetItem(booty.id)!, booty.owned, booty.count)
        );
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
                Turn(card, ""); // only one card can be chosen, even if nothing is left for the others
        UI.DisplayButtonInteractable(Get<Button>("ButtonExit"), true);
    }

    /// <summary>What the other cards could have been: the first entry that equals the player's reward is left out.</summary>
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
