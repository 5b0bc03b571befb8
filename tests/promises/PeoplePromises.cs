/*
 * Plays two heroes, the test's own and Bo, and compares what the one pays for the other with what
 * both get. Me decides whose screen is pressed and whose belongings are compared, so the tests
 * switch it whenever the other hero's turn comes. One test sends Bo presents, moves the clock and
 * has TakePrizes collect the ranking rewards of both. The other blesses Bo at certain levels, with
 * Grow raising Bo to each, and lets both collect what follows.
 */
using System.Text.RegularExpressions;
using Mrvn;
using SampleWorld;
using Server;
using Tests.Ingame;

namespace Tests.Promises;

/// <summary>What players give to one another, and what the best of them get.</summary>
public sealed partial class PeoplePromises : PromiseTable
{
    protected override void Prepare(Hero hero)
    {
        (hero.Sheet.Level, hero.Sheet.Hp, hero.State<MainQuests.Story>().No) = (9, 1_000_000, 40);
        (hero.Sheet.Gold, hero.Sheet.OwnDia, hero.Sheet.VipPoint) = (1_000_000, 10_000, 2500);
    }

    [GeneratedRegex(@"\d+")] private static partial Regex Digits();

    [Fact]
    public void Presents_make_popular_and_the_best_are_rewarded()
    {
        const string window = "PopupPresent/ImageBackground/";
        var (me, bo) = (Me, Play("Bo"));
        Me.Do(() => Hub.OnEventOpenPopupPresent(bo.HeroId));
        Settle(3);
        foreach (var present in RowsOf(window + "ImageItemList"))
        {
            Tap(present);
            // Read after the present is chosen, because the window tells the popularity of the
            // chosen one, and before it is given, so that the difference afterwards is due to this
            // present.
            var (popular, promised) = (Popularity(bo), Number(Read(window + "TextPresentPopularity")));
            Costs(Read(window + "TextItemName"), new([("Gems", Number(Read(window + "ButtonPresent/TextValue")))]), () =>
            {
                Tap(window + "ButtonPresent");
                Agree();
            });
            Keeps($"{promised} popularity", Popularity(bo) - popular == promised, $"{Popularity(bo) - popular}");
        }
        // One week in seconds, 604800. It passes after the presents and before the prizes, since
        // TakePrizes reads the place from PanelYesterday.
        Clock.Correct(7 * 24 * 3600);
        Settle(20);
        foreach (var hero in new[] { me, bo })
        {
            Me = hero;
            TakePrizes();
        }
        AllKept();
    }

    static long Popularity(SceneClient who) => who.Do(() => CsPresentManager.Instance.WeeklyPresentPopularityPoint);

    void TakePrizes()
    {
        const string page = "PopupRanking/", top = page + "PanelRight/ImageRankTop/", prizes = page + "RankingReward/ImageBackGround/";
        CloseAll();
        Open(EnMainMenu.Ranking, EnSubMenu.RankingIndividual);
        // Where is lazy: a row's image is looked for when the loop gets there, after the prizes of
        // earlier rows were taken.
        foreach (var ranking in RowsOf(page + "Scroll View/Viewport/Content").Where(row => Me.Shown(row + "/Image")))
        {
            TapRow(ranking);
            Steps(20);
            var place = Number(Read(top + "PanelYesterday/TextMyRank"));
            Tap(top + "ButtonRewardCheck");
            // Takes the first band whose highest number isn't below the place: with bands 1, 2, 3
            // and 4 - 10, place 5 falls in the last. This needs the bands in order from the best
            // place down.
            var band = RowsOf(prizes + "RankingRewardList/Viewport/Content").First(band =>
                Digits().Matches(Read(band + "/TextRanking")).Max(number => long.Parse(number.Value)) >= place);
            var promised = Shown(band + "/ItemSlotList");
            Tap(prizes + "PanelTop/ButtonClose");
            Brings($"{Read(ranking + "/TextName")}, place {place}", promised, () => Tap(top + "ButtonReward"));
            Keeps("once", !IsReady(top + "ButtonReward"));
        }
    }

    /// <summary>Bo grows, and gets a blessing at some levels. If it was paid with gems, it comes with a wish for a higher level.</summary>
    [Theory, InlineData("Gold"), InlineData("Dia")]
    public void Blessings_bring_something_to_both(string kind)
    {
        const string window = "PopupBless/ImageBackground/", list = "/Scroll View/Viewport/Content",
            wishes = "PopupFriendBlessReward/ImageBackground/";
        var (me, bo) = (Me, Play("Bo"));
        Game.Run(() => Game.People.Hero(bo.HeroId)!.Sheet.AccountId = MyHero.Sheet.AccountId);
        foreach (var step in Data.blessingTargetLevels)
        {
            Grow(bo, step.targetHeroLevel);
            Me = me;
            Tap("PanelMenuTop/ButtonBless");
            var offer = RowsOf(window + "FrameRightBlessingQuest" + list)[0];
            var (thanks, wish) = (Shown($"{offer}/ItemSlot{kind}Blessing"), Shown(offer + "/FrameAdditionalReward"));
            var price = new Amounts([(kind == "Gold" ? "Gold" : "Gems", Number(Read($"{offer}/Button{kind}Blessing/Text{kind}Value")))]);
            // Costs turns the signs round, so the thanks count as a gain: a price of 100 gold less
            // 3 potions expects -100 gold and +3 potions.
            Costs($"a blessing for {price}", price - thanks, () => Tap($"{offer}/Button{kind}Blessing"));
            CloseAll();

            Me = bo;
            Tap("PanelMenuTop/ButtonBless");
            var blessing = RowsOf(window + "FrameRightBlessing" + list)[0];
            var words = Read(blessing + "/TextContent");
            Brings(words, new([("Gold", Number(words))]), () => Tap(blessing + "/ButtonReward"));
            if (kind == "Gold") continue;

            Grow(bo, step.prospectQuestObjectiveLevel);
            foreach (var (who, side) in new[] { (me, "FrameLeft"), (bo, "FrameRight") })
            {
                Me = who;
                CloseAll();
                Open(EnMainMenu.Friend, EnSubMenu.FriendBlessing);
                Settle(9);
                Tap($"FriendBless/{side}/FrameBottom/ButtonReceive");
                var promised = Shown(wishes + "FrameReward");
                // Only the giver's reward was read from the offer, so for Bo this check holds in
                // any case; what Bo gets is compared in the next step.
                Keeps($"{wish} as promised with the blessing", who == bo || promised.Same(wish), $"{promised}");
                Brings($"the wish for level {step.prospectQuestObjectiveLevel}", promised, () => Tap(wishes + "ButtonReceiveAll"));
                CloseAll();
            }
        }
        AllKept();
    }

    /// <summary>
    /// Gains the experience of one level at a time and reads the level anew before each. A hero who
    /// is already at the level or above it gains nothing.
    /// </summary>
    void Grow(SceneClient who, int level)
    {
        Game.Run(() =>
        {
            var hero = Game.People.Hero(who.HeroId)!;
            while (hero.Sheet.Level < level) Game.The<Growth>().Gain(hero, Numbers.NextLevelExp(hero.Sheet.Level));
        });
        Settle(9);
    }
}
