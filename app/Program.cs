using Morvane;

Terminal.Open();
if (args is ["--help" or "-h"])
{
    Console.WriteLine(Options.Help);
    return 0;
}
if (Options.Read(args) is not { } options) return 2;
try { return new Game(options).Run(); }
catch (NoWindowException e)
{
    Terminal.Complain(e.Message);
    return 1;
}
