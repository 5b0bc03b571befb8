/*
 * Two nation wars are played through with one client that stays logged in from the first to the
 * second. StandBy covers a whole war, from declining the invitation to closing the result, and the
 * test calls it twice. Between the calls, SecondsTo works out how far the game clock is from the
 * next start and Sleep advances it there. Both calls must therefore leave the screen with the
 * result popup closed.
 */
using Mrvn;
using SampleWorld;
using Server;
using WebCommon;

namespace Tests.Views;

/// <summary>
/// Champions attack the territory of a player who doesn't take part. He stays online, and they attack again the next evening.
/// </summary>
public sealed class NextWarTests : PageTest
{
    const double Day = 24 * 3600;

    protected override WPDGameDatas Data { get; } = NationWarPageTests.Soon();
    protected override Game Open() => new(Setup with { Wild = new() { Herds = [] }, Champions = Champions.All });

    protected override void Prepare(Hero hero) => hero.Sheet.Level = 25;

    /// <summary>Advances in large steps, as nothing here needs small ones.</summary>
    void Sleep(double seconds, float step)
    {
        (var lag, Lag) = (Lag, 1);
        // Rounding up lets the clock overshoot by less than one step: 50 seconds in steps of 20
        // become 3 steps, or 60 seconds.
        Steps((int)Math.Ceiling(seconds / step), step);
        Lag = lag;
    }

    /// <summary>
    /// Adding Day before the remainder turns a time that has already passed today into tomorrow's.
    /// At second 75600 with a target of 72000, -3600 + 86400 gives 82800 seconds.
    /// </summary>
    double SecondsTo(double secondOfDay) => (secondOfDay - Game.Clock.GetLocalNow().TimeOfDay.TotalSeconds + Day) % Day;

    void StandBy()
    {
        Until(() => Me.Shown("PopupNationWarAttend"), 150, LongFrame);
        Tap("PopupNationWarAttend/ImageBackground/ImageAttend/ButtonNonAttend");
        Until(() => Me.Shown("ButtonNationWar"));
        Assert.Matches("^(20|19):", Read("ButtonNationWar/Text"));
        // Polls in steps of 5 seconds, at most 240 times. Running out of time raises nothing here,
        // so the tap and the assertion below are what depend on the result being there.
        for (var waited = 0; waited < 1200 && !Me.Shown("PopupNationWarResult/ImageBackground/NationWarResult"); waited += 5)
            Sleep(5, 5);
        Tap("PopupNationWarResult/ImageBackground"); // wakes the game from power-saving mode
        Picture("war-lost");
        Assert.Equal(
            ("120", true),
            (
                Read(
                    "PopupNationWarResult/ImageBackground/NationWarResult/NationWarReward/NationWarRewardAcquire/NationWarRewardExploit/TextValue"
                ),
            Me.Shown(
                "PopupNationWarResult/ImageBackground/NationWarResult/NationWarReward/NationWarRewardHeroObjective/HeroObjectiveReward2"
            )
        )
    );
        // The popup takes two taps on the same button and is expected to be gone only after the
        // second.
        Tap("PopupNationWarResult/ImageBackground/ButtonClose");
        Tap("PopupNationWarResult/ImageBackground/ButtonClose");
        Assert.False(Me.Shown("PopupNationWarResult"));
    }

    [Fact]
    public void A_player_who_stays_out_of_a_lost_war_is_asked_again_the_next_evening()
    {
        StandBy();
        // Aiming 20 seconds early leaves room for Sleep's overshoot, which stays below its step of
        // 20, so the clock stops before the war starts and StandBy can wait for the invitation.
        Sleep(SecondsTo(Data.nationWar.startTime - 20), 20);
        Assert.True(Me.Stands);
        StandBy();
        Assert.Empty(Me.Errors);
        Assert.Empty(Log);
    }
}
