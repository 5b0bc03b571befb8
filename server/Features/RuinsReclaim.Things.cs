/*
 * Handles what heroes do with portals, chests and other usable objects in the ruins. A portal
 * moves the hero at once, while a chest takes time and goes through Work, which the cure objects
 * of the curse use as well. Work claims the object in the run's Taken, starts the timed work, and
 * releases the claim in both of its callbacks; only the finishing one calls the action that grants
 * the result. Opening the last chest completes the step.
 */
using ClientCommon;
using SampleWorld;
using WebCommon;

namespace Server;

// The objects in the ruins that heroes can use.
sealed partial class RuinsReclaim
{
    // The portal

    RuinsReclaimPortalEnterResponseBody RuinsReclaimPortalEnter(Hero hero, RuinsReclaimPortalEnterCommandBody command)
    {
        var run = RunOf<Raid>(hero) is { IsOver: false, Step: > 0 } raid ? raid : throw Refuse(101);
        var portal = Data.One(Data.Rows.ruinsReclaimPortals, row => row.portalId, command.portalId) ?? throw Refuse(102);
        // A portal opens with the step that names it for activation and closes with the one that
        // names it for deactivation. Activated by step 2 and deactivated by step 4, it works
        // during steps 2 and 3.
        Require(Data.Rows.ruinsReclaimSteps.Any(step => step.stepNo <= run.Step && step.activationPortalId == command.portalId)
            && !Data.Rows.ruinsReclaimSteps.Any(step => step.stepNo <= run.Step && step.deactivationPortalId == command.portalId), 102);
        Require(hero.Sheet.Hp > 0, 103);
        Require(hero.Position.DistanceTo(new(portal.xPosition, portal.yPosition, portal.zPosition)) <= portal.radius + Tolerance, 104);
        // Comes before the event and the answer, which read the hero's position: the landing point
        // is random within the exit radius, so it's known only after the move.
        The<Movement>().Put(
            hero,
            Random.Near(new(portal.exitXPosition, portal.exitYPosition, portal.exitZPosition), portal.exitRadius),
            portal.exitYRotation
        );
        Tell(
            InView(hero),
            new SEBHeroRuinsReclaimPortalEnterEventBody
            {
                heroId = hero.Id,
                position = hero.Position,
                rotationY = portal.exitYRotation,
            }
        );
        return new() { position = hero.Position, rotationY = portal.exitYRotation };
    }

    // Chests

    void RuinsReclaimRewardObjectInteractionStart(Hero hero, RuinsReclaimRewardObjectInteractionStartCommandBody command)
    {
        var run = RunOf<Raid>(hero) is { IsOver: false } raid ? raid : throw Refuse(101);
        Require(run.Chests.TryGetValue(command.instanceId, out var chest), 102);
        // One hero at a time: the claim lasts from the start of the work until it finishes or is
        // cancelled.
        Require(!run.Taken.ContainsValue(command.instanceId), 103);
        Work(
            run,
            hero,
            command.instanceId,
            "RewardObject",
            new(chest!.xPosition, chest.yPosition, chest.zPosition),
            chest.objectInteractionMaxRange,
            chest.objectInteractionDuration,
            () =>
        {
            // The chest leaves the run only when the work is finished, so after a cancelled
            // attempt it can be opened again.
            run.Chests.Remove(command.instanceId);
            ForgetDebt(hero, run);
            hero.Sheet.Gold += Data.GoldReward(chest.goldRewardId);
            var thing = Data.ItemReward(chest.itemRewardId);
            Tell(hero, new SEBRuinsReclaimRewardObjectInteractionFinishedEventBody
            {
                gold = hero.Sheet.Gold,
                maxGold = hero.Sheet.MaxGold,
                booty = thing == null ? null : Booty(Thing(thing)),
                changedInventorySlots = The<Mails>().Hand(hero, [chest.itemRewardId]),
            });
            // An OpenChests step has no other goal, so the last chest ends it.
            if (run.Chests.Count == 0)
                Complete(run);
        });
    }

    /// <summary>A hero uses an object for a while. The others see it, and nobody else can use the object in the meantime.</summary>
    /// <param name="what">the word for the object in the names of the events</param>
    void Work(Raid run, Hero hero, long instanceId, string what, PDVector3 at, float range, float duration, Action finish)
    {
        Require(hero.Sheet.Hp > 0, 104);
        Require(hero.Position.DistanceTo(at) <= range + Tolerance, 105);
        // The first callback runs when the time is up, the second when the work is broken off.
        // Both must release the claim, or the object would stay blocked for the others.
        The<TimedWork>().Begin(this, hero, duration, () =>
        {
            run.Taken.Remove(hero);
            // Only finished work counts towards the volunteer's reward in Win.
            run.Help[hero] = run.Help.GetValueOrDefault(hero) + 1;
            Tell(InView(hero), Seen("Finished"));
            // Runs last, so that the others see the work end before its consequences, such as a
            // completed step.
            finish();
        }, () =>
        {
            run.Taken.Remove(hero);
            Tell(hero, News(what + "InteractionCancel"));
            Tell(InView(hero), Seen("Cancel"));
        });
        // Entered after Begin. Claims are kept by hero, so a cancel callback of earlier work,
        // should Begin set one off, would otherwise remove the new claim.
        run.Taken[hero] = instanceId;
        Tell(InView(hero), Seen("Start"));

        // Puts the event's name together, such as HeroRuinsReclaimRewardObjectInteractionStart, so
        // the word passed as what has to match existing events exactly.
        Body Seen(string how) =>
            Bodies.Event($"HeroRuinsReclaim{what}Interaction{how}", new Deeds { heroId = hero.Id, objectInstanceId = instanceId });
    }

    void RuinsReclaimObjectInteractionCancel(Hero hero) => The<TimedWork>().BreakOff(this, hero);
}
