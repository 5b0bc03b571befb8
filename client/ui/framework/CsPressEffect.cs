namespace Mrvn;

/// <summary>A button whose "PressEffect" child is visible while it is pressed.</summary>
public class CsPressEffect : Component, IPointerDown, IPointerUp
{
    void IPointerDown.PointerDown(Pointer pointer) => Show(true);
    void IPointerUp.PointerUp(Pointer pointer) => Show(false);

    // A hidden button isn't told when the finger is lifted.
    protected override void Hidden() => Show(false);

    void Show(bool bPressed)
    {
        if (Find<Node>("PressEffect") is { } effect)
            effect.Active = bPressed;
    }
}
