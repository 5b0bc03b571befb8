namespace ClientCommon.Shapes;

// What many messages have in common, so that whoever hears them needn't care which one it is.
// The generator gives these interfaces to every message that has all their fields.

/// <summary>Back to the continent that the hero came from.</summary>
public interface IWayHome
{
    int hp { get; }
    int previousContinentId { get; }
    int previousNationId { get; }
}

/// <summary>A fallen hero stands again.</summary>
public interface IRevival
{
    int hp { get; }
    DateTime date { get; }
    int paidImmediateRevivalDailyCount { get; }
}

/// <summary>The hero stands somewhere else.</summary>
public interface IArrival
{
    int hp { get; }
    int paidImmediateRevivalDailyCount { get; }
}

/// <summary>It has cost stamina.</summary>
public interface IStaminaSpent
{
    int stamina { get; }
}

/// <summary>How long until a run begins, and until it ends, in seconds.</summary>
public interface IRunClock
{
    float remainingStartTime { get; }
    float remainingLimitTime { get; }
}

/// <summary>How far a search for companions is, and the seconds until it goes on by itself.</summary>
public interface IMatching
{
    int matchingStatus { get; }
    float remainingTime { get; }
}

/// <summary>A blessing was bought.</summary>
public interface IBlessing
{
    int maxHP { get; }
    long gold { get; }
    int ownDia { get; }
    int unOwnDia { get; }
}
