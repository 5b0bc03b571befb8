/*
 * Moves heroes into and around the land of a war in two steps. The first request checks the war,
 * the hero and the chosen way, and hands a random spot near the goal to Continents through Send.
 * The matching ContinentEnter request then completes the journey with Arrive. Journeys to a post
 * use up daily counts kept in the hero's Veteran state, and journeys to a caller rely on the place
 * that Call stored in the nation's Orders.
 */
using ClientCommon;
using SampleWorld;
using WebCommon;

namespace Server;

/// <summary>The ways into the war: to its start, to a post, past the broken wall, back from death, and to whoever calls.</summary>
sealed partial class NationWars
{
    NationWarJoinResponseBody NationWarJoin(Hero hero)
    {
        var war = WarOf(hero) ?? throw Refuse(101);
        Require(IsOldEnough(hero), 102);
        Require(CanLeave(hero), 103);
        Require(!The<Carts>().IsDriving(hero), 104);
        // WarOf found the war by the hero's nation, so whoever isn't an attacker here is a
        // defender.
        if (hero.Sheet.NationId == war.Offense)
            Send(
                hero,
                war,
                new(Row.offenseStartXPosition, Row.offenseStartYPosition, Row.offenseStartZPosition),
                Row.offenseStartRadius,
                Row.offenseStartYRotation
            );
        else
            Send(
                hero,
                war,
                new(Row.defenseStartXPosition, Row.defenseStartYPosition, Row.defenseStartZPosition),
                Row.defenseStartRadius,
                Row.defenseStartYRotation
            );
        // The nation named is the defender for both sides, because the war is fought in that
        // nation's copy of the continent.
        return new() { targetContinentId = war.Place.ContinentId, targetNationId = war.Defense };
    }

    /// <summary>To a post of the hero's own nation: a few times a day for free, then for gems.</summary>
    NationWarTransmissionResponseBody NationWarTransmission(Hero hero, NationWarTransmissionCommandBody command)
    {
        var (war, veteran) = (WarOf(hero) ?? throw Refuse(101), hero.State<Veteran>());
        Require(IsOldEnough(hero), 102);
        Require(CanLeave(hero) && !The<Carts>().IsDriving(hero), 103);
        var post = war.Post(command.targetAreaMonsterArrangeId) ?? throw Refuse(104);
        // A post without a holder counts as the attackers', so they can use a fallen wall until it
        // is rebuilt. A wizard that changed sides has a new holder, and its NationId decides.
        Require((post.Holder == null ? war.Offense : post.NationId) == hero.Sheet.NationId, 105);
        if (veteran.Free.On(Today) < Row.freeTransmissionCount)
            veteran.Free.Add(Today);
        else
        {
            // The price is read before the paid count goes up, so the day's first paid journey has
            // count 0 and costs the first row's price.
            hero.Sheet.PayDia(PriceOf(veteran.Paid.On(Today)), 106);
            veteran.Paid.Add(Today);
        }
        Send(
            hero,
            war,
            new(post.Row.transmissionXPosition, post.Row.transmissionYPosition, post.Row.transmissionZPosition),
            post.Row.transmissionRadius,
            post.Row.transmissionYRotation
        );
        return new() { targetContinentId = war.Place.ContinentId, targetNationId = war.Defense };
    }

    /// <summary>
    /// Beyond the last row the price stays the same: with three rows, counts 0, 1 and 2 use their
    /// own row and count 5 uses the third. Without rows the journey costs nothing.
    /// </summary>
    int PriceOf(int paid) =>
        (Data.Rows.nationWarPaidTransmissions ?? []) is { Length: > 0 } prices ? prices[Math.Min(paid, prices.Length - 1)].requiredDia : 0;

    /// <summary>Where the wall has fallen, a guide leads heroes of both sides on.</summary>
    NationWarNpcTransmissionResponseBody NationWarNpcTransmission(Hero hero, NationWarNpcTransmissionCommandBody command)
    {
        var war = WarOf(hero) ?? throw Refuse(101);
        var guide = Data.One(Data.Rows.nationWarNpcs, row => row.npcId, command.npcId) ?? throw Refuse(102);
        // The guide works only while a post linked to it has no holder, so the way closes again
        // when that post is rebuilt.
        Require(war.Posts.Exists(post => post.Row.nationWarNpcId == guide.npcId && post.Holder == null), 103);
        // The hero's own height stands in for the guide's, so only the distance across the ground
        // counts. There are 5 units of leeway: a range of 10 accepts up to 15.
        Require(
            hero.Place == war.Place
                && hero.Position.DistanceTo(new(guide.xPosition, hero.Position.y, guide.zPosition)) <= guide.interactionMaxRange + 5,
            104
        );
        Require(CanLeave(hero) && !The<Carts>().IsDriving(hero), 105);
        // The exit is looked up by guide and number together, so an exit that belongs to another
        // guide is refused.
        var exit = Data.One(
            Data.Rows.nationWarTransmissionExits,
            row => (row.npcId, row.exitNo),
            (command.npcId, command.transmissionExitNo)
        ) ?? throw Refuse(106);
        Send(hero, war, new(exit.xPosition, exit.yPosition, exit.zPosition), exit.radius, exit.yRotation);
        return new() { targetContinentId = war.Place.ContinentId, targetNationId = war.Defense };
    }

