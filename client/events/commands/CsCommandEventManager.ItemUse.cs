/*
 * Turns the use of an inventory slot into a command for the server and applies the answers to the
 * hero. SendItemUse reads the slot and picks a path by item type: a Send method of this class,
 * another manager, or a Use helper that checks a condition on the client first. The Send methods
 * for single types only build the command body and remember nothing, because the responses carry
 * the new totals and slots. Each response handler here stops if Succeeded is false, then updates
 * the hero, and tells the Hub last, so that listeners read the new values.
 */
using ClientCommon;

namespace Mrvn;

// Using any kind of item from the inventory, and composing one item from several.
public partial class CsCommandEventManager
{
    /// <summary>
    /// Uses an item according to its type. Some types belong to other managers, some do nothing. If the hero can't use it here and now, a
    /// toast says so, unless the page already shows it.
    /// </summary>
    public void SendItemUse(int nInventorySlotIndex, int nCount)
    {
        // An empty slot, a slot that holds something other than an item, and a slot without item
        // data end here without a command or a toast. Past this line the item is not null.
        if (MyHero.GetInventorySlot(nInventorySlotIndex) is not { EnType: EnInventoryObjectType.Item, InventoryObjectItem.Item: { } item })
            return;
        var isInDungeon = CsUIData.Instance.DungeonInNow != EnDungeon.None;
        switch (item.EnItemType)
        {
            // This guarded case has to stand before the plain cases for the same three types,
            // because the first match wins. In a dungeon a return scroll gets the toast; outside,
            // the guard is false and the switch goes on to SendReturnScrollUse.
            case EnItemType.ReturnScroll or EnItemType.FishingBait or EnItemType.DistortionScroll when isInDungeon:
                Toast("PUBLIC_ITEMNODUN");
                break;
            // Stays silent where the current dungeon kind doesn't allow help. If CsDungeonKind.Now
            // is null, the pattern doesn't match, and the potion is used through the next case.
            case EnItemType.HpPotion when CsDungeonKind.Now is { AllowsHelp: false }: break;
            case EnItemType.HpPotion: SendHpPotionUse(nInventorySlotIndex); break;
            case EnItemType.ReturnScroll: SendReturnScrollUse(nInventorySlotIndex); break;
            // Types that take nCount can use several items of the slot with one command. The
            // others, such as HpPotion, are sent without it, so a count passed for them has no
            // effect.
            case EnItemType.MainGearBox: SendMainGearBoxUse(nInventorySlotIndex, nCount); break;
            case EnItemType.PickBox: SendPickBoxUse(nInventorySlotIndex, nCount); break;
            case EnItemType.ExpPotion: SendExpPotionUse(nInventorySlotIndex, nCount); break;
            case EnItemType.ExpScroll: SendExpScrollUse(nInventorySlotIndex); break;
            case EnItemType.BountyHunter: SendBountyHunterQuestScrollUse(nInventorySlotIndex); break;
            case EnItemType.FishingBait: SendFishingBaitUse(nInventorySlotIndex); break;
            case EnItemType.DistortionScroll: SendDistortionScrollUse(nInventorySlotIndex); break;
            case EnItemType.Gold: SendGoldItemUse(nInventorySlotIndex, nCount); break;
            case EnItemType.OwnDia: SendOwnDiaItemUse(nInventorySlotIndex, nCount); break;
            case EnItemType.HonorPoint: SendHonorPointItemUse(nInventorySlotIndex, nCount); break;
            case EnItemType.ExploitPoint: SendExploitPointItemUse(nInventorySlotIndex, nCount); break;
            case EnItemType.GuildCall: CsGuildManager.Instance.SendGuildCall(nInventorySlotIndex); break;
            case EnItemType.NationCall: SendNationCall(nInventorySlotIndex); break;
            case EnItemType.Title: CsTitleManager.Instance.SendTitleItemUse(nInventorySlotIndex); break;
            case EnItemType.IllustratedBook: CsIllustratedBookManager.Instance.SendIllustratedBookUse(nInventorySlotIndex); break;
            case EnItemType.Mount: SendMountItemUse(nInventorySlotIndex); break;
            case EnItemType.Wing: SendWingItemUse(nInventorySlotIndex); break;
            case EnItemType.SpiritStone: SendSpiritStoneItemUse(nInventorySlotIndex, nCount); break;
            case EnItemType.CreatureEgg: UseCreatureEgg(nInventorySlotIndex); break;
            case EnItemType.BiographyItem: UseBiographyItem(item); break;
            case EnItemType.Costume: CsCostumeManager.Instance.SendCostumeItemUse(nInventorySlotIndex); break;
            case EnItemType.StarEssense: UseStarEssense(nInventorySlotIndex, nCount); break;
            // Goes to the manager directly, so the daily limit that UseStarEssense checks isn't
            // applied to premium essence here.
            case EnItemType.PremiumStarEssense:
                CsConstellationManager.Instance.SendPremiumStarEssenseItemUse(nInventorySlotIndex, nCount);
                break;
            case EnItemType.AccomplishmentPoint:
                CsAccomplishmentManager.Instance.SendAccomplishmentPointItemUse(nInventorySlotIndex, nCount);
                break;
        }
    }

