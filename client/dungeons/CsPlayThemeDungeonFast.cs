namespace Mrvn;

/// <summary>Where monsters appear quickly, the hero looks around in every frame.</summary>
public abstract class CsPlayThemeDungeonFast : CsPlayThemeDungeonKind
{
    protected override bool EndsOthers => true; // no other theme does this here
    protected override float Interval => 0; // every frame
}
