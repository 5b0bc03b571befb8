namespace Mrvn;

/// <summary>One click, many commands: gives food, essence and the like one portion at a time.</summary>
public static class Portions
{
    /// <summary>
    /// Sends one command after another, each after the answer to the previous one, while more is wanted and the stock lasts. If the stock
    /// hasn't gone down, the server refused: stop, so that the player sees the error only once.
    /// </summary>
    public static IEnumerator<Wait> Give(CsManager manager, Func<int> stock, Func<bool> isWanted, Action send)
    {
        while (isWanted() && stock() is > 0 and var nBefore)
        {
            if (manager.WaitResponse) // another command, such as a potion drunk automatically
            {
                yield return Wait.Frame;
                continue;
            }
            send();
            yield return Wait.Until(() => !manager.WaitResponse);
            if (stock() == nBefore)
                yield break;
            yield return Wait.Seconds(CsCreatureManager.Instance.CreatureFeedDelayTime);
        }
    }
}
