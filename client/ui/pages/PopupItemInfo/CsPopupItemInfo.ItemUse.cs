/*
 * Carries out the use of an item from the popup. Use first asks IsRefused and then lets UseIn
 * choose by type: send a command, ask for confirmation, or lead to another page. UseSeveral takes
 * the same check but gets the amount from a calculator. Both end in Send, which needs the item to
 * be in the bag and sends nothing while a command for this type is pending.
 */
namespace Mrvn;

public partial class CsPopupItemInfo
{
    // Using an item. The server decides, but the reasons the client knows are shown here without asking it.
    sealed partial class Item
    {
        /// <summary>
        /// Spirit stones can be used even if their using type says otherwise. The test of InBag
        /// comes first because Send relies on it being set.
        /// </summary>
        public override bool HasUse => InBag != null && (Type == EnItemType.SpiritStone || csItem.UsingType != EnUsingType.NotAvailable);
        /// <summary>
        /// Covers the hero's level only; other reasons for refusal come out at the press, in
        /// IsRefused.
        /// </summary>
        public override bool IsUsable => ItemUse.FitsLevel(csItem);

        /// <summary>Items of which several can be used at once.</summary>
        public override bool HasUseSeveral =>
            (Type == EnItemType.SpiritStone || csItem.UsingType == EnUsingType.Multiple)
            && Type
                is EnItemType.MainGearBox
                    or EnItemType.PickBox
                    or EnItemType.ExpPotion
                    or EnItemType.Gold
                    or EnItemType.OwnDia
                    or EnItemType.HonorPoint
                    or EnItemType.ExploitPoint
            or EnItemType.SpiritStone or EnItemType.StarEssense or EnItemType.PremiumStarEssense or EnItemType.AccomplishmentPoint;

        public override void Use(Popup popup)
        {
            if (!IsRefused(popup))
                UseIn(popup);
        }

        static void Say(string strKey, EnToastType enToastType = EnToastType.Error) => Hub.OnEventToastMessage(enToastType, Text(strKey));

        /// <summary>Tells the player why the item can't be used, if so.</summary>
        bool IsRefused(Popup popup)
        {
            // Null means that nothing stands in the way. Otherwise the result is true whether or
            // not a toast is shown or the popup closes, so the caller goes no further.
            if (ItemUse.WhyNot(csItem) is not { } refusal)
                return false;
            if (refusal.Key != "")
                Say(refusal.Key, refusal.Toast);
            if (refusal.Closes)
                popup.Close();
            return true;
        }

        void UseIn(Popup popup)
        {
            // A case that ends in break goes on to close the popup below, while one that ends in
            // return leaves it to others. Choose with care when adding a type.
            switch (Type)
            {
                // Applies only if a different scroll is running; otherwise the scroll falls to the
                // default case and is sent at once. The popup closes before the player answers, so
                // the answer must not depend on it.
                case EnItemType.ExpScroll when Burning is { } burning: AskToReplace(burning); break;
                // The operator |= runs Send even if CallsAway is already true; with a
                // short-circuiting || the command would then be skipped.
                case EnItemType.BountyHunter: popup.CallsAway |= Send(1); return;
                case EnItemType.FishingBait: Fish(popup); return;
                case EnItemType.CostumeEffect: Lead(EnMainMenu.Character, EnSubMenu.Costume, Hub.OnEventOpenPopupCostumeEffect); return;
                case EnItemType.PotionAttr: Lead(EnMainMenu.Character, EnSubMenu.CharacterInfo, Hub.OnEventOpenPopupHeroPotionAttr); return;
                case EnItemType.MountPotionAttr:
                    Lead(EnMainMenu.Mount, EnSubMenu.MountLevelUp, CsPopupMountPotionAttr.OpenForEquipped);
                    break;
                case EnItemType.MountAwakening: Lead(EnMainMenu.Mount, EnSubMenu.MountAwakening, null); break;
                default:
                    if (!Send(1))
                        return;
                    break;
            }
            popup.Close();
        }

        /// <summary>
        /// Returns false while another command awaits its response, such as a potion drunk automatically. The page then stays open for the
        /// next press.
        /// </summary>
        bool Send(int nUseCount)
        {
            if (Commands.IsBusyFor(Type))
                return false;
            Commands.SendItemUse(InBag!.Index, nUseCount);
            return true;
        }

        /// <summary>
        /// The page is requested before the follow-up runs, so that the second popup comes after
        /// the page it belongs to. A null follow-up opens just the page.
        /// </summary>
        static void Lead(EnMainMenu enMainMenu, EnSubMenu enSubMenu, Action? then)
        {
            Hub.OnEventPopupOpen(enMainMenu, enSubMenu, null);
            then?.Invoke();
        }

        /// <summary>Another experience scroll that is still active and would be replaced.</summary>
        CsItem? Burning =>
            MyHero.ExpScrollRemainingTime > Time.Real && Data.GetItem(MyHero.ExpScrollItemId) is { } active && active != csItem
                ? active
                : null;

        void AskToReplace(CsItem burning) =>
            Hub.OnEventConfirm(
                Text("A02_TXT_01007", burning.Name, csItem.Name),
                Text("PUBLIC_BTN_YES"),
                () =>
                {
                    // Time passes between question and answer, so the item may have left the bag
                    // by now.
                    if (IsThere)
                        Send(1);
                },
                Text("PUBLIC_BTN_NO"),
                null,
                true
            );

        void Fish(Popup popup)
        {
            var bInWater = CsFishingQuestManager.Instance.BaitItemId != 0;
            // A count of null also fails this comparison. Bait is sent only if none is active and
            // at least one use is left today; otherwise all popups close, and with active bait the
            // hero also sets off for the fishing zone.
            if (!bInWater && ItemUse.LeftToday(csItem) > 0)
            {
                popup.CallsAway |= Send(1);
                return;
            }
            Hub.OnEventCloseAllPopup();
            if (bInWater)
                Hub.OnEventAutoMoveFishingZone();
            Say(bInWater ? "A46_TXT_02001" : "A46_TXT_02002");
        }

        public override void UseSeveral(Popup popup)
        {
            // A single item needs no question about the amount and takes the ordinary path, which
            // makes its own check for refusal. The calculator gets Count as a function, so it can
            // follow a stack that changes while it is open.
            if (Count == 1)
                Use(popup);
            else if (!IsRefused(popup))
                CsPopupCalculator.Use(popup, InBag!, () => Count, nUseCount =>
                {
                    // True means that there is nothing left to do: the item is gone, or the
                    // command went out. False means that Send was busy, so the popup stays open
                    // and the player can press again.
                    var bDone = !IsThere || Send(nUseCount);
                    if (bDone)
                        popup.Close();
                    return bDone;
                });
        }
    }
}
