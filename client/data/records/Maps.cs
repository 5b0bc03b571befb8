namespace Mrvn;

/// <summary>A place with a map: the corner where it starts, and its size in metres.</summary>
public interface IMapPlace
{
    string Name { get; }
    float X { get; }
    float Z { get; }
    float XSize { get; }
    float ZSize { get; }
}

public partial class CsContinent : IMapPlace;
public partial class CsGuildTerritory : IMapPlace { public string Name => CsConfiguration.Instance.GetString("A67_TXT_00001"); }
