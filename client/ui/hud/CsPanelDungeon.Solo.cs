/*
 * Turns the endings of dungeons for a single hero into results for Ended, each with the title,
 * lines and rewards that suit it. Most need only the event's own values. Two keep something from
 * earlier in the run: the proof of valor remembers its card at entry, and the wisdom temple sums
 * up the items of its steps, starting empty at each entry. The artifact room can also offer the
 * next floor, and OnNextFloor calls Left once the hero moves on.
 */
using ClientCommon;

namespace Mrvn;

// The dungeons for one.
public partial class CsPanelDungeon
{
    void OnEventMainQuestDungeonClear() => Ended(new(true) { IsAtOnce = true, IsUnpaid = true });
    void OnEventMainQuestDungeonFail() => Ended(new(false));

    void OnEventExpDungeonClear(bool bLevelUp, long lExp) => Ended(new(true) { Rewards = [CsDungeonReward.Exp(lExp), .. CsDungeonReward.Vip] });

    void OnEventGoldDungeonClear(long lRewardGold) => Ended(new(true) { Rewards = [CsDungeonReward.Gold(lRewardGold)] });
    void OnEventGoldDungeonFail() => Ended(new(false));

    void OnEventStoryDungeonClear(PDItemBooty[] aBooty) => Ended(new(true) { Lines = Counters, Rewards = [.. aBooty.Select(CsDungeonReward.Of)] });
    void OnEventStoryDungeonFail() => Ended(new(false) { Detail = Text("A121_TXT_00004") });

    void OnEventArtifactRoomClear(PDItemBooty? booty)
    {
        // This is the floor to go on to, while Detail names the one in Dungeons.ArtifactRoomFloor.
        // Without a further floor there is no Next. If it needs level 60 and the hero has 58, Next
        // is set but not open, and there is no countdown; from 60 on, it is open and counts down.
        var floor = Data.ArtifactRoom!.GetArtifactRoomFloor(Data.ArtifactRoom.ArtifactRoomCurrentFloor);
        var bNext = floor != null && MyHero.Level >= floor.RequiredHeroLevel;
        Ended(new(true)
        {
            Detail = Text("A47_TXT_00011", Dungeons.ArtifactRoomFloor?.Floor),
            Rewards = booty == null ? [] : [CsDungeonReward.Of(booty)],
            Next = floor == null ? null : Dungeons.SendArtifactRoomNextFloorChallenge,
            IsNextOpen = bNext,
            Countdown = bNext ? Text("A47_TXT_00010") : null,
        });
    }

    void OnEventArtifactRoomFail() => Ended(new(false));

    [Hears("EventArtifactRoomNextFloorChallenge", "EventArtifactRoomBanishedForNextFloorChallenge")]
    void OnNextFloor() => Left();

    /// <summary>
    /// The monster's name is itself a format string that takes its level, so it is filled in before
    /// it goes into the trophy text. Without a monster the grade is 0 and the name empty.
    /// </summary>
    void OnEventEliteDungeonClear() => Ended(new(true)
    {
        IsUnpaid = true,
        Title = Text("A87_TXT_00002"),
        Grade = Dungeons.EliteMonster?.StarGrade ?? 0,
        Detail = Text("LAIR_TROPHY", string.Format(Dungeons.EliteMonster?.EliteMonsterMaster.Name ?? "", Dungeons.EliteMonster?.EliteMonsterMaster.Level)),
    });


    void OnEventEliteDungeonFail() => Ended(new(false));

    void OnEventBiographyQuestDungeonClear() => Ended(new(true) { IsUnpaid = true, Detail = Dungeons.BiographyQuestDungeon?.Name ?? "" });
    void OnEventBiographyQuestDungeonFail() => Ended(new(false));

    /// <summary>The server picks the next one with the end of the run.</summary>
    CsCreatureCard? m_cardOfValor;

