using Morvane;

Terminal.Open();
if (args is ["--help" or "-h"])
{
    Console.WriteLine(Options.Help);
    return 0;
}
if (Options.Read(args) is not { } options) return 2;
// Without OpenGL, the exception is thrown while the window's library is at work, and only Windows lets it pass through that.
AppDomain.CurrentDomain.UnhandledException += (_, e) =>
{
    if (e.ExceptionObject is NoWindowException fault) Environment.Exit(GiveUp(fault));
};
try { return new Game(options).Run(); }
catch (NoWindowException fault) { return GiveUp(fault); }

static int GiveUp(NoWindowException fault)
{
    Terminal.Complain(fault.Message);
    return 1;
}
