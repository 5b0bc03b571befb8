namespace Mrvn;

/// <summary>
/// Units whose models are still loading. A unit that leaves before its model is ready is never shown, and a repeated message about it
/// doesn't create a second one. What is heard about a unit in the meantime happens to it when it arrives.
/// </summary>
sealed class Arrivals<TKey, TUnit> where TKey : notnull
{
    readonly Dictionary<TKey, List<Action<TUnit>>> m_dicExpected = [];

    public bool IsExpected(TKey id) => m_dicExpected.ContainsKey(id);

    /// <summary>Returns the list of news about a new arrival; null if the unit is already expected.</summary>
    public List<Action<TUnit>>? Expect(TKey id)
    {
        var news = new List<Action<TUnit>>();
        return m_dicExpected.TryAdd(id, news) ? news : null;
    }

    /// <summary>Does nothing if the unit isn't expected.</summary>
    public void Tell(TKey id, Action<TUnit> news) => m_dicExpected.GetValueOrDefault(id)?.Add(news);

    /// <summary>Returns false if the unit has left in the meantime, even if it has been announced again since.</summary>
    public bool Arrive(TKey id, List<Action<TUnit>> news) => m_dicExpected.GetValueOrDefault(id) == news && m_dicExpected.Remove(id);

    public void Cancel(TKey id) => m_dicExpected.Remove(id);
    public void Clear() => m_dicExpected.Clear();
}
