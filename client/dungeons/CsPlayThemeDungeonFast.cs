namespace Mrvn;

/// <summary>Where the monsters come fast, the hero looks around in every frame.</summary>
public abstract class CsPlayThemeDungeonFast : CsPlayThemeDungeonKind
{
    protected override bool EndsOthers => true;     // here nobody else ends it
    protected override float Interval => 0;     // every frame
}
