using ClientCommon;

namespace Mrvn;

// The dungeons for one.
public partial class CsPanelDungeon
{
    void OnEventMainQuestDungeonClear() => Ended(new(true) { IsAtOnce = true });
    void OnEventMainQuestDungeonFail() => Ended(new(false));

    void OnEventExpDungeonClear(bool bLevelUp, long lExp) => Ended(new(true) { Rewards = [CsDungeonReward.Exp(lExp), CsDungeonReward.Vip] });

    void OnEventGoldDungeonClear(long lRewardGold) => Ended(new(true) { Rewards = [CsDungeonReward.Gold(lRewardGold)] });
    void OnEventGoldDungeonFail() => Ended(new(false));

    void OnEventStoryDungeonClear(PDItemBooty[] aBooty) => Ended(new(true) { Lines = Counters, Rewards = [.. aBooty.Select(CsDungeonReward.Of)] });
    void OnEventStoryDungeonFail() => Ended(new(false));

    void OnEventArtifactRoomClear(PDItemBooty? booty)
    {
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

    void OnEventProofOfValorClear(bool bLevelUp, long lExp) => Ended(new(true) { Grade = Data.ProofOfValor!.ClearGrade, Lines = Counters, Rewards = OfValor(lExp) });
    void OnEventProofOfValorFail(bool bLevelUp, long lExp) => Ended(new(false) { Rewards = OfValor(lExp) });
    static CsDungeonReward[] OfValor(long lExp) => [CsDungeonReward.Exp(lExp), CsDungeonReward.SoulPowder(Dungeons.ProofOfValorSoulPowder)];

    void OnEventOsirisRoomClear() => Ended(new(true) { Rewards = [CsDungeonReward.Gold(Dungeons.OsirisRoomTotalGoldAcquisitionValue)] });
    void OnEventOsirisRoomFail() => Ended(new(true) { Title = Text("MARCH_TIME_UP"), IsAtOnce = true, Rewards = [CsDungeonReward.Gold(Dungeons.OsirisRoomTotalGoldAcquisitionValue)] });
}
