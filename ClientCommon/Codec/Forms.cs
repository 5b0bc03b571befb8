/*
 * Defines structs whose memory layout is their layout in a message, so that a value can be copied
 * as raw bytes. Implicit conversions lead from each ordinary type to its form and back. Changing
 * the order or type of a field changes the format.
 */
using System.Runtime.InteropServices;

namespace ClientCommon;

// How values of fixed size lie in a message, for those that lie otherwise in memory.

[StructLayout(LayoutKind.Sequential, Pack = 1)]
public readonly struct BoolForm(bool value)
{
    readonly byte _value = (byte)(value ? 1 : 0);

    public static implicit operator BoolForm(bool value) => new(value);
    /// <summary>
    /// Reads any byte except 0 as true, though writing gives only 0 or 1.
    /// </summary>
    public static implicit operator bool(BoolForm form) => form._value != 0;
}

[StructLayout(LayoutKind.Sequential, Pack = 1)]
public readonly struct DateTimeForm(DateTime value)
{
    /// <summary>
    /// ToBinary stores the Kind along with the ticks, so a UTC time is still UTC after reading.
    /// </summary>
    readonly long _value = value.ToBinary();

    public static implicit operator DateTimeForm(DateTime value) => new(value);
    public static implicit operator DateTime(DateTimeForm form) => DateTime.FromBinary(form._value);
}

/// <summary>The clock time, then the offset.</summary>
[StructLayout(LayoutKind.Sequential, Pack = 1)]
public readonly struct DateTimeOffsetForm(DateTimeOffset value)
{
    readonly DateTimeForm _clock = value.DateTime;
    readonly long _offset = value.Offset.Ticks;

    public static implicit operator DateTimeOffsetForm(DateTimeOffset value) => new(value);
    public static implicit operator DateTimeOffset(DateTimeOffsetForm form) => new(form._clock, new(form._offset));
}

/// <summary>An array of sixteen bytes.</summary>
[StructLayout(LayoutKind.Sequential, Pack = 1)]
public readonly struct GuidForm(Guid value)
{
    const int Size = 16;

    /// <summary>
    /// Takes 1 + 4 + 16 = 21 bytes: the presence flag, the size, then the value.
    /// </summary>
    readonly BoolForm _present = true;
    readonly int _size = Size;
    readonly Guid _value = value;

    public static implicit operator GuidForm(Guid value) => new(value);
    public static implicit operator Guid(GuidForm form) =>
        form._present && form._size == Size ? form._value : throw new InvalidDataException($"A Guid of {form._size} bytes");
}
