/*
 * Keeps each hero's album: the pages activated, the views seen and the exploration step reached.
 * Using a page item adds the page and its exploration points, and enough points allow the next
 * step. Pages and steps feed Strengthen, so the commands that change them refresh the hero
 * afterwards. A view is started by a command, after which Watch checks the hero twice a second
 * until the waiting time is over or the hero has left or fallen.
 */
using ClientCommon;
using WebCommon;

namespace Server;

/// <summary>
/// The illustrated book. Its pages are found, or earned by taking time to look at a view. They make the hero stronger and give exploration
/// points, whose steps give daily rewards.
/// </summary>
[StoredAs("PictureBook")]
sealed class IllustratedBook : Rules
{
    /// <summary>
    /// PageItem is the item type of pages. Tolerance is added to a view's radius, so a radius of 5
    /// accepts a hero up to 8 away.
    /// </summary>
    const int PageItem = 26, Tolerance = 3;

    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        var album = hero.Peek<Album>();
        (login.explorationPoint, login.illustratedBookExplorationStepNo) = (hero.Peek<HeroSheet>().ExplorationPoint, album.Step);
        (login.illustratedBookExplorationStepRewardReceivedDate, login.illustratedBookExplorationStepRewardReceivedStepNo) = (
            album.RewardDay,
            album.RewardStep
        );
        (login.activationIllustratedBookIds, login.completedSceneryQuests) = (album.Pages.ToArray(), album.Views.ToArray());
    }

    public override void Strengthen(Hero hero, Attrs attrs)
    {
        var album = hero.Peek<Album>();
        // Steps add up: a hero at step 3 gets the rows of steps 1, 2 and 3.
        foreach (var row in (Data.Rows.illustratedBookExplorationStepAttrs ?? []).Where(row => row.stepNo <= album.Step))
            attrs.Add(row.attrId, Data.AttrValue(row.attrValueId));
        foreach (var page in album.Pages)
            foreach (var row in Data.Many(Data.Rows.illustratedBookAttrs, row => row.illustratedBookId, page))
                attrs.Add(row.attrId, Data.AttrValue(row.attrValueId));
    }

    IllustratedBookUseResponseBody IllustratedBookUse(Hero hero, IllustratedBookUseCommandBody command)
    {
        // The item's value1 is the id of the page that it unlocks, as in Has.
        var (album, page) = (
            hero.State<Album>(),
            Data.One(
                Data.Rows.illustratedBooks,
                row => row.illustratedBookId,
                The<Inventory>().Usable(hero, command.slotIndex, PageItem).value1
            ) ?? throw Refuse(Refusal.NotAllowed)
        );
        // Checked before the item is taken, so a page that is already in the book stays in the
        // bag.
        Require(!album.Pages.Contains(page.illustratedBookId), 101);
        album.Pages.Add(page.illustratedBookId);
        hero.Sheet.ExplorationPoint += page.explorationPoint;
        var slot = The<Inventory>().TakeFrom(hero, command.slotIndex);
        // Has to follow the change of Pages, which Strengthen reads; otherwise the new page's
        // attributes would be missing from the values sent.
        var (maxHp, hp) = The<Growth>().Refresh(hero);
        return new()
        {
            activationIllustratedBookId = page.illustratedBookId,
            explorationPoint = hero.Sheet.ExplorationPoint,
            changedInventorySlot = slot,
            maxHP = maxHp,
            hp = hp,
        };
    }

    /// <summary>Whether the hero already has this page, either in the book or as an item in the bag.</summary>
    public bool Has(Hero hero, WPDItem item) =>
        item.itemType == PageItem && (hero.Peek<Album>().Pages.Contains(item.value1) || The<Inventory>().CountOf(hero, item.itemId) > 0);

    // Exploration steps

    IllustratedBookExplorationStepAcquireResponseBody IllustratedBookExplorationStepAcquire(
        Hero hero,
        IllustratedBookExplorationStepAcquireCommandBody command
    )
    {
        var album = hero.State<Album>();
        // Steps can't be skipped: from step 2 only step 3 is accepted. The points are a threshold
        // and aren't spent.
        Require(
            command.targetStepNo == album.Step + 1
                && StepOf(command.targetStepNo) is { } step
                && hero.Sheet.ExplorationPoint >= step.activationExplorationPoint,
            101
        );
        // Set before Refresh, so that the new step's attributes already count.
        album.Step = command.targetStepNo;
        var (maxHp, hp) = The<Growth>().Refresh(hero);
        return new() { maxHP = maxHp, hp = hp };
    }

    /// <summary>Once a day for each step. What doesn't fit into the bag is mailed.</summary>
    IllustratedBookExplorationStepRewardReceiveResponseBody IllustratedBookExplorationStepRewardReceive(Hero hero)
    {
        var album = hero.State<Album>();
        // A hero whose current step has no row in the data has nothing to receive.
        var step = StepOf(album.Step) ?? throw Refuse(101);
        // Refused only if both day and step match the last claim. Whoever claims at step 2 and
        // reaches step 3 the same day can claim once more, for step 3.
        Require(album.RewardDay != Today || album.RewardStep != album.Step, 101);
        (album.RewardDay, album.RewardStep) = (Today, album.Step);
        hero.Sheet.Gold += Data.GoldReward(step.goldRewardId);
        // Just the rows of the current step; unlike attributes, the rewards of earlier steps don't
        // add up.
        var rewards = Data.Many(Data.Rows.illustratedBookExplorationStepRewards, row => row.stepNo, album.Step)
            .Select(row => row.itemRewardId)
            .ToArray();
        return new()
        {
            date = Today,
            gold = hero.Sheet.Gold,
            maxGold = hero.Sheet.MaxGold,
            booties = rewards.Select(BootyOf).OfType<PDItemBooty>().ToArray(),
            changedInventorySlots = The<Mails>().Hand(hero, rewards),
        };
    }

    WPDIllustratedBookExplorationStep? StepOf(int no) => Data.One(Data.Rows.illustratedBookExplorationSteps, row => row.stepNo, no);

    /// <summary>
    /// Null for an unknown reward; the step reward drops such entries with OfType.
    /// </summary>
    PDItemBooty? BootyOf(long rewardId) =>
        Data.ItemReward(rewardId) is { } reward
            ? new()
            {
                id = reward.itemId,
                count = reward.itemCount,
                owned = reward.itemOwned,
            }
            : null;

    // Views

    SceneryQuestStartResponseBody SceneryQuestStart(Hero hero, SceneryQuestStartCommandBody command)
    {
        var view = Data.One(Data.Rows.sceneryQuests, row => row.questId, command.questId) ?? throw Refuse(101);
        // Each view can be completed once, ever, as Views is never emptied here.
        Require(!hero.Peek<Album>().Views.Contains(view.questId), 102);
        Require(IsThere(hero, view), 103);
        Require(hero.Sheet.Hp > 0, 104);
        // There is one Gaze per hero, so starting another view replaces the one under way and
        // starts its waiting time from the beginning.
        var gaze = hero.Moment<Gaze>();
        (gaze.View, gaze.Until) = (view, Now.AddSeconds(view.waitingTime));
        return new() { remainingTime = view.waitingTime };
    }

    /// <summary>
    /// False for a hero without a place, since null equals no continent id.
    /// </summary>
    static bool IsThere(Hero hero, WPDSceneryQuest view) => hero.Place?.ContinentId == view.continentId
        && hero.Position.DistanceTo(new(view.xPosition, view.yPosition, view.zPosition)) <= view.radius + Tolerance;

    /// <summary>A hero who walks away or falls has to start again.</summary>
    [Every(.5)]
    void Watch(Hero hero)
    {
        var gaze = hero.Moment<Gaze>();
        if (gaze.View is not { } view)
            return;
        // Tested before the time, so a hero has to be there and alive at the very check that
        // completes the view.
        if (!IsThere(hero, view) || hero.Peek<HeroSheet>().Hp <= 0)
        {
            gaze.View = null;
            Tell(hero, new SEBSceneryQuestCanceledEventBody { questId = view.questId });
        }
        else if (gaze.Until <= Now)
        {
            // Cleared before the reward, so that the next check finds nothing and can't complete
            // the view again.
            gaze.View = null;
            hero.State<Album>().Views.Add(view.questId);
            Tell(
                hero,
                new SEBSceneryQuestCompletedEventBody
                {
                    questId = view.questId,
                    booty = BootyOf(view.itemRewardId),
                    changedInventorySlots = The<Mails>().Hand(hero, [view.itemRewardId]),
                }
            );
        }
    }

    internal sealed class Album
    {
        /// <summary>
        /// Ids of illustrated books and of scenery quests. Using a page and starting a view both
        /// refuse ids already in here, which keeps them from being earned twice.
        /// </summary>
        public List<int> Pages = [], Views = [];
        /// <summary>
        /// Step is the last one acquired, 0 at first. RewardStep is the step for which the reward
        /// was last received, on RewardDay.
        /// </summary>
        public int Step, RewardStep;
        public DateTime RewardDay;
    }

    sealed class Gaze
    {
        /// <summary>
        /// Null while the hero isn't looking at a view; Until only matters otherwise.
        /// </summary>
        public WPDSceneryQuest? View;
        public DateTimeOffset Until;
    }
}
