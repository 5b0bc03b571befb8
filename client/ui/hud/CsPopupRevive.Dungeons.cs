namespace Mrvn;

// In dungeons the player can wait until the hero may revive, or leave.
public partial class CsPopupRevive
{
    const float c_flWhole = 10_000;

    Button m_buttonAbandon;
    float m_flDungeonRevivalWatingTime;

    /// <summary>The kind of dungeon in which the hero died.</summary>
    CsDungeonKind? Kind => Array.Find(CsDungeonKind.All, kind => kind.ReviveLocation == m_enReviveLocationType);

    void InitializeDungeonRevive()
    {
        GetChoice("ButtonContryRevive").Active = false;
        m_textWatingTime.Text = "";
        BindSaftyRevive(OnClickDungeonSaftyRevive, "");
        m_buttonSaftyRevive.Interactable = false;
        var abandon = GetChoice("ButtonAbandon");
        m_buttonAbandon = abandon.Get<Button>();
        Bind(m_buttonAbandon, OnClickDungeonExit);
        GetLabel(abandon, "TextName").Text = Text("A35_TXT_00009");
        GetLabel(abandon, "TextMove").Text = Text("A35_TXT_00010");
        abandon.Active = true;
        var nWaitingTime = Kind?.RevivalWaitingTime ?? 0;
        m_textSaftyReviveMove.Text = Text("A35_TXT_00007", nWaitingTime);
        m_flDungeonRevivalWatingTime = Time.Real + nWaitingTime - GetSafeRevivalWaitingDecTime(nWaitingTime);
    }

    static int GetSafeRevivalWaitingDecTime(int nSafeRevivalWaitingTime) =>
        (int)((Artifact?.SafeRevivalWaitingDecRate ?? 0) / c_flWhole * nSafeRevivalWaitingTime);

    float DungeonWaitingTime => m_flDungeonRevivalWatingTime - Time.Real;

    void UpdateDungeonRevive()
    {
        if (m_textSaftyReviveMove == null)
            return;
        m_textSaftyReviveMove.Text = DungeonWaitingTime > 0 ? Text("A35_TXT_00007", DungeonWaitingTime.ToString("#0")) : "";
        m_buttonSaftyRevive.Interactable = DungeonWaitingTime <= 0;
    }

    void OnClickDungeonSaftyRevive()
    {
        if (DungeonWaitingTime <= 0 && !HasChosen)
            Kind?.Revive();
    }

    /// <summary>The popup stays until the server has let the hero out; otherwise the player couldn't try again.</summary>
    void OnClickDungeonExit()
    {
        if (CsDungeonKind.Now is { } kind)
            Ask(Text("A13_TXT_03003"), kind.Leave, null);
    }

    [Hears("EventMainQuestDungeonSaftyRevive", "EventDungeonRevive", "EventDungeonLeft")]
    void OnDungeonGoesOn() => ClosePopup();

    /// <summary>The run is over. A fallen hero can only wait for the result, so the main screen stays hidden.</summary>
    [Hears(
        "EventDungeonResult",
        "EventMainQuestDungeonClear",
        "EventMainQuestDungeonFail",
        "EventRuinsReclaimClear",
        "EventRuinsReclaimFail",
        "EventInfiniteWarClear")]
    void OnDungeonEnds() => ClosePopup(bGetsUp: false);
}
