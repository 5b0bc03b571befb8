/*
 * Shows and hides three temporary notices: the distortion countdown, the timed event now running,
 * and a shortcut button into an open dungeon. InitializeNotices has to run first, as it looks up
 * the nodes that the other methods write to. UpdateNotices then works out all three afresh from
 * the clock and the hero's state. Distortion events also change their popup directly, without a
 * full refresh.
 */
namespace Mrvn;

// Things that are only shown at certain times.
public partial class CsPanelConsumItemMenu
{
    Node m_trDistortion;
    Label m_textDistortionTime;
    Label m_textGuideTime;
    Node m_trImageDungeonEnterShortCut;

    /// <summary>
    /// The value counts as an end moment on the Time.Real clock, not as a length: an end at 500
    /// read at 440 leaves 60 seconds. Zero or less means that no distortion is running.
    /// </summary>
    static float DistortionTime => MyHero.RemainingDistortionTime - Time.Real;

    void InitializeNotices()
    {
        m_trDistortion = Get<Node>("PopupDistortion");
        m_textDistortionTime = GetLabel(m_trDistortion, "TextTime");
        Bind(m_trDistortion.Get<Button>("ButtonClose"), CsCommandEventManager.Instance.SendDistortionCancel);
        m_textGuideTime = GetLabel("TextGuideTime");
        m_trImageDungeonEnterShortCut = Get<Node>("ImageDungeonEnterShortCut");
        UpdateNotices();
    }

    void UpdateNotices()
    {
        if (DistortionTime > 0)
            UpdateDistortion();
        else
            m_trDistortion.Active = false;
        UpdateTextGuideTime();
        DisplayDungeonEnterShortCut();
    }

    [Hears("EventDistortionScrollUse")]
    void UpdateDistortion()
    {
        m_textDistortionTime.Text = Times.Clock(DistortionTime);
        m_trDistortion.Active = true;
    }

    void OnEventDistortionCanceled() => m_trDistortion.Active = false;

    /// <summary>The current timed event, the level it takes and when it ends.</summary>
    void UpdateTextGuideTime()
    {
        var dSeconds = MyHero.CurrentDateTime.TimeOfDay.TotalSeconds;
        // Both ends of the hours are included. If the two events overlap, the infiltration wins; a
        // missing event is passed over, while a missing quest only leaves the level null.
        var hours =
            Data.DimensionInfiltrationEvent is { } infiltration && infiltration.StartTime <= dSeconds && dSeconds <= infiltration.EndTime
                ? ("A57_TXT_00001", infiltration.EndTime, Data.DimensionRaidQuest?.RequiredHeroLevel)
            : Data.BattlefieldSupportEvent is { } support && support.StartTime <= dSeconds && dSeconds <= support.EndTime
                ? ("A57_TXT_00002", support.EndTime, Data.HolyWarQuest?.RequiredHeroLevel)
            : ((string Key, int End, int? Level)?)null;
        m_textGuideTime.Node.Active = hours != null;
        if (hours is var (strKey, nEnd, nLevel))
            m_textGuideTime.Text = Text(strKey, Times.OfDay(nEnd), nLevel);
    }

    // Shortcut into a dungeon that is open now

    void DisplayDungeonEnterShortCut()
    {
        var open = IsAtHome ? FindOpenDungeon() : null;
        m_trImageDungeonEnterShortCut.Active = open != null;
        if (open is not var (kind, nSeconds))
            return;
        GetLabel(m_trImageDungeonEnterShortCut, "RemainDungeon/TextDungeonName").Text = Text("PUBLIC_DUNINTIME1", kind.Title);
        GetLabel(m_trImageDungeonEnterShortCut, "RemainDungeon/TextRemainingTime").Text = Times.Clock(nSeconds);
        // Bound again on each refresh, because the handler captures the kind found this time.
        Bind(m_trImageDungeonEnterShortCut.Get<Button>(), () => GoTo.Dungeon(kind));
    }

    static bool IsAtHome =>
        !CsIngameData.Instance.MyHeroDead
        && MyHero.Nation?.NationId == MyHero.InitEntranceLocationParam
        && Data.GetContinent(MyHero.LocationId) != null;

    /// <summary>The last one in the list counts. While the hero can't enter it or is looking for company there, none is shown.</summary>
    static (CsDungeonKind, int)? FindOpenDungeon()
    {
        var nNow = (int)MyHero.CurrentDateTime.TimeOfDay.TotalSeconds;
        foreach (var kind in CsDungeonKind.All.Where(kind => kind is { CallsWhenOpen: true, Exists: true }).Reverse())
        {
            // This comes before the hours are checked, so such a kind ends the search even while
            // it is closed. Only a kind that passes and is closed now lets an earlier one have its
            // turn.
            if (kind is not { Lock: null, Plays: not (0, _) })
                return null;
            // Both ends are excluded, so at least one second is left: for hours from 3600 to 7200,
            // 7000 gives 200, and 7200 no longer matches.
            if (kind.Hours.FirstOrDefault(hours => hours.StartTime < nNow && nNow < hours.EndTime) is { } open)
                return kind.IsMatching ? null : (kind, open.EndTime - nNow);
        }
        return null;
    }
}
