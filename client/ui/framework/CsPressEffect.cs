namespace Mrvn;

/// <summary>A button whose child "PressEffect" is seen for as long as a finger is on it.</summary>
public class CsPressEffect : Component, IPointerDown, IPointerUp
{
    void IPointerDown.PointerDown(Pointer pointer) => Show(true);
    void IPointerUp.PointerUp(Pointer pointer) => Show(false);

    // A finger that is lifted from a hidden button tells nobody.
    protected override void Hidden() => Show(false);

    void Show(bool bPressed)
    {
        if (Find<Node>("PressEffect") is { } effect)
            effect.Active = bPressed;
    }
}
