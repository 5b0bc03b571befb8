namespace Mrvn;

/// <summary>The way that the own hero is shown on the ground.</summary>
public class CsDisplayPlayerPath : Component
{
    public static CsDisplayPlayerPath Create(string strName, Node trHero) => new Node(strName, trHero.Parent).Add<CsDisplayPlayerPath>();

    /// <summary>Where the shown way leads next; zero without one.</summary>
    public Vector3 MoveTarget { get; private set; }
    public void SetPath(Vector3 vtDesination) { }
    public void ResetPath() { }
}
