/*
 * Stores explored ground as one byte per cell, row after row, and converts between world positions
 * and cells. The constructor decides whether the grid is usable; with bad input it keeps an empty
 * array, and lookups, reveals and merges then answer false instead of throwing. RevealWorld and
 * Merge both write through Lower, which refuses to raise a cell, so merges can come in any order
 * and be repeated. ToBlob and FromBlob move the grid to and from a checksummed byte array, without
 * its position in the world.
 */
using System.Buffers.Binary;

namespace Mrvn.MapFog;

/// <summary>
/// What a hero has explored of one place: a grid over its ground. 0 is explored, 255 unexplored, and the values between form the soft edge
/// of a revealed area. Column 0 has the smallest x, row 0 the smallest z. Cell values only ever decrease.
/// </summary>
public sealed class CsMapFogData
{
    public const byte Explored = 0, Unexplored = 255, ExploredThreshold = 127, BlobVersion = 1;
    /// <summary>
    /// The header holds 3 bytes of signature, 1 of version and three 4-byte numbers, 16 in all.
    /// </summary>
    public const int MaxCells = 1024 * 1024, BlobHeaderSize = 16;
    const int c_nChecksumSize = 4;

    static readonly byte[] s_magic = [.. "MFG"u8];

    readonly byte[] m_fog;

    public CsMapFogData(int locationId, int width, int height, float worldX, float worldZ, float worldWidth, float worldDepth)
    {
        (LocationId, Width, Height) = (locationId, width, height);
        (WorldX, WorldZ, WorldWidth, WorldDepth) = (worldX, worldZ, worldWidth, worldDepth);
        // Decided before the array is made, because width * height can't overflow once the grid
        // has passed.
        IsValid = IsGridValid(width, height) && IsRectValid(worldX, worldZ, worldWidth, worldDepth);
        m_fog = IsValid ? new byte[width * height] : [];
        m_fog.AsSpan().Fill(Unexplored);
    }

    public int LocationId { get; }
    public int Width { get; }
    public int Height { get; }
    public float WorldX { get; }
    public float WorldZ { get; }
    public float WorldWidth { get; }
    public float WorldDepth { get; }
    public bool IsValid { get; }

    /// <summary>The cells themselves, not a copy.</summary>
    public byte[] Fog => m_fog;

    /// <summary>1 when the place is fully explored.</summary>
    public float ExploredRatio => IsValid ? (float)(m_fog.Sum(cell => (long)(Unexplored - cell)) / ((double)m_fog.Length * Unexplored)) : 0;

    /// <summary>
    /// The first two tests keep negatives out of the unsigned product, which is 64 bits wide so
    /// that two large sizes can't wrap round to a small one.
    /// </summary>
    public static bool IsGridValid(int width, int height) => width >= 1 && height >= 1 && (ulong)width * (ulong)height <= MaxCells;

    /// <summary>
    /// Positions are divided by the width and depth later, so zero, negative, infinite and NaN
    /// sizes are refused.
    /// </summary>
    public static bool IsRectValid(float x, float z, float w, float d) =>
        !float.IsNaN(x) && !float.IsNaN(z) && float.IsFinite(w) && float.IsFinite(d) && w > 0 && d > 0;

    /// <summary>
    /// Maps a position to its cell, or gives false and -1, -1 outside. Over 0 to 100 with 128
    /// columns, x = 50 is 0.5 of the way and lands in column 64, while x = 100 is already outside.
    /// </summary>
    public bool WorldToCell(float x, float z, out int cx, out int cy)
    {
        (cx, cy) = (-1, -1);
        if (!IsValid)
            return false;
        var (u, v) = ((double)(x - WorldX) / WorldWidth, (double)(z - WorldZ) / WorldDepth);
        // Written as a negation so that NaN, which fails these comparisons, is refused as well.
        if (!(u >= 0 && u < 1 && v >= 0 && v < 1))
            return false;
        (cx, cy) = (Math.Min((int)(u * Width), Width - 1), Math.Min((int)(v * Height), Height - 1));
        return true;
    }

