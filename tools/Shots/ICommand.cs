namespace Shots;

/// <summary>A command of the tool. Each has a file of its own and is found automatically.</summary>
interface ICommand
{
    /// <summary>The first word on the command line.</summary>
    string Name { get; }

    /// <summary>The arguments, two spaces, and what the command does.</summary>
    string Help { get; }

    /// <returns>False if something is wrong.</returns>
    bool Run(Arguments given);
}
