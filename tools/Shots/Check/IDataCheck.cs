namespace Shots.Check;

/// <summary>One part of the data check. Each lies in a file of its own and is found by itself: pages, models, places, sounds, rows.</summary>
interface IDataCheck
{
    /// <summary>A word for the command line, such as "models".</summary>
    string Name { get; }

    /// <summary>Goes on after a fault, so that all are told at once.</summary>
    void Run(Report report);
}