    public float CellCenterWorldX(int cx) => WorldX + (cx + .5f) * (WorldWidth / Width);
    public float CellCenterWorldZ(int cy) => WorldZ + (cy + .5f) * (WorldDepth / Height);

    public bool IsExploredCell(int cx, int cy) =>
        IsValid && cx >= 0 && cy >= 0 && cx < Width && cy < Height && m_fog[cy * Width + cx] <= ExploredThreshold;
    public bool IsExploredWorld(float x, float z) => WorldToCell(x, z, out var cx, out var cy) && IsExploredCell(cx, cy);

    // These may lie outside the grid.
    int CellIndexFromWorldX(float x) => (int)Math.Floor((double)(x - WorldX) / WorldWidth * Width);
    /// <summary>
    /// Rounds down, so a position just before the grid gives -1; a cast would give 0, as if it lay
    /// inside.
    /// </summary>
    int CellIndexFromWorldZ(float z) => (int)Math.Floor((double)(z - WorldZ) / WorldDepth * Height);

    /// <summary>Reveals a circle with a soft edge. Returns true if that revealed anything new.</summary>
    public bool RevealWorld(float x, float z, float radiusWorld, float softnessWorld)
    {
        // NaN softness has to be caught here, because Math.Clamp would pass it on.
        if (!IsValid || float.IsNaN(x) || float.IsNaN(z) || float.IsNaN(softnessWorld) || !float.IsFinite(radiusWorld) || radiusWorld <= 0)
            return false;
        var softness = Math.Clamp(softnessWorld, 0, radiusWorld);
        // Limits the work to the square around the circle. The loops then cut it to the grid, so a
        // square wholly outside visits no cell.
        var (ix0, ix1) = (CellIndexFromWorldX(x - radiusWorld), CellIndexFromWorldX(x + radiusWorld));
        var (iz0, iz1) = (CellIndexFromWorldZ(z - radiusWorld), CellIndexFromWorldZ(z + radiusWorld));
        var changed = false;
        for (var cy = Math.Max(iz0, 0); cy <= Math.Min(iz1, Height - 1); cy++)
            for (var cx = Math.Max(ix0, 0); cx <= Math.Min(ix1, Width - 1); cx++)
            {
                var (dz, dx) = ((double)(CellCenterWorldZ(cy) - z), (double)(CellCenterWorldX(cx) - x));
                // Uses |= and not ||, which would stop calling Lower after the first changed cell.
                changed |= Lower(cy * Width + cx, Seen(Math.Sqrt(dz * dz + dx * dx), radiusWorld, softness));
            }
        return changed;
    }

    /// <summary>
    /// The value for a cell at this distance. With radius 10 and softness 4 the inner radius is 6:
    /// up to 6 it's 0, at 8 it's 127.5 rounded to 128, just short of counting as explored, and from
    /// 10 on it's 255.
    /// </summary>
    static byte Seen(double distance, float radius, float softness)
    {
        var inner = radius - softness;
        return distance >= radius ? Unexplored
            : softness == 0 || distance <= inner ? Explored
            : (byte)Math.Min(Unexplored, Math.Round((distance - inner) / softness * Unexplored, MidpointRounding.ToEven));
    }

    bool Lower(int index, byte value)
    {
        // An equal value isn't a change, so revealing the same spot twice reports false the second
        // time.
        if (value >= m_fog[index])
            return false;
        m_fog[index] = value;
        return true;
    }

    /// <summary>Merges another fog of the same grid size. Returns true if that revealed anything new.</summary>
    public bool Merge(byte[]? other, int otherWidth, int otherHeight)
    {
        if (other == null || !IsValid || otherWidth != Width || otherHeight != Height || other.Length != m_fog.Length)
            return false;
        var changed = false;
        for (var i = 0; i < other.Length; i++)
            changed |= Lower(i, other[i]);
        return changed;
    }

