using Server;

namespace Tests.Server;

public class TerminalLogTests
{
    /// <summary>Such a fault comes from a log file that has reached the largest size of its file system.</summary>
    [Fact]
    public void A_line_that_cannot_be_written_stops_neither_the_server_nor_the_next_one()
    {
        var written = new List<string>();
        using (var log = new TerminalLog(line => written.Add(line != "too long" ? line : throw new ArgumentOutOfRangeException())))
        {
            log.Add("too long");
            log.Add("short");
        }
        Assert.Equal(["short"], written);
    }
}
