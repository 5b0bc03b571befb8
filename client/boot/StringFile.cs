namespace Mrvn;

/// <summary>A file that holds one text, written as a single string of the binary object format MS-NRBF.</summary>
static class StringFile
{
    // The three record types of such a file.
    const byte c_nHead = 0, c_nString = 6, c_nEnd = 11;

    const int c_nObjectId = 1;

    // The ID of the root object, no headers, version 1.0.
    static readonly int[] s_anHead = [c_nObjectId, -1, 1, 0];

    public static void Write(string strPath, string strText)
    {
        using var writer = new BinaryWriter(File.Create(strPath));
        writer.Write(c_nHead);
        foreach (var nValue in s_anHead)
            writer.Write(nValue);
        writer.Write(c_nString);
        writer.Write(c_nObjectId);
        writer.Write(strText);
        writer.Write(c_nEnd);
    }

    /// <summary>Throws unless the file contains exactly one complete text.</summary>
    public static string Read(string strPath)
    {
        using var reader = new BinaryReader(File.OpenRead(strPath));
        Expect(reader, c_nHead);
        foreach (var _ in s_anHead)
            reader.ReadInt32();
        Expect(reader, c_nString);
        reader.ReadInt32();
        var strText = reader.ReadString();
        Expect(reader, c_nEnd);
        return strText;
    }

    static void Expect(BinaryReader reader, byte nRecord)
    {
        if (reader.ReadByte() != nRecord)
            throw new InvalidDataException("not a file with one text");
    }
}
