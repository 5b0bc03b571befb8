/*
 * Keeps, for each hero, the biographies begun so far and the chapter each one stands at. A
 * biography is opened by giving up an item, then its chapters are accepted, counted and handed in
 * one at a time, until no further chapter row exists and the whole can be completed for a reward.
 * Counts rise along three paths: client reports checked in Report, kills and touches that come
 * back through ErrandsOf and Progress, and dungeon wins passed to Won. All of them choose chapters
 * through OpenOf and raise the count in Add.
 */
using ClientCommon;
using SampleWorld;
using WebCommon;

namespace Server;

/// <summary>
/// The life stories of others, each opened by a keepsake. They are played chapter by chapter, and several may be open at a time.
/// </summary>
sealed class Biographies : Errands<(int Life, int No)>
{
    const int Keepsake = 42;
    /// <summary>
    /// Slack added to a chapter's target radius, so with a radius of 10 an arrival is accepted up
    /// to 15 away.
    /// </summary>
    const float Tolerance = 5;

    public override void Login(Hero hero, HeroLoginResponseBody login) => login.biographies = [.. hero.Peek<Shelf>().Lives.Values];

    /// <summary>
    /// Finished biographies stay in Lives, so the key check refuses a second start of the same one
    /// as well as a start while it is running. The keepsake is looked up by the row's required
    /// item, so the client never names a slot.
    /// </summary>
    BiographyStartResponseBody BiographyStart(Hero hero, BiographyStartCommandBody command)
    {
        var row = Data.One(Data.Rows.biographies, row => row.biographyId, command.biographyId) ?? throw Refuse(101);
        Require(!hero.Peek<Shelf>().Lives.ContainsKey(row.biographyId), 101);
        var slot = The<Inventory>().Find(hero, thing => thing is PDItemInventoryObject item && item.itemId == row.requiredItemId)
            ?? throw Refuse(102);
        // The returned item isn't needed here. The call comes before the biography is entered, so
        // that its checks precede the change.
        The<Inventory>().Usable(hero, slot.index, Keepsake);
        hero.State<Shelf>().Lives[row.biographyId] = new() { biographyId = row.biographyId };
        return new() { changedInventorySlot = The<Inventory>().TakeFrom(hero, slot.index) };
    }

    void BiographyQuestAccept(Hero hero, BiographyQuestAcceptCommandBody command)
    {
        var held = hero.Peek<Shelf>().Lives.GetValueOrDefault(command.biographyId) ?? throw Refuse(101);
        // Comparing with false lets two cases through: no chapter yet (null) and a completed one.
        // Only a chapter still in progress blocks the next.
        Require(!held.completed && held.quest?.completed != false, 101);
        var quest = Quest(command.biographyId, command.questNo) ?? throw Refuse(102);
        // Chapters go strictly in order. Without a chapter the only number accepted is 0 + 1 = 1,
        // and after chapter 3 it is 4.
        Require(quest.questNo == (held.quest?.questNo ?? 0) + 1, 102);
        Require(IsBeside(hero, quest.startNpcId), 103);
        hero.State<Shelf>().Lives[quest.biographyId].quest = new() { questNo = quest.questNo };
    }

    /// <summary>
    /// The finished chapter stays in its place, marked as completed. BiographyQuestAccept needs its
    /// number to find the next one, and BiographyComplete needs it to see that there is none.
    /// </summary>
    BiographyQuestCompleteResponseBody BiographyQuestComplete(Hero hero, BiographyQuestCompleteCommandBody command)
    {
        var held = hero.Peek<Shelf>().Lives.GetValueOrDefault(command.biographyId)?.quest ?? throw Refuse(101);
        Require(!held.completed && held.questNo == command.questNo, 101);
        var quest = Quest(command.biographyId, command.questNo) ?? throw Refuse(101);
        Require(held.progressCount >= quest.targetCount, 102);
        Require(IsBeside(hero, quest.completionNpcId), 103);
        hero.State<Shelf>().Lives[quest.biographyId].quest!.completed = true;
        var (gained, sheet) = (The<Growth>().Gain(hero, Data.ExpReward(quest.expRewardId)), hero.Sheet);
        return new() { acquiredExp = gained, level = sheet.Level, exp = sheet.Exp, maxHP = The<Growth>().MaxHpOf(hero), hp = sheet.Hp };
    }

    BiographyCompleteResponseBody BiographyComplete(Hero hero, BiographyCompleteCommandBody command)
    {
        // The last chapter must be completed and the table must hold no chapter with the next
        // number. A biography whose first chapter was never accepted has no quest and is refused
        // too.
        Require(
            hero.Peek<Shelf>().Lives.GetValueOrDefault(command.biographyId) is { completed: false, quest: { completed: true } last }
                && Quest(command.biographyId, last.questNo + 1) == null,
            101
        );
        hero.State<Shelf>().Lives[command.biographyId].completed = true;
        return new()
        {
            changedInventorySlots = The<Inventory>()
                .Give(
                    hero,
                    Data.Many(Data.Rows.biographyRewards, row => row.biographyId, command.biographyId).Select(row => row.itemRewardId),
                    102
                ),
        };
    }