    /// <summary>Using such an item now would be dropped, because its manager awaits the response to another command.</summary>
    public bool IsBusyFor(EnItemType enItemType) => (enItemType switch
    {
        EnItemType.GuildCall => CsGuildManager.Instance,
        EnItemType.Title => CsTitleManager.Instance,
        EnItemType.IllustratedBook => CsIllustratedBookManager.Instance,
        EnItemType.CreatureEgg => CsCreatureManager.Instance,
        EnItemType.BiographyItem => CsBiographyManager.Instance,
        EnItemType.Costume => CsCostumeManager.Instance,
        EnItemType.StarEssense or EnItemType.PremiumStarEssense => CsConstellationManager.Instance,
        _ => (CsManager)this,
    }).WaitResponse;

    static void UseCreatureEgg(int nInventorySlotIndex)
    {
        // A count equal to the maximum is already full: with a maximum of 20, 19 creatures let the
        // egg through and 20 bring the toast.
        if (CsCreatureManager.Instance.HeroCreatureList.Count >= CsGameConfig.Instance.CreatureMaxCount)
            Toast("A146_TXT_00046");
        else
            CsCreatureManager.Instance.SendCreatureEggUse(nInventorySlotIndex);
    }

    /// <summary>
    /// Takes the item instead of its slot, because the command names the biography that the item
    /// starts, and that is found through the item id.
    /// </summary>
    static void UseBiographyItem(CsItem item)
    {
        // A biography without a required item compares null with the id, which is false, so it is
        // passed over. If no biography wants this item, nothing is sent or shown.
        if (CsGameData.Instance.BiographyList.Find(biography => biography.RequiredItem?.ItemId == item.ItemId) is not { } biography)
            return;
        if (CsBiographyManager.Instance.GetHeroBiography(biography.BiographyId) != null)
            Toast("A122_TXT_03001");
        else
            CsBiographyManager.Instance.SendBiographyStart(biography.BiographyId);
    }

    /// <summary>All star essences share the daily limit of the first one.</summary>
    static void UseStarEssense(int nInventorySlotIndex, int nCount)
    {
        var first = CsGameData.Instance.ItemList.Find(item => item.EnItemType == EnItemType.StarEssense);
        // With a Value2 of 10, a daily count of 9 sends the command and 10 brings the toast. If
        // the game data has no star essence, first is null, the comparison is false and the toast
        // appears as well.
        if (CsConstellationManager.Instance.DailyStarEssenseItemUseCount < first?.Value2)
            CsConstellationManager.Instance.SendStarEssenseItemUse(nInventorySlotIndex, nCount);
        else
            Toast("A02_ERROR_01602");
    }

    /// <summary>
    /// Names the material by item id, not by slot, so the response has to tell which slots changed.
    /// </summary>
    public void SendItemCompose(int nMaterialItemId, bool bOwned) =>
        Command(new ItemComposeCommandBody { materialItemId = nMaterialItemId, owned = bOwned });

    public void SendItemComposeTotally(int nMaterialItemId, bool bOwned) =>
        Command(new ItemComposeTotallyCommandBody { materialItemId = nMaterialItemId, owned = bOwned });

    public void SendGoldItemUse(int nSlotIndex, int nCount) =>
        Command(new GoldItemUseCommandBody { slotIndex = nSlotIndex, useCount = nCount });

    public void SendOwnDiaItemUse(int nSlotIndex, int nCount) =>
        Command(new OwnDiaItemUseCommandBody { slotIndex = nSlotIndex, useCount = nCount });

