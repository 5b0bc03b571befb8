using ClientCommon;
using SampleWorld;

namespace Server;

/// <summary>A hero, in play or not.</summary>
public sealed class Hero(Store store, Guid id) : Owner(store, $"hero:{id}")
{
    readonly Dictionary<Type, object> _moment = [];

    public Guid Id => id;
    public HeroSheet Sheet => State<HeroSheet>();

    /// <summary>How clients are told who has dealt a hit.</summary>
    public PDHeroAttacker Attacker => new()
    {
        heroId = id,
        name = Peek<HeroSheet>().Name,
        nationId = Peek<HeroSheet>().NationId,
    };

    /// <summary>The connection that the hero is played on, or null.</summary>
    public Session? Session { get; set; }

    /// <summary>Where the hero is. Null when not in play, and between two places.</summary>
    public Place? Place { get; set; }
    public PDVector3 Position { get; set; }
    public float RotationY { get; set; }

    /// <summary>State that a feature keeps only while the hero is in play, such as a cast in progress.</summary>
    public T Moment<T>() where T : class, new()
    {
        if (!_moment.TryGetValue(typeof(T), out var moment))
            _moment[typeof(T)] = moment = new T();
        return (T)moment;
    }

    /// <summary>Drops this state, apart from what a new login must not reset.</summary>
    public void EndMoments() =>
        Array.ForEach([.. _moment.Keys.Where(type => !type.IsAssignableTo(typeof(ILasting)))], type => _moment.Remove(type));
}

/// <summary>Temporary state that survives a logout, so that logging in again doesn't reset cooldowns.</summary>
interface ILasting;

/// <summary>The facts about a hero that many features need. What only one feature needs is in that feature's own state.</summary>
public sealed class HeroSheet
{
    public Guid AccountId;
    public DateTime Created;
    public string? Name;
    public bool NamingTutorialCompleted;
    public int JobId, NationId, Level = 1, Hp;
    public long Exp;
    public int OwnDia, UnOwnDia, HonorPoint, ExploitPoint, VipPoint, RankNo;
    public Guid PartyId, GuildId;

    /// <summary>Of a hero who isn't in play, if already known. Ask <see cref="Growth.BattlePowerOf"/>.</summary>
    public long? BattlePower;

    /// <summary>When the hero has logged in; null when not in play.</summary>
    public DateTimeOffset? InPlaySince;

    public HeroLooks Looks = new();

    public long Gold
    {
        get;
        set => (field, MaxGold) = (value, Math.Max(MaxGold, value));
    }

    /// <summary>The most gold the hero has ever had.</summary>
    public long MaxGold;
    public int SpiritStone, SoulPowder, CollectionFame, ExplorationPoint;

    /// <summary>A negative price is a bug in the calling rule and makes it fail, so that nobody is paid for buying.</summary>
    public void PayGold(long price, int codeWhenShort)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(price);
        if (Gold < price)
            throw new Refusal(codeWhenShort);
        Gold -= price;
    }

    public void PayDia(int price, int codeWhenShort)
    {
        if (OwnDia + UnOwnDia < price)
            throw new Refusal(codeWhenShort);
        PayDia(price);
    }

    /// <summary>Takes diamonds, earned ones before purchased ones. The caller has checked that there are enough.</summary>
    public void PayDia(int price)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(price);
        var won = Math.Min(OwnDia, price);
        (OwnDia, UnOwnDia) = (OwnDia - won, UnOwnDia - (price - won));
        JustSpentDia += price;
    }

    /// <summary>Takes purchased diamonds. The caller has checked that there are enough.</summary>
    public void PayUnOwnDia(int price)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(price);
        UnOwnDia -= price;
        JustSpentDia += price;
    }

    /// <summary>Diamonds spent but not yet counted by the events that reward spending.</summary>
    public int JustSpentDia;

    /// <summary>The hero's last position on a continent.</summary>
    public int ContinentId, ContinentNationId;
    public PDVector3 Position;
    public float RotationY;

    /// <summary>How often the hero has left a place. See <see cref="Whereabouts"/>.</summary>
    public int Journeys;
}
