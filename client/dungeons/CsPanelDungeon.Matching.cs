namespace Mrvn;

// The search for companions. It continues when its window is closed.
public partial class CsPanelDungeon
{
    /// <summary>Rounds to the nearest second, so that a countdown of 30 s starts with 30.</summary>
    const float c_flNearest = .5f;

    static string Matching(string strPath) => "MatchingState/ImageBackground/" + strPath;

    void InitializeMatching()
    {
        Bind(Get<Button>(Matching("ButtonClose")), ClosePopupMatching);
        Bind(Get<Button>(Matching("ButtonMatcingCahcel")), () => CsDungeonKind.Searched?.StopSearch());
        Bind(Get<Button>(Matching("ButtonProgress")), () => Hub.OnEventOpenPopupHalidomCollection(true));
        EscapeKey.Closes(Get<Node>("MatchingState"), ClosePopupMatching);
    }

    [Hears("EventDungeonMatchingStart", "EventOpenPopupMatching")]
    void OpenPopupMatching()
    {
        Get<Node>("MatchingState").Active = true;
        UpdateMatchingState();
    }

    [Hears("EventCloseAllPopup")]
    void ClosePopupMatching() => Get<Node>("MatchingState").Active = false;

    /// <summary>Another search may have begun in the meantime.</summary>
    [Hears("EventDungeonMatchingChanged")]
    void UpdateMatchingState()
    {
        if (CsDungeonKind.Searched is not { } kind)
        {
            ClosePopupMatching();
            return;
        }
        var (enState, flEndsAt) = kind.Matching;
        UI.SetImage(Get<Node>(Matching("ImageIcon")),
            Enum.TryParse<EnTodayTaskType>(kind.Dungeon.ToString(), out var enTask)
                ? $"GUI/Common/todaytask_{(int)enTask}"
                : $"GUI/PopupDungeon/frm_dungeon_{kind.Picture}"
        );
        GetLabel(Matching("TextPopupName")).Text = kind.Title;
        GetLabel(Matching("TextState")).Text = Text(enState == EnDungeonMatchingState.MatchComplete ? "PUBLIC_MATCH_4" : "PUBLIC_MATCH_1");
        GetLabel(Matching("ButtonMatcingCahcel/Text")).Text = Text(
            enState == EnDungeonMatchingState.MatchComplete ? "PUBLIC_MATCH_BTN2" : "PUBLIC_MATCH_BTN1"
        );
        CsCountDown.Start(GetLabel(Matching("TextTime")), flEndsAt + c_flNearest, seconds => TimeOf(enState, flEndsAt, seconds));
        DrawHalidomProgress(kind);
    }

    /// <summary>A search that ends by itself says why, or the player would still wait for the others.</summary>
    void OnEventDungeonMatchingBanished(EnMatchingRoomBanishedType enReason) =>
        Hub.OnEventToastMessage(EnToastType.Normal, Text("PUBLIC_MATCH_" + enReason.ToString().ToUpperInvariant()));

    static string TimeOf(EnDungeonMatchingState enState, float flEndsAt, int nSeconds) => enState switch
    {
        EnDungeonMatchingState.Matching => Text("PUBLIC_MATCH_2"),
        _ when flEndsAt <= 0 => "",
        EnDungeonMatchingState.MatchReady => Text("PUBLIC_MATCH_3", nSeconds),
        _ => Text("PUBLIC_MATCH_5", nSeconds),
    };

    /// <summary>While waiting for the altar of fear, the player sees how many of its relics the hero has.</summary>
    void DrawHalidomProgress(CsDungeonKind kind)
    {
        Get<Node>(Matching("ButtonProgress")).Active = kind.Dungeon == EnDungeon.FearAltar;
        GetLabel(Matching("ButtonProgress/Text")).Text = HalidomProgress;
    }

    static string HalidomProgress =>
        Text("A116_TXT_00002", MyHero.WeeklyFearAltarHalidomList.Count, Data.FearAltar?.FearAltarHalidomList.Count ?? 0);
}