    /// <summary>
    /// Must be read at entry: at the clear, the data may already name the card of the next run, and
    /// the result would show the wrong one.
    /// </summary>
    void OnEventProofOfValorEnter() => m_cardOfValor = Data.GetCreatureCard(Data.ProofOfValor!.CreatureCardId);

    void OnEventProofOfValorClear(bool bLevelUp, long lExp) => Ended(new(true)
    {
        Title = Text("A13_TXT_02003"),
        Grade = Data.ProofOfValor!.ClearGrade,
        Lines = Counters,
        Rewards = [.. OfValor(lExp), .. m_cardOfValor is { } card ? [CsDungeonReward.Of(card)] : Array.Empty<CsDungeonReward>()],
    });

    /// <summary>
    /// A failure still brings experience and soul powder, but neither the card nor a grade.
    /// </summary>
    void OnEventProofOfValorFail(bool bLevelUp, long lExp) => Ended(new(false) { Rewards = OfValor(lExp) });
    static CsDungeonReward[] OfValor(long lExp) => [CsDungeonReward.Exp(lExp), CsDungeonReward.SoulPowder(Dungeons.ProofOfValorSoulPowder)];

    void OnEventOsirisRoomEnter() => CountDown(Data.OsirisRoom!.StartDelayTime);
    void OnEventOsirisRoomClear() => Ended(new(true) { Lines = Counters, Rewards = [CsDungeonReward.Gold(Dungeons.OsirisRoomTotalGoldAcquisitionValue)] });
    /// <summary>
    /// Running out of time passes true, as a clear does, and shows the same gold total; only the
    /// title and IsAtOnce differ.
    /// </summary>
    void OnEventOsirisRoomFail() => Ended(new(true) { Title = Text("MARCH_TIME_UP"), IsAtOnce = true, Lines = Counters, Rewards = [CsDungeonReward.Gold(Dungeons.OsirisRoomTotalGoldAcquisitionValue)] });

    /// <summary>What the riddles have brought, each thing once.</summary>
    readonly Dictionary<int, int> m_dicWisdomTempleStepReward = [];

    void OnEventWisdomTempleEnter() => m_dicWisdomTempleStepReward.Clear();

    void OnEventWisdomTempleStepCompleted(bool bLevelUp, long lExp, PDItemBooty? booty)
    {
        // Adds up by item id, with 0 for an item not seen yet: 2 and then 3 of the same item make
        // one entry of 5. A step without an item changes nothing.
        if (booty != null)
            m_dicWisdomTempleStepReward[booty.id] = m_dicWisdomTempleStepReward.GetValueOrDefault(booty.id) + booty.count;
    }

    /// <summary>
    /// Only ids and counts were stored, so each item is looked up here, and its id must exist in
    /// the item data.
    /// </summary>
    void OnEventWisdomTempleClear() => Ended(new(true) { Rewards = [.. m_dicWisdomTempleStepReward.Select(booty => CsDungeonReward.Of(Data.GetItem(booty.Key)!, booty.Value))] });
    void OnEventWisdomTempleFail() => Ended(new(false));

    void OnEventFieldOfHonorClear(bool bLevelUp, long lExp, int nHonorPoint) => Ended(new(true)
    {
        Title = Text("A31_TXT_03007", Dungeons.FieldOfHonorTartgetHero?.name),
        Detail = Text("A31_TXT_03008", Data.FieldOfHonor!.MyRanking),
        Rewards = OfHonor(lExp, nHonorPoint),
    });

    /// <summary>
    /// A defeat is rewarded as well, through the same OfHonor as a victory, but shows no ranking.
    /// </summary>
    void OnEventFieldOfHonorFail(bool bLevelUp, long lExp, int nHonorPoint) =>
        Ended(new(false) { Title = Text("A31_TXT_03009", Dungeons.FieldOfHonorTartgetHero?.name), Rewards = OfHonor(lExp, nHonorPoint) });

    static CsDungeonReward[] OfHonor(long lExp, int nHonorPoint) => [CsDungeonReward.Exp(lExp), CsDungeonReward.Honor(nHonorPoint)];
}
