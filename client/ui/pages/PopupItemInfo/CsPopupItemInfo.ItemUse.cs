namespace Mrvn;

public partial class CsPopupItemInfo
{
    // What happens when an item is used. The server has the last word; what the hero can know before is said here.
    sealed partial class Item
    {
        const int c_nWarIsOn = 1;

        public override bool HasUse => InBag != null && (Type == EnItemType.SpiritStone || csItem.UsingType != EnUsingType.NotAvailable);
        public override bool IsUsable => MyHero.Level >= csItem.RequiredMinHeroLevel && MyHero.Level <= csItem.RequiredMaxHeroLevel;

        /// <summary>Kinds of which several are used at once.</summary>
        public override bool HasUseSeveral => (Type == EnItemType.SpiritStone || csItem.UsingType == EnUsingType.Multiple) && Type is
            EnItemType.MainGearBox or EnItemType.PickBox or EnItemType.ExpPotion or EnItemType.Gold or EnItemType.OwnDia or EnItemType.HonorPoint or EnItemType.ExploitPoint
            or EnItemType.SpiritStone or EnItemType.StarEssense or EnItemType.PremiumStarEssense or EnItemType.AccomplishmentPoint;

        public override void Use(Popup popup)
        {
            if (!IsUsable)
                Say("A55_TXT_02001");
            else if (!IsRefused(popup))
                UseIn(popup);
        }

        static void Say(string strKey, EnToastType enToastType = EnToastType.Error) => Hub.OnEventToastMessage(enToastType, Text(strKey));

        /// <summary>Says what is in the way. Some refusals also end the look at the item.</summary>
        bool IsRefused(Popup popup)
        {
            var (strKey, enToast, bClose) = Refusal;
            if (strKey == null)
                return false;
            if (strKey != "")
                Say(strKey, enToast);
            if (bClose)
                popup.Close();
            return true;
        }

        /// <summary>The text of a refusal, empty if the popup shows the reason anyway.</summary>
        (string? Key, EnToastType Toast, bool Close) Refusal => Type switch
        {
            EnItemType.HpPotion when UI.HpPotionRemainingCoolTime > Time.Real || MyHero.Hp >= MyHero.MaxHp => Because(""),
            EnItemType.ReturnScroll when UI.ReturnScrollRemainingCoolTime > Time.Real || UI.ReturnScrollRemainingCastTime > Time.Real => Because(""),
            EnItemType.MainGearBox or EnItemType.PickBox when IsBagFull => Because("A02_TXT_02004"),
            EnItemType.ExpPotion or EnItemType.ExpScroll or EnItemType.StarEssense when UsesLeft <= 0 => Because("A02_ERROR_01602"),
            EnItemType.BountyHunter when CsBountyHunterQuestManager.Instance.BountyHunterQuest != null => Because("A45_TXT_02001"),
            EnItemType.BountyHunter when UsesLeft <= 0 => Because("A45_TXT_02002"),
            EnItemType.DistortionScroll when UsesLeft <= 0 => Because("A55_TXT_02002"),
            EnItemType.DistortionScroll when UI.DungeonInNow == EnDungeon.FieldOfHonor => Because("A31_TXT_02005"),
            EnItemType.DistortionScroll when IsNationAtWar => Because("A58_TXT_02020"),
            EnItemType.GuildCall => GuildCallRefusal is { } strGuild ? Because(strGuild, bClose: true) : default,
            EnItemType.NationCall => NationCallRefusal is { } strNation ? Because(strNation, EnToastType.Normal, true) : default,
            EnItemType.Title when CsTitleManager.Instance.GetHeroTitle(csItem.Value1) != null => Because("A83_ERROR_00102", EnToastType.Normal, true),
            EnItemType.Costume when CsCostumeManager.Instance.GetHeroCostume(csItem.Value1) is { Costume.PeriodLimitDay: 0 } => Because("A151_TXT_OWNED"),
            EnItemType.MountPotionAttr or EnItemType.MountAwakening when MyHero.HeroMountList.Count == 0 => Because("", bClose: true),
            _ => default,
        };