    /// <summary>Storage format: signature, version, place, size, cells, checksum.</summary>
    public byte[]? ToBlob()
    {
        if (!IsValid)
            return null;
        var blob = new byte[BlobHeaderSize + m_fog.Length + c_nChecksumSize];
        s_magic.CopyTo(blob, 0);
        blob[3] = BlobVersion;
        BinaryPrimitives.WriteInt32LittleEndian(blob.AsSpan(4), LocationId);
        BinaryPrimitives.WriteInt32LittleEndian(blob.AsSpan(8), Width);
        BinaryPrimitives.WriteInt32LittleEndian(blob.AsSpan(12), Height);
        m_fog.CopyTo(blob, BlobHeaderSize);
        // Written last, since it covers the header and the cells before it.
        BinaryPrimitives.WriteUInt32LittleEndian(
            blob.AsSpan(BlobHeaderSize + m_fog.Length),
            Crc32.Compute(blob, 0, BlobHeaderSize + m_fog.Length)
        );
        return blob;
    }

    public static bool IsBlobValid(byte[]? blob)
    {
        // The length is tested first, so the reads after it stay within the array.
        if (blob == null || blob.Length < BlobHeaderSize + c_nChecksumSize || !blob.AsSpan().StartsWith(s_magic) || blob[3] != BlobVersion)
            return false;
        var (width, height) = SizeOf(blob);
        // The grid must pass before the product is formed, which could otherwise overflow; the
        // exact length then rules out cut or padded data.
        return IsGridValid(width, height) && blob.Length == BlobHeaderSize + width * height + c_nChecksumSize
            && BinaryPrimitives.ReadUInt32LittleEndian(blob.AsSpan(^c_nChecksumSize..))
                == Crc32.Compute(blob, 0, blob.Length - c_nChecksumSize);
    }

    /// <summary>Returns null for damaged or foreign data. The grid's position isn't stored; the caller supplies it.</summary>
    public static CsMapFogData? FromBlob(byte[]? blob, float worldX, float worldZ, float worldWidth, float worldDepth)
    {
        if (!IsBlobValid(blob))
            return null;
        var (width, height) = SizeOf(blob!);
        var data = new CsMapFogData(
            BinaryPrimitives.ReadInt32LittleEndian(blob.AsSpan(4)),
            width,
            height,
            worldX,
            worldZ,
            worldWidth,
            worldDepth
        );
        // The blob has passed its checks by now, so this means the caller's rectangle isn't valid.
        if (!data.IsValid)
            return null;
        blob.AsSpan(BlobHeaderSize, data.m_fog.Length).CopyTo(data.m_fog);
        return data;
    }

    static (int Width, int Height) SizeOf(ReadOnlySpan<byte> blob) =>
        (BinaryPrimitives.ReadInt32LittleEndian(blob[8..]), BinaryPrimitives.ReadInt32LittleEndian(blob[12..]));

    /// <summary>The checksum used by zlib and PNG.</summary>
    public static class Crc32
    {
        static readonly uint[] s_table = BuildTable();

        public static uint Compute(byte[] data, int offset, int count)
        {
            if (count <= 0)
                return 0;
            // Changing the start value or the final inversion would make existing blobs fail their
            // check.
            var crc = uint.MaxValue;
            foreach (var b in data.AsSpan(offset, count))
                crc = s_table[(crc ^ b) & 0xFF] ^ (crc >> 8);
            return ~crc;
        }

        static uint[] BuildTable()
        {
            var table = new uint[256];
            for (uint n = 0; n < table.Length; n++)
            {
                var entry = n;
                // Handles one bit per step: the product is the constant for a set low bit and 0
                // otherwise, which saves a branch.
                for (var step = 0; step < 8; step++)
                    entry = (entry >> 1) ^ ((entry & 1) * 0xEDB88320);
                table[n] = entry;
            }
            return table;
        }
    }
}