    public void SendHonorPointItemUse(int nSlotIndex, int nCount) =>
        Command(new HonorPointItemUseCommandBody { slotIndex = nSlotIndex, useCount = nCount });

    public void SendExploitPointItemUse(int nSlotIndex, int nCount) =>
        Command(new ExploitPointItemUseCommandBody { slotIndex = nSlotIndex, useCount = nCount });

    public void SendSpiritStoneItemUse(int nSlotIndex, int nUseCount) =>
        Command(new SpiritStoneItemUseCommandBody { slotIndex = nSlotIndex, useCount = nUseCount });

    public void SendWingItemUse(int nSlotIndex) => Command(new WingItemUseCommandBody { slotIndex = nSlotIndex });

    public void SendMountItemUse(int nSlotIndex) => Command(new MountItemUseCommandBody { slotIndex = nSlotIndex });

    public void SendNationCall(int nSlotIndex) => Command(new NationCallCommandBody { slotIndex = nSlotIndex });

    void OnEventResItemCompose(int nReturnCode, ItemComposeResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A02_ERROR_011", 2))
            return;
        MergeSlots(responseBody.changedInventorySlots);
        // Gold is set to the total from the response, not reduced by a price worked out here, so
        // the client follows the server's figure.
        MyHero.Gold = responseBody.gold;
        Hub.OnEventItemCompose();
    }

    void OnEventResItemComposeTotally(int nReturnCode, ItemComposeTotallyResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode))
            return;
        MergeSlots(responseBody.changedInventorySlots);
        MyHero.Gold = responseBody.gold;
        Hub.OnEventItemComposeTotally();
    }

    /// <summary>The response doesn't contain the most gold the hero has ever had, so it is tracked here.</summary>
    void OnEventResGoldItemUse(int nReturnCode, GoldItemUseResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A91_ERROR_009", 1))
            return;
        MyHero.Gold = responseBody.gold;
        // The best value only rises: with 500 stored, a new total of 700 raises it to 700, while
        // 300 leaves it at 500.
        CsAccomplishmentManager.Instance.MaxGold = Math.Max(CsAccomplishmentManager.Instance.MaxGold, responseBody.gold);
        MergeSlots(responseBody.changedInventorySlot);
        Hub.OnEventGoldItemUse();
    }

    void OnEventResOwnDiaItemUse(int nReturnCode, OwnDiaItemUseResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A91_ERROR_0010", 1))
            return;
        MyHero.OwnDia = responseBody.ownDia;
        MergeSlots(responseBody.changedInventorySlot);
        Hub.OnEventOwnDiaItemUse();
    }

    void OnEventResHonorPointItemUse(int nReturnCode, HonorPointItemUseResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A91_ERROR_0011", 1))
            return;
        MyHero.HonorPoint = responseBody.honorPoint;
        MergeSlots(responseBody.changedInventorySlot);
        Hub.OnEventHonorPointItemUse();
    }

    void OnEventResExploitPointItemUse(int nReturnCode, ExploitPointItemUseResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A91_ERROR_0012", 1))
            return;
        ApplyMerit(responseBody.exploitPoint, responseBody.dailyExploitPoint, responseBody.date);
        MergeSlots(responseBody.changedInventorySlot);
        Hub.OnEventExploitPointItemUse();
    }

    void OnEventResWingItemUse(int nReturnCode, WingItemUseResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A91_ERROR_0012", 1))
            return;
        // The response may come without a wing. Its slot and strength are still applied, so the
        // inventory follows the server in that case too.
        if (responseBody.addedWing != null)
            MyHero.AddHeroWing(responseBody.addedWing);
        MergeSlots(responseBody.changedInventorySlot);
        ApplyStrength(responseBody.maxHP);
        Hub.OnEventWingItemUse();
    }

    void OnEventResSpiritStoneItemUse(int nReturnCode, SpiritStoneItemUseResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A91_ERROR_0010", 1))
            return;
        // Taken before the next line overwrites the old total; afterwards it would be 0. Going
        // from 120 to 170 reports 50 to the Hub.
        var nDifference = responseBody.spiritStone - MyHero.SpiritStone;
        MyHero.SpiritStone = responseBody.spiritStone;
        MergeSlots(responseBody.changedInventorySlot);
        Hub.OnEventSpiritStoneItemUse(nDifference);
    }
}
