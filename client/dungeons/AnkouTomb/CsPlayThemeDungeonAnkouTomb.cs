/*
 * Gives the fast automatic play its dungeon and the tomb's starting point as centre.
 */
namespace Mrvn;

public class CsPlayThemeDungeonAnkouTomb : CsPlayThemeDungeonFast
{
    protected override EnDungeonPlay Kind => EnDungeonPlay.AnkouTomb;
    protected override Vector3 Centre => new(Data.AnkouTomb.StartXPosition, Data.AnkouTomb.StartYPosition, Data.AnkouTomb.StartZPosition);
}
