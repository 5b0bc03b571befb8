/*
 * Requests money buffs in three dungeons and applies what the server answers. The kinds differ in
 * their message bodies, error keys and events but share one path: a Send method goes through
 * ActivateMoneyBuff, a successful response through MoneyBuffActivated, and both finish and cancel
 * through MoneyBuffEnded. They also share the remembered buff id and the end time. The handlers
 * take no id from the response, so the id stored with the request decides which buff is applied.
 */
using ClientCommon;

namespace Mrvn;

// Blessings that last a while, bought inside: in Zivezo's room, in the tomb and on the ship. There is one at a time.
// The menu bar reads how long it lasts, so nobody has to hear the events of the three kinds.
public partial class CsDungeonManager
{
    /// <summary>Of the last request.</summary>
    [As(null)] int m_nBuffId;

    /// <summary>How long the hero is blessed, on the real-time clock; 0 if it isn't.</summary>
    [OfRun] float m_flMoneyBuffEnd;

    /// <summary>
    /// The comparison is strict: with an end of 130 this is true at 129.9 and false at 130.
    /// </summary>
    public bool IsBlessed => m_flMoneyBuffEnd > Time.Real;

    void ActivateMoneyBuff(CommandBody body, int nBuffId)
    {
        // The id is kept only when Command returns true; otherwise the earlier id stays, because
        // MoneyBuffActivated will look up whatever is stored here.
        if (Command(body))
            m_nBuffId = nBuffId;
    }

    /// <summary>
    /// The amounts are totals, not differences, so they overwrite the hero's values instead of
    /// being added to them.
    /// </summary>
    void MoneyBuffActivated(int nMaxHp, long lGold, int nOwnDia, int nUnOwnDia, Delegate? tell)
    {
        (MyHero.MaxHp, MyHero.Gold, MyHero.OwnDia, MyHero.UnOwnDia) = (nMaxHp, lGold, nOwnDia, nUnOwnDia);
        MyHero.UpdateBattlePower(false);
        CsBuffDebuffManager.Instance.SetMoneyBuff(m_nBuffId);
        // A Lifetime of 30 at clock 100 gives an end of 130. An id without game data counts as 0
        // seconds, so the end is the present moment and IsBlessed is false at once.
        m_flMoneyBuffEnd = Time.Real + (CsGameData.Instance.GetMoneyBuff(m_nBuffId)?.Lifetime ?? 0);
        tell?.Invoke();
    }

    /// <summary>
    /// Serves a buff that ran out as well as one that was cancelled; listeners learn which only
    /// from the event passed as tell.
    /// </summary>
    void MoneyBuffEnded(int nMaxHp, int nHp, Delegate? tell)
    {
        MyHero.MaxHp = nMaxHp;
        MyHero.Hp = nHp;
        MyHero.UpdateBattlePower(false);
        CsBuffDebuffManager.Instance.ResetDungeonBuffDebuffAttrFactor();
        // A cancel can come at 110 when the end is 130, so the time is cleared here, before
        // listeners ask IsBlessed.
        m_flMoneyBuffEnd = 0;
        tell?.Invoke();
    }

    // Zivezo's room

    public event Delegate? EventOsirisRoomMoneyBuffActivate;
    public event Delegate? EventOsirisRoomMoneyBuffFinished;
    public event Delegate? EventOsirisRoomMoneyBuffCancel;

    public void SendOsirisRoomMoneyBuffActivate(int nBuffId) => ActivateMoneyBuff(new OsirisRoomMoneyBuffActivateCommandBody { buffId = nBuffId }, nBuffId);

    void OnEventResOsirisRoomMoneyBuffActivate(int nReturnCode, OsirisRoomMoneyBuffActivateResponseBody responseBody)
    {
        // On failure the hero's money and the end time stay as they were and the activation event
        // is not raised.
        if (Succeeded(nReturnCode, "A124_ERROR_005", 3))
            MoneyBuffActivated(responseBody.maxHP, responseBody.gold, responseBody.ownDia, responseBody.unOwnDia, EventOsirisRoomMoneyBuffActivate);
    }

    void OnEventEvtOsirisRoomMoneyBuffFinished(SEBOsirisRoomMoneyBuffFinishedEventBody eventBody) => MoneyBuffEnded(eventBody.maxHP, eventBody.hp, EventOsirisRoomMoneyBuffFinished);
    void OnEventEvtOsirisRoomMoneyBuffCancel(SEBOsirisRoomMoneyBuffCancelEventBody eventBody) => MoneyBuffEnded(eventBody.maxHP, eventBody.hp, EventOsirisRoomMoneyBuffCancel);

    // The tomb

    public event Delegate? EventAnkouTombMoneyBuffActivate;
    public event Delegate? EventAnkouTombMoneyBuffFinished;
    public event Delegate? EventAnkouTombMoneyBuffCancel;

    public void SendAnkouTombMoneyBuffActivate(int nBuffId) => ActivateMoneyBuff(new AnkouTombMoneyBuffActivateCommandBody { buffId = nBuffId }, nBuffId);

    void OnEventResAnkouTombMoneyBuffActivate(int nReturnCode, AnkouTombMoneyBuffActivateResponseBody responseBody)
    {
        if (Succeeded(nReturnCode, "A162_ERROR_007", 3))
            MoneyBuffActivated(responseBody.maxHP, responseBody.gold, responseBody.ownDia, responseBody.unOwnDia, EventAnkouTombMoneyBuffActivate);
    }

    void OnEventEvtAnkouTombMoneyBuffFinished(SEBAnkouTombMoneyBuffFinishedEventBody eventBody) => MoneyBuffEnded(eventBody.maxHP, eventBody.hp, EventAnkouTombMoneyBuffFinished);
    void OnEventEvtAnkouTombMoneyBuffCancel(SEBAnkouTombMoneyBuffCancelEventBody eventBody) => MoneyBuffEnded(eventBody.maxHP, eventBody.hp, EventAnkouTombMoneyBuffCancel);

    // The ship

    public event Delegate? EventTradeShipMoneyBuffActivate;
    public event Delegate? EventTradeShipMoneyBuffFinished;
    public event Delegate? EventTradeShipMoneyBuffCancel;

    public void SendTradeShipMoneyBuffActivate(int nBuffId) => ActivateMoneyBuff(new TradeShipMoneyBuffActivateCommandBody { buffId = nBuffId }, nBuffId);

    void OnEventResTradeShipMoneyBuffActivate(int nReturnCode, TradeShipMoneyBuffActivateResponseBody responseBody)
    {
        if (Succeeded(nReturnCode, "A164_ERROR_007", 3))
            MoneyBuffActivated(responseBody.maxHP, responseBody.gold, responseBody.ownDia, responseBody.unOwnDia, EventTradeShipMoneyBuffActivate);
    }

    /// <summary>
    /// The end time belongs to all three kinds, so this clears it without checking which kind had
    /// set it.
    /// </summary>
    void OnEventEvtTradeShipMoneyBuffFinished(SEBTradeShipMoneyBuffFinishedEventBody eventBody) => MoneyBuffEnded(eventBody.maxHP, eventBody.hp, EventTradeShipMoneyBuffFinished);
    void OnEventEvtTradeShipMoneyBuffCancel(SEBTradeShipMoneyBuffCancelEventBody eventBody) => MoneyBuffEnded(eventBody.maxHP, eventBody.hp, EventTradeShipMoneyBuffCancel);
}