    /// <summary>Revives attackers in the furthest camp that they have opened. Defenders have the usual places of their own land.</summary>
    NationWarReviveResponseBody NationWarRevive(Hero hero)
    {
        // CanLeave can't be used here, as it demands a living hero.
        Require(hero.Sheet.Hp <= 0, 101);
        var war = WarOf(hero) ?? throw Refuse(102);
        Require(hero.Place == war.Place && hero.Sheet.NationId == war.Offense, 102);
        // The open camp with the highest priority wins. If none is open, MaxBy yields null and the
        // request is refused.
        var camp = (Data.Rows.nationWarRevivalPoints ?? []).Where(row => IsOpen(war, row)).MaxBy(row => row.priority) ?? throw Refuse(102);
        Send(hero, war, new(camp.xPosition, camp.yPosition, camp.zPosition), camp.radius, camp.yRotation);
        // Pairs with GetUp in ContinentEnterForNationWarRevive, which runs when the hero enters
        // the land.
        The<Revival>().SetOut(hero);
        return new() { revivalTargetContinentId = war.Place.ContinentId, revivalTargetNationId = war.Defense };
    }

    /// <summary>
    /// Every post that the camp needs must have fallen or belong to the attackers, so a rebuilt
    /// wall closes the camp again. A camp without conditions is open from the start, and one that
    /// needs an unknown post stays closed.
    /// </summary>
    bool IsOpen(War war, WPDNationWarRevivalPoint camp) =>
        Data.Many(Data.Rows.nationWarRevivalPointActivationConditions, row => row.revivalPointId, camp.revivalPointId)
            .All(needs => war.Post(needs.arrangeId) is { } post && (post.Holder == null || post.NationId == war.Offense));

    NationWarCallTransmissionResponseBody NationWarCallTransmission(Hero hero)
    {
        var war = WarOf(hero) ?? throw Refuse(101);
        var orders = OrdersOf(hero.Sheet.NationId);
        // Checked before CallFrom is used, because that place outlives the call.
        Require(orders.CallUntil > Now, 102);
        Require(IsOldEnough(hero), 103);
        Require(CanLeave(hero), 104);
        Require(!The<Carts>().IsDriving(hero), 105);
        // Leads to where the call was made, even if the caller has moved on since; for a
        // champion's call that is the front post. The hero keeps facing the same way.
        Send(hero, war, orders.CallFrom, Row.nationCallRadius, hero.RotationY);
        return new() { targetContinentId = war.Place.ContinentId, targetNationId = war.Defense };
    }

    /// <summary>
    /// Also false for a hero who has no place at the moment.
    /// </summary>
    static bool CanLeave(Hero hero) => hero.Place is { IsContinent: true } && hero.Sheet.Hp > 0;

    /// <summary>
    /// The random spot within the radius keeps heroes who travel to the same goal from all arriving
    /// on one point.
    /// </summary>
    void Send(Hero hero, War war, PDVector3 to, float radius, float rotationY) =>
        The<Continents>().Send(hero, war.Place.ContinentId, Random.Near(to, radius), rotationY, war.Defense);

    // The second half of each journey: the client has loaded the land, and the hero enters it.

    ContinentEnterForNationWarJoinResponseBody ContinentEnterForNationWarJoin(Hero hero) =>
        new() { entranceInfo = The<Continents>().Arrive(hero) };
    ContinentEnterForNationWarNpcTransmissionResponseBody ContinentEnterForNationWarNpcTransmission(Hero hero) =>
        new() { entranceInfo = The<Continents>().Arrive(hero) };
    ContinentEnterForNationWarCallTransmissionResponseBody ContinentEnterForNationWarCallTransmission(Hero hero) =>
        new() { entranceInfo = The<Continents>().Arrive(hero) };

    /// <summary>
    /// The counts and gems were already charged by NationWarTransmission; here they are only
    /// reported.
    /// </summary>
    ContinentEnterForNationWarTransmissionResponseBody ContinentEnterForNationWarTransmission(Hero hero) => new()
    {
        entranceInfo = The<Continents>().Arrive(hero),
        date = Today,
        nationWarFreeTransmissionCount = hero.State<Veteran>().Free.On(Today),
        nationWarPaidTransmissionCount = hero.State<Veteran>().Paid.On(Today),
        ownDIa = hero.Sheet.OwnDia,
        unOwnDia = hero.Sheet.UnOwnDia,
    };

    ContinentEnterForNationWarReviveResponseBody ContinentEnterForNationWarRevive(Hero hero)
    {
        // Comes before the answer is built, so that the entrance and the health sent to the client
        // are those of the revived hero.
        The<Revival>().GetUp(hero);
        return new()
        {
            entranceInfo = The<Continents>().Arrive(hero, isRevival: true),
            hp = hero.Sheet.Hp,
            date = Now.DateTime,
            paidImmediateRevivalDailyCount = The<Revival>().PaidCountOf(hero),
        };
    }
}
