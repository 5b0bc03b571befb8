namespace Mrvn;

/// <summary>
/// Units whose models are still loading. A unit that leaves before its model is ready is never shown, and a repeated message about it
/// doesn't create a second one.
/// </summary>
sealed class Arrivals<TKey> where TKey : notnull
{
    readonly Dictionary<TKey, object> m_dicExpected = [];

    public bool IsExpected(TKey id) => m_dicExpected.ContainsKey(id);

    /// <summary>Returns a ticket for a new arrival; null if the unit is already expected.</summary>
    public object? Expect(TKey id)
    {
        var ticket = new object();
        return m_dicExpected.TryAdd(id, ticket) ? ticket : null;
    }

    /// <summary>Returns false if the unit has left in the meantime, even if it has been announced again since.</summary>
    public bool Arrive(TKey id, object ticket) => m_dicExpected.GetValueOrDefault(id) == ticket && m_dicExpected.Remove(id);

    public void Cancel(TKey id) => m_dicExpected.Remove(id);
    public void Clear() => m_dicExpected.Clear();
}
