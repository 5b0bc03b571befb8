using WebCommon;

namespace SampleWorld;

/// <summary>The game data of the sample world that the local server delivers.</summary>
public static class World
{
    public static WPDGameDatas Build() => new();
}
