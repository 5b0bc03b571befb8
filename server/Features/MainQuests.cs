/*
 * Leads each hero through the numbered quests of the main story, with a single Story per hero as
 * the only record of where he stands. MainQuestAccept writes a new number into it, which opens the
 * quest. From then on ErrandsOf offers the matching task, and Progress counts what is done;
 * dungeon quests are counted through Cleared instead. Once the count reaches the target, Current
 * returns null and only MainQuestComplete moves the story on: it pays the rewards and lets the
 * next number be accepted.
 */
using ClientCommon;
using WebCommon;

namespace Server;

/// <summary>The main story: one quest after another is accepted, carried out and completed.</summary>
sealed class MainQuests : Errands<WPDMainQuest>
{
    /// <summary>
    /// Values of a quest's type. The numbers come from the game data, so they have to match its
    /// rows.
    /// </summary>
    const int Move = 1, Kill = 2, Collect = 3, Interaction = 4, Dungeon = 5, Cart = 6;
    const int TitleItem = 25, CostumeItem = 43;
    /// <summary>
    /// Values of a reward row's type, which Reward uses to choose who hands it out.
    /// </summary>
    const int MainGear = 1, SubGear = 2, Item = 3, Mount = 4, CreatureCard = 5;

    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        var story = hero.State<Story>();
        if (story.No > 0)
            login.currentMainQuest = new()
            {
                no = story.No,
                progressCount = story.Progress,
                completed = story.IsCompleted,
            };
        The<Carts>().Restore(hero);
        // Find comes after Restore and works on the entry already placed in the login answer, so
        // the entry has to be filled before this point.
        if (login.currentMainQuest is { } current)
            The<Carts>().Find(hero, current);
        // The story is over when the number after the completed quest has no row. HasKeepsakes
        // keeps the mail from being sent again at the next login.
        if (story.IsCompleted && Data.MainQuest(NextOf(story)) == null && !story.HasKeepsakes)
            SendKeepsakes(hero, story);
    }

    /// <summary>Mails the title and the costume to heroes who finished the story before it gave them.</summary>
    void SendKeepsakes(Hero hero, Story story)
    {
        // Set even if no title or costume turns up below, so the rewards are searched just once.
        story.HasKeepsakes = true;
        var keepsakes = Data.RewardsOf(Data.MainQuest(story.No)!).Select(row => Data.ItemReward(row.itemRewardId)).OfType<WPDItemReward>()
            .Where(reward => Data.Item(reward.itemId)?.itemType is TitleItem or CostumeItem)
            .Select(reward => (reward.itemId, reward.itemCount))
            .ToArray();
        if (keepsakes.Length > 0)
            The<Mails>().Send(hero, "LETTER_TITLE_KEEPSAKES", "LETTER_TEXT_KEEPSAKES", keepsakes);
    }

    /// <summary>
    /// Starts the next quest in line. With quest 7 completed only 8 is accepted; while 7 is still
    /// open nothing is. All checks stand before the first write, so a refusal leaves the story as
    /// it was.
    /// </summary>
    MainQuestAcceptResponseBody MainQuestAccept(Hero hero, MainQuestAcceptCommandBody command)
    {
        var (story, sheet) = (hero.State<Story>(), hero.Sheet);
        Require((story.No == 0 || story.IsCompleted) && command.mainQuestNo == NextOf(story), 101);
        var quest = Data.MainQuest(command.mainQuestNo) ?? throw Refuse(101);
        Require(sheet.Level >= quest.requiredHeroLevel, 102);
        Require(IsBeside(hero, quest.startNpcId), 103);
        (story.No, story.Progress, story.IsCompleted, story.DungeonStep) = (quest.mainQuestNo, 0, false, 0);
        // The cast relies on HandOver returning the main quest kind of cart for the type passed
        // here; another kind would throw. Other quests answer with null.
        var cart = quest is { type: Cart, cartId: > 0 } ? The<Carts>().HandOver(hero, quest.cartId, PDCartInstance.kType_MainQuest) : null;
        // Has to come before the answer is built, because maxHP and hp are read there.
        if (quest.transformationMonsterId > 0)
            The<Transformations>().Turn(hero, quest.transformationMonsterId, quest.transformationLifetime);
        return new()
        {
            cartInst = (PDMainQuestCartInstance?)cart,
            transformationMonsterId = quest.transformationMonsterId,
            maxHP = The<Growth>().MaxHpOf(hero),
            hp = sheet.Hp,
        };
    }

    /// <summary>
    /// Closes the open quest and pays for it. The quest must be the hero's current one, its count
    /// must have reached the target, and he must stand beside the NPC who ends it.
    /// </summary>
    MainQuestCompleteResponseBody MainQuestComplete(Hero hero, MainQuestCompleteCommandBody command)
    {
        var (story, sheet) = (hero.State<Story>(), hero.Sheet);
        Require(!story.IsCompleted && story.No > 0 && command.mainQuestNo == story.No, 101);
        var quest = Data.MainQuest(story.No) ?? throw Refuse(101);
        Require(story.Progress >= quest.targetCount, 102);
        Require(IsBeside(hero, quest.completionNpcId), 103);
        story.IsCompleted = true;
        // After the last quest, Reward hands out title and costume itself, so Login must not mail
        // them too. If another quest follows, the flag stays false.
        story.HasKeepsakes = Data.MainQuest(NextOf(story)) == null;
        var response = Reward(hero, quest);
        // Runs after IsCompleted is set, so a feature that asks HasCompleted about this quest
        // already gets true.
        foreach (var feature in Game.Features)
            feature.StoryWentOn(hero);
        if (quest.type == Cart)
            The<Carts>().TakeBack(hero);

        // Gold and experience are added before the sheet is copied into the answer below; copied
        // earlier, the client would get the old level and gold.
        sheet.Gold += Data.GoldReward(quest.goldRewardId);
        response.acquiredExp = The<Growth>().Gain(hero, Data.ExpReward(quest.expRewardId));
        // The player hears of this after the answer, so the news has to know the new level's health.
        if (quest.transformationRestored)
            The<Transformations>().End(hero, isOver: true);
        (response.level, response.exp, response.rankNo) = (sheet.Level, sheet.Exp, sheet.RankNo);
        (response.maxHp, response.hp) = The<Growth>().Refresh(hero); // it may have brought a mount
        (response.gold, response.maxGold) = (sheet.Gold, sheet.MaxGold);
        // Asked after Reward, so gear from this quest counts as well.
        response.maxAcquisitionMainGearGrade = The<MainGears>().HighestGradeOf(hero);
        return response;
    }

    /// <summary>
    /// Yields one errand at most. It is empty without an open quest, once the target is reached,
    /// for dungeon quests, and while the driver is off his cart.
    /// </summary>
    protected override IEnumerable<(WPDMainQuest, Errand)> ErrandsOf(Hero hero) =>
        Current(hero) is { } quest && ErrandOf(hero, quest) is { } errand ? [(quest, errand)] : [];

    /// <summary>
    /// The order of the arms matters: a cart quest gets past the first one only while the hero
    /// drives, then shares the destination of Move. A Move quest that names an NPC becomes a talk
    /// and ignores the coordinates.
    /// </summary>
    Errand? ErrandOf(Hero hero, WPDMainQuest quest) => quest.type switch
    {
        Cart when !The<Carts>().IsDriving(hero) => null, // the cart has to get there, not only its driver
        Move when quest.targetNpcId > 0 => Errand.Talk(quest.targetNpcId),
        Move or Cart => Errand.Move(quest.targetContinentId, quest.targetXPosition, quest.targetZPosition, quest.targetRadius),
        Kill => Errand.Kill(quest.targetMonsterId),
        Collect => Errand.Collect(quest.targetMonsterId, quest.targetAcquisitionRate),
        Interaction => Errand.Touch(quest.targetContinentObjectId),
        _ => null,
    };

    /// <summary>The dungeon that the hero's quest leads into, until it is cleared.</summary>
    public WPDMainQuestDungeon? DungeonOf(Hero hero) =>
        Current(hero) is { type: Dungeon } quest ? Data.Dungeon(quest.targetDungeonId) : null;

    /// <summary>Whether the hero has completed this quest. Always true for 0, which stands for no quest.</summary>
    public bool HasCompleted(Hero hero, int questNo) =>
        hero.Peek<Story>() is var story && (questNo < story.No || questNo == story.No && story.IsCompleted || questNo == 0);

    /// <summary>Whether the story has reached this quest.</summary>
    public bool HasReached(Hero hero, int questNo) => hero.Peek<Story>() is var story && story.No + (story.IsCompleted ? 1 : 0) >= questNo;

    /// <summary>
    /// Counts a cleared dungeon only if the open quest asks for this one. Clearing it again after
    /// the target is reached changes nothing, since Current is null by then.
    /// </summary>
    public void Cleared(Hero hero, int dungeonId)
    {
        if (Current(hero) is { type: Dungeon } quest && quest.targetDungeonId == dungeonId)
            Progress(hero, quest);
    }

    /// <summary>The hero's quest, until its task is done.</summary>
    WPDMainQuest? Current(Hero hero)
    {
        var story = hero.Peek<Story>();
        // With a target of 3, the quest is returned at progress 0 to 2. At 3 it is null although
        // the quest isn't completed yet, so nothing more is counted on the way to the NPC.
        return !story.IsCompleted && Data.MainQuest(story.No) is { } quest && story.Progress < quest.targetCount ? quest : null;
    }

    /// <summary>
    /// Adds one without checking the target itself; it relies on being given a quest that came from
    /// Current.
    /// </summary>
    protected override void Progress(Hero hero, WPDMainQuest quest)
    {
        var story = hero.State<Story>();
        story.Progress++;
        Tell(hero, new SEBMainQuestUpdatedEventBody { mainQuestNo = quest.mainQuestNo, progressCount = story.Progress });
    }

    /// <summary>
    /// Quest numbers must follow each other without gaps: after 7 comes 8, and if 8 has no row, the
    /// story counts as finished. A new hero starts with the first row in table order, not the
    /// lowest number. An empty table gives 0.
    /// </summary>
    int NextOf(Story story) => story.No > 0 ? story.No + 1 : (Data.Rows.mainQuests ?? []).FirstOrDefault()?.mainQuestNo ?? 0;

    /// <summary>Gives all rewards of the quest for the hero's job. Refused if they don't fit into the bag.</summary>
    MainQuestCompleteResponseBody Reward(Hero hero, WPDMainQuest quest)
    {
        const int bagIsFull = 104;
        var (gears, subGears, mounts, cards, slots) = (
            new List<PDFullHeroMainGear>(),
            new List<PDFullHeroSubGear>(),
            new List<PDHeroMount>(),
            new List<PDHeroCreatureCard>(),
            new List<PDInventorySlot>()
        );
        // Rows with job 0 are for everyone. The others name a base job, so the hero's own job is
        // traced back to its base before comparing.
        foreach (var row in Data.RewardsOf(quest).Where(row => row.jobId == 0 || row.jobId == Data.BaseJob(hero.Sheet.JobId)))
            switch (row.type)
            {
                case MainGear:
                    var gear = The<MainGears>().Give(hero, row.mainGearId, row.mainGearOwned, bagIsFull);
                    gears.Add(gear.Gear);
                    slots.Add(gear.Slot);
                    break;
                // The guard itself gives the gear. If null comes back, the row adds nothing to the
                // answer.
                case SubGear when The<SubGears>().Give(hero, row.subGearId, bagIsFull) is { } subGear:
                    subGears.Add(subGear.Gear);
                    slots.Add(subGear.Slot);
                    break;
                case Item when Data.ItemReward(row.itemRewardId) is { } reward:
                    // One reward can touch several slots, hence a range.
                    slots.AddRange(The<Inventory>().Give(hero, reward.itemId, reward.itemCount, reward.itemOwned, bagIsFull));
                    break;
                case Mount when The<Mounts>().Give(hero, row.mountId) is { } mount:
                    mounts.Add(mount);
                    break;
                case CreatureCard:
                    cards.Add(The<CreatureCards>().Give(hero, row.creatureCardId));
                    break;
            }
        return new()
        {
            rewardMainGears = gears.ToArray(),
            rewardSubGears = subGears.ToArray(),
            rewardMounts = mounts.ToArray(),
            changedCreatureCards = cards.ToArray(),
            changedInventorySlots = slots.ToArray(),
        };
    }

    /// <summary>
    /// One hero's place in the story, read and changed through State and Peek.
    /// </summary>
    public sealed class Story
    {
        /// <summary>The quest accepted last; 0 before the first.</summary>
        public int No;
        /// <summary>
        /// Starts at 0 with each accepted quest and is measured against its targetCount.
        /// </summary>
        public int Progress;
        /// <summary>
        /// Also false before the first quest, so No has to be checked along with it to tell whether
        /// a quest is open.
        /// </summary>
        public bool IsCompleted;

        /// <summary>Whether the hero has received the keepsakes from the end of the story.</summary>
        public bool HasKeepsakes;

        /// <summary>The last step completed in the quest's dungeon.</summary>
        public int DungeonStep;
    }
}
