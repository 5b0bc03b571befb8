/*
 * Keeps the alliances and open proposals of all nations in one shared Treaties state and answers
 * the commands that change them. A proposal takes its price from the proposing nation's fund at
 * once. It ends by being cancelled or rejected, which pays that sum back, or by being accepted,
 * which turns it into an alliance. Heroes act through commands that check their office and the
 * hour, while a timed rule answers for nations led by champions. Both ways of answering end in
 * Conclude or Reject, so clean-up and messages are the same.
 */
using ClientCommon;
using WebCommon;

namespace Server;

/// <summary>Alliances of two nations: proposed for a price, answered, and ended at the earliest after a while.</summary>
[StoredAs("Alliances")]
sealed class NationAlliances : Rules
{
    /// <summary>
    /// Until a proposal is this old, AnswerForChampions leaves it alone, so it can still be
    /// cancelled or answered by a hero.
    /// </summary>
    static readonly TimeSpan s_thinks = TimeSpan.FromSeconds(20);

    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        login.nationAlliances = Made.Alliances.Select(Shown).ToArray();
        login.nationAllianceApplications = Made.Proposals.Select(Shown).ToArray();
    }

    /// <summary>The ally of a nation; 0 if it has none.</summary>
    public int AllyOf(int nationId) =>
        Made.Alliances.Find(alliance => alliance.Has(nationId)) is { } alliance ? alliance.One + alliance.Other - nationId : 0;

    NationAllianceApplyResponseBody NationAllianceApply(Hero hero, NationAllianceApplyCommandBody command)
    {
        var (own, target, price) = (hero.Sheet.NationId, command.targetNationId, Data.Config.nationAllianceRequiredFund);
        Require(MayDecide(hero), 101);
        Require(IsCouncilAwake, 102);
        Require(Data.Nation(target) != null && target != own, 103);
        Require(The<Nations>().Strongest != target, 104);
        Require(AllyOf(own) == 0, 105);
        Require(AllyOf(target) == 0, 106);
        // Only the same direction counts as a duplicate: if nation 2 has asked nation 1, nation 1
        // may still ask nation 2. Conclude clears away the crossed proposal.
        Require(!Made.Proposals.Exists(one => one.From == own && one.To == target), 107);
        Require(!The<NationWars>().AreFoes(own, target), 108);
        // Payment follows all the other checks, so that a refusal above leaves the fund untouched.
        The<Nations>().PayFund(hero, price, 109);
        // Paid records the price of this moment, so a refund matches it even if the configured
        // price changes in the meantime.
        var proposal = new Proposal { Id = Guid.NewGuid(), From = own, To = target, Paid = price, Since = Now };
        Changed.Proposals.Add(proposal);
        Tell(AllBut(hero), new SEBNationAllianceAppliedEventBody { application = Shown(proposal) });
        return new() { application = Shown(proposal), fund = The<Nations>().FundOf(own) };
    }

    NationAllianceApplicationCancelResponseBody NationAllianceApplicationCancel(
        Hero hero,
        NationAllianceApplicationCancelCommandBody command
    )
    {
        var proposal = Asked(hero, command.applicationId, one => one.From);
        GiveBack(proposal, hero);
        Tell(AllBut(hero), new SEBNationAllianceApplicationCanceledEventBody { applicationId = proposal.Id });
        return new() { fund = The<Nations>().FundOf(proposal.From) };
    }

    void NationAllianceApplicationReject(Hero hero, NationAllianceApplicationRejectCommandBody command) =>
        Reject(Asked(hero, command.applicationId, one => one.To), hero);

    /// <summary>Both sides pay.</summary>
    NationAllianceApplicationAcceptResponseBody NationAllianceApplicationAccept(
        Hero hero,
        NationAllianceApplicationAcceptCommandBody command
    )
    {
        var proposal = Asked(hero, command.applicationId, one => one.To);
        Require(!The<NationWars>().AreFoes(proposal.From, proposal.To), 103);
        // Only the accepting nation is charged here; the proposing one paid when it applied.
        The<Nations>().PayFund(hero, Data.Config.nationAllianceRequiredFund, 104);
        return new() { nationAlliance = Shown(Conclude(proposal, hero)), fund = The<Nations>().FundOf(proposal.To) };
    }

    void NationAllianceBreak(Hero hero, NationAllianceBreakCommandBody command)
    {
        Require(MayDecide(hero), 101);
        Require(IsCouncilAwake, 102);
        // An alliance of other nations is refused with the same code as an unknown id.
        var alliance = Made.Alliances.Find(one => one.Id == command.nationAllianceId && one.Has(hero.Sheet.NationId)) ?? throw Refuse(103);
        Require(TimeToEnd(alliance) <= 0, 104);
        Changed.Alliances.RemoveAll(one => one.Id == alliance.Id);
        Tell(AllBut(hero), new SEBNationAllianceBrokenEventBody { nationAllianceId = alliance.Id });
    }

    /// <summary>A proposal that the hero may decide on, on behalf of the nation that sent or received it.</summary>
    Proposal Asked(Hero hero, Guid id, Func<Proposal, int> side)
    {
        // The side function picks From for cancelling and To for answering, so a nation can
        // neither accept its own proposal nor cancel another's.
        Require(MayDecide(hero), 101);
        Require(IsCouncilAwake, 102);
        return Made.Proposals.Find(one => one.Id == id && side(one) == hero.Sheet.NationId) ?? throw Refuse(103);
    }

    /// <summary>
    /// If champions hold the offices and no hero who could decide is in play, the nation accepts after a while, unless there is war between
    /// the two.
    /// </summary>
    [Every(5)]
    void AnswerForChampions()
    {
        // One proposal at most is answered per run, the first in the list that is old enough;
        // others wait for the next run.
        if (Made.Proposals.Find(one => Now - one.Since >= s_thinks && IsLedByChampions(one.To)) is not { } proposal)
            return;
        if (The<NationWars>().AreFoes(proposal.From, proposal.To))
            Reject(proposal, by: null);
        else
            Conclude(proposal, by: null);
    }

    /// <summary>
    /// Without a champion in an office that may decide on alliances, the nation gives no automatic
    /// answer and the proposal stays open.
    /// </summary>
    bool IsLedByChampions(int nationId) =>
        !InNation(nationId).Any(MayDecide)
        && (Data.Rows.nationNoblesses ?? []).Any(row =>
            row.nationAllianceEnabled && The<Nations>().ChampionIn(nationId, row.noblesseId) != null
        );

    Alliance Conclude(Proposal proposal, Hero? by)
    {
        var alliance = new Alliance { Id = Guid.NewGuid(), One = proposal.From, Other = proposal.To, Since = Now };
        Changed.Alliances.Add(alliance);
        // The accepted proposal has to go before the loop below, which would otherwise reject it
        // and pay its price back.
        Changed.Proposals.RemoveAll(one => one.Id == proposal.Id);
        Tell(AllBut(by), new SEBNationAllianceApplicationAcceptedEventBody { applicationId = proposal.Id });
        Tell(AllBut(by), new SEBNationAllianceConcludedEventBody { nationAlliance = Shown(alliance) });
        // Neither nation can take a second ally, so their other proposals end with a refund: if 1
        // and 2 unite, 3 to 1 and 2 to 4 are both rejected. The copy is needed because Reject
        // removes entries from the list while this loop runs.
        foreach (var other in Made.Proposals.Where(one => alliance.Has(one.From) || alliance.Has(one.To)).ToArray())
            Reject(other, by: null);
        return alliance;
    }

    void Reject(Proposal proposal, Hero? by)
    {
        GiveBack(proposal, except: null);
        Tell(AllBut(by), new SEBNationAllianceApplicationRejectedEventBody { applicationId = proposal.Id });
    }

    /// <summary>
    /// Cancelling passes its hero as the exception, as the response already carries the new fund.
    /// Reject passes null, since no such answer goes out there.
    /// </summary>
    void GiveBack(Proposal proposal, Hero? except)
    {
        Changed.Proposals.RemoveAll(one => one.Id == proposal.Id);
        The<Nations>().Fund(proposal.From, proposal.Paid, except);
    }

    /// <summary>
    /// With null nobody is left out, which suits decisions that no hero made.
    /// </summary>
    IEnumerable<Hero> AllBut(Hero? hero) => All.Where(other => other != hero);

    bool MayDecide(Hero hero) =>
        Data.One(Data.Rows.nationNoblesses, row => row.noblesseId, The<Nations>().OfficeOf(hero)) is { nationAllianceEnabled: true };

    /// <summary>At certain hours nobody makes decisions.</summary>
    bool IsCouncilAwake =>
        Now.TimeOfDay.TotalSeconds is var second
        && !(Data.Config.nationAllianceUnavailableStartTime < second && second < Data.Config.nationAllianceUnavailableEndTime);

    /// <summary>
    /// Seconds until the alliance may be broken, never below 0. With a duration of 100, an alliance
    /// 30 seconds old gives 70 and one 130 seconds old gives 0.
    /// </summary>
    double TimeToEnd(Alliance alliance) =>
        Math.Max(0, Data.Config.nationAllianceRenounceUnavailableDuration - (Now - alliance.Since).TotalSeconds);

    PDNationAlliance Shown(Alliance alliance) =>
        new()
        {
            id = alliance.Id,
            nationIds = [alliance.One, alliance.Other],
            allianceRenounceAvailableRemainingTime = (float)TimeToEnd(alliance),
        };

    static PDNationAllianceApplication Shown(Proposal proposal) =>
        new()
        {
            id = proposal.Id,
            nationId = proposal.From,
            targetNationId = proposal.To,
        };

    /// <summary>For reading only.</summary>
    Treaties Made => Game.World.Peek<Treaties>();
    Treaties Changed => Game.World.State<Treaties>();

    sealed class Treaties
    {
        public List<Alliance> Alliances = [];
        public List<Proposal> Proposals = [];
    }

    sealed class Alliance
    {
        public Guid Id;
        /// <summary>
        /// One proposed and Other accepted, but lookups treat them alike. AllyOf adds both and
        /// subtracts the asking nation: for 2 and 5, nation 2 gets 2 + 5 - 2 = 5.
        /// </summary>
        public int One, Other;
        public DateTimeOffset Since;

        public bool Has(int nationId) => One == nationId || Other == nationId;
    }

    sealed class Proposal
    {
        public Guid Id;
        public int From, To;
        public long Paid;
        public DateTimeOffset Since;
    }
}
