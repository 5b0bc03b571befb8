using System.IO.Pipelines;

namespace ClientCommon.Wire;

/// <summary>One end of a connection within the process. A test that steps both ends sees everything in a fixed order.</summary>
public sealed class MemoryPipe : IDuplexPipe
{
    MemoryPipe(Pipe input, Pipe output) => (Input, Output) = (input.Reader, output.Writer);

    public PipeReader Input { get; }
    public PipeWriter Output { get; }

    public static (MemoryPipe Client, MemoryPipe Server) CreatePair()
    {
        var options = new PipeOptions(
            pauseWriterThreshold: 4 << 20,
            resumeWriterThreshold: 2 << 20,
            minimumSegmentSize: 512, // thousands of these are open at the same time in measurements
            useSynchronizationContext: false
        );
        Pipe up = new(options), down = new(options);
        return (new(down, up), new(up, down));
    }
}
