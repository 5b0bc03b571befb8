/*
 * Opens the page of the arena without a real server and plays the server's part through _peer. The
 * tests check the page before an answer has come, then with a history entry, and finally after an
 * event that makes it ask again.
 */
using ClientCommon;
using Mrvn;

namespace Tests.Views;

public sealed class ArenaTests : HudTest
{
    /// <summary>
    /// Has to run inside App.Do, as both tests do it.
    /// </summary>
    static CsFieldOfHonorInfo OpenArena()
    {
        CsDungeonManager.Instance.Init();
        CsJobChangeManager.Instance.Init(null);
        var page = Popup.Open<CsFieldOfHonorInfo>("GUI/PopupDungeon/FieldOfHonorInfo")!;
        page.Display(CsDungeonKind.Of(EnDungeon.FieldOfHonor)!);
        return page;
    }

    [Fact]
    public void The_arena_shows_no_place_before_the_server_has_sent_it()
    {
        var page = App.Do(OpenArena);
        Steps(2);
        Assert.Equal("", page.Get<Label>("ImageBackground/ImageFrameMyInfo/TextRankValue").Text);
    }

    [Fact]
    public void The_arena_shows_the_age_of_duels_in_any_time_zone_and_updates_its_opponents()
    {
        // The offset of nine hours differs from the clock of most machines, so an age worked out
        // in local time would not be 12 minutes.
        var now = new DateTimeOffset(2030, 5, 1, 14, 0, 0, TimeSpan.FromHours(9));
        var page = App.Do(() =>
        {
            Hero.TimeOffset = now;
            return OpenArena();
        });
        _peer.Answer(ClientCommandName.FieldOfHonorInfo, 0, Body.SerializeRaw(new FieldOfHonorInfoResponseBody
        {
            histories = [new() { targetHeroName = "Odo", isChallenged = true, isWin = true, ranking = 128, regTime = now.AddMinutes(-12) }],
            matchedRankings = [],
        }));
        Steps(2);
        Assert.Equal(
            "12 min ago: you beat Odo. You are now in place 128.",
            page.Get<Node>("ImageBackground/ImageHistory").Children[0].Get<Label>().Text
        );

        // Drops what was sent while the page opened, so that the last check sees just the new
        // request.
        Sent();
        _peer.Tell(
            ServerEventName.HeroJobChanged,
            Body.SerializeRaw(new SEBHeroJobChangedEventBody { heroId = Guid.NewGuid(), jobId = 5 })
        );
        Steps(1);
        Assert.Equal([ClientCommandName.FieldOfHonorInfo], Sent());
    }
}
