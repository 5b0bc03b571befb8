namespace Mrvn;

/// <summary>A button whose "PressEffect" child is visible while it is pressed.</summary>
public class CsPressEffect : Component
{
    protected override void Update() => Show(Get<Button>().IsPressed);

    protected override void Hidden() => Show(false);

    void Show(bool bPressed)
    {
        if (Find<Node>("PressEffect") is { } effect)
            effect.Active = bPressed;
    }
}
