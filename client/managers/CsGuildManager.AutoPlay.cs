namespace Mrvn;

/// <summary>The guild activities that the hero can play automatically.</summary>
public enum EnGuildPlayState { None, FarmQuest, FoodWareHouse, Altar, Defense, Mission, SupplySupport, Hunting, Fishing }

// Only one activity is played at a time. Each auto-play theme listens to these events and reacts to its own state.
public partial class CsGuildManager
{
    bool m_bAuto;
    EnGuildPlayState m_enGuildPlayAutoState;

    public event Delegate<EnGuildPlayState>? EventStartAutoPlay;
    public event Delegate<object?, EnGuildPlayState>? EventStopAutoPlay;

    public void StartAutoPlay(EnGuildPlayState enGuildPlayAutoState)
    {
        if (WaitResponse || enGuildPlayAutoState == m_enGuildPlayAutoState)
            return;
        StopAutoPlay(null, m_enGuildPlayAutoState);
        (m_bAuto, m_enGuildPlayAutoState) = (true, enGuildPlayAutoState);
        Log.Info($"StartAutoPlay  enGuildPlayAutoState = {enGuildPlayAutoState}");
        EventStartAutoPlay?.Invoke(enGuildPlayAutoState);
    }

    public void StopAutoPlay(object? objCaller, EnGuildPlayState enGuildPlayAutoState)
    {
        if (!m_bAuto)
            return;
        (m_bAuto, m_enGuildPlayAutoState) = (false, EnGuildPlayState.None);
        Log.Info($"StopAutoPlay()  enGuildPlayAutoState = {enGuildPlayAutoState}");
        EventStopAutoPlay?.Invoke(objCaller, enGuildPlayAutoState);
    }
}
