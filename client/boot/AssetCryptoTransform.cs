/*
 * Defines the container format and the arithmetic behind it. Encrypt writes the header and then
 * runs Apply over the payload; TryDecrypt checks the header, runs the same Apply and compares the
 * checksum, while AssetCryptoStream calls Apply on one piece at a time. The key comes from
 * AssetCryptoConfig, which must have its seed and key words first and which itself derives the key
 * with Mix. A change to Mix, KeyByte or the constants therefore makes existing containers
 * unreadable.
 */
using System.Buffers.Binary;
using System.Diagnostics.CodeAnalysis;

namespace Mrvn;

/// <summary>
/// The container of a protected bundle: a header of 64 bytes, then the bundle's bytes, each combined with a byte derived from the key, the
/// file's salt and its position. This way, any byte can be read on its own.
/// </summary>
public static class AssetCryptoTransform
{
    public const int HeaderSize = 64;

    /// <summary>
    /// Also the first start value in AssetCryptoConfig, so changing it changes the derived key as
    /// well as the checksums.
    /// </summary>
    internal const uint ChecksumStart = 0x6A09E667;

    const int CurrentVersion = 1;
    /// <summary>
    /// Each field is a little-endian integer of 4 bytes. The magic fills bytes 0 to 15 and the key
    /// tag ends at 35; Encrypt leaves 36 to 63 at zero.
    /// </summary>
    const int OffsetVersion = 16, OffsetPayloadLength = 20, OffsetSalt = 24, OffsetChecksum = 28, OffsetKeyTag = 32;
    const uint c_unMix1 = 0x7FEB352D, c_unMix2 = 0x846CA68B, c_unTagMask = 0xB5297A4D, c_unTagPattern = 0x4D56;

    static ReadOnlySpan<byte> ContainerMagic =>
        [0x89, 0x50, 0x4E, 0x47, 0x0D, 0x0A, 0x1A, 0x0A, (byte)'M', (byte)'R', (byte)'V', (byte)'N', (byte)'C', (byte)'1', 0, 1];

    /// <summary>
    /// The order matters: the size is checked before any field is read, and HasKey before KeyTag,
    /// which would throw without a key. The sum is a long, so a huge length can't overflow. A
    /// payload of 100 bytes needs an nCount of 164, or at least 64 if the exact length isn't
    /// required.
    /// </summary>
    public static bool ValidateHeader(byte[]? data, int nOffset, int nCount, bool requireExactLength = true) =>
        data != null && nCount >= HeaderSize &&
        data.AsSpan(nOffset, 16).SequenceEqual(ContainerMagic) &&
        ReadInt(data, nOffset + OffsetVersion) == CurrentVersion &&
        GetPayloadLength(data, nOffset) is >= 0 and var nLength && (!requireExactLength || nCount == (long)HeaderSize + nLength) &&
        AssetCryptoConfig.HasKey && (uint)ReadInt(data, nOffset + OffsetKeyTag) == KeyTag(GetSalt(data, nOffset));

    public static int GetPayloadLength(byte[] data, int nOffset) => ReadInt(data, nOffset + OffsetPayloadLength);
    public static uint GetSalt(byte[] data, int nOffset) => (uint)ReadInt(data, nOffset + OffsetSalt);
    public static int ReadInt(byte[] data, int nOffset) => BinaryPrimitives.ReadInt32LittleEndian(data.AsSpan(nOffset));
    public static void WriteInt(byte[] data, int nOffset, int nValue) =>
        BinaryPrimitives.WriteInt32LittleEndian(data.AsSpan(nOffset), nValue);

    public static bool TryDecrypt(byte[]? container, [NotNullWhen(true)] out byte[]? plain, out string strError)
    {
        plain = null;
        // The error text is set ahead of each check, so a plain return false reports the step that
        // failed.
        strError = "资源容器头校验失败";
        if (!ValidateHeader(container, 0, container?.Length ?? 0))
            return false;
        var unSalt = GetSalt(container!, 0);
        // A range of an array is a copy, so the caller's container stays encrypted.
        var bytes = container![HeaderSize..];
        Apply(bytes, AssetCryptoConfig.GetDerivedKey(), unSalt, 0);
        strError = "资源正文校验失败（密钥不匹配或文件被篡改）";
        // The checksum covers the decrypted bytes, so it can only be compared after Apply.
        if (Checksum(bytes, unSalt) != (uint)ReadInt(container, OffsetChecksum))
            return false;
        (plain, strError) = (bytes, "");
        return true;
    }

