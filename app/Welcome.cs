namespace Morvane;

/// <summary>The page of the meadow.</summary>
public sealed class Welcome : Component
{
    protected override void Started()
    {
        Get<Button>("Card/ButtonWave").Clicked.Add(() => Log.Info("wave"));
    }
}
