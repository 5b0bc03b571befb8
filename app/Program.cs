using Morvane;

if (args is ["--help" or "-h"])
{
    Console.WriteLine(Options.Help);
    return 0;
}
if (Options.Read(args) is not { } options) return 2;
try { return new Game(options).Run(); }
catch (NoWindowException e)
{
    Console.Error.WriteLine(e.Message);
    return 1;
}
