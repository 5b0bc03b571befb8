using Mission = Mrvn.EnOpen7DayMissionType;
using Task = Mrvn.EnTodayTaskType;

namespace Mrvn;

/// <summary>
/// Takes the player to where something is done: opens a page or a dungeon, or sets the hero off automatically. Daily tasks and missions
/// lead to the same places, so both use this. A hero whose level is too low is sent to continue the main quest instead.
/// </summary>
public static class GoTo
{
    /// <summary>
    /// <c>Exists </c>: the page or quest kind has been implemented. <c>Go </c> returns whether the player leaves the current page.
    /// </summary>
    sealed record Way(Func<bool> Exists, Func<bool> Go);

    sealed record Row(Task Task, Mission Mission, Way Way, Func<int?>? Level = null);

    static T Named<T>(CsDungeonKind kind)
        where T : struct, Enum => Enum.TryParse<T>(kind.Dungeon.ToString(), out var enName) ? enName : default;

    static CsGameEventUIToUI Hub => CsGameEventUIToUI.Instance;
    static CsGameData Data => CsGameData.Instance;
    static CsMyHeroInfo MyHero => CsGameData.Instance.MyHeroInfo!;

    static readonly Way s_story = Play(EnAutoStateType.MainQuest);

    static readonly Row[] s_aRow =
    [
        // Dungeons have the same name in both enums.
        .. CsDungeonKind.All.Select(kind => new Row(Named<Task>(kind), Named<Mission>(kind), Enter(kind), () => kind.FirstLevel)),

        new(Task.FishingQuest, Mission.Fishing, Play(EnAutoStateType.Fishing), () => Data.FishingQuest?.RequiredHeroLevel),
        new(Task.BountyHunterQuest, Mission.BountyHunter, Bounty(), () => CsGameConfig.Instance.BountyHunterQuestRequiredHeroLevel),
        new(Task.SecretLetterQuest, Mission.SecretLetter, Play(EnAutoStateType.SecretLetter), () =>
            Data.SecretLetterQuest?.RequiredHeroLevel
        ),
        new(Task.MysteryBoxQuest, Mission.MysteryBox, Play(EnAutoStateType.MysteryBox), () => Data.MysteryBoxQuest?.RequiredHeroLevel),
        new(Task.DimensionRaidQuest, Mission.DimensionRaid, Play(EnAutoStateType.DimensionRaid), () =>
            Data.DimensionRaidQuest?.RequiredHeroLevel
        ),
        new(Task.HolyWarQuest, Mission.HolyWar, Play(EnAutoStateType.HolyWar), () => Data.HolyWarQuest?.RequiredHeroLevel),
        new(Task.ThreatOfFarmQuest, 0, Play(EnAutoStateType.ThreatOfFarm), () => Data.ThreatOfFarmQuest?.RequiredHeroLevel),
        new(Task.SupplySupportQuest, 0, Play(EnAutoStateType.SupplySupport)),
        new(Task.TrueHero, 0, Play(EnAutoStateType.TrueHero), () => Data.TrueHeroQuest?.RequiredHeroLevel),
        new(Task.CreatureFarm, 0, Play(EnAutoStateType.CreatureFarm), () => Data.CreatureFarmQuest?.RequiredHeroLevel),
        new(Task.DailyQuest, 0, Open(EnMainMenu.DailyQuest, EnSubMenu.DailyQuest)),
        new(Task.WeeklyQuest, 0, Open(EnMainMenu.WeeklyQuest, EnSubMenu.WeeklyQuest)),
        new(Task.FieldBoss, 0, new(() => CsUIData.HasPage("GUI/PopupFieldBoss/PopupFieldBoss"), () => Done(Hub.OnEventOpenPopupFieldBoss))),

        new(Task.GuildMissionQuest, Mission.GuildMission, WithGuild(Play(EnAutoStateType.GuildMission))),
        new(Task.GuildSupply, 0, WithGuild(Play(EnAutoStateType.GuildSupplySupport))),
        new(Task.GuildHunting, 0, WithGuild(Play(EnAutoStateType.GuildHunting))),
        new(Task.GuildAltar, 0, WithGuild(OnGuildIsland(EnAutoStateType.GuildAlter))),
        new(Task.GuildFarmQuest, 0, WithGuild(OnGuildIsland(EnAutoStateType.GuildFarm))),
        new(Task.GuildFoodWarehouse, 0, WithGuild(OnGuildIsland(EnAutoStateType.GuildFoodWareHouse))),

        new(0, Mission.Level, s_story),
        new(0, Mission.BattlePower, s_story),
        new(0, Mission.SubGearLevel, Open(EnMainMenu.SubGear, EnSubMenu.SubGearLevelUp)),
        new(0, Mission.SoulStoneLevel, Open(EnMainMenu.SubGear, EnSubMenu.SubGearSoulstone)),
        new(0, Mission.MainGearEnchantLevel, Open(EnMainMenu.MainGear, EnSubMenu.MainGearEnchant)),
        new(0, Mission.Rank, Open(EnMainMenu.Class, EnSubMenu.Class)),
    ];

