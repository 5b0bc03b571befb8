namespace Mrvn;

// Guild and nation call their members to a place. Each call waits its turn in a dialog, and lapses if nobody answers.
public partial class CsSceneMainUI
{
    readonly List<CsGuildCall> m_listCsGuildCall = [];
    readonly List<CsNationCall> m_listCsNationCall = [];
    Guid m_guidNationWarCall;
    float m_flNationWarCallRemainingTime;

    /// <summary>One of each kind a second.</summary>
    void ExpireCalls()
    {
        if (m_listCsGuildCall.Find(call => call.RemainingTime <= Time.Real) is { } guildCall)
            GuildCallRemove(guildCall);
        if (m_guidNationWarCall != default && m_flNationWarCallRemainingTime <= Time.Real)
            NationWarCallRemove();
        if (m_listCsNationCall.Find(call => call.RemainingTime <= Time.Real) is { } nationCall)
            NationCallRemove(nationCall);
    }

    static bool IsOnContinentOrIsland => CsGuildManager.IsOnIsland || CsGameData.Instance.GetContinent(MyHero.LocationId) != null;

    static bool IsOwnNationAtWar => CsNationWarManager.Instance.GetNationWarDeclaration(MyHero.Nation?.NationId ?? 0)?.Status == (int)EnNationWarDeclaration.Current;

    /// <summary>Whoever is too young, has fallen or is in a dungeon doesn't hear it. One call at a time is shown.</summary>
    void OnEventGuildCalled(CsGuildCall csGuildCall)
    {
        if (CsGuildManager.Instance.Guild == null || MyHero.Level < CsGameConfig.Instance.PvpMinHeroLevel || !IsOnContinentOrIsland || CsIngameData.Instance.MyHeroDead)
            return;
        m_listCsGuildCall.Add(csGuildCall);
        if (m_listCsGuildCall.Count == 1)
            ShowGuildCall(csGuildCall);
    }

    void GuildCallRemove(CsGuildCall csGuildCall)
    {
        m_listCsGuildCall.Remove(csGuildCall);
        if (CsGuildManager.Instance.Guild != null && !IsOwnNationAtWar && IsOnContinentOrIsland && m_listCsGuildCall.FirstOrDefault() is { } next)
        {
            ShowGuildCall(next);
            return;
        }
        m_listCsGuildCall.Clear();
        Hub.OnEventTimerModalClose(EnTimerModalType.GuildModal);
    }

    void ShowGuildCall(CsGuildCall csGuildCall) => Hub.OnEventTimerConfirm(EnTimerModalType.GuildModal,
        string.Format(Text("A58_TXT_01012"), CsGameData.Instance.GetGuildMemberGrade(csGuildCall.CallerMemberGrade)?.Name, csGuildCall.CallerName),
        () => OnClickGuildCallAccept(csGuildCall), () => GuildCallRemove(csGuildCall), csGuildCall.RemainingTime);

    void OnClickGuildCallAccept(CsGuildCall csGuildCall)
    {
        if (CsGuildManager.Instance.Guild != null && !IsOwnNationAtWar && IsOnContinentOrIsland)
        {
            CsGuildManager.Instance.SendGuildCallTransmission(csGuildCall.Id);
            GuildCallRemove(csGuildCall);
            return;
        }
        Hub.OnEventToastMessage(EnToastType.Normal, Text(CsGuildManager.Instance.Guild != null && IsOwnNationAtWar ? "A58_TXT_02020" : "A58_TXT_02019"));
        m_listCsGuildCall.Clear();
        Hub.OnEventTimerModalClose(EnTimerModalType.GuildModal);
    }

    static bool MayFollowNation => !IsOwnNationAtWar && MyHero.Level >= CsGameConfig.Instance.PvpMinHeroLevel && IsWhereCallsReach;

    /// <summary>Whoever is too young, has fallen or is in a dungeon doesn't hear it. One call at a time is shown.</summary>
    void OnEventNationCalled(CsNationCall csNationCall)
    {
        if (MyHero.Level < CsGameConfig.Instance.PvpMinHeroLevel || !IsWhereCallsReach || CsIngameData.Instance.MyHeroDead)
            return;
        m_listCsNationCall.Add(csNationCall);
        if (m_listCsNationCall.Count == 1)
            ShowNationCall(csNationCall);
    }

    static bool IsWhereCallsReach => IsOnContinentOrIsland || MyHero.LocationId == CsGameData.Instance.UndergroundMaze?.LocationId;

    void NationCallRemove(CsNationCall csNationCall)
    {
        m_listCsNationCall.Remove(csNationCall);
        if (MayFollowNation && m_listCsNationCall.FirstOrDefault() is { } next)
        {
            ShowNationCall(next);
            return;
        }
        m_listCsNationCall.Clear();
        Hub.OnEventTimerModalClose(EnTimerModalType.NationModal);
    }

    // The message keeps a place for the seconds that are left.
    void ShowNationCall(CsNationCall csNationCall) => Hub.OnEventTimerConfirm(EnTimerModalType.NationModal,
        string.Format(Text("A70_TXT_03001"), csNationCall.CallerNationNoblesse?.Name, csNationCall.CallerName, "{0}"),
        () => OnClickNationCallAccept(csNationCall), () => NationCallRemove(csNationCall), csNationCall.RemainingTime);

    void OnClickNationCallAccept(CsNationCall csNationCall)
    {
        if (!MayFollowNation)
        {
            m_listCsNationCall.Clear();
            Hub.OnEventTimerModalClose(EnTimerModalType.NationModal);
            Hub.OnEventToastMessage(EnToastType.Normal, Text("A61_ERROR_00802"));
            return;
        }
        if (CsCartManager.Instance.MyHeroRidingCart)
            Hub.OnEventToastMessage(EnToastType.Error, Text("PUBLIC_ERROR_CART"));
        else
            CsCommandEventManager.Instance.SendNationCallTransmission(csNationCall.Id);
        NationCallRemove(csNationCall);
    }

    /// <summary>Of the calls to the war only one is shown; a later one takes its place when it is followed. Who has fallen may be up again in time.</summary>
    void OnEventNationWarCall(Guid guidCallerId, string strCallerName, int nNoblesseId)
    {
        if (CsGameData.Instance.GetContinent(MyHero.LocationId) == null || MyHero.Level < CsGameConfig.Instance.PvpMinHeroLevel)
            return;
        m_guidNationWarCall = guidCallerId;
        if (m_flNationWarCallRemainingTime > Time.Real)
            return;
        m_flNationWarCallRemainingTime = Time.Real + CsGameConfig.Instance.NationCallLifetime;
        Hub.OnEventTimerConfirm(EnTimerModalType.NationModal, string.Format(Text("A70_TXT_03001"), CsGameData.Instance.GetNationNoblesse(nNoblesseId)?.Name, strCallerName, "{0}"),
            OnClickNationWarCallAccept, NationWarCallRemove, m_flNationWarCallRemainingTime);
    }

    void OnClickNationWarCallAccept()
    {
        CsNationWarManager.Instance.SendNationWarCallTransmission();
        NationWarCallRemove();
    }

    void NationWarCallRemove()
    {
        (m_guidNationWarCall, m_flNationWarCallRemainingTime) = (default, 0);
        Hub.OnEventTimerModalClose(EnTimerModalType.NationModal);
    }
}
