namespace Mrvn;

// In dungeons the hero waits for the way back in, or leaves. Each kind of dungeon adds its line to the two tables.
public partial class CsPopupRevive
{
    const float c_flWhole = 10_000;

    Button m_buttonAbandon;
    float m_flDungeonRevivalWatingTime;

    /// <summary>Seconds that the dungeon makes the hero wait, and how it takes him back.</summary>
    (int WaitingTime, Action Revive)? DungeonRevive => m_enReviveLocationType switch
    {
        EnReviveLocationType.MainQuestDungeon => (CsMainQuestDungeonManager.Instance.MainQuestDungeon?.SafeRevivalWaitingTime ?? 0, CsMainQuestDungeonManager.Instance.SendMainQuestDungeonSaftyRevive),
        _ => null,
    };

    static Action? DungeonAbandon => UI.DungeonInNow switch
    {
        EnDungeon.MainQuestDungeon => CsMainQuestDungeonManager.Instance.SendMainQuestDungeonAbandon,
        _ => null,
    };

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
        var nWaitingTime = DungeonRevive?.WaitingTime ?? 0;
        m_textSaftyReviveMove.Text = Text("A35_TXT_00007", nWaitingTime);
        m_flDungeonRevivalWatingTime = Time.Real + nWaitingTime - GetSafeRevivalWaitingDecTime(nWaitingTime);
    }

    static int GetSafeRevivalWaitingDecTime(int nSafeRevivalWaitingTime) => (int)((Artifact?.SafeRevivalWaitingDecRate ?? 0) / c_flWhole * nSafeRevivalWaitingTime);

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
        if (DungeonWaitingTime <= 0)
            DungeonRevive?.Revive();
    }

    void OnClickDungeonExit()
    {
        if (DungeonAbandon is { } abandon)
            Ask(Text("A13_TXT_03003"), () => { abandon(); ClosePopup(); }, null);
    }

    void OnEventMainQuestDungeonSaftyRevive() => ClosePopup();
}
