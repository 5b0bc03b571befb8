namespace Mrvn;

/// <summary>Announces for three seconds that the hero has earned a playtime reward.</summary>
public class CsPanelAccessTime : HudPanel
{
    const float c_flShown = 3;

    /// <summary>The last reward that was announced or that had already been earned before login.</summary>
    int m_nLastDisplayedId;

    readonly CsSimpleTimer m_timer = new(1);
    float m_flHide;
    Node m_trFrameAccessTime;

    static IEnumerable<CsAccessRewardEntry> Earned => Data.AccessRewardEntryList.Where(entry => entry.AccessTime <= MyHero.DailyAccessTime);

    protected override void InitializeUI()
    {
        m_trFrameAccessTime = Get<Node>("FrameAccessTime");
        OnEventDateChanged();
    }

    /// <summary>On a new day the rewards start again from the first.</summary>
    void OnEventDateChanged() => m_nLastDisplayedId = Earned.Select(entry => entry.EntryId).DefaultIfEmpty().Max();

    public override void OnUpdate(float flTime)
    {
        if (!m_timer.CheckSetTimer())
            return;
        if (Earned.LastOrDefault(entry => entry.EntryId > m_nLastDisplayedId) is { } entry)
        {
            m_nLastDisplayedId = entry.EntryId;
            if (
                UI.MenuOpen((int)EnMenuId.Support)
                && UI.MenuContentOpen((int)EnMenuContentId.AccessReward)
                && Data.GetRookieGift(MyHero.RookieGiftNo) != null
            )
                Announce(entry.AccessTime / 60);
        }
        if (m_trFrameAccessTime.Active && Time.Now >= m_flHide)
            App.Input.Cover(m_trFrameAccessTime);
        m_trFrameAccessTime.Active = Time.Now < m_flHide;
    }

    void Announce(int nMinutes)
    {
        m_flHide = Time.Now + c_flShown;
        GetLabel(m_trFrameAccessTime, "TextTitle").Text = Text("A165_TXT_00002", nMinutes);
        GetLabel(m_trFrameAccessTime, "TextDescription").Text = Text("A165_TXT_00003", nMinutes);
    }
}
