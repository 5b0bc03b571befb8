using System.IO.Compression;
using System.Security.Cryptography;
using System.Text;
using WebCommon;

namespace Server;

/// <summary>Game data or texts in the form that clients fetch, with a version that changes with the content.</summary>
public sealed record Packed(byte[] Text, int Version)
{
    public static Packed From(WPDPacketData data)
    {
        var text = Encoding.ASCII.GetBytes(data.SerializeBase64String());
        using var stream = new MemoryStream();
        using (var gzip = new GZipStream(stream, CompressionLevel.Fastest, leaveOpen: true))
            gzip.Write(text);
        var packed = Encoding.ASCII.GetBytes(Convert.ToBase64String(stream.GetBuffer(), 0, (int)stream.Length));
        return new(packed, BitConverter.ToInt32(SHA256.HashData(text)) & int.MaxValue);
    }
}
