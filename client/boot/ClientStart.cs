namespace Mrvn;

/// <summary>
/// Everything that runs before the first scene is loaded. The program calls this once, inside a new app; so do tests that need the log
/// file.
/// </summary>
public static class ClientStart
{
    public static void Run()
    {
        CsLogBootstrap.OnSubsystemRegistration();
        CsTimer.ResetForDomainReload();

        CsLog.EnableFile = App.Current.Options.OwnsProcess; // CsLog.json can still turn it off
        CsLogBootstrap.OnAfterAssembliesLoaded();
        CsTaskHelper.RouteUnobservedExceptions();
        CsSafeAreaManager.Bootstrap();
    }
}
