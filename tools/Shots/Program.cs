/*
 * Finds the command classes by reflection, so a new one needs only a parameterless constructor and
 * a name of its own. The command's result becomes the exit code; a FormatException or IOException
 * ends as its message and code 1.
 */
using Shots;

var commands = typeof(ICommand).Assembly.GetTypes().Where(t => t.IsClass && t.IsAssignableTo(typeof(ICommand)))
    .Select(t => (ICommand)Activator.CreateInstance(t)!).OrderBy(c => c.Name).ToList();
try
{
    if (args is ["help" or "--help" or "-h", ..])
    {
        foreach (var c in commands) Console.WriteLine($"{c.Name} {c.Help}");
        return 0;
    }
    // Without a command, the words select pages.
    var command = commands.Find(c => c.Name == args.FirstOrDefault()) ?? commands.First(c => c.Name == "pages");
    // Drops the first word only if it chose the command; otherwise it stays as an argument of
    // pages.
    return command.Run(new(args.SkipWhile((word, i) => i == 0 && word == command.Name))) ? 0 : 1;
}
catch (Exception e) when (e is FormatException or IOException)
{
    Console.Error.WriteLine(e.Message);
    return 1;
}
