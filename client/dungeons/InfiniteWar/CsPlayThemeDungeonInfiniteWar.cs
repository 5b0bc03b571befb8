/*
 * Supplies EnDungeonPlay.InfiniteWar as the kind its base class works with.
 */
namespace Mrvn;

public class CsPlayThemeDungeonInfiniteWar : CsPlayThemeDungeonKind
{
    protected override EnDungeonPlay Kind => EnDungeonPlay.InfiniteWar;
}