    // The client reports arrivals and conversations. Kills and interactions are counted here.

    BiographyQuestMoveObjectiveCompleteResponseBody BiographyQuestMoveObjectiveComplete(Hero hero) => new()
    {
        progressCounts = Report(hero, quest => quest.type == BiographyFacts.Walk
        && hero.Place?.ContinentId == quest.targetContinentId
        && hero.Position.DistanceTo(new(quest.targetXPosition, hero.Position.y, quest.targetZPosition))
            <= quest.targetRadius + Tolerance
    ),
    };

    BiographyQuestNpcConversationCompleteResponseBody BiographyQuestNpcConversationComplete(Hero hero) =>
        new() { progressCounts = Report(hero, quest => quest.type == BiographyFacts.Talk && IsBeside(hero, quest.targetNpcId)) };

    /// <summary>Whether the hero is on a chapter that is played in this dungeon.</summary>
    public bool LeadsTo(Hero hero, int dungeonId) =>
        OpenOf(hero).Any(quest => quest.type == BiographyFacts.Dungeon && quest.targetDungeonId == dungeonId);

    /// <summary>A dungeon that a chapter is played in has been won.</summary>
    public void Won(Hero hero, int dungeonId)
    {
        // Winning a dungeon that no open chapter asks for is normal, so an empty result sends
        // nothing, whereas Report refuses it.
        if (Count(hero, quest => quest.type == BiographyFacts.Dungeon && quest.targetDungeonId == dungeonId) is { Length: > 0 } counts)
            Tell(hero, new SEBBiographyQuestProgressCountsUpdatedEventBody { progressCounts = counts });
    }

    /// <summary>
    /// For claims made by the client: if no open chapter passes the test, the claim is refused and
    /// nothing is counted.
    /// </summary>
    PDHeroBiographyQuestProgressCount[] Report(Hero hero, Func<WPDBiographyQuest, bool> isDone) =>
        Count(hero, isDone) is { Length: > 0 } counts ? counts : throw Refuse(Refusal.NotAllowed);

    /// <summary>
    /// Raises every matching chapter by one, so a single event can advance several biographies. The
    /// matches are gathered into an array first, because the query reads the same counts that Add
    /// changes.
    /// </summary>
    PDHeroBiographyQuestProgressCount[] Count(Hero hero, Func<WPDBiographyQuest, bool> isDone) =>
        [.. OpenOf(hero).Where(isDone).ToArray().Select(quest => Add(hero, (quest.biographyId, quest.questNo)))];

    /// <summary>
    /// Returns the count after the increase. The key must come from OpenOf, directly or by way of
    /// ErrandsOf, as the biography has to exist and have a chapter.
    /// </summary>
    PDHeroBiographyQuestProgressCount Add(Hero hero, (int Life, int No) key) =>
        new() { biographyId = key.Life, questNo = key.No, progressCount = ++hero.State<Shelf>().Lives[key.Life].quest!.progressCount };

    /// <summary>
    /// Chapters that can still make progress. One that has reached its target drops out although it
    /// isn't handed in yet: with a target of 5, the fifth kill is counted and a sixth is not.
    /// </summary>
    IEnumerable<WPDBiographyQuest> OpenOf(Hero hero) =>
        from life in hero.Peek<Shelf>().Lives.Values
        where life.quest is { completed: false }
        let quest = Quest(life.biographyId, life.quest.questNo)
        where quest != null && life.quest.progressCount < quest.targetCount
        select quest;

    /// <summary>
    /// The key handed out with each errand is the one that Progress gets back, so both must use the
    /// same order of biography and chapter number.
    /// </summary>
    protected override IEnumerable<((int, int), Errand)> ErrandsOf(Hero hero) =>
        from quest in OpenOf(hero)
        where quest.type is BiographyFacts.Hunt or BiographyFacts.Touch
        select (
            (quest.biographyId, quest.questNo),
            quest.type == BiographyFacts.Hunt ? Errand.Kill(quest.targetMonsterId) : Errand.Touch(quest.targetContinentObjectId)
        );

    protected override void Progress(Hero hero, (int Life, int No) quest) =>
        Tell(hero, new SEBBiographyQuestProgressCountsUpdatedEventBody { progressCounts = [Add(hero, quest)] });

    WPDBiographyQuest? Quest(int life, int no) => Data.One(Data.Rows.biographyQuests, row => (row.biographyId, row.questNo), (life, no));

    public sealed class Shelf
    {
        /// <summary>
        /// By biographyId. Each entry holds just the latest chapter, which replaces the one before
        /// it.
        /// </summary>
        public Dictionary<int, PDHeroBiography> Lives = [];
    }
}
