namespace Mrvn;

/// <summary>
/// Reasons why the hero can't use an item, as far as the client can tell without asking the server. The bag shows the reason; elsewhere,
/// items that can't be used aren't offered.
/// </summary>
public static class ItemUse
{
    /// <summary>The key is empty where the player can see the reason anyway. Some refusals also close the item's details.</summary>
    public sealed record Refusal(string Key, EnToastType Toast = EnToastType.Error, bool Closes = false);

    const int c_nWarIsOn = 1;

    static CsUIData UI => CsUIData.Instance;
    static CsGameData Data => CsGameData.Instance;
    static CsGameConfig Config => CsGameConfig.Instance;
    static CsMyHeroInfo MyHero => CsGameData.Instance.MyHeroInfo!;

    public static bool FitsLevel(CsItem item) => MyHero.Level >= item.RequiredMinHeroLevel && MyHero.Level <= item.RequiredMaxHeroLevel;

    /// <summary>How many more items of this type the hero may use today; null if there is no limit.</summary>
    public static int? LeftToday(CsItem item) => item.EnItemType switch
    {
        EnItemType.ExpPotion => MyHero.VipLevel.ExpPotionUseMaxCount - MyHero.ExpPotionDailyUseCount,
        EnItemType.ExpScroll => MyHero.VipLevel.ExpScrollUseMaxCount - MyHero.ExpScrollDailyUseCount,
        EnItemType.DistortionScroll => MyHero.VipLevel.DistortionScrollUseMaxCount - MyHero.DistortionScrollDailyUseCount,
        EnItemType.BountyHunter => Config.BountyHunterQuestMaxCount - CsBountyHunterQuestManager.Instance.BountyHunterQuestDailyStartCount,
        EnItemType.FishingBait => (Data.FishingQuest?.LimitCount ?? 0) - CsFishingQuestManager.Instance.FishingQuestDailyStartCount,
        EnItemType.StarEssense => item.Value2 - CsConstellationManager.Instance.DailyStarEssenseItemUseCount,
        _ => null,
    };

    /// <summary>Set if the hero has already got from such an item what he can have only once.</summary>
    static Refusal? Owned(CsItem item) => item.EnItemType switch
    {
        EnItemType.Title when CsTitleManager.Instance.GetHeroTitle(item.Value1) != null => new("A83_ERROR_00102", EnToastType.Normal, true),
        EnItemType.IllustratedBook when CsIllustratedBookManager.Instance.ActivationIllustratedBookIdList.Contains(item.Value1) => new(
            "A79_ERROR_00101"
        ),
        EnItemType.Mount when MyHero.GetHeroMount(item.Value1) != null => new("A146_ERROR_00801"),
        EnItemType.Wing when MyHero.GetHeroWing(item.Value1) != null => new("A91_ERROR_001201"),
        EnItemType.Costume when CsCostumeManager.Instance.GetHeroCostume(item.Value1) is { Costume.PeriodLimitDay: 0 } => new(
            "A151_TXT_OWNED"
        ),
        _ => null,
    };

    public static bool IsOwned(CsItem item) => Owned(item) != null;

    /// <summary>A second one would be of no use: the item gives something that the hero can have only once, and for ever.</summary>
    public static bool IsForOnce(CsItem item) =>
        item.EnItemType is EnItemType.Title or EnItemType.IllustratedBook or EnItemType.Mount or EnItemType.Wing
        || item.EnItemType == EnItemType.Costume && Data.GetCostume(item.Value1) is { PeriodLimitDay: 0 };

    /// <summary>Why the hero would buy such an item in vain; null if he wouldn't.</summary>
    public static string? WhyNotBuy(CsItem item) => Owned(item) is { } owned ? CsConfiguration.Instance.GetString(owned.Key)
        : IsForOnce(item) && MyHero.GetItemCount(item.ItemId) > 0 ? CsConfiguration.Instance.GetString("A14_TXT_UNUSED")
        : null;

    public static Refusal? WhyNot(CsItem item) => item.EnItemType switch
    {
        _ when !FitsLevel(item) => new("A55_TXT_02001"),
        _ when Owned(item) is { } owned => owned,
        EnItemType.HpPotion when MyHero.Hp >= MyHero.MaxHp => new(""),
        EnItemType.HpPotion when UI.HpPotionRemainingCoolTime > Time.Real => new(""),
        EnItemType.ReturnScroll when UI.ReturnScrollRemainingCoolTime > Time.Real || UI.ReturnScrollRemainingCastTime > Time.Real =>
            new(""),
        EnItemType.MainGearBox or EnItemType.PickBox when MyHero.IsInventoryFull => new("A02_TXT_02004"),
        EnItemType.ExpPotion or EnItemType.ExpScroll when !MyHero.CanLearn => new("A02_TXT_LASTLEVEL"),
        EnItemType.ExpPotion or EnItemType.ExpScroll or EnItemType.StarEssense when LeftToday(item) <= 0 => new("A02_ERROR_01602"),
        EnItemType.BountyHunter when CsBountyHunterQuestManager.Instance.BountyHunterQuest != null => new("A45_TXT_02001"),
        EnItemType.BountyHunter when LeftToday(item) <= 0 => new("A45_TXT_02002"),
        EnItemType.DistortionScroll when LeftToday(item) <= 0 => new("A55_TXT_02002"),
        EnItemType.DistortionScroll when CsDungeonKind.Now is { AllowsHelp: false } => new("A31_TXT_02005"),
        EnItemType.DistortionScroll when IsNationAtWar => new("A58_TXT_02020"),
        EnItemType.GuildCall => GuildCallRefusal is { } strGuild ? new(strGuild, Closes: true) : null,
        EnItemType.NationCall => NationCallRefusal is { } strNation ? new(strNation, EnToastType.Normal, true) : null,
        EnItemType.ExploitPoint when MyHero.DailyExploitPoint >= MyHero.VipLevel.DailyMaxExploitPoint => new("A91_ERROR_001201"),
        EnItemType.CreatureEgg when CsCreatureManager.Instance.HeroCreatureList.Count >= Config.CreatureMaxCount => new("A146_TXT_00046"),
        EnItemType.MountPotionAttr or EnItemType.MountAwakening when MyHero.HeroMountList.Count == 0 => new("", Closes: true),
        _ => null,
    };

    static bool IsNationAtWar => CsNationWarManager.Instance.GetMyHeroNationWarDeclaration()?.Status == c_nWarIsOn;
    static bool IsOnContinent => Data.GetContinent(MyHero.LocationId) != null;

    static string? GuildCallRefusal => CsGuildManager.Instance.Guild == null ? "A58_TXT_02019"
        : CsGuildManager.Instance.GuildMemberGrade?.GuildCallEnabled != true ? "A58_TXT_02021"
        : !IsOnContinent ? "A70_TXT_02007"
        : IsNationAtWar ? "A58_TXT_02020"
        : null;

    static string? NationCallRefusal =>
        MyHero.GetNationNoblesseInstanceByHeroId(MyHero.HeroId)?.NationNoblesse?.NationCallEnabled != true ? "A70_TXT_02009"
        : !IsOnContinent ? "A70_TXT_02007"
        : IsNationAtWar ? "A70_TXT_02008" // nobody could follow the call
        : null;
}
