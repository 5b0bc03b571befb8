namespace Shots;

/// <summary>One thing the tool can do. Each lies in a file of its own and is found by itself.</summary>
interface ICommand
{
    /// <summary>The first word on the command line.</summary>
    string Name { get; }

    /// <summary>What follows the name, two blanks, and what it does.</summary>
    string Help { get; }

    /// <returns>False if something is wrong.</returns>
    bool Run(Arguments given);
}
