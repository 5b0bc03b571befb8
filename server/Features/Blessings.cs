/*
 * Lets heroes bless others who reach certain levels, and tracks the shared goals that blessings
 * paid for with gems create. LevelUp offers a blessing quest to connected heroes,
 * BlessingQuestBlessingSend turns it into a received blessing, and BlessingRewardReceive cashes
 * that in. Quests and received blessings live in each hero's Post, while a goal is one Prospect in
 * the world's Book, shared by both sides. Such a wish is either completed by Fulfil or removed by
 * Expire, and a completed one stays until Pay has served both owner and target.
 */
using ClientCommon;
using WebCommon;

namespace Server;

/// <summary>
/// A hero who reaches certain levels may be blessed by party members, by friends and by other heroes of the same player. A blessing paid
/// for with gems binds both: if the blessed hero reaches a given level in time, both get a reward. All of this survives a logout.
/// </summary>
sealed class Blessings : Rules
{
    /// <summary>
    /// The first two are money types of a blessing, and only Gems creates a wish. NoApplication is
    /// the result sent when accepting a blessing led to no friend request; 0 means that one was
    /// made.
    /// </summary>
    const int Gold = 1, Gems = 2, NoApplication = 9;

    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        // Each side is filtered by its own paid flag, so a wish can be gone for the owner and
        // still be listed for a target who hasn't collected.
        login.ownerProspectQuests = [.. Wishes.Where(wish => wish.OwnerId == hero.Id && !wish.IsOwnerPaid).Select(Seen)];
        login.targetProspectQuests = [.. Wishes.Where(wish => wish.TargetId == hero.Id && !wish.IsTargetPaid).Select(Seen)];
    }

    /// <summary>Sends what isn't part of the login answer, as soon as the player can see it.</summary>
    public override void Arrived(Hero hero, Place place)
    {
        // Arrived may run again for a later place, and this flag keeps the lists from being sent
        // twice. Until it is set, Offer and BlessingQuestBlessingSend only store their entries and
        // leave the telling to the loops below.
        var greeting = hero.Moment<Greeting>();
        if (greeting.IsDone)
            return;
        greeting.IsDone = true;
        foreach (var quest in hero.Peek<Post>().Quests)
            Tell(hero, new SEBBlessingQuestStartedEventBody { quest = quest });
        foreach (var blessing in hero.Peek<Post>().Received)
            Tell(hero, new SEBBlessingReceivedEventBody { blessing = blessing });
    }

    public override void LevelUp(Hero hero)
    {
        // Wishes made for this hero are settled on each level gained, whether or not the level is
        // one that calls for blessings.
        Fulfil(hero);
        var (level, post) = (hero.Sheet.Level, hero.State<Post>());
        // Takes the last row above the level already announced and up to the present one, which is
        // the highest only if the rows are in ascending order. With rows for 20, 30 and 40, a hero
        // going from 18 to 31 gets offers for 30 alone.
        var reached = (Data.Rows.blessingTargetLevels ?? []).LastOrDefault(row =>
            row.targetHeroLevel > post.Level && row.targetHeroLevel <= level
        );
        // Noted even when no row was reached, so that the next search starts from here and no
        // level is announced twice.
        post.Level = level;
        // Someone may be in the party, a friend and on the same account at once; Distinct keeps
        // that to one offer. The account search also finds the hero itself, which is therefore
        // left out.
        if (reached != null)
            foreach (
                var other in InParty(hero)
                    .Concat(The<Friends>().Of(hero))
                    .Concat(Game.People.Heroes.Where(other => other.Peek<HeroSheet>().AccountId == hero.Sheet.AccountId))
                    .Distinct()
                    .Where(other => other != hero)
                    .ToArray()
            )
                Offer(other, hero, reached);
    }

    /// <summary>
    /// Here hero is the one who may give the blessing and target the one who levelled up. A giver
    /// whose level is too low or whose list is full is passed over silently, since nobody asked for
    /// this and there is no request to refuse.
    /// </summary>
    void Offer(Hero hero, Hero target, WPDBlessingTargetLevel level)
    {
        if (
            hero.Peek<HeroSheet>().Level < Data.Config.blessingQuestRequiredHeroLevel
            || hero.Peek<Post>().Quests.Count >= Data.Config.blessingQuestListMaxCount
        )
            return;
        var quest = new PDHeroBlessingQuest
        {
            id = hero.State<Post>().NewId(),
            targetHeroId = target.Id,
            targetName = target.Sheet.Name,
            blessingTargetLevelId = level.targetLevelId,
        };
        hero.State<Post>().Quests.Add(quest);
        // A hero who hasn't been greeted yet gets the quest from Arrived instead.
        if (hero.Moment<Greeting>().IsDone)
            Tell(hero, new SEBBlessingQuestStartedEventBody { quest = quest });
    }

    /// <summary>
    /// The checks on quest, blessing, target and limits come before the payment, so a refusal there
    /// costs nothing. The quest is removed only once it is paid for, and each quest gives one
    /// blessing.
    /// </summary>
    BlessingQuestBlessingSendResponseBody BlessingQuestBlessingSend(Hero hero, BlessingQuestBlessingSendCommandBody command)
    {
        var (sheet, post) = (hero.Sheet, hero.State<Post>());
        var quest = post.Quests.Find(quest => quest.id == command.questId) ?? throw Refuse(101);
        var blessing = Data.One(Data.Rows.blessings, row => row.blessingId, command.blessingId) ?? throw Refuse(102);
        var target = Game.People.Hero(quest.targetHeroId) ?? throw Refuse(101);
        // From here on, a goal that isn't null means that the blessing binds both heroes. Other
        // blessings skip the checks on the goal and create no wish.
        var goal = blessing.moneyType == Gems ? LevelOf(quest.blessingTargetLevelId) ?? throw Refuse(101) : null;
        // Fulfil looks at wishes only when the target levels up, so a goal that is already reached
        // would not be noticed at once.
        Require(goal == null || target.Peek<HeroSheet>().Level < goal.prospectQuestObjectiveLevel, 103);
        Require(target.Peek<Post>().Received.Count < Data.Config.blessingListMaxCount, 104);
        // Completed wishes count towards the limit until the owner has collected the reward.
        Require(
            goal == null
                || Wishes.Count(wish => wish.OwnerId == hero.Id && !wish.IsOwnerPaid) < Data.Config.ownerProspectQuestListMaxCount,
            105
        );
        if (blessing.moneyType == Gold)
            sheet.PayGold(blessing.moneyAmount, 106);
        else
            sheet.PayDia(blessing.moneyAmount, 107);
        post.Quests.Remove(quest);
        var slots = The<Mails>().Hand(hero, [blessing.senderItemRewardId]);

        // The id is drawn from the target's Post, because that is the list in which it must be
        // unique.
        var received = new PDHeroBlessing
        {
            instanceId = target.State<Post>().NewId(),
            blessingId = blessing.blessingId,
            blessingTargetLevelId = quest.blessingTargetLevelId,
            senderHeroId = hero.Id,
            senderName = sheet.Name,
        };
        target.State<Post>().Received.Add(received);
        if (target.Moment<Greeting>().IsDone)
            Tell(target, new SEBBlessingReceivedEventBody { blessing = received });
        var wish = goal == null ? null : Wish(hero, target, goal);
        return new()
        {
            gold = sheet.Gold,
            ownDia = sheet.OwnDia,
            unOwnDia = sheet.UnOwnDia,
            changedInventorySlots = slots,
            newProspectQuest = wish == null ? null : Seen(wish),
        };
    }

    /// <summary>
    /// The deadline is stored as a point in time, not as time left, so it keeps running while
    /// either hero is away.
    /// </summary>
    Prospect Wish(Hero owner, Hero target, WPDBlessingTargetLevel level)
    {
        var wish = new Prospect
        {
            Id = Guid.NewGuid(),
            OwnerId = owner.Id,
            TargetId = target.Id,
            LevelId = level.targetLevelId,
            EndsAt = Now.AddSeconds(level.prospectQuestObjectiveLimitTime),
        };
        Game.World.State<Book>().Wishes.Add(wish);
        Tell(target, new SEBTargetProspectQuestStartedEventBody { quest = Seen(wish) });
        return wish;
    }

    /// <summary>Updates the wishes for a hero who has levelled up.</summary>
    void Fulfil(Hero hero)
    {
        var level = hero.Sheet.Level;
        // Most level-ups concern no wish, so this is settled by reading alone before the Book is
        // fetched for changes.
        if (!Wishes.Exists(wish => wish.TargetId == hero.Id && !wish.IsDone))
            return;
        // A wish past its deadline may still be in the Book until Expire comes round. The time
        // check keeps it from being completed in that gap; at the exact deadline it counts as
        // failed in both methods.
        foreach (var wish in Game.World.State<Book>().Wishes.Where(wish => wish.TargetId == hero.Id && !wish.IsDone && wish.EndsAt > Now))
        {
            // The owner hears of every new level, including those that fall short of the goal.
            TellOwner(wish, new SEBOwnerProspectQuestTargetLevelUpdatedEventBody { instanceId = wish.Id, targetLevel = level });
            if (LevelOf(wish.LevelId) is not { } row || level < row.prospectQuestObjectiveLevel)
                continue;
            // Keeps Expire away from the wish, so the rewards can be collected after the deadline
            // as well.
            wish.IsDone = true;
            TellOwner(wish, new SEBOwnerProspectQuestCompletedEventBody { instanceId = wish.Id });
            Tell(hero, new SEBTargetProspectQuestCompletedEventBody { instanceId = wish.Id });
        }
    }

    [Every(1)]
    void Expire()
    {
        if (!Wishes.Exists(IsOver))
            return;
        // FindAll builds a separate list, which makes it possible to remove from Wishes inside the
        // loop.
        foreach (var wish in Wishes.FindAll(IsOver))
        {
            Game.World.State<Book>().Wishes.Remove(wish);
            TellOwner(wish, new SEBOwnerProspectQuestFailedEventBody { instanceId = wish.Id });
            if (Game.People.Hero(wish.TargetId) is { } target)
                Tell(target, new SEBTargetProspectQuestFailedEventBody { instanceId = wish.Id });
        }

        bool IsOver(Prospect wish) => !wish.IsDone && wish.EndsAt <= Now;
    }

    void TellOwner(Prospect wish, Body news)
    {
        if (Game.People.Hero(wish.OwnerId) is { } owner)
            Tell(owner, news);
    }

    /// <summary>
    /// Both commands touch only the hero's own Post. Deleting received blessings gives up their
    /// gold and sends no thanks, but wishes that came with them go on, as they are kept in the
    /// Book.
    /// </summary>
    void BlessingQuestDeleteAll(Hero hero) => hero.State<Post>().Quests.Clear();
    void BlessingDeleteAll(Hero hero) => hero.State<Post>().Received.Clear();

    /// <summary>Accepting a blessing thanks the sender and sends a friend request.</summary>
    BlessingRewardReceiveResponseBody BlessingRewardReceive(Hero hero, BlessingRewardReceiveCommandBody command)
    {
        var (sheet, post) = (hero.Sheet, hero.State<Post>());
        var blessing = post.Received.Find(blessing => blessing.instanceId == command.instanceId) ?? throw Refuse(101);
        // Removed before anything is paid out, so the same blessing can't be accepted twice.
        post.Received.Remove(blessing);
        sheet.Gold += Data.GoldReward(Data.One(Data.Rows.blessings, row => row.blessingId, blessing.blessingId)?.receiverGoldRewardId ?? 0);
        var sender = Game.People.Hero(blessing.senderHeroId);
        if (sender != null)
            Tell(sender, new SEBBlessingThanksMessageReceivedEventBody { senderId = hero.Id, senderName = sheet.Name });
        // No request is made if the sender can't be found or belongs to the same account. Ask can
        // also yield null, which is reported in the same way.
        var paper = sender == null || sender.Peek<HeroSheet>().AccountId == sheet.AccountId ? null : The<Friends>().Ask(hero, sender);
        return new()
        {
            gold = sheet.Gold,
            maxGold = sheet.MaxGold,
            friendApplicationResult = paper == null ? NoApplication : 0,
            friendAppication = paper,
        };
    }

    // Rewards for wishes that have come true

    OwnerProspectQuestRewardReceiveResponseBody OwnerProspectQuestRewardReceive(
        Hero hero,
        OwnerProspectQuestRewardReceiveCommandBody command
    ) => new() { changedInventorySlots = Pay(hero, isOwner: true, command.instanceId).Slots };

    /// <summary>
    /// Collects for all completed wishes at once, as no id is passed to Pay.
    /// </summary>
    OwnerProspectQuestRewardReceiveAllResponseBody OwnerProspectQuestRewardReceiveAll(Hero hero) =>
        Pay(hero, isOwner: true) is var (slots, ids)
            ? new() { changedInventorySlots = slots, receivedInstanceIds = ids }
            : throw Refuse(Refusal.Fault);

    TargetProspectQuestRewardReceiveResponseBody TargetProspectQuestRewardReceive(
        Hero hero,
        TargetProspectQuestRewardReceiveCommandBody command
    ) => new() { changedInventorySlots = Pay(hero, isOwner: false, command.instanceId).Slots };

    TargetProspectQuestRewardReceiveAllResponseBody TargetProspectQuestRewardReceiveAll(Hero hero) =>
        Pay(hero, isOwner: false) is var (slots, ids)
            ? new() { changedInventorySlots = slots, receivedInstanceIds = ids }
            : throw Refuse(Refusal.Fault);

    (PDInventorySlot[] Slots, Guid[] Ids) Pay(Hero hero, bool isOwner, Guid? only = null)
    {
        var book = Game.World.State<Book>();
        // Without an id every completed wish of that side matches. An id that is unknown, not
        // completed, already paid or belongs to someone else leaves the list empty, which the next
        // check refuses.
        var wishes = book.Wishes.FindAll(wish =>
            wish.IsDone
            && (only == null || wish.Id == only)
            && (isOwner ? wish.OwnerId == hero.Id && !wish.IsOwnerPaid : wish.TargetId == hero.Id && !wish.IsTargetPaid)
        );
        Require(wishes.Count > 0, 101);
        // The rewards of all chosen wishes go into one call, and the flags are set only after it
        // has returned, so a refusal there leaves the wishes unpaid.
        var slots = The<Mails>()
            .Hand(
                hero,
                wishes
                    .SelectMany(wish =>
                        isOwner
                            ? Data.Many(Data.Rows.prospectQuestOwnerRewards, row => row.targetLevelId, wish.LevelId)
                                .Select(row => row.itemRewardId)
            : Data.Many(Data.Rows.prospectQuestTargetRewards, row => row.targetLevelId, wish.LevelId)
                .Select(row => row.itemRewardId)
    )
    .ToArray()
);
        // Sets the flag of the collecting side and keeps the other. For an owner, (false, false)
        // becomes (true, false), and the wish stays for the target.
        foreach (var wish in wishes)
            (wish.IsOwnerPaid, wish.IsTargetPaid) = (wish.IsOwnerPaid || isOwner, wish.IsTargetPaid || !isOwner);
        // The ids returned below come from the separate list made by FindAll, so they survive this
        // removal.
        book.Wishes.RemoveAll(wish => wish is { IsOwnerPaid: true, IsTargetPaid: true });
        return (slots, [.. wishes.Select(wish => wish.Id)]);
    }

    /// <summary>
    /// For reading. Code that changes a wish or the list goes through State instead.
    /// </summary>
    List<Prospect> Wishes => Game.World.Peek<Book>().Wishes;

    WPDBlessingTargetLevel? LevelOf(int id) => Data.One(Data.Rows.blessingTargetLevels, row => row.targetLevelId, id);

    /// <summary>
    /// Names, jobs and levels are looked up afresh each time, and a hero who can't be found is
    /// shown with the values of an empty sheet. The time left stops at 0, since a completed wish
    /// may be long past its deadline.
    /// </summary>
    PDHeroProspectQuest Seen(Prospect wish)
    {
        var (owner, target) = (
            Game.People.Hero(wish.OwnerId)?.Peek<HeroSheet>() ?? new(),
            Game.People.Hero(wish.TargetId)?.Peek<HeroSheet>() ?? new()
        );
        return new()
        {
            instanceId = wish.Id,
            ownerId = wish.OwnerId,
            ownerName = owner.Name,
            ownerJobId = owner.JobId,
            ownerLevel = owner.Level,
            targetId = wish.TargetId,
            targetName = target.Name,
            targetJobId = target.JobId,
            targetLevel = target.Level,
            blessingTargetLevelId = wish.LevelId,
            remainingTime = (float)Math.Max(0, (wish.EndsAt - Now).TotalSeconds),
            isCompleted = wish.IsDone,
        };
    }

    /// <summary>
    /// Starts with all flags false. IsDone must come first, because Pay considers only completed
    /// wishes; the two paid flags then follow in either order.
    /// </summary>
    sealed class Prospect
    {
        public Guid Id, OwnerId, TargetId;
        public int LevelId;
        public DateTimeOffset EndsAt;
        public bool IsDone, IsOwnerPaid, IsTargetPaid;
    }

    sealed class Book
    {
        public List<Prospect> Wishes = [];
    }

    sealed class Post
    {
        public List<PDHeroBlessingQuest> Quests = [];
        public List<PDHeroBlessing> Received = [];

        /// <summary>The others have been told about the hero's levels up to this one.</summary>
        public int Level;
        /// <summary>
        /// Quests and blessings share this sequence. With quest 7, blessing 9 and a last id of 5
        /// the next id is 10; if both lists are then emptied, the stored 10 still makes the next
        /// one 11.
        /// </summary>
        public long LastId;

        /// <summary>These entries outlive the server, so their ids must too. Older entries may have higher ids than the last one.</summary>
        public long NewId() =>
            LastId = Quests.Select(quest => quest.id).Concat(Received.Select(blessing => blessing.instanceId)).Append(LastId).Max() + 1;
    }

    sealed class Greeting
    {
        public bool IsDone;
    }
}
