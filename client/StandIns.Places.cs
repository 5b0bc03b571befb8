/*
 * Lets the places and the main screen compile and run against features that have little or no
 * behaviour here. The theme classes are bare types, and the abstract popups fix the calls and
 * events that a concrete page has to offer. ManagerStandIns adds members to the managers: queries
 * mostly answer null, false or 0, and requests do nothing, so callers take their path for "nothing
 * going on". A few members do real work, such as the guild's id, the search for a creature and the
 * reset of a dungeon.
 */
namespace Mrvn;

// What the places and the main screen ask of features that come later. As in StandIns.cs, each gives way to the real one:
// a member of a manager under the same name goes first by itself.

public class CsPlayThemeQuestSub : CsPlayTheme;
/// <summary>
/// This and its neighbours differ only in type, which is enough for code that creates a theme or
/// looks for one by its class.
/// </summary>
public class CsPlayThemeQuestDaily : CsPlayTheme;
public class CsPlayThemeQuestWeekly : CsPlayTheme;
public class CsPlayThemeQuestJobChange : CsPlayTheme;
public class CsPlayThemeQuestBountyHunter : CsPlayTheme;
public class CsPlayThemeQuestThreatOfFarm : CsPlayTheme;
public class CsPlayThemeQuestMysteryBox : CsPlayTheme;
public class CsPlayThemeQuestSecretLetter : CsPlayTheme;
public class CsPlayThemeQuestDimensionRaid : CsPlayTheme;
public class CsPlayThemeQuestHolyWar : CsPlayTheme;
public class CsPlayThemeQuestSupplySupport : CsPlayTheme;
public class CsPlayThemeQuestBiography : CsPlayTheme;
public class CsPlayThemeQuestCreatureFarm : CsPlayTheme;
public class CsPlayThemeQuestGuildMission : CsPlayTheme;
public class CsPlayThemeQuestGuildSupplySupport : CsPlayTheme;
public class CsPlayThemeQuestGuildHunting : CsPlayTheme;
public class CsPlayThemeQuestTrueHero : CsPlayTheme;
public class CsPlayThemeDungeonMainQuest : CsPlayTheme;

/// <summary>Asks how many of something the player wants to buy.</summary>
public abstract class CsPopupCalculator : CsUIView
{
    /// <summary>
    /// The number passed along is an int, the amount to buy. Both events are abstract, so the
    /// concrete page has to store the handlers and raise them itself.
    /// </summary>
    public abstract event Delegate<int>? EventBuyItem;
    public abstract event Delegate? EventCloseCalculator;
    public abstract void DisplayItem(CsItem csItem, bool bOwned, int nPrice, EnResourceType enResourceType, int nResourceItemId);
}

/// <summary>
/// The caller picks the help by a value of the main menu, so one page can serve many menus.
/// </summary>
public abstract class CsPopupHelp : CsUIView
{
    public abstract void SetHelp(EnMainMenu enMainMenu);
}

public abstract class CsPopupHalidomCollection : CsUIView
{
    public abstract void InitializeUI(bool bRewardReceivable);
}

public abstract class CsPopupGuildApply : CsUIView
{
    public event Delegate? EventCloseGuildApply;
    /// <summary>
    /// An event can be raised only from within its class, so code outside it announces the closing
    /// through this method. Without subscribers, nothing happens.
    /// </summary>
    public void OnEventCloseGuildApply() => EventCloseGuildApply?.Invoke();
}

/// <summary>
/// Extension members are called like the manager's own, so callers needn't change when a manager
/// gets the real member. They can't add fields to a manager, which is why a value that must last is
/// kept elsewhere.
/// </summary>
public static class ManagerStandIns
{
    /// <summary>
    /// Holds the flag that the extension property below can't store itself.
    /// </summary>
    sealed class War { public bool AppearNpc; }

    extension(CsNationWarManager manager)
    {
        // Getter and setter both go to App's War object, so the manager on which the property is
        // used makes no difference to the value.
        public bool AppearNpc { get => App.Single<War>().AppearNpc; set => App.Single<War>().AppearNpc = value; }
        // Null means that no war is declared for the own nation, so callers must check before they
        // read from it.
        public CsNationWarDeclaration? MyNationWarDeclaration => null;
        // Nothing is sent by this or the following methods, so a caller must not wait for an
        // answer from the server.
        public void SendContinentEnterForNationWarJoin() { }
        public void SendContinentEnterForNationWarTransmission() { }
        public void SendContinentEnterForNationWarNpcTransmission() { }
        public void SendContinentEnterForNationWarRevive() { }
        public void SendNationWarRevive() { }
        public void SendContinentEnterForNationWarCallTransmission() { }
    }

