namespace ClientCommon;

/// <summary>A reward won in a dungeon or a war.</summary>
public abstract partial class PDBooty : PDPacketData
{
    public const int kType_Item = 1;

    public abstract int type { get; }

    public static PDBooty Create(int type) => type switch
    {
        kType_Item => new PDItemBooty(),
        _ => null,
    };
}

public partial class PDItemBooty : PDBooty { public override int type => kType_Item; public int id, count; public bool owned; }