    public static byte[] Encrypt(byte[] plain, uint unSalt)
    {
        ArgumentNullException.ThrowIfNull(plain);
        var container = new byte[HeaderSize + plain.Length];
        ContainerMagic.CopyTo(container);
        WriteInt(container, OffsetVersion, CurrentVersion);
        WriteInt(container, OffsetPayloadLength, plain.Length);
        WriteInt(container, OffsetSalt, (int)unSalt);
        // Taken from the plain bytes, as TryDecrypt expects.
        WriteInt(container, OffsetChecksum, (int)Checksum(plain, unSalt));
        WriteInt(container, OffsetKeyTag, (int)KeyTag(unSalt));
        // The payload is encrypted in the container's copy, so the caller's array isn't changed.
        plain.CopyTo(container, HeaderSize);
        Apply(container.AsSpan(HeaderSize), AssetCryptoConfig.GetDerivedKey(), unSalt, 0);
        return container;
    }

    /// <summary>Encrypts or decrypts bytes that start at the given position of the payload.</summary>
    internal static void Apply(Span<byte> bytes, uint[] key, uint unSalt, long lPosition)
    {
        // XOR with the same byte undoes itself, so one method serves both directions. Starting at
        // position 10, the third byte uses key byte 12, just as in a run from 0.
        for (var i = 0; i < bytes.Length; i++)
            bytes[i] ^= KeyByte(key, unSalt, lPosition + i);
    }

    public static byte DecryptByte(byte cipher, uint unSalt, long lPosition) =>
        (byte)(cipher ^ KeyByte(AssetCryptoConfig.GetDerivedKey(), unSalt, lPosition));

    public static byte KeyByte(uint[] key, uint unSalt, long lPosition)
    {
        // Position 38 gives 38 & 3 = 2, 38 >> 2 = 9 and 38 >> 5 = 1: salt, 9 and key[2] are mixed,
        // then key[1], and the result is shifted by 16 bits.
        var w = Mix(Mix(unSalt ^ (uint)(lPosition >> 2) ^ key[lPosition & 3]) ^ key[(uint)(lPosition >> 5) & 3]);
        return (byte)(w >> (int)(8 * (lPosition & 3)));
    }

    /// <summary>Lets the reader check that it has the writer's key, without revealing the key.</summary>
    public static uint KeyTag(uint unSalt)
    {
        var v = unSalt ^ AssetCryptoConfig.GetDerivedKey()[0] ^ c_unTagMask;
        v = (v ^ v >> 16) * c_unMix1;
        v = (v ^ v >> 15) * c_unMix2;
        // The upper 16 bits come from salt and key; the lower 16 are always the fixed pattern.
        return v & 0xFFFF0000 | c_unTagPattern;
    }

    public static uint Checksum(byte[] data, uint unSeed) => Checksum(data, unSeed, 0, data.Length);

    public static uint Checksum(byte[] data, uint unSeed, int nOffset, int nCount)
    {
        // The salt is the seed, so equal bundles with different salts get different checksums. No
        // bytes at all give the start value.
        var h = unSeed ^ ChecksumStart;
        foreach (var b in data.AsSpan(nOffset, nCount))
            h = Mix(h ^ b);
        return h;
    }

    public static uint Mix(uint x)
    {
        // The shifts bring high bits down, because a multiplication only carries upwards. The
        // products rely on wrapping at 32 bits.
        x = (x ^ x >> 16) * c_unMix1;
        x = (x ^ x >> 15) * c_unMix2;
        return x ^ x >> 16;
    }

    /// <summary>Different for each file and each time.</summary>
    public static uint MakeSalt(string? strBundleName)
    {
        var h = ChecksumStart;
        foreach (var c in strBundleName ?? "")
            h = Mix(h ^ c);
        // The clock goes in, so the salt can't be worked out again from the name; Encrypt keeps it
        // in the header.
        return Mix(h ^ (uint)Environment.TickCount ^ (uint)DateTime.UtcNow.Ticks);
    }
}
