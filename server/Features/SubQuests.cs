/*
 * Tracks side quests in a Book of one entry per quest id, from acceptance through counting to
 * reward or abandonment. Quests without a starting NPC come from HandOut, which Login calls
 * directly and GiveOut calls with an event; the rest come from SubQuestAccept. Accepted quests
 * that still lack progress become errands through ErrandsOf, and Progress counts them up.
 * SubQuestComplete then pays at the completion NPC. Lamp quests go by the day's turn instead of
 * being handed out once.
 */
using ClientCommon;
using SampleWorld;
using WebCommon;

namespace Server;

/// <summary>Side quests, as many at a time as the hero likes. Those without a giver start automatically at a new level.</summary>
sealed class SubQuests : Errands<WPDSubQuest>
{
    const int ByStory = 1;
    const int Touch = 1;
    /// <summary>
    /// Accepted must stay 0: new entries are created without a status and count as accepted through
    /// that default.
    /// </summary>
    const int Accepted = 0, Completed = 1, Abandoned = 2;

    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        HandOut(hero);
        login.subQuests = [.. hero.Peek<Book>().Quests.Values];
    }

    /// <summary>A new level, progress in the story or a new day may make a quest available.</summary>
    public override void LevelUp(Hero hero) => GiveOut(hero);
    public override void StoryWentOn(Hero hero) => GiveOut(hero);
    [Midnight] void Turn(Hero hero) => GiveOut(hero);

    void GiveOut(Hero hero)
    {
        if (HandOut(hero) is { Length: > 0 } quests)
            Tell(hero, new SEBSubQuestsAcceptedEventBody { subQuests = quests });
    }

    PDHeroSubQuest[] HandOut(Hero hero)
    {
        // An ordinary quest is handed out only if the book has no entry for it, so a completed or
        // abandoned one doesn't return. The spread builds the array before the loop starts to
        // change the book that these conditions read.
        PDHeroSubQuest[] quests = [.. (Data.Rows.subQuests ?? [])
            .Where(quest =>
                quest.startNpcId == 0
                && (LampFacts.IsTurn(quest.questId) ? IsTurnOf(hero, quest.questId) : Held(hero, quest.questId) == null)
                && IsDue(hero, quest)
            )
            .Select(quest => new PDHeroSubQuest { questId = quest.questId })];
        foreach (var quest in quests)
        {
            hero.State<Book>().Quests[quest.questId] = quest;
            if (LampFacts.IsTurn(quest.questId))
                hero.State<Book>().LastTurn = Today;
        }
        return quests;
    }

    /// <summary>Another lamp each day, but none while the last one is still waiting for oil.</summary>
    bool IsTurnOf(Hero hero, int questId)
    {
        // If Monday's lamp is still accepted on Tuesday, Tuesday's is held back and LastTurn stays
        // at Monday. Once Monday's is completed, the next GiveOut or Login that day can still hand
        // out Tuesday's.
        var book = hero.Peek<Book>();
        return questId == LampFacts.TurnOf(Today)
            && book.LastTurn != Today
            && !book.Quests.Values.Any(held => LampFacts.IsTurn(held.questId) && held.status == Accepted);
    }

    void SubQuestAccept(Hero hero, SubQuestAcceptCommandBody command)
    {
        var quest = Quest(command.questId) ?? throw Refuse(102);
        Require(quest.startNpcId > 0 && IsDue(hero, quest), 102);
        Require(IsBeside(hero, quest.startNpcId), 101);
        // Passes if the quest was never held, or was abandoned and may be taken again. Accepted
        // and completed ones are refused. The new entry below starts at progress 0.
        Require(Held(hero, quest.questId) is not { } held || held.status == Abandoned && quest.reacceptanceEnabled, 103);
        hero.State<Book>().Quests[quest.questId] = new() { questId = quest.questId };
    }

    SubQuestCompleteResponseBody SubQuestComplete(Hero hero, SubQuestCompleteCommandBody command)
    {
        Require(Held(hero, command.questId) is { status: Accepted }, 101);
        var (quest, sheet) = (Quest(command.questId) ?? throw Refuse(101), hero.Sheet);
        var held = hero.State<Book>().Quests[quest.questId];
        Require(held.progressCount >= quest.targetCount, 102);
        Require(IsBeside(hero, quest.completionNpcId), 103);
        held.status = Completed;
        // SelectMany is lazy, so ToArray is what makes the items change hands here, and exactly
        // once.
        var slots = Rewards(quest)
            .SelectMany(reward => The<Inventory>().Give(hero, reward.itemId, reward.itemCount, reward.itemOwned, codeWhenFull: 104))
            .ToArray();
        sheet.Gold += Data.GoldReward(quest.goldRewardId);
        var gained = The<Growth>().Gain(hero, Data.ExpReward(quest.expRewardId));
        return new()
        {
            acquiredExp = gained,
            level = sheet.Level,
            exp = sheet.Exp,
            maxHP = The<Growth>().MaxHpOf(hero),
            hp = sheet.Hp,
            gold = sheet.Gold,
            maxGold = sheet.MaxGold,
            changedInventorySlots = slots,
        };
    }

    void SubQuestAbandon(Hero hero, SubQuestAbandonCommandBody command)
    {
        Require(Held(hero, command.questId) is { status: Accepted } && Quest(command.questId) is { abandonmentEnabled: true }, 101);
        hero.State<Book>().Quests[command.questId].status = Abandoned;
    }

    /// <summary>
    /// With a targetCount of 5, a quest at 4 is still an errand and one at 5 is not, though it
    /// stays accepted until SubQuestComplete closes it.
    /// </summary>
    protected override IEnumerable<(WPDSubQuest, Errand)> ErrandsOf(Hero hero) =>
        from held in hero.Peek<Book>().Quests.Values
        where held.status == Accepted
        let quest = Quest(held.questId)
        where quest != null && held.progressCount < quest.targetCount
        select (
            quest,
            quest.type == Touch
                ? Errand.Touch(quest.targetContinentObjectId)
                : Errand.Collect(quest.targetMonsterId, quest.targetAcquisitionRate)
        );

    protected override void Progress(Hero hero, WPDSubQuest quest)
    {
        var held = hero.State<Book>().Quests[quest.questId];
        held.progressCount++;
        Tell(
            hero,
            new SEBSubQuestProgressCountsUpdatedEventBody
            {
                progressCounts = [new() { questId = quest.questId, progressCount = held.progressCount }],
            }
        );
    }

    WPDSubQuest? Quest(int id) => Data.One(Data.Rows.subQuests, row => row.questId, id);
    static PDHeroSubQuest? Held(Hero hero, int id) => hero.Peek<Book>().Quests.GetValueOrDefault(id);

    /// <summary>
    /// Any condition type other than ByStory is a minimum level: with a value of 20, a hero of
    /// level 20 qualifies.
    /// </summary>
    bool IsDue(Hero hero, WPDSubQuest quest) => quest.requiredConditionType == ByStory
        ? The<MainQuests>().HasCompleted(hero, quest.requiredConditionValue)
        : hero.Peek<HeroSheet>().Level >= quest.requiredConditionValue;

    IEnumerable<WPDItemReward> Rewards(WPDSubQuest quest) =>
        Data.Many(Data.Rows.subQuestRewards, row => row.questId, quest.questId)
            .Select(row => Data.ItemReward(row.itemRewardId))
            .OfType<WPDItemReward>();

    internal sealed class Book
    {
        /// <summary>
        /// Completed and abandoned quests stay in here; HandOut and SubQuestAccept rely on that.
        /// </summary>
        public Dictionary<int, PDHeroSubQuest> Quests = [];

        /// <summary>The day on which the hero was last asked to fill a lamp.</summary>
        public DateTime LastTurn;
    }
}
