/*
 * Supplies PointRuns with the rules of the trade ship and plays out its decks. StartStep fills a
 * deck with two groups of raiders and the barrels, then describes them all in one event. Defeated
 * takes each kill from there: a barrel goes to Share for points and loot, while anything else
 * scores and counts towards the deck's target. When the target is met, GoOn either moves the run
 * to the next deck or wins it. The run carries the state that these methods share: Step, Wave,
 * Fallen and Points.
 */
using ClientCommon;
using SampleWorld;
using WebCommon;

namespace Server;

/// <summary>The trade ship: raiders on one deck after another. Whoever breaks their barrels gets a share.</summary>
sealed class TradeShip : PointRuns
{
    const int Points = 10;

    protected override WPDTradeShip Row => Data.Rows.tradeShip;
    protected override int StaminaFor(Hero hero) => Row.requiredStamina;
    protected override int PlaysAllowed(Hero hero) => VipOf(hero).tradeShipEnterCount;
    protected override IEnumerable<(int Start, int End)> Hours => Data.Rows.tradeShipSchedules.Select(row => (row.startTime, row.endTime));
    protected override IEnumerable<object> Difficulties => Data.Rows.tradeShipDifficulties;
    protected override (int ItemId, int Count) Prize => Prizes.TradeShip;
    protected override (int Twice, int Thrice) Prices => (Row.exp2xRewardRequiredUnOwnDia, Row.exp3xRewardRequiredUnOwnDia);
    protected override Body RecordNews(Best best) =>
        new SEBTradeShipServerBestRecordUpdatedEventBody { record = best.CopyTo(new PDHeroTradeShipBestRecord()) };

    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        login.dailyTradeShipPlayCount = PlaysOf(hero);
        (login.myTradeShipBestRecords, login.serverTradeShipBestRecords) = (Shown(BestOf(hero)), Shown(BestOfAll));

        static PDHeroTradeShipBestRecord[] Shown(IEnumerable<Best> all) =>
            [.. all.Select(best => best.CopyTo(new PDHeroTradeShipBestRecord()))];
    }

    /// <summary>
    /// Null when there is no deck with that number, which is how GoOn recognises the last one.
    /// </summary>
    WPDTradeShipStep? StepOf(int step) => Data.One(Data.Rows.tradeShipSteps, row => row.stepNo, step);

    /// <summary>
    /// Fallen starts again at 0 because each deck has its own kill target; a count carried over
    /// would make Defeated reach or miss the target at the wrong kill.
    /// </summary>
    protected override void StartStep(Run run)
    {
        ((Match)run).Fallen = 0;
        // A deck's second wave comes aboard together with the first.
        run.Wave = 1;
        // The callbacks capture this copy, so a record gets the number of the deck it was released
        // for, whatever run.Step becomes later.
        var step = run.Step;
        var raiders = Release(
            run,
            MonsterInstanceType.TradeShipMonster,
            detail: record => ((PDTradeShipMonsterInstance)record).stepNo = step
        );
        run.Wave = 2;
        var others = Release(
            run,
            MonsterInstanceType.TradeShipAdditionalMonster,
            detail: record => ((PDTradeShipAdditionalMonsterInstance)record).stepNo = step
        );
        run.Wave = 0;
        // Barrels are chosen by difficulty and step together, so a deck without matching rows
        // simply gets an empty array.
        var barrels = Data.Rows.tradeShipObjects.Where(row => (row.difficulty, row.activationStepNo) == (run.Difficulty, run.Step))
            .Select(row =>
                Add(
                    run,
                    new(
                        Game.NewId(),
                        Data.Arranged(row.monsterArrangeId)!,
                        run.Place,
                        new(row.xPosition, row.yPosition, row.zPosition),
                        MonsterInstanceType.TradeShipObject
                    )
                    {
                        HomeRotationY = row.yRotation,
                    }
                )
            )
            .ToArray();
        Tell(run.Place.Heroes, new SEBTradeShipStepStartEventBody
        {
            stepNo = run.Step,
            monsterInsts = [.. raiders.Select(monster => (PDTradeShipMonsterInstance)monster.Seen())],
            additionalMonsterInsts = [.. others.Select(monster => (PDTradeShipAdditionalMonsterInstance)monster.Seen())],
            objectInsts = [.. barrels.Select(monster => (PDTradeShipObjectInstance)monster.Seen())],
        });
    }

    public override void Defeated(Monster monster, Hero by)
    {
        // Kills outside a trade ship run, or after the run is over, earn nothing.
        if (RunIn<Match>(monster.Place) is not { IsOver: false } run)
            return;
        // A barrel is recognised by its monster id among the rows of this difficulty. It doesn't
        // add to Fallen, so breaking barrels can't finish a deck.
        if (
            Data.Rows.tradeShipObjects.FirstOrDefault(row =>
                row.difficulty == run.Difficulty && Data.MonsterOf(row.monsterArrangeId) == monster.Row.monsterId
            ) is
            { } barrel
        )
            Share(run, by, barrel.point);
        else
        {
            Score(run, Points);
            // The comparison is for equality so that the deck ends once: with a target of 20, the
            // 20th kill calls GoOn, and a 21st on the same deck doesn't.
            if (++run.Fallen == StepOf(run.Step)!.targetMonsterKillCount)
                GoOn(run);
        }
    }

    /// <summary>
    /// The points go to the whole run and everyone aboard hears the new total, but only the hero
    /// who broke the barrel gets the loot.
    /// </summary>
    void Share(Match run, Hero hero, int points)
    {
        run.Points += points;
        var loot = Hand(hero, [Prizes.Barrel]);
        Tell(
            hero,
            new SEBTradeShipObjectDestructionRewardEventBody
            {
                point = points,
                booty = loot.booties[0],
                changedInventorySlots = loot.changedInventorySlots,
            }
        );
        Tell(run.Place.Heroes, new SEBTradeShipPointAcquisitionEventBody { point = run.Points });
    }

    /// <summary>
    /// Deeds are counted for the heroes who are still in the place when the last deck is cleared.
    /// The cast drops the fraction before multiplying: 90.7 seconds left at 2 points each give 180,
    /// not 181.
    /// </summary>
    void GoOn(Match run)
    {
        if (StepOf(run.Step + 1) != null)
        {
            NextStep(run, 3);
            return;
        }
        foreach (var hero in run.Place.Heroes)
            Count(hero, Deed.TradeShip);
        // The time left gives extra points.
        Win(run, (int)(run.EndsAt - Now).TotalSeconds * Row.clearPointPerRemainTime);
    }
}
