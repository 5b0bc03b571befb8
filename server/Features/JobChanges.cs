/*
 * Leads a hero through numbered trials and performs the job change itself. Road holds the hero's
 * current trial: accepting starts it, progress comes from the errands reported by ErrandsOf or
 * from a beast that Summon releases, and completing it at the quest giver opens the next number. A
 * failed trial keeps its number and can be accepted again. HeroJobChange doesn't read Road; it
 * depends on level, parent job and an item.
 */
using ClientCommon;
using SampleWorld;
using WebCommon;

namespace Server;

/// <summary>
/// Changing to another job takes trials, one after another. The last one is a beast that appears for this hero alone, and only for a
/// limited time.
/// </summary>
sealed class JobChanges : Errands<int>
{
    /// <summary>
    /// The values of Road.Status, also sent to the client. A hero who has never accepted a trial
    /// has status 0 too, which equals Accepted, so No must be checked along with it.
    /// </summary>
    const int Accepted = 0, Completed = 1, Failed = 2;

    public override void Login(Hero hero, HeroLoginResponseBody login) => login.jobChangeQuest = Seen(hero);

    JobChangeQuestAcceptResponseBody JobChangeQuestAccept(Hero hero, JobChangeQuestAcceptCommandBody command)
    {
        var road = hero.Peek<Road>();
        Require(hero.Peek<HeroSheet>().Level >= Data.Config.jobChangeRequiredHeroLevel, 101);
        var quest = Quest(command.questNo) ?? throw Refuse(102);
        // The only number that may be accepted now. A new hero gets 1; after failing trial 3 it is
        // 3 again, after completing it 4. While a trial is running the result is 0, so another one
        // can't be started beside it.
        Require(quest.questNo == (road.No == 0 ? 1 : road.Status switch { Failed => road.No, Completed => road.No + 1, _ => 0 }), 102);
        Require(IsBeside(hero, quest.questNpcId), 103);
        var difficulties = Data.Many(Data.Rows.jobChangeQuestDifficulties, row => row.questNo, quest.questNo);
        var chosen = difficulties.FirstOrDefault(row => row.difficulty == command.difficulty);
        // A trial without difficulty rows accepts only 0. Otherwise the chosen row must exist, and
        // one that takes place on guild territory needs a hero with a guild.
        Require(
            difficulties.Count == 0
                ? command.difficulty == 0
                : chosen != null && (!chosen.isTargetPlaceGuildTerritory || hero.Peek<HeroSheet>().GuildId != default),
            104
        );
        // Each attempt gets a new id and starts with no progress, so a command or event meant for
        // an earlier attempt can be told apart.
        road = hero.State<Road>();
        (road.Id, road.No, road.Difficulty, road.Progress, road.Status) = (Guid.NewGuid(), quest.questNo, command.difficulty, 0, Accepted);
        return new() { quest = Seen(hero) };
    }

    JobChangeQuestCompleteResponseBody JobChangeQuestComplete(Hero hero, JobChangeQuestCompleteCommandBody command)
    {
        var road = hero.State<Road>();
        // The id must be that of the current attempt, and the status check keeps a trial from
        // being rewarded twice.
        Require(road.No > 0 && road.Id == command.instanceId && road.Status == Accepted, 101);
        var quest = Quest(road.No) ?? throw Refuse(101);
        Require(road.Progress >= quest.targetCount, 102);
        Require(IsBeside(hero, quest.questNpcId), 103);
        road.Status = Completed;
        return new() { changedInventorySlots = The<Inventory>().Give(hero, [quest.completionItemRewardId], 104) };
    }

    HeroJobChangeResponseBody HeroJobChange(Hero hero, HeroJobChangeCommandBody command)
    {
        var (sheet, config) = (hero.Sheet, Data.Config);
        var job = Data.Job(command.targetJobId) ?? throw Refuse(101);
        // Only a job directly below the present one in the job tree is allowed, so a step can't be
        // skipped.
        Require(sheet.Level >= config.jobChangeRequiredHeroLevel && job.parentJobId == sheet.JobId && job.jobId != sheet.JobId, 101);
        // Taking a single item changes exactly one slot, which is why the answer can use the first
        // element.
        var slots = The<Inventory>().Take(hero, config.jobChangeRequiredItemId, 1, 102);
        sheet.JobId = job.jobId;
        // Union names a hero who is both in view and in the party only once. The hero who changes
        // learns of it from the answer.
        Tell(
            InView(hero).Union(InParty(hero)).Where(other => other != hero),
            new SEBHeroJobChangedEventBody { heroId = hero.Id, jobId = job.jobId }
        );
        // Comes after the new job is set, so that the refresh works with it.
        The<Growth>().RefreshAndTell(hero);
        return new() { changedInventorySlot = slots[0] };
    }

    protected override IEnumerable<(int, Errand)> ErrandsOf(Hero hero)
    {
        // Yields one errand at most, and none once the target count is reached, so progress stops
        // there. Beast trials are left out because Summon counts them.
        if (
            hero.Peek<Road>() is { Status: Accepted, No: > 0 } road
            && Quest(road.No) is { } quest
            && road.Progress < quest.targetCount
            && quest.type != JobChangeFacts.Beast
        )
            yield return (
                road.No,
                quest.type == JobChangeFacts.Touch ? Errand.Touch(quest.targetContinentObjectId) : Errand.Kill(quest.targetMonsterId)
            );
    }