    /// <summary>False if there is nowhere to go; such tasks have no button.</summary>
    public static bool HasWay(Task enTask) =>
        enTask != 0 && Array.Find(s_aRow, row => row.Task == enTask) is { } found && found.Way.Exists();

    /// <summary>True if the player is on the way, so the page should close. If false, the player has been told why.</summary>
    public static bool Go(Task enTask) => enTask != 0 && Array.Find(s_aRow, row => row.Task == enTask) is { } found && Go(found);

    /// <inheritdoc cref="Go(EnTodayTaskType)"/>
    public static bool Go(Mission enMission) =>
        enMission != 0 && Array.Find(s_aRow, row => row.Mission == enMission) is { } found && Go(found);

    static bool Go(Row row) => (MyHero.Level >= (row.Level?.Invoke() ?? 0) && row.Way.Exists() ? row.Way : s_story).Go();

    /// <summary>Opens the dungeon's page.</summary>
    public static bool Dungeon(EnDungeon enDungeon) => Enter(enDungeon).Go();

    /// <inheritdoc cref="Dungeon(EnDungeon)"/>
    public static bool Dungeon(CsDungeonKind kind) => Enter(kind).Go();

    /// <summary>Starts the quest. For links that name it: whoever can't play it yet is told so, and not sent anywhere else.</summary>
    public static bool Quest(EnAutoStateType enAutoState) => Play(enAutoState).Go();

    /// <summary>Starts work on the guild island, or first asks whether to go there.</summary>
    public static bool GuildIsland(EnAutoStateType enAutoState) => WithGuild(OnGuildIsland(enAutoState)).Go();

    /// <summary>False for a hero in a dungeon, where many pages can be opened, too. The player is told to finish it first.</summary>
    public static bool CanSetOff()
    {
        if (CsUIData.Instance.DungeonInNow == EnDungeon.None)
            return true;
        Hub.OnEventToastMessage(EnToastType.Normal, Text("A58_TXT_02017"));
        return false;
    }

    /// <summary>A hero whose level is too low for a land is told so now, not at its gate.</summary>
    public static bool MayEnter(int nContinentId)
    {
        var nLevel = nContinentId == MyHero.LocationId ? 0 : Data.GetContinent(nContinentId)?.RequiredHeroLevel ?? 0;
        if (MyHero.Level >= nLevel)
            return true;
        Hub.OnEventToastMessage(EnToastType.Normal, Text("A42_TXT_00001", nLevel));
        return false;
    }

    /// <summary>
    /// Whether the hero has set out for the place that has just been asked for. Then the player gets a button to stop him, and otherwise
    /// reads that no path leads there.
    /// </summary>
    public static bool HasSetOut(EnAutoStateType enAutoState)
    {
        var bOnWay = Data.AutoMoveLocationId != 0;
        if (bOnWay)
            Hub.OnEventAutoCancelButtonOpen(enAutoState);
        else
            Hub.OnEventToastMessage(EnToastType.Normal, Text("A29_TXT_02001"));
        return bOnWay;
    }