        static (string, EnToastType, bool) Because(string strKey, EnToastType enToastType = EnToastType.Error, bool bClose = false) => (strKey, enToastType, bClose);

        static bool IsNationAtWar => CsNationWarManager.Instance.GetMyHeroNationWarDeclaration()?.Status == c_nWarIsOn;
        static bool IsOnContinent => Data.GetContinent(MyHero.LocationId) != null;

        static string? GuildCallRefusal => CsGuildManager.Instance.Guild == null ? "A58_TXT_02019"
            : CsGuildManager.Instance.GuildMemberGrade?.GuildCallEnabled != true ? "A58_TXT_02021"
            : !IsOnContinent ? "A70_TXT_02007"
            : IsNationAtWar ? "A58_TXT_02020"
            : null;

        static string? NationCallRefusal => MyHero.GetNationNoblesseInstanceByHeroId(MyHero.HeroId)?.NationNoblesse?.NationCallEnabled != true ? "A70_TXT_02009"
            : !IsOnContinent ? "A70_TXT_02007"
            : CsNationWarManager.Instance.MyNationWarDeclaration is { Status: not c_nWarIsOn } ? "A70_TXT_02008"
            : null;

        void UseIn(Popup popup)
        {
            switch (Type)
            {
                case EnItemType.ExpScroll when Burning is { } burning: AskToReplace(burning); break;
                case EnItemType.BountyHunter: Send(1); return;
                case EnItemType.FishingBait: Fish(); return;
                case EnItemType.NationCall: Commands.SendNationCall(InBag!.Index); break;
                case EnItemType.CostumeEffect: Lead(EnMainMenu.Character, EnSubMenu.Costume, Hub.OnEventOpenPopupCostumeEffect); return;
                case EnItemType.PotionAttr: Lead(EnMainMenu.Character, EnSubMenu.CharacterInfo, Hub.OnEventOpenPopupHeroPotionAttr); return;
                case EnItemType.MountPotionAttr: Lead(EnMainMenu.Mount, EnSubMenu.MountLevelUp, () => Hub.OnEventOpenPopupMountAttrPotion(MyHero.EquippedMountId)); break;
                case EnItemType.MountAwakening: Lead(EnMainMenu.Mount, EnSubMenu.MountAwakening, null); break;
                default: Send(1); break;
            }
            popup.Close();
        }

        void Send(int nUseCount) => Commands.SendItemUse(InBag!.Index, nUseCount);

        static void Lead(EnMainMenu enMainMenu, EnSubMenu enSubMenu, Action? then)
        {
            Hub.OnEventPopupOpen(enMainMenu, enSubMenu, null);
            then?.Invoke();
        }

        /// <summary>Another candle that still burns and would go out.</summary>
        CsItem? Burning => MyHero.ExpScrollRemainingTime > Time.Real && Data.GetItem(MyHero.ExpScrollItemId) is { } active && active != csItem ? active : null;

        void AskToReplace(CsItem burning) => Hub.OnEventConfirm(Text("A02_TXT_01007", burning.Name, csItem.Name), Text("PUBLIC_BTN_YES"), () =>
        {
            if (IsThere)
                Send(1);
        }, Text("PUBLIC_BTN_NO"), null, true);

        void Fish()
        {
            var bInWater = CsFishingQuestManager.Instance.BaitItemId != 0;
            if (!bInWater && UsesLeft > 0)
            {
                Send(1);
                return;
            }
            Hub.OnEventCloseAllPopup();
            if (bInWater)
                Hub.OnEventAutoMoveFishingZone();
            Say(bInWater ? "A46_TXT_02001" : "A46_TXT_02002");
        }

        public override void UseSeveral(Popup popup)
        {
            if (Count == 1)
                Use(popup);
            else if (!IsRefused(popup))
                CsPopupCalculator.Use(popup, InBag!, () => Math.Min(Count, UsesLeft ?? int.MaxValue), nUseCount =>
                {
                    Send(nUseCount);
                    popup.Close();
                });
        }
    }
}
