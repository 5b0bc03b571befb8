/*
 * Opens a separate reward window when the ruins are cleared and holds on to it, so that it can be
 * closed again; a failed run goes to Ended instead.
 */
using ClientCommon;

namespace Mrvn;

public partial class CsPanelDungeon
{
    // The ruins show their rewards in a window of their own.

    CsPopupRuinsReclaimClear? m_popupRuinsReclaimClear;

    void OnEventRuinsReclaimClear(
        PDItemBooty[] aBooty,
        PDItemBooty randomBooty,
        Guid guidTerminator,
        string strMonsterTerminator,
        PDItemBooty terminatorBooty,
        Guid guidAttackKing,
        string strUltimateAttackKing,
        PDItemBooty attackKingBooty,
        Guid guidVolunteer,
        string strPartyVolunteer,
        PDItemBooty volunteerBooty
    )
    {
        m_kind = CsDungeonKind.Now;
        CsPanelModal.WithdrawQuestion();
        // A window from an earlier clear has to go first. Otherwise the field would be overwritten
        // and the old window could no longer be closed from here.
        CloseRuinsReclaimClear();
        m_popupRuinsReclaimClear = Popup.Open<CsPopupRuinsReclaimClear>("GUI/MainUI/PopupRuinsReclaimClear", layer: Node)!;
        m_popupRuinsReclaimClear.Show(
            aBooty,
            randomBooty,
            strMonsterTerminator,
            strUltimateAttackKing,
            strPartyVolunteer,
            OnClickExitDungeon
        );
        Hub.OnEventVisibleMainUI(false);
    }

    void OnEventRuinsReclaimFail() => Ended(new(false));

    void CloseRuinsReclaimClear()
    {
        // Lets the method be called when no window is open, as on the first clear.
        if (m_popupRuinsReclaimClear == null)
            return;
        m_popupRuinsReclaimClear.Node.DestroyNow();
        m_popupRuinsReclaimClear = null;
    }
}