    /// <summary>The same for a quest. From the guild's island, the hero can't walk to those on the continents.</summary>
    public static bool CanPlay(CsQuestKind kind)
    {
        if (!CanSetOff())
            return false;
        if (!CsGuildManager.IsOnIsland || kind.IsOfPlace)
            return true;
        Hub.OnEventToastMessage(EnToastType.Normal, Text("A60_TXT_03001"));
        return false;
    }

    // Destinations

    static bool Done(Action action)
    {
        action();
        return true;
    }

    static Way Open(EnMainMenu enMainMenu, EnSubMenu enSubMenu) =>
        new(() => MenuButtons.IsOffered(enMainMenu, enSubMenu), () => Done(() => Hub.OnEventPopupOpen(enMainMenu, enSubMenu, null)));

    static Way Enter(EnDungeon enDungeon) => Enter(CsDungeonKind.Of(enDungeon)!);

    static Way Enter(CsDungeonKind kind) =>
        new(
            () => MenuButtons.IsOffered(EnMainMenu.Dungeon, kind.Tab),
            () => CsUIManager.Instance.Get<CsPanelMenuTop>() is var bar && bar != null && bar.OpenDungeon(kind)
        );

    static Way Play(EnAutoStateType enAutoState) => new(() => CsQuestKinds.Instance.Find(enAutoState) != null, () =>
    {
        if (CsQuestKinds.Instance.Find(enAutoState) is not { } kind || !CanPlay(kind))
            return false;
        if (kind.WhyNot is { } strReason)
        {
            Hub.OnEventToastMessage(EnToastType.Error, strReason);
            return false;
        }
        return Done(() => Hub.OnEventAutoQuestStart(enAutoState, 0));
    });

    /// <summary>A bounty hunt starts by using a bounty notice from the bag.</summary>
    static Way Bounty()
    {
        var play = Play(EnAutoStateType.Hunter);
        return new(play.Exists, () =>
            CanBegin && BestNotice is { } notice && CsUIManager.Instance.Get<CsPanelMenuTop>() is var bar && bar != null
                ? Done(() => bar.ShowInBag(notice))
                : play.Go()
        );
    }

    static bool CanBegin =>
        CsBountyHunterQuestManager.Instance is { BountyHunterQuest: null, BountyHunterQuestDailyStartCount: var nStarts }
        && nStarts < CsGameConfig.Instance.BountyHunterQuestMaxCount;

    /// <summary>The best notice for the hero's level.</summary>
    static CsInventorySlot? BestNotice =>
        Data
            .ItemList.Where(item =>
                item.EnItemType == EnItemType.BountyHunter && ItemUse.FitsLevel(item) && MyHero.GetItemCount(item.ItemId) > 0
            )
            .MaxBy(item => item.Grade) is { } best ? MyHero.GetInventorySlotByItemId(best.ItemId) : null;

    /// <summary>Players without a guild are sent to find one first.</summary>
    static Way WithGuild(Way way) =>
        new(way.Exists, () => CsGuildManager.Instance.Guild != null ? way.Go() : Open(EnMainMenu.Guild, EnSubMenu.GuildMember).Go());

    static Way OnGuildIsland(EnAutoStateType enAutoState)
    {
        var play = Play(enAutoState);
        return new(play.Exists, () => CsGuildManager.IsOnIsland ? play.Go() : CanSetOff() && Done(AskForIsland));
    }

    static void AskForIsland()
    {
        Hub.OnEventConfirm(
            Text("A67_TXT_00002"),
            Text("PUBLIC_BTN_YES"),
            CsGuildManager.Instance.SendContinentExitForGuildTerritoryEnter,
            Text("PUBLIC_BTN_NO"),
            null,
            true
        );
        CsPanelModal.AskOnlyWhile(() => CsGuildManager.Instance.Guild != null);
    }

    static string Text(string strKey, params ReadOnlySpan<object?> arguments) =>
        CsConfiguration.Instance.GetString(strKey, arguments);
}
