/*
 * Turns the end of a tower floor into a result, offering the next floor after a clear if there is
 * one.
 */
using ClientCommon;

namespace Mrvn;

public partial class CsPanelDungeon
{
    void OnEventArtifactRoomClear(PDItemBooty? booty)
    {
        // The manager has already raised this number: after clearing floor 7, this finds floor 8,
        // or null above the last, while Dungeons.ArtifactRoomFloor is still 7. A hero below the
        // required level gets no countdown.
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
}
