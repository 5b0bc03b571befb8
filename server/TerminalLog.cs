using System.Collections.Concurrent;

namespace Server;

/// <summary>
/// Writes lines to the terminal without keeping anybody waiting. While text is selected there, as when the host copies the address, Windows
/// stops whoever writes to it, and that mustn't be the game.
/// </summary>
sealed class TerminalLog : IDisposable
{
    /// <summary>Once this many lines wait, further ones are lost.</summary>
    const int Most = 1000;

    readonly BlockingCollection<string> _lines = new(Most);
    readonly Thread _thread;

    /// <param name="write">writes a line to the terminal</param>
    public TerminalLog(Action<string> write)
    {
        _thread = new(() => WriteAll(write)) { Name = "Log", IsBackground = true };
        _thread.Start();
    }

    public void Add(string line) => _lines.TryAdd(line);

    /// <summary>Whatever goes wrong here would end the server, because nobody else could catch it.</summary>
    void WriteAll(Action<string> write)
    {
        foreach (var line in _lines.GetConsumingEnumerable())
            try
            {
                write(line);
            }
            catch (Exception fault) when (fault is not OutOfMemoryException)
            {
                // The terminal is closed, or the file that takes its place can't grow. There is nowhere left to report this.
            }
    }

    /// <summary>Writes what is left, unless the terminal still takes nothing.</summary>
    public void Dispose()
    {
        _lines.CompleteAdding();
        if (_thread.Join(1000))
            _lines.Dispose();
    }
}
