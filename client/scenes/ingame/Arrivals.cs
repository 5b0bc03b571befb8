namespace Mrvn;

/// <summary>
/// Units whose models are still loading. Whoever leaves before it has arrived is never shown, and a second message about
/// one that is on its way makes no second one.
/// </summary>
sealed class Arrivals<TKey> where TKey : notnull
{
    readonly Dictionary<TKey, object> m_dicExpected = [];

    public bool IsExpected(TKey id) => m_dicExpected.ContainsKey(id);

    /// <summary>The ticket of a new arrival; null if the unit is on its way already.</summary>
    public object? Expect(TKey id)
    {
        var ticket = new object();
        return m_dicExpected.TryAdd(id, ticket) ? ticket : null;
    }

    /// <summary>False if the unit has left meanwhile, also when it is on its way once more.</summary>
    public bool Arrive(TKey id, object ticket) => m_dicExpected.GetValueOrDefault(id) == ticket && m_dicExpected.Remove(id);

    public void Cancel(TKey id) => m_dicExpected.Remove(id);
    public void Clear() => m_dicExpected.Clear();
}
