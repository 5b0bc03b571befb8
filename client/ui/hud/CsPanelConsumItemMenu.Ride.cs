/*
 * Keeps the mount toggle in step with the hero's state and decides when it may be seen. Its state
 * and its visibility are set separately: DisplayRideToggleIsOn sets the first, DisplayRideToggle
 * the second. Cart quests go through DisplayCart, which hides the toggle and the button list
 * together.
 */
namespace Mrvn;

// The mount toggle. The whole bar is hidden while the hero is driving a quest cart.
public partial class CsPanelConsumItemMenu
{
    Toggle m_toggleRide;

    void InitializeRide()
    {
        m_toggleRide = Get<Toggle>("ToggleRide");
        DisplayRideToggleIsOn(MyHero.IsRiding);
        DisplayRideToggle(true);
    }

    /// <summary>
    /// The argument is only a request: a mount must also be equipped, and the hero must be outside
    /// a dungeon or in one that allows riding.
    /// </summary>
    void DisplayRideToggle(bool bIsOn) =>
        m_toggleRide.Node.Active = bIsOn && MyHero.EquippedMountId != 0 && CsDungeonKind.Now is null or { MayRide: true };

    /// <summary>Shows the state on the server. Only a tap by the player sends a command.</summary>
    [Hears("EventDisplayMountToggleIsOn")]
    void DisplayRideToggleIsOn(bool bIsOn)
    {
        // The handlers are removed while the value is set, so that this change isn't taken for a
        // tap and sent as a command. The first call also attaches them.
        m_toggleRide.Changed.Clear();
        m_toggleRide.On = bIsOn;
        m_toggleRide.Changed.Set(OnValueChangedRide, _ => UI.PlayUISound(EnUISoundType.Toggle));
    }

    void OnValueChangedRide(bool bIsOn)
    {
        // If the command to mount can't be sent, the toggle goes back to off without raising
        // another change.
        if (!bIsOn)
            ToIngame.OnEventMountGetOff();
        else if (!CsCommandEventManager.Instance.SendMountGetOn())
            DisplayRideToggleIsOn(false);
    }

    void OnEventMountGetOff() => DisplayRideToggleIsOn(false);

    [Hears("EventPrevContinentEnter", "EventMountEquip")]
    void OnMayRide() => DisplayRideToggle(!CsCartManager.Instance.IsMyHeroRidingCart);

    void OnEventDungeonArrived()
    {
        DisplayRideToggle(false);
        DisplayRideToggleIsOn(false);
    }

    // Quest carts

    static bool HasMainQuestCart =>
        MainQuests is { MainQuestState: EnMainQuestState.Accepted, MainQuest.MainQuestType: EnMainQuestType.Cart };

    void DisplayCart(bool bQuestAccepted)
    {
        // Ending a quest isn't enough to bring the bar back: with no quest accepted but the hero
        // still on a cart, this is false and the bar stays hidden until a later check.
        var bFree = !bQuestAccepted && !CsCartManager.Instance.IsMyHeroRidingCart;
        if (bQuestAccepted)
            DisplayRideToggleIsOn(false);
        DisplayRideToggle(bFree);
        m_trButtonList.Active = bFree;
    }

    void OnEventAccepted()
    {
        if (HasMainQuestCart)
            DisplayCart(true);
    }

    [Hears("EventSupplySupportQuestAccept", "EventGuildSupplySupportQuestAccept")]
    void OnSupplyAccepted() => DisplayCart(true);

    [Hears(
        "EventMyHeroRidingCartChanged",
        "EventSupplySupportQuestComplete",
        "EventSupplySupportQuestFail",
        "EventGuildSupplySupportQuestComplete",
        "EventGuildSupplySupportQuestFail"
    )]
    void CheckCarts() => DisplayCart(false);
}
