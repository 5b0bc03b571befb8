#pragma warning disable RS0030 // it writes to the console for everybody else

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

    public TerminalLog()
    {
        _thread = new(WriteAll) { Name = "Log", IsBackground = true };
        _thread.Start();
    }

    public void Add(string line) => _lines.TryAdd(line);

    void WriteAll()
    {
        foreach (var line in _lines.GetConsumingEnumerable())
            try
            {
                Console.WriteLine(line);
            }
            catch (IOException)
            {
                // The terminal is closed. There is nowhere left to report this.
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
