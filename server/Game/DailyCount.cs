namespace Server;

/// <summary>How often something was done on one day. On the next day the count starts at 0 again.</summary>
public sealed class DailyCount
{
    public DateTime Day;
    public int Count;

    public int On(DateTime today) => Day == today ? Count : 0;

    public void Add(DateTime today, int count = 1) => (Day, Count) = (today, On(today) + count);
}
