/*
 * Extends the explored grid as the hero moves and tracks whether it has changed since it was last
 * taken. Sample drops calls too soon after or too close to the last accepted one, and passes the
 * others to CsMapFogData, which holds the grid. Sampling and merging raise the dirty flag;
 * TakeSnapshot and MarkClean lower it, while ToBlob leaves it alone. There is no lock here, so
 * threads sharing a session need their own.
 */
using System.Buffers.Binary;

namespace Mrvn.MapFog;

/// <summary>What one hero has explored of one place. It samples the hero's position a few times a second while the hero moves.</summary>
public sealed class CsMapFogSession
{
    public const float DefaultSampleInterval = .25f, DefaultMinMoveDistance = 3, DefaultRevealRadius = 60, DefaultRevealSoftness = 15;
    public const int SessionMagic = 0x0053464D, SessionVersion = 1;
    /// <summary>
    /// Signature 4, version 4, hero 16 and length 4 bytes make 28; ToBlob and FromBlob both rely on
    /// this layout.
    /// </summary>
    const int c_nHeadSize = 28, c_nGuidSize = 16;

    /// <summary>
    /// Minus infinity lets the first sample pass the interval test, and NaN tells HasMoved that
    /// there is no earlier position.
    /// </summary>
    float m_lastSampleTime = float.NegativeInfinity, m_lastX = float.NaN, m_lastZ = float.NaN;
    bool m_dirty;

    public CsMapFogSession(
        Guid heroId,
        int locationId,
        int width,
        int height,
        float worldX,
        float worldZ,
        float worldWidth,
        float worldDepth
    )
        : this(heroId, new(locationId, width, height, worldX, worldZ, worldWidth, worldDepth)) { }

    public CsMapFogSession(Guid heroId, CsMapFogData data) => (HeroId, Data) = (heroId, data);

    public Guid HeroId { get; }
    public int LocationId => Data.LocationId;
    public CsMapFogData Data { get; }
    public float SampleInterval { get; set; } = DefaultSampleInterval;
    public float MinMoveDistance { get; set; } = DefaultMinMoveDistance;

    /// <summary>Something new has been revealed since <see cref="MarkClean"/>.</summary>
    public bool Dirty => m_dirty;
    public void MarkClean() => m_dirty = false;

    public bool Sample(float x, float z, float nowSeconds) => Sample(x, z, nowSeconds, DefaultRevealRadius, DefaultRevealSoftness);

    /// <summary>Reveals the area around the hero. Returns true if that revealed anything new; a hero standing still never does.</summary>
    public bool Sample(float x, float z, float nowSeconds, float radiusWorld, float softnessWorld)
    {
        // Comparisons with NaN are false, so a NaN time would pass the interval test and, once
        // stored, switch it off.
        if (
            !Data.IsValid
            || float.IsNaN(x)
            || float.IsNaN(z)
            || float.IsNaN(nowSeconds)
            || nowSeconds - m_lastSampleTime < SampleInterval
            || !HasMoved(x, z)
        )
            return false;
        // Time and position are stored even if nothing new appeared, so walking over known ground
        // is throttled too.
        var changed = Data.RevealWorld(x, z, radiusWorld, softnessWorld);
        (m_lastSampleTime, m_lastX, m_lastZ) = (nowSeconds, x, z);
        m_dirty |= changed;
        return changed;
    }

    bool HasMoved(float x, float z)
    {
        if (float.IsNaN(m_lastX) || float.IsNaN(m_lastZ))
            return true;
        // Compares squares: with the default distance of 3, a step of (1, 2) gives 5 < 9 and is
        // ignored, while (3, 0) gives 9 and counts.
        var (dx, dz) = ((double)(x - m_lastX), (double)(z - m_lastZ));
        return dz * dz + dx * dx >= (double)MinMoveDistance * MinMoveDistance;
    }

    /// <summary>
    /// Returns a copy that later samples don't alter. Dirty then reports only what is revealed
    /// after it.
    /// </summary>
    public byte[] TakeSnapshot()
    {
        m_dirty = false;
        return [.. Data.Fog];
    }

    public bool MergeSnapshot(byte[]? fog, int width, int height)
    {
        var changed = Data.Merge(fog, width, height);
        m_dirty |= changed;
        return changed;
    }

    /// <summary>File format: signature, version, hero, then the length of the grid and the grid.</summary>
    public byte[]? ToBlob()
    {
        if (Data.ToBlob() is not { } data)
            return null;
        var blob = new byte[c_nHeadSize + data.Length];
        BinaryPrimitives.WriteInt32LittleEndian(blob, SessionMagic);
        BinaryPrimitives.WriteInt32LittleEndian(blob.AsSpan(4), SessionVersion);
        HeroId.TryWriteBytes(blob.AsSpan(8));
        BinaryPrimitives.WriteInt32LittleEndian(blob.AsSpan(8 + c_nGuidSize), data.Length);
        data.CopyTo(blob, c_nHeadSize);
        return blob;
    }

    /// <summary>Returns null for damaged or foreign data.</summary>
    public static CsMapFogSession? FromBlob(byte[]? blob, float worldX, float worldZ, float worldWidth, float worldDepth)
    {
        // The length is tested first because the reads need a whole head. The stored length must
        // match exactly: a blob of 128 bytes has to say 100.
        if (
            blob == null
            || blob.Length <= c_nHeadSize
            || BinaryPrimitives.ReadInt32LittleEndian(blob) != SessionMagic
            || BinaryPrimitives.ReadInt32LittleEndian(blob.AsSpan(4)) != SessionVersion
            || BinaryPrimitives.ReadInt32LittleEndian(blob.AsSpan(8 + c_nGuidSize)) != blob.Length - c_nHeadSize)
            return null;
        return CsMapFogData.FromBlob(blob[c_nHeadSize..], worldX, worldZ, worldWidth, worldDepth) is { } data
            ? new(new(blob.AsSpan(8, c_nGuidSize)), data)
            : null;
    }
}
