namespace Mrvn;

// Guild and nation call their members to a place. Calls are asked in the order in which they came, and lapse if nobody answers.
public partial class CsSceneMainUI
{
    readonly List<CsGuildCall> m_listCsGuildCall = [];
    readonly List<CsNationCall> m_listCsNationCall = [];

    /// <summary>To the war. Of such calls only one is asked; a later one takes its place when it is followed.</summary>
    Question? m_nationWarCall;

    /// <summary>Who doesn't answer doesn't come. One of each kind a second.</summary>
    void ExpireCalls()
    {
        if (m_listCsGuildCall.Find(call => call.RemainingTime <= Time.Real) is { } guildCall)
            GuildCallRemove(guildCall);
        if (m_listCsNationCall.Find(call => call.RemainingTime <= Time.Real) is { } nationCall)
            NationCallRemove(nationCall);
    }

    static bool IsOnContinentOrIsland => CsGuildManager.IsOnIsland || CsGameData.Instance.GetContinent(MyHero.LocationId) != null;

    static bool IsOwnNationAtWar => CsNationWarManager.Instance.GetNationWarDeclaration(MyHero.Nation?.NationId ?? 0)?.Status == (int)EnNationWarDeclaration.Current;

    // The guild

    static bool MayFollowGuild => Guilds.Guild != null && !IsOwnNationAtWar && IsOnContinentOrIsland;

    IEnumerable<Question> GuildCalls => m_listCsGuildCall.AsEnumerable().Reverse().Select(call => new Question(
        call.Id, string.Format(Text("A58_TXT_01012"), OfficeOf(call.CallerMemberGrade), call.CallerName), () => OnClickGuildCallAccept(call), () => GuildCallRemove(call), call.RemainingTime));

    /// <summary>Whoever is too young, has fallen or is in a dungeon doesn't hear it.</summary>
    void OnEventGuildCalled(CsGuildCall csGuildCall)
    {
        if (Guilds.Guild == null || MyHero.Level < CsGameConfig.Instance.PvpMinHeroLevel || !IsOnContinentOrIsland || CsIngameData.Instance.MyHeroDead)
            return;
        m_listCsGuildCall.Add(csGuildCall);
        AskGuildQuestions();
    }

    void OnClickGuildCallAccept(CsGuildCall csGuildCall)
    {
        if (MayFollowGuild)
            Guilds.SendGuildCallTransmission(csGuildCall.Id);
        else
            Toast(IsOwnNationAtWar ? "A58_TXT_02020" : "A58_TXT_02019");
        GuildCallRemove(csGuildCall);
    }

    /// <summary>Who can't follow one can't follow the others.</summary>
    void GuildCallRemove(CsGuildCall csGuildCall)
    {
        m_listCsGuildCall.RemoveAll(call => call == csGuildCall || !MayFollowGuild);
        AskGuildQuestions();
    }

    // The nation

    static bool MayFollowNation => !IsOwnNationAtWar && MyHero.Level >= CsGameConfig.Instance.PvpMinHeroLevel && IsWhereCallsReach;
    static bool IsWhereCallsReach => IsOnContinentOrIsland || MyHero.LocationId == CsGameData.Instance.UndergroundMaze?.LocationId;

    Questions NationQuestions => field ??= new(EnTimerModalType.NationModal, () => [.. NationCalls, .. m_nationWarCall == null ? [] : new[] { m_nationWarCall }], bInterrupt: true);

    IEnumerable<Question> NationCalls => m_listCsNationCall.AsEnumerable().Reverse().Select(call => new Question(
        call.Id, CallOf(call.CallerNationNoblesse, call.CallerName), () => OnClickNationCallAccept(call), () => NationCallRemove(call), call.RemainingTime));

    /// <summary>The message keeps a place for the seconds that are left.</summary>
    static string CallOf(CsNationNoblesse? csCaller, string strCaller) => string.Format(Text("A70_TXT_03001"), csCaller?.Name, strCaller, "{0}");

    /// <summary>Whoever is too young, has fallen or is in a dungeon doesn't hear it.</summary>
    void OnEventNationCalled(CsNationCall csNationCall)
    {
        if (MyHero.Level < CsGameConfig.Instance.PvpMinHeroLevel || !IsWhereCallsReach || CsIngameData.Instance.MyHeroDead)
            return;
        m_listCsNationCall.Add(csNationCall);
        NationQuestions.Update();
    }

    void OnClickNationCallAccept(CsNationCall csNationCall)
    {
        if (!MayFollowNation)
            Toast("A61_ERROR_00802");
        else if (CsCartManager.Instance.IsMyHeroRidingCart)
            Hub.OnEventToastMessage(EnToastType.Error, Text("PUBLIC_ERROR_CART"));
        else
            CsCommandEventManager.Instance.SendNationCallTransmission(csNationCall.Id);
        NationCallRemove(csNationCall);
    }

    void NationCallRemove(CsNationCall csNationCall)
    {
        m_listCsNationCall.RemoveAll(call => call == csNationCall || !MayFollowNation);
        NationQuestions.Update();
    }

    /// <summary>Who has fallen may be up again in time.</summary>
    void OnEventNationWarCall(Guid guidCallerId, string strCallerName, int nNoblesseId)
    {
        if (CsGameData.Instance.GetContinent(MyHero.LocationId) == null || MyHero.Level < CsGameConfig.Instance.PvpMinHeroLevel || m_nationWarCall?.End > Time.Real)
            return;
        var flEnd = Time.Real + CsGameConfig.Instance.NationCallLifetime;
        m_nationWarCall = new(flEnd, CallOf(CsGameData.Instance.GetNationNoblesse(nNoblesseId), strCallerName), () => OnClickNationWarCall(true), () => OnClickNationWarCall(false), flEnd);
        NationQuestions.Update();
    }

    void OnClickNationWarCall(bool bAccept)
    {
        m_nationWarCall = null;
        if (bAccept)
            CsNationWarManager.Instance.SendNationWarCallTransmission();
        NationQuestions.Update();
    }
}
