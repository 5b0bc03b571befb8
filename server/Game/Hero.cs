using ClientCommon;

namespace Server;

/// <summary>A hero, in play or not.</summary>
public sealed class Hero(Store store, Guid id) : Owner(store, $"hero:{id}")
{
    readonly Dictionary<Type, object> _moment = [];

    public Guid Id => id;
    public HeroSheet Sheet => State<HeroSheet>();

    /// <summary>The connection it is played on; null when nobody plays it.</summary>
    public Session? Session { get; set; }

    /// <summary>Where it stands. Null out of play, and between two places.</summary>
    public Place? Place { get; set; }
    public PDVector3 Position { get; set; }
    public float RotationY { get; set; }

    /// <summary>What a feature remembers only as long as the hero is in play, such as a cast that goes on.</summary>
    public T Moment<T>() where T : class, new()
    {
        if (!_moment.TryGetValue(typeof(T), out var moment))
            _moment[typeof(T)] = moment = new T();
        return (T)moment;
    }

    /// <summary>All but those that a new login must not cut short.</summary>
    public void EndMoments() => Array.ForEach([.. _moment.Keys.Where(type => !type.IsAssignableTo(typeof(ILasting)))], type => _moment.Remove(type));
}

/// <summary>A moment that goes on when the hero is out of play: a skill that rests doesn't get ready by logging in again.</summary>
interface ILasting;

/// <summary>What every feature wants to know of a hero. What only one feature needs is in that feature's own state.</summary>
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

    public HeroLooks Looks = new();

    public long Gold
    {
        get;
        set => (field, MaxGold) = (value, Math.Max(MaxGold, value));
    }

    /// <summary>The most gold that the hero ever had.</summary>
    public long MaxGold;
    public int SpiritStone, SoulPowder, CollectionFame, ExplorationPoint;

    /// <summary>A price below zero is a slip of its rule, which fails: nobody is paid for buying.</summary>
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

    /// <summary>Takes diamonds, those that were won before those that were bought. The caller has checked that there are enough.</summary>
    public void PayDia(int price)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(price);
        var won = Math.Min(OwnDia, price);
        (OwnDia, UnOwnDia) = (OwnDia - won, UnOwnDia - (price - won));
        JustSpentDia += price;
    }

    /// <summary>Takes diamonds that were bought. The caller has checked that there are enough.</summary>
    public void PayUnOwnDia(int price)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(price);
        UnOwnDia -= price;
        JustSpentDia += price;
    }

    /// <summary>Spent, and not yet counted for what thanks for it.</summary>
    public int JustSpentDia;

    /// <summary>Where the hero stood last on a continent.</summary>
    public int ContinentId, ContinentNationId;
    public PDVector3 Position;
    public float RotationY;
}

/// <summary>What was chosen when the hero was made. The protocol's records have fields of the same names: <see cref="Bodies.CopyTo"/>.</summary>
public sealed class HeroLooks
{
    /// <summary>Face and body as they are before anybody changes them.</summary>
    public static HeroLooks Plain { get; } = new()
    {
        customFaceJawHeight = 100,
        customFaceJawWidth = 100,
        customFaceJawEndHeight = 100,
        customFaceWidth = 100,
        customFaceEyebrowHeight = 100,
        customFaceEyebrowRotation = 100,
        customFaceEyesWidth = 100,
        customFaceNoseHeight = 100,
        customFaceNoseWidth = 100,
        customFaceMouthHeight = 100,
        customFaceMouthWidth = 100,
        customBodyHeadSize = 100,
        customBodyArmsLength = 100,
        customBodyArmsWidth = 100,
        customBodyChestSize = 100,
        customBodyWaistWidth = 100,
        customBodyHipsSize = 100,
        customBodyPelvisWidth = 100,
        customBodyLegsLength = 100,
        customBodyLegsWidth = 100,
    };

    /// <summary>Whether every part has a size that can be chosen. Others would have a giant on their screens.</summary>
    public bool IsPossible => Array.TrueForAll(typeof(HeroLooks).GetFields(),
        part => !part.Name.StartsWith("customFace") && !part.Name.StartsWith("customBody") || part.GetValue(this) is >= 0 and <= 200);

    public int customPresetHair, customFaceJawHeight, customFaceJawWidth, customFaceJawEndHeight, customFaceWidth,
        customFaceEyebrowHeight, customFaceEyebrowRotation, customFaceEyesWidth, customFaceNoseHeight,
        customFaceNoseWidth, customFaceMouthHeight, customFaceMouthWidth, customBodyHeadSize, customBodyArmsLength,
        customBodyArmsWidth, customBodyChestSize, customBodyWaistWidth, customBodyHipsSize, customBodyPelvisWidth,
        customBodyLegsLength, customBodyLegsWidth, customColorSkin, customColorEyes, customColorBeardAndEyebrow,
        customColorHair;
}
