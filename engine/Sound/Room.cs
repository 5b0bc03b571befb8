namespace Engine;

/// <summary>The echo of a room: walls send sound back from all sides, ever softer and darker.</summary>
sealed class Room
{
    /// <summary>The loudness and the brightness that are left after one trip through the room.</summary>
    const float Keeps = .83f, Bright = .62f;

    // Lengths without a common divisor; otherwise the room would have a pitch of its own.
    readonly float[][] _ways = [.. new[] { 887, 1031, 1187, 1319, 1453, 1597, 1733, 1871 }.Select(n => new float[n])];
    readonly float[] _soft = new float[8], _heard = new float[8];
    readonly int[] _at = new int[8];
    float _quiet;

    public void Add(ReadOnlySpan<float> sound, Span<float> left, Span<float> right)
    {
        for (var i = 0; i < sound.Length; i++)
        {
            _quiet = MathF.Max(_quiet * .99995f, MathF.Abs(sound[i]));
            if (_quiet < 1e-6f) continue;
            var sum = 0f;
            for (var k = 0; k < 8; k++) sum += _heard[k] = _ways[k][_at[k]];
            for (var k = 0; k < 8; k++)
            {
                _soft[k] += ((_heard[k] - sum / 4) * Keeps - _soft[k]) * Bright;
                _ways[k][_at[k]] = _soft[k] + (k % 2 == 0 ? sound[i] : -sound[i]);
                if (++_at[k] == _ways[k].Length) _at[k] = 0;
            }
            left[i] += (_heard[0] - _heard[3] + _heard[4] - _heard[7]) * .35f;
            right[i] += (_heard[1] - _heard[2] + _heard[5] - _heard[6]) * .35f;
        }
    }
}
