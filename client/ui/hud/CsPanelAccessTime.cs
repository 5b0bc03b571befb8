namespace Mrvn;

/// <summary>Announces for three seconds that the hero has earned a playtime reward.</summary>
public class CsPanelAccessTime : HudPanel
{
    const float c_flShown = 3;

    /// <summary>The last reward that was announced or that had already been earned before login.</summary>
    int m_nLastDisplayedId;

    readonly CsSimpleTimer m_timer = new(1);
    Node m_trFrameAccessTime;

    static IEnumerable<CsAccessRewardEntry> Earned => Data.AccessRewardEntryList.Where(entry => entry.AccessTime <= MyHero.DailyAccessTime);
    static int LastEarnedId => Earned.Select(entry => entry.EntryId).DefaultIfEmpty().Max();

    protected override void InitializeUI()
    {
        m_trFrameAccessTime = Get<Node>("FrameAccessTime");
        m_nLastDisplayedId = LastEarnedId;
    }

    /// <summary>On a new day the rewards start again from the first. It may have begun while the connection was lost.</summary>
    [Hears("EventDateChanged", "EventHeroLogin")]
    void StartAnew() => m_nLastDisplayedId = Math.Min(m_nLastDisplayedId, LastEarnedId);

    public override void OnUpdate(float flTime)
    {
        if (!m_timer.CheckSetTimer() || !CsPanelToast.IsMainScreenFree)
            return;
        if (Earned.LastOrDefault(entry => entry.EntryId > m_nLastDisplayedId) is { } entry)
        {
            m_nLastDisplayedId = entry.EntryId;
            if (
                UI.MenuOpen((int)EnMenuId.Support)
                && UI.MenuContentOpen((int)EnMenuContentId.AccessReward)
                && Data.GetRookieGift(MyHero.RookieGiftNo) != null
            )
                Run(Announce(entry.AccessTime / 60));
        }
    }

    IEnumerator<Wait> Announce(int nMinutes)
    {
        GetLabel(m_trFrameAccessTime, "TextTitle").Text = Text("A165_TXT_00002", nMinutes);
        GetLabel(m_trFrameAccessTime, "TextDescription").Text = Text("A165_TXT_00003", nMinutes);
        m_trFrameAccessTime.Active = true;
        yield return Wait.Seconds(c_flShown);
        App.Input.Cover(m_trFrameAccessTime);
        m_trFrameAccessTime.Active = false;
    }
}