    /// <summary>
    /// Also called by Summon when the beast is defeated, so both ways of advancing tell the client
    /// alike.
    /// </summary>
    protected override void Progress(Hero hero, int no)
    {
        var road = hero.State<Road>();
        road.Progress++;
        Tell(hero, new SEBJobChangeQuestProgressCountUpdatedEventBody { instanceId = road.Id, progressCount = road.Progress });
    }

    /// <summary>
    /// The beast appears as soon as the hero is there, and again when the hero returns. The trial fails when the time runs out, or when the
    /// hero has no guild any more on whose island it could take place.
    /// </summary>
    [Every(1)]
    void Summon(Hero hero)
    {
        var road = hero.Peek<Road>();
        // Checked every time because the method runs for heroes without a beast trial as well. A
        // beast already defeated isn't released again while the hero is on the way back to
        // complete the trial.
        if (
            road.No == 0
            || road.Status != Accepted
            || Quest(road.No) is not { type: JobChangeFacts.Beast } quest
            || road.Progress >= quest.targetCount)
            return;
        // Handled before looking for a spot: without a guild the hero can't get to the island, and
        // the trial would otherwise stay open. A beast still out is called back first.
        if (road.Difficulty == JobChangeFacts.OnIsland && hero.Peek<HeroSheet>().GuildId == default)
        {
            The<Quarries>().CallBack(this, hero);
            Fail(hero, road.Id);
            return;
        }
        // Waits while the hero is dead, has a beast out already, or is too far away. The next run
        // tries again.
        if (hero.Peek<HeroSheet>().Hp <= 0 || The<Quarries>().Of(this, hero) != null || SpotFor(hero, road, quest) is not { } spot)
            return;
        // Kept for the callback, which runs later: the id names this attempt, and the end tells a
        // timeout from other losses.
        var (id, end) = (road.Id, Now.AddSeconds(quest.limitTime));
        var arrange = road.Difficulty == JobChangeFacts.OnIsland ? quest.targetGuildMonsterArrangeId : quest.targetMonsterArrangeId;
        // Winning counts as progress and running out of time fails the trial. If the beast goes
        // for another reason before the end, nothing is recorded, and Summon can release a new
        // one.
        var quarry = The<Quarries>()
            .Release(this, hero, Data.MonsterOf(arrange), spot, MonsterInstanceType.JobChangeQuestMonster, quest.limitTime, isWon =>
        {
            if (isWon)
                Progress(hero, quest.questNo);
            else if (Now >= end)
                Fail(hero, id);
        });
        Tell(
            hero,
            new SEBJobChangeQuestMonsterSpawnedEventBody
            {
                instanceId = quarry.Monster.InstanceId,
                position = spot,
                remainingLifetime = quarry.LifetimeLeft(Now),
            }
        );
    }

    /// <summary>Where the beast appears; null while the hero is elsewhere.</summary>
    PDVector3? SpotFor(Hero hero, Road road, WPDJobChangeQuest quest)
    {
        var isle = road.Difficulty == JobChangeFacts.OnIsland;
        if (hero.Place == null || !(isle ? The<GuildTerritory>().IsInside(hero) : hero.Place.ContinentId == quest.targetContinentId))
            return null;
        PDVector3 spot = isle
            ? new(quest.targetGuildTerritoryXPosition, quest.targetGuildTerritoryYPosition, quest.targetGuildTerritoryZPosition)
            : new(quest.targetXPosition, quest.targetYPosition, quest.targetZPosition);
        // Allows 2 more than the radius in the data: with a radius of 10, a hero at distance 12
        // still counts as there, one at 13 doesn't.
        return hero.Position.DistanceTo(spot) <= (isle ? quest.targetGuildTerritoryRadius : quest.targetRadius) + 2 ? spot : null;
    }

    /// <summary>
    /// Only the status changes. The number stays, and JobChangeQuestAccept uses it to offer the
    /// same trial again.
    /// </summary>
    void Fail(Hero hero, Guid id)
    {
        hero.State<Road>().Status = Failed;
        Tell(hero, new SEBJobChangeQuestFailedEventBody { instanceId = id });
    }

    WPDJobChangeQuest? Quest(int no) => Data.One(Data.Rows.jobChangeQuests, row => row.questNo, no);

    /// <summary>
    /// Null until the first trial is accepted. Completed and failed trials are still shown, with
    /// their status.
    /// </summary>
    static PDHeroJobChangeQuest? Seen(Hero hero) => hero.Peek<Road>() is not { No: > 0 } road ? null
        : new()
        {
            instanceId = road.Id,
            questNo = road.No,
            difficulty = road.Difficulty,
            progressCount = road.Progress,
            status = road.Status,
            remainingTime = -1,
        };

    /// <summary>
    /// One trial at a time. No remains after completion, as it also records how far the hero has
    /// come.
    /// </summary>
    internal sealed class Road
    {
        public Guid Id;
        public int No, Difficulty, Progress, Status;
    }
}
