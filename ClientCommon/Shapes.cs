namespace ClientCommon.Shapes;

// Fields that many messages share, so that handlers needn't care which message they get.
// The generator adds these interfaces to every message that has all of their fields.

/// <summary>The hero returns to the continent it came from.</summary>
public interface IWayHome
{
    int hp { get; }
    int previousContinentId { get; }
    int previousNationId { get; }
}

/// <summary>A fallen hero has revived.</summary>
public interface IRevival
{
    int hp { get; }
    DateTime date { get; }
    int paidImmediateRevivalDailyCount { get; }
}

/// <summary>The hero is now somewhere else.</summary>
public interface IArrival
{
    int hp { get; }
    int paidImmediateRevivalDailyCount { get; }
}

/// <summary>Stamina was spent.</summary>
public interface IStaminaSpent
{
    int stamina { get; }
}

/// <summary>The seconds until a run begins, and until it ends.</summary>
public interface IRunClock
{
    float remainingStartTime { get; }
    float remainingLimitTime { get; }
}

/// <summary>The stage of a search for companions, and the seconds until it continues automatically.</summary>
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
