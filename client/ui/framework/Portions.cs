namespace Mrvn;

/// <summary>One press, many commands: food, essence and the like are given portion by portion.</summary>
public static class Portions
{
    /// <summary>
    /// Sends one after the other, each after the answer to the last, while it is wanted and something is left. A portion that is
    /// still there after the answer was refused: then it ends, so the player reads why only once.
    /// </summary>
    public static IEnumerator<Wait> Give(CsManager manager, Func<int> stock, Func<bool> isWanted, Action send)
    {
        while (isWanted() && stock() is > 0 and var nBefore)
        {
            send();
            yield return Wait.Until(() => !manager.WaitResponse);
            if (stock() == nBefore)
                yield break;
            yield return Wait.Seconds(CsCreatureManager.Instance.CreatureFeedDelayTime);
        }
    }
}
