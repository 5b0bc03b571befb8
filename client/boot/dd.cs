/*
 * Writes debug values to the engine's log as one line, joined by a separator that can be changed
 * at run time. The three dd classes offer the same methods and forward them to ValueJoiner, each
 * with its own Copy struct as the type argument. Each therefore works on a different closed
 * generic type, and a separator set in one namespace leaves the other two as they were.
 */
#pragma warning disable CS8981, IDE1006, RS0030 // the names are given from outside

namespace Mrvn
{
    /// <summary>Joins values into one line on the engine's console. Each copy of <c>dd</c> has its own separator.</summary>
    sealed class ValueJoiner<TCopy>
    {
        const string c_strDefSprtr = ", ";

        public string Separator = c_strDefSprtr;

        public static ValueJoiner<TCopy> Here => App.Single<ValueJoiner<TCopy>>();
        /// <summary>
        /// string.Join writes null as empty text: the values 1, null and "a" give "1, , a" with the
        /// default separator.
        /// </summary>
        public void Write(ReadOnlySpan<object?> values) => Log.Info(string.Join(Separator, values));
        public void Reset() => Separator = c_strDefSprtr;
    }
}

namespace SimpleDebugLog
{
    /// <summary>Quick debug output: <c>dd.d("Start", 5, true)</c> writes "Start, 5, True".</summary>
    public static class dd
    {
        /// <summary>
        /// Serves only as a type argument. Because it is nested, Copy means a different type in
        /// each dd; one shared struct would merge their separators.
        /// </summary>
        struct Copy;

        public static void d(params ReadOnlySpan<object?> values) => Mrvn.ValueJoiner<Copy>.Here.Write(values);
        public static void dn(params ReadOnlySpan<object?> message) => Mrvn.ValueJoiner<Copy>.Here.Write(message);
        public static void SetSeperator(string str) => Mrvn.ValueJoiner<Copy>.Here.Separator = str;
        public static void ResetSeperator() => Mrvn.ValueJoiner<Copy>.Here.Reset();
    }
}

namespace SimpleDebugLog1
{
    public static class dd
    {
        struct Copy;

        public static void d(params ReadOnlySpan<object?> values) => Mrvn.ValueJoiner<Copy>.Here.Write(values);
        public static void dn(params ReadOnlySpan<object?> message) => Mrvn.ValueJoiner<Copy>.Here.Write(message);
        public static void SetSeperator(string str) => Mrvn.ValueJoiner<Copy>.Here.Separator = str;
        public static void ResetSeperator() => Mrvn.ValueJoiner<Copy>.Here.Reset();
    }
}

namespace SimpleDebugLog2
{
    public static class dd
    {
        struct Copy;

        public static void d(params ReadOnlySpan<object?> values) => Mrvn.ValueJoiner<Copy>.Here.Write(values);
        public static void dn(params ReadOnlySpan<object?> message) => Mrvn.ValueJoiner<Copy>.Here.Write(message);
        public static void SetSeperator(string str) => Mrvn.ValueJoiner<Copy>.Here.Separator = str;
        public static void ResetSeperator() => Mrvn.ValueJoiner<Copy>.Here.Reset();
    }
}
