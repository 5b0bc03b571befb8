/*
 * Runs a hero's board of daily quests from the first filling of its slots to reward or
 * replacement. Put is the one way a quest gets onto the board: Fill, completing, refreshing and
 * abandoning go through it, which keeps one sheet per slot. Acceptance is recorded by setting
 * DoneAt, and IsDone works out from payment, progress and the clock whether the task is finished,
 * so no timer is needed. ErrandsOf lists the tasks that still count, and Progress adds to one of
 * them by its sheet id. The board also counts the day's acceptances and free refreshes.
 */
using ClientCommon;
using SampleWorld;
using WebCommon;

namespace Server;

/// <summary>
/// The daily quest board. It holds a few quests, and each one taken down is replaced by a new one. An accepted quest is done when its task
/// is done, when the player has paid for it, or automatically after a while.
/// </summary>
sealed class DailyQuests : Errands<Guid>
{
    const int Hunt = 1;

    /// <summary>Clients count down the time themselves and may be a little ahead.</summary>
    static readonly TimeSpan s_haste = TimeSpan.FromSeconds(2);

    /// <summary>The better a quest, the rarer it is. All missions of a grade share its weight.</summary>
    static readonly int[] s_gradeWeights = [35, 30, 20, 10, 5];

    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        // An update may have removed a mission. Its quest would stop everything that a hero's steps and victories count for.
        hero.State<Board>().Sheets.RemoveAll(sheet => Data.One(Data.Rows.dailyQuestMissions, row => row.missionId, sheet.Mission) == null);
        // Runs after the removal above, so slots that lost their quest are filled again before the
        // board goes to the client.
        Fill(hero);
        var board = hero.Peek<Board>();
        login.dailyQuests = [.. board.Sheets.Select(Seen)];
        (login.dailyQuestAcceptionCount, login.dailyQuestFreeRefreshCount) = (board.Accepted.On(Today), board.Refreshes.On(Today));
    }

    /// <summary>
    /// A higher level can reach the board's required level and so fill slots that were empty until
    /// now. The client is told if quests were added.
    /// </summary>
    public override void LevelUp(Hero hero)
    {
        if (Fill(hero) is { Length: > 0 } sheets)
            Tell(hero, new SEBHeroDailyQuestCreatedEventBody { quests = [.. sheets.Select(Seen)] });
    }

    /// <summary>Fills the empty slots of the board and returns the new quests.</summary>
    Sheet[] Fill(Hero hero)
    {
        // The last condition also protects Put, which needs at least one mission to pick from.
        if (
            Data.Rows.dailyQuest is not { slotCount: > 0 } rule
            || hero.Peek<HeroSheet>().Level < rule.requiredHeroLevel
            || MissionsFor(hero) is []
        )
            return [];
        // The empty slots are listed before the first Put changes the board. With three slots and
        // slot 1 taken, new quests go to slots 0 and 2.
        return
        [
            .. Enumerable
                .Range(0, rule.slotCount)
                .Where(slot => !hero.Peek<Board>().Sheets.Exists(sheet => sheet.Slot == slot))
                .ToArray()
                .Select(slot => Put(hero, slot)),
        ];
    }

    /// <summary>Replaces the quest in a slot. If possible, no two quests on the board are the same.</summary>
    Sheet Put(Hero hero, int slot)
    {
        var (sheets, missions) = (hero.State<Board>().Sheets, MissionsFor(hero));
        // The grade's weight is shared among its missions open to this hero: ten missions of grade
        // 1 get 1 + 35000 / 10 = 3501 each, two of grade 5 get 1 + 5000 / 2 = 2501. The added 1
        // keeps a mission possible even if its grade has no weight in the list.
        var sheet = new Sheet
        {
            Id = Guid.NewGuid(),
            Slot = slot,
            Mission = PickFresh(
                missions,
                mission => !sheets.Exists(sheet => sheet.Mission == mission.missionId),
                mission =>
                    1 + 1000 * s_gradeWeights.ElementAtOrDefault(mission.grade - 1) / missions.Count(other => other.grade == mission.grade)
            ).missionId,
        };
        // The old sheet goes after the pick, so its mission still counted as taken and the slot
        // gets a different one if possible.
        sheets.RemoveAll(old => old.Slot == slot);
        sheets.Add(sheet);
        return sheet;
    }

    WPDDailyQuestMission[] MissionsFor(Hero hero) =>
        [.. (Data.Rows.dailyQuestMissions ?? []).Where(mission => mission.requiredHeroLevel <= hero.Peek<HeroSheet>().Level)];

    /// <summary>
    /// Quests that are done but not yet handed in count as well.
    /// </summary>
    public int UnderwayOf(Hero hero) => hero.Peek<Board>().Sheets.Count(sheet => sheet.IsAccepted);

    DailyQuestAcceptResponseBody DailyQuestAccept(Hero hero, DailyQuestAcceptCommandBody command)
    {
        var (board, sheet) = (hero.State<Board>(), SheetOf(hero, command.questId, 101));
        // The daily limit counts acceptances. Completing or abandoning a quest does not give one
        // back.
        Require(!sheet.IsAccepted && board.Accepted.On(Today) < Data.Rows.dailyQuest.playCount, 101);
        board.Accepted.Add(Today);
        // This assignment is what makes the quest accepted, besides setting its end.
        sheet.DoneAt = Now.AddMinutes(GradeOf(sheet).autoCompletionRequiredTime);
        The<Achievements>().TellProgress(hero, Deed.DailyQuest);
        return new() { date = Today, dailyQuestAcceptionCount = board.Accepted.On(Today) };
    }

    DailyQuestCompleteResponseBody DailyQuestComplete(Hero hero, DailyQuestCompleteCommandBody command)
    {
        var (sheet, self) = (SheetOf(hero, command.questId, 101), hero.Sheet);
        Require(sheet.IsAccepted, 101);
        Require(IsDone(sheet), 102);
        var grade = GradeOf(sheet);
        var slots = The<Mails>().Hand(hero, [grade.itemRewardId, grade.availableItemRewardId2]);
        // The reward is looked up by the level before Gain adds experience, while the response
        // below reports the level after it.
        var reward = Data.One(Data.Rows.dailyQuestRewards, row => row.level, self.Level);
        var gained = The<Growth>().Gain(hero, Data.ExpReward(reward?.expRewardId ?? 0));
        self.VipPoint += grade.rewardVipPoint;
        // Put also takes the finished sheet off the board, so its id cannot be handed in a second
        // time.
        var fresh = Put(hero, sheet.Slot);
        Count(hero, Deed.DailyQuest);
        return new()
        {
            vipPoint = self.VipPoint,
            acquiredExp = gained,
            level = self.Level,
            exp = self.Exp,
            maxHp = The<Growth>().MaxHpOf(hero),
            hp = self.Hp,
            changedInventorySlot = slots,
            addedDailyQuest = Seen(fresh),
        };
    }

    DailyQuestRefreshResponseBody DailyQuestRefresh(Hero hero)
    {
        var (board, rule) = (hero.State<Board>(), Data.Rows.dailyQuest);
        // Accepted quests keep their slots. The list is made now, but the slots are refilled in
        // the response below, after the refresh has been paid for.
        int[] slots = [.. board.Sheets.Where(sheet => !sheet.IsAccepted).Select(sheet => sheet.Slot)];
        Require(slots.Length > 0 && board.Accepted.On(Today) < rule.playCount, 101);
        // Free refreshes are used up first. A paid one does not raise the count.
        if (board.Refreshes.On(Today) < rule.freeRefreshCount)
            board.Refreshes.Add(Today);
        else
            hero.Sheet.PayGold(rule.refreshRequiredGold, 101);
        return new()
        {
            date = Today,
            dailyQuestFreeRefreshCount = board.Refreshes.On(Today),
            gold = hero.Sheet.Gold,
            addedDailyQuests = [.. slots.Select(slot => Seen(Put(hero, slot)))],
        };
    }

    /// <summary>The less time is left, the cheaper it is. The minute that has begun counts in full, as in the price that the player sees.</summary>
    DailyQuestMissionImmediatlyCompleteResponseBody DailyQuestMissionImmediatlyComplete(
        Hero hero,
        DailyQuestMissionImmediatlyCompleteCommandBody command
    )
    {
        var sheet = SheetOf(hero, command.questId, 101);
        Require(sheet.IsAccepted && !IsDone(sheet), 101);
        // With 9.5 minutes left, the tenth minute has begun, so 10 count. At a full price of 300
        // and a time of 30 minutes that costs 300 * 10 / 30 = 100. Right after acceptance the sum
        // would be 31, which is why the price below caps it at the full time.
        var (grade, begun) = (GradeOf(sheet), (int)(sheet.DoneAt!.Value - Now).TotalMinutes + 1);
        hero.Sheet.PayGold(
            (long)grade.immediateCompletionRequiredGold
                * Math.Min(begun, grade.autoCompletionRequiredTime)
                / grade.autoCompletionRequiredTime,
            102
        );
        // Payment finishes the task but hands out nothing. The reward still comes through
        // DailyQuestComplete.
        sheet.IsPaid = true;
        return new() { gold = hero.Sheet.Gold };
    }

    DailyQuestAbandonResponseBody DailyQuestAbandon(Hero hero, DailyQuestAbandonCommandBody command)
    {
        // A quest that is already done can be abandoned too; its reward is then forgone.
        var sheet = SheetOf(hero, command.questId, 101);
        Require(sheet.IsAccepted, 101);
        var fresh = Put(hero, sheet.Slot);
        The<Achievements>().TellProgress(hero, Deed.DailyQuest);
        return new() { addedDailyQuest = Seen(fresh) };
    }

    /// <summary>
    /// Leaves out finished quests, so kills and touches stop counting once the target, the payment
    /// or the time is reached. A mission type other than Hunt is treated as touching an object.
    /// </summary>
    protected override IEnumerable<(Guid, Errand)> ErrandsOf(Hero hero) =>
        from sheet in hero.Peek<Board>().Sheets
        where sheet.IsAccepted && !IsDone(sheet)
        let mission = MissionOf(sheet)
        select (sheet.Id, mission.type == Hunt ? Errand.Kill(mission.targetMonsterId) : Errand.Touch(mission.targetContinentObjectId));

    protected override void Progress(Hero hero, Guid id)
    {
        // A missing sheet is a fault here, not a client's mistake, hence the different code.
        var sheet = SheetOf(hero, id, Refusal.Fault);
        sheet.Progress++;
        Tell(
            hero,
            new SEBHeroDailyQuestProgressCountUpdatedEventBody { progressCounts = [new() { id = id, progressCount = sheet.Progress }] }
        );
    }

    static Sheet SheetOf(Hero hero, Guid id, int codeIfNone) =>
        hero.State<Board>().Sheets.Find(sheet => sheet.Id == id) ?? throw Refuse(codeIfNone);

    /// <summary>
    /// DoneAt is null before acceptance, and a comparison with null is false, so a quest does not
    /// finish by time before it is accepted.
    /// </summary>
    bool IsDone(Sheet sheet) => sheet.IsPaid || sheet.Progress >= MissionOf(sheet).targetCount || sheet.DoneAt <= Now + s_haste;

    /// <summary>
    /// Throws if the mission is no longer in the tables. Login removes such sheets before anything
    /// else asks for their mission.
    /// </summary>
    WPDDailyQuestMission MissionOf(Sheet sheet) =>
        Data.One(Data.Rows.dailyQuestMissions, row => row.missionId, sheet.Mission) ?? throw Refuse(Refusal.Fault);
    WPDDailyQuestGrade GradeOf(Sheet sheet) =>
        Data.One(Data.Rows.dailyQuestGrades, row => row.grade, MissionOf(sheet).grade) ?? throw Refuse(Refusal.Fault);

    PDHeroDailyQuest Seen(Sheet sheet) => new()
    {
        id = sheet.Id,
        slotIndex = sheet.Slot,
        missionId = sheet.Mission,
        isAccepted = sheet.IsAccepted,
        missionImmediateCompleted = sheet.IsPaid,
        progressCount = sheet.Progress,
        autoCompletionRemainingTime = sheet.DoneAt is { } end ? (float)(end - Now).TotalSeconds : 0,
    };

    /// <summary>
    /// One quest on the board. Slot is its place there, while Id is new with each Put, so an old id
    /// does not reach the quest that follows in the same slot.
    /// </summary>
    sealed class Sheet
    {
        public Guid Id;
        public int Slot, Mission, Progress;
        public bool IsPaid;

        /// <summary>When the quest completes automatically; null until it is accepted.</summary>
        public DateTimeOffset? DoneAt;

        public bool IsAccepted => DoneAt != null;
    }

    sealed class Board
    {
        public List<Sheet> Sheets = [];
        public DailyCount Accepted = new(), Refreshes = new();
    }
}
