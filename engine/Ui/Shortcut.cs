namespace Engine;

/// <summary>A key that presses the button as a finger would: only one that can be reached hears it, and never while the player writes.</summary>
public sealed class Shortcut : Widget
{
    public Key Key { get; set; }

    protected internal override void Update()
    {
        if (Input.WasHit(Key) && App.Input.Typing is null && Ui.CanBePressed(Node) && Input.Take(Key)) Node.Get<Button>().Click();
    }
}
