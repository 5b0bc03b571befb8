using ClientCommon;
using Mrvn;

namespace Tests.Views;

public sealed class ArenaTests : HudTest
{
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
            "12 min ago: you beat Odo and rose to place 128.",
            page.Get<Node>("ImageBackground/ImageHistory").Children[0].Get<Label>().Text
        );

        Sent();
        _peer.Tell(
            ServerEventName.HeroJobChanged,
            Body.SerializeRaw(new SEBHeroJobChangedEventBody { heroId = Guid.NewGuid(), jobId = 5 })
        );
        Steps(1);
        Assert.Equal([ClientCommandName.FieldOfHonorInfo], Sent());
    }

    [Fact]
    public void Nobody_rises_or_falls_by_a_duel_that_changes_no_place()
    {
        var page = App.Do(OpenArena);
        (bool IsMine, int Before, int After)[] duels = [(true, 2, 1), (true, 1, 1), (false, 1, 2), (false, 2, 2)];
        _peer.Answer(ClientCommandName.FieldOfHonorInfo, 0, Body.SerializeRaw(new FieldOfHonorInfoResponseBody
        {
            histories = [.. duels.Select(duel => new PDFieldOfHonorHistory
            {
                targetHeroName = "Odo", isChallenged = duel.IsMine, isWin = duel.IsMine, oldRanking = duel.Before, ranking = duel.After,
            })],
            matchedRankings = [],
        }));
        Steps(2);
        Assert.Equal(
            [
                "you beat Odo and rose to place 1.",
                "you beat Odo and kept place 1.",
                "Odo beat you, and you fell to place 2.",
                "Odo beat you, but you kept place 2.",
            ],
            page.Get<Node>("ImageBackground/ImageHistory").Children.Take(duels.Length).Select(row => row.Get<Label>().Text.Split(": ")[1])
        );
    }
}
