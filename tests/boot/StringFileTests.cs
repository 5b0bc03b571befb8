/*
 * Writes strings with StringFile, pins down the exact bytes on disk and expects an exception when
 * such a file is damaged.
 */
using Mrvn;

namespace Tests.Boot;

public class StringFileTests
{
    [Fact]
    public void A_text_is_stored_as_one_string_record_and_damaged_files_are_refused()
    {
        using var folder = new TempFolder();
        var path = Path.Combine(folder, "text");
        StringFile.Write(path, "é!");
        var bytes = File.ReadAllBytes(path);
        // The length byte 03 counts UTF-8 bytes, not characters: é takes two (C3 A9) and ! takes
        // one (21).
        Assert.Equal("0001000000FFFFFFFF0100000000000000" + "060100000003C3A921" + "0B", Convert.ToHexString(bytes));

        StringFile.Write(path, new string('x', 200_000));
        Assert.Equal(200_000, StringFile.Read(path).Length);
        foreach (var broken in new byte[][] { [], [.. "plain text"u8], bytes[..^1], [.. bytes[..^1], 6] })
        {
            File.WriteAllBytes(path, broken);
            Assert.ThrowsAny<SystemException>(() => StringFile.Read(path));
        }
    }
}
