/*
 * Fights a nations' war from the declaration to the victory and checks the free journeys, the
 * price of further ones and the rewards on the result page. The steps depend on each other:
 * donations make the hero the ruler, who declares the war and joins it, and a post falls before
 * anyone travels there. Fell strikes in the game itself, while the rest goes through the client.
 */
using ClientCommon;
using Mrvn;
using Server;
using Tests.Views;
using WebCommon;

namespace Tests.Promises;

/// <summary>What the board of the nations' war asks of a hero, and what its result brings.</summary>
public sealed class WarPromises : PromiseTable
{
    const string Signs = "NationWarInfo/ImageBgNationWar/", Paid = "PopupPaidNationWarTransmission/ImageBackground/",
        Result = "PopupNationWarResult/ImageBackground/NationWarResult/NationWarReward/";
    /// <summary>
    /// Fell compares these with arrangeId; Wizard also picks the sign on the board.
    /// </summary>
    const int Wizard = 2, SecondWizard = 3, Commander = 1;

    protected override WPDGameDatas Data { get; } = NationWarPageTests.Soon();
    protected override Game Open() => new(Setup with { Wild = new() { Herds = [] } });

    protected override void Prepare(Hero hero) => (hero.Sheet.Level, hero.Sheet.Gold, hero.Sheet.OwnDia) = (25, 100_000, 300);

    [Fact]
    public void Journeys_are_free_as_often_as_the_board_says_and_a_victory_brings_what_its_result_shows()
    {
        for (var i = 0; i < 5; i++)
        {
            Me.Do(() => CsCommandEventManager.Instance.SendNationDonate(3)); // until the hero is the ruler
            Steps(6);
        }
        Me.Do(() => CsNationWarManager.Instance.SendNationWarDeclaration(2));
        Until(() => Me.Shown("PopupNationWarAttend"), 150, LongFrame);
        Steps(15);
        Tap("PopupNationWarAttend/ImageBackground/ImageAttend/ButtonAttend");
        Until(() => Me.Stands && MyHero.Place?.NationId == 2, 60);
        Fell(Wizard);

        var free = Number(Read(OpenBoard() + "TextFreeTransmission"));
        // Two journeys beyond the free ones: with 3 free, left runs 3, 2, 1, 0, -1, and the board
        // must stay at 0 for the last two.
        for (var left = free; left > -2; left--)
        {
            Keeps($"{left} free journeys left", Number(Read(OpenBoard() + "TextFreeTransmission")) == Math.Max(0, left));
            Tap($"{Signs}ImagePosition{Wizard}/ButtonTransmission");
            var price = Me.Shown(Paid) ? Number(Read(Paid + "TextDia")) : 0;
            // Reads as (price > 0) == (left <= 0): a price may appear only when no free journey is
            // left, and then it must.
            Keeps($"{left} free journeys left", price > 0 == left <= 0, $"the next one costs {price}");
            Costs("a journey", new([("Gems", price)]), () =>
            {
                if (price > 0) Tap(Paid + "ButtonConfirm");
                // Waits for the departure first; otherwise the next line could be met before the
                // hero has left.
                Until(() => !Me.Stands, 30);
                Until(() => Me.Stands, 60);
            });
        }

        Fell(SecondWizard);
        // Taken after the second wizard has fallen, so that only the commander's fall and the
        // victory count.
        var before = Belongings();
        Fell(Commander);
        Until(() => Me.Shown(Result));
        var came = Belongings() - before;
        // The three parts are added up, so a reward listed in several of them is compared as one
        // sum.
        var shown = new[] { "Item", "Acquire", "HeroObjective" }
            .Select(part => Listed($"{Result}NationWarReward{part}", "Text", "TextValue"))
            .Aggregate((sum, part) => sum + part);
        foreach (var (name, amount) in shown)
            Keeps(
                $"victory: {amount} {name}",
                name == Amounts.Experience ? came[name] >= amount : came[name] == amount, // the commander's fall brings some, too
                $"{came[name]}"
            );
        AllKept();
    }

    /// <summary>Opens the board, where the posts are.</summary>
    string OpenBoard()
    {
        Tap("ButtonNationWar");
        Until(() => Me.Shown("NationWarInfo"));
        Settle(5);
        // Returning the path lets a caller open the board and read from it in one expression.
        return Signs;
    }

    /// <summary>The hero brings down the defender of a post.</summary>
    void Fell(int post)
    {
        Game.Run(() =>
        {
            // Other monsters turn into null in the cast and don't match. First throws if nobody
            // holds the post.
            var holder = MyHero.Place!.Monsters.Values.First(one => (one.Seen() as PDNationWarMonsterInstance)?.arrangeId == post);
            Game.The<Monsters>().Hurt(holder, MyHero, holder.Hp);
        });
        Steps(6);
    }
}
