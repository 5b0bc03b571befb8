/*
 * Hands out one shared instance through CsSingleton; its two reward requests return at once and
 * start nothing.
 */
namespace Mrvn;

/// <summary>Rewards for bringing friends.</summary>
public class CsSharingEventManager
{
    public static CsSharingEventManager Instance => CsSingleton<CsSharingEventManager>.GetInstance();

    public void RequestFirebaseDynamicLinkReward() { }
    public void RequestFirebaseDynamicLinkReceive() { }
}
