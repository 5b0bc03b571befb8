namespace Shots.Check;

/// <summary>
/// One part of the data check: pages, models, places, sounds, rows. Each has a file of its own and is found automatically.
/// </summary>
interface IDataCheck
{
    /// <summary>A word for the command line, such as "models".</summary>
    string Name { get; }

    /// <summary>Continues after a fault, so that all are reported at once.</summary>
    void Run(Report report);
}