    extension(CsGuildManager manager)
    {
        // Without a guild this is Guid.Empty, not null. Two heroes without a guild would therefore
        // compare as equal, so check for the empty value first.
        public Guid GuildId => manager.Guild?.Id ?? default;
        public CsGuildMission? GuildMission => null;
        public int GuildMissionState => 0;
        public bool Interaction => false;
        // Has nothing to cancel, as Interaction is false throughout.
        public void GuildInteractionCancel() { }
        public void SendGuildCallTransmission(long lCallId) { }
        public void SendContinentEnterForGuildCallTransmission() { }
        public void SendGuildTerritoryRevive() { }
    }

    extension(CsBountyHunterQuestManager manager)
    {
        public bool Auto => false;
    }

    extension(CsCartManager manager)
    {
        public void SendCartPortalExit() { }
    }

    extension(CsDungeonManager manager)
    {
        // With null here and for the other dungeons below, code that asks for details of the
        // current dungeon finds none and has to cope with that.
        public CsStoryDungeon? StoryDungeon => null;
        public CsExpDungeonDifficultyWave? ExpDungeonDifficultyWave => null;
        public CsGoldDungeonDifficulty? GoldDungeonDifficulty => null;
        public CsUndergroundMazeFloor? UndergroundMazeFloor => null;
        public int AnkouTombMatchingState => 0;
        public int TradeShipMatchingState => 0;
        public void SendUndergroundMazeRevive() { }
        public CsFearAltarStage? FearAltarStage => null;
        public CsBiographyQuestDungeon? BiographyQuestDungeon => null;
        // No time is ever left, so a countdown that reads this is over at once.
        public float MultiDungeonRemainingStartTime => 0;
        public bool IsStateinteracting => false;
        public void TryDungeonObjectInteractionCancel() { }
        // Changes the manager itself, unlike its neighbours: afterwards no dungeon counts as being
        // played.
        public void ResetDungeon() => manager.DungeonPlay = EnDungeonPlay.None;

        /// <summary>Back to where the hero was.</summary>
        public void ContinentEnterFail()
        {
            // The dungeon is cleared first, then the way of entering is chosen. The second step
            // needs MyHeroInfo, so call this only once the own hero is loaded.
            manager.ResetDungeon();
            CsGameData.Instance.MyHeroInfo!.MyHeroEnterType = EnMyHeroEnterType.PrevContinent;
        }
    }

    extension(CsDimensionRaidQuestManager manager)
    {
        // Constantly false, so a caller that asks first has no reason to reach the cancel method
        // below.
        public bool Interaction => false;
        public void SendDimensionRaidInteractionCancel() { }
    }

    extension(CsSecretLetterQuestManager manager)
    {
        public bool SecretLetterPick => false;
        public void SendSecretLetterPickCancel() { }
    }

    extension(CsMysteryBoxQuestManager manager)
    {
        public bool MysteryBoxPick => false;
        public void SendMysteryBoxPickCancel() { }
    }

    extension(CsTrueHeroQuestManager manager)
    {
        // Agrees with the null quest and step below: without a quest, there is no object that the
        // hero could be busy with.
        public bool IsStateinteracting => false;
        public CsTrueHeroQuest? TrueHeroQuest => null;
        public CsTrueHeroQuestStep? TrueHeroQuestStep => null;
        public void TryTrueHeroObjectInteractionCancel() { }
    }

    extension(CsWeeklyQuestManager manager)
    {
        public CsHeroWeeklyQuest? HeroWeeklyQuest => null;
    }

    extension(CsCreatureFarmQuestManager manager)
    {
        public int CreatureFarmQuestState => 0;
        public CsHeroCreatureFarmQuest? HeroCreatureFarmQuest => null;
    }

    extension(CsIllustratedBookManager manager)
    {
        // Each call makes a new empty list. What a caller adds to it is gone at the next call.
        public List<int> CompletedSceneryQuestList => [];
    }

    extension(CsJobChangeManager manager)
    {
        public CsHeroJobChangeQuest? HeroJobChangeQuest => null;
    }

    extension(CsCreatureManager manager)
    {
        // Searches the list from the start and gives null if the hero owns no creature with that
        // id. HeroCreatureList itself must not be null.
        public CsHeroCreature? GetHeroCreature(Guid guidId) => manager.HeroCreatureList.Find(creature => creature.InstanceId == guidId);
        // The checks from here on answer false without looking at the creatures, so whatever
        // depends on them stays off.
        public bool CheckCreatureRear() => false;
        public bool CheckCreatureVaritaion() => false;
        public bool CheckCreatureSwitch() => false;
        public bool CheckCreatureInjection() => false;
    }

    extension(CsAccomplishmentManager manager)
    {
        public void CheckAccomplishmentComplete() { }
        public void UpdateAccomplishmentComplete() { }
    }

    extension(CsLuckyShopManager manager)
    {
        public bool CheckNoticeLuckyShop() => false;
    }

    extension(CsCashManager manager)
    {
        // Remains false after InitializeStoreKit too, so code must not loop until it turns true.
        public bool StoreKitInitialized => false;
        public void InitializeStoreKit() { }
        public void StoreKitGetProducts() { }
    }
}
