using ClientCommon;

namespace Server;

/// <summary>A cart that a quest gave to a hero. While it is driven, its position is the driver's.</summary>
/// <param name="type">the kind of quest, as the protocol has it</param>
public sealed class Cart(long instanceId, int cartId, int type, Hero owner)
{
    public long InstanceId => instanceId;
    public int CartId { get; set; } = cartId;
    public int Type => type;
    public Hero Owner => owner;

    /// <summary>Null while the cart is between two places.</summary>
    public Place? Place { get; set; }
    public bool IsDriven { get; set; }
    public int MaxHp { get; init; }
    public int Hp { get; set; }

    public PDVector3 Position { get => IsDriven ? owner.Position : field; set; }
    public float RotationY { get => IsDriven ? owner.RotationY : field; set; }

    public DateTimeOffset FastUntil { get; set; }
    public DateTimeOffset RestsUntil { get; set; }
}
