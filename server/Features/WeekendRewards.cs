using System.Globalization;
using ClientCommon;

namespace Server;

/// <summary>Friday, Saturday and Sunday each reveal one card. On Monday the three digits are paid out in diamonds.</summary>
[StoredAs("Weekends")]
sealed class WeekendRewards : Rules
{
    const int NotTurned = -1;

    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        var cards = CardsOf(hero);
        login.weekendReward = new()
        {
            weekStartDate = cards.Friday.AddDays(-3),
            selection1 = cards.Numbers[0],
            selection2 = cards.Numbers[1],
            selection3 = cards.Numbers[2],
            rewarded = cards.IsPaid,
        };
    }

    WeekendRewardSelectResponseBody WeekendRewardSelect(Hero hero, WeekendRewardSelectCommandBody command)
    {
        var cards = CardsOf(hero);
        Require(hero.Sheet.Level >= (Data.Rows.weekendReward?.requiredHeroLevel ?? 0), 101);
        Require(command.selectionNo == (Today - cards.Friday).Days + 1 && command.selectionNo is >= 1 and <= 3, 102);
        Require(cards.Numbers[command.selectionNo - 1] == NotTurned, 103);
        // Sunday's card is the first digit, so it is at most 1: a hundred diamonds are plenty. Alone it is worth one, or Monday would call
        // the hero for nothing.
        var isAlone = cards.Numbers.All(number => number == NotTurned);
        var turned = command.selectionNo < 3 ? Random.Next(1, 10) : isAlone ? 1 : Random.Next(2);
        cards.Numbers[command.selectionNo - 1] = turned;
        return new() { selectedNumber = turned };
    }

    WeekendRewardReceiveResponseBody WeekendRewardReceive(Hero hero)
    {
        var cards = CardsOf(hero);
        var digits = string.Concat(cards.Numbers.Reverse().Where(number => number != NotTurned));
        Require(Today.DayOfWeek == DayOfWeek.Monday && digits != "", 101);
        Require(!cards.IsPaid, 102);
        cards.IsPaid = true;
        return new() { ownDia = hero.Sheet.OwnDia += int.Parse(digits, CultureInfo.InvariantCulture) };
    }

    /// <summary>The cards of one weekend. They are paid out on Monday, and from Tuesday on those of the next weekend are there.</summary>
    Cards CardsOf(Hero hero)
    {
        var (cards, friday) = (hero.State<Cards>(), Today.AddDays(3 - ((int)Today.DayOfWeek + 5) % 7));
        if (cards.Friday != friday)
            (cards.Friday, cards.Numbers, cards.IsPaid) = (friday, [NotTurned, NotTurned, NotTurned], false);
        return cards;
    }

    sealed class Cards
    {
        public DateTime Friday;
        public int[] Numbers = [NotTurned, NotTurned, NotTurned];
        public bool IsPaid;
    }
}
