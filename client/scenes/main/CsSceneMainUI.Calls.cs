namespace Mrvn;

// Calls by the guild or the nation to join them at a place. They are offered in the order in which they arrived, and expire if nobody
// answers.
public partial class CsSceneMainUI
{
    readonly List<CsGuildCall> m_listCsGuildCall = [];
    readonly List<CsNationCall> m_listCsNationCall = [];

    /// <summary>The current call to a nation war. Only one is offered at a time, but accepting it follows the latest call.</summary>
    Question? m_nationWarCall;

    /// <summary>Removes expired calls, one of each kind per second.</summary>
    void ExpireCalls()
    {
        if (m_listCsGuildCall.Find(call => call.RemainingTime <= Time.Real) is { } guildCall)
            GuildCallRemove(guildCall);
        if (m_listCsNationCall.Find(call => call.RemainingTime <= Time.Real) is { } nationCall)
            NationCallRemove(nationCall);
    }

    /// <summary>A hero whose dungeon is still loading has already left.</summary>
    static bool IsOnContinent =>
        CsUIData.Instance.DungeonInNow == EnDungeon.None && CsGameData.Instance.GetContinent(MyHero.LocationId) != null;

    static bool IsOnContinentOrIsland => CsGuildManager.IsOnIsland || IsOnContinent;

    static bool IsOwnNationAtWar =>
        CsNationWarManager.Instance.GetNationWarDeclaration(MyHero.Nation?.NationId ?? 0)?.Status == (int)EnNationWarDeclaration.Current;

    // Guild calls

    static bool MayFollowGuild => Guilds.Guild != null && !IsOwnNationAtWar && IsOnContinentOrIsland;

    IEnumerable<Question> GuildCalls => m_listCsGuildCall.AsEnumerable().Reverse().Select(call => new Question(
        call.Id,
        string.Format(Text("A58_TXT_01012"), OfficeOf(call.CallerMemberGrade), call.CallerName),
        () => OnClickGuildCallAccept(call),
        () => GuildCallRemove(call),
        call.RemainingTime
    ));

    /// <summary>Ignored if the hero's level is too low, or if the hero is in a dungeon. A dead hero may be revived in time.</summary>
    void OnEventGuildCalled(CsGuildCall csGuildCall)
    {
        if (Guilds.Guild == null || MyHero.Level < CsGameConfig.Instance.PvpMinHeroLevel || !IsOnContinentOrIsland)
            return;
        m_listCsGuildCall.Add(csGuildCall);
        AskGuildQuestions();
    }

    void OnClickGuildCallAccept(CsGuildCall csGuildCall)
    {
        if (MayFollowGuild)
            Guilds.SendGuildCallTransmission(csGuildCall.Id);
        else
            Toast(
                Guilds.Guild == null ? "A58_TXT_02019"
                : IsOwnNationAtWar ? "A58_TXT_02020"
                : "A58_TXT_02017" // the hero has gone into a dungeon since
            );
        GuildCallRemove(csGuildCall);
    }

    /// <summary>If the hero can't follow this call, the others can't be followed either.</summary>
    void GuildCallRemove(CsGuildCall csGuildCall)
    {
        m_listCsGuildCall.RemoveAll(call => call == csGuildCall || !MayFollowGuild);
        AskGuildQuestions();
    }

    // Nation calls

    static bool MayFollowNation => !IsOwnNationAtWar && MyHero.Level >= CsGameConfig.Instance.PvpMinHeroLevel && IsWhereCallsReach;

    /// <summary>Calls also reach heroes in the maze, or on the way there.</summary>
    static bool IsWhereCallsReach =>
        IsOnContinentOrIsland
        || CsUIData.Instance.DungeonInNow == EnDungeon.UndergroundMaze
        || MyHero.LocationId == CsGameData.Instance.UndergroundMaze?.LocationId;

    Questions NationQuestions =>
        field ??= new(
            EnTimerModalType.NationModal,
            () => [.. NationCalls, .. m_nationWarCall == null || !IsOnContinent ? [] : new[] { m_nationWarCall }],
            bInterrupt: true
        );

    IEnumerable<Question> NationCalls => m_listCsNationCall.AsEnumerable().Reverse().Select(call => new Question(
        call.Id,
        CallOf(call.CallerNationNoblesse, call.CallerName),
        () => OnClickNationCallAccept(call),
        () => NationCallRemove(call),
        call.RemainingTime
    ));

    /// <summary>Leaves a placeholder for the remaining seconds.</summary>
    static string CallOf(CsNationNoblesse? csCaller, string strCaller) =>
        string.Format(Text("A70_TXT_03001"), csCaller?.Name, strCaller, "{0}");

    /// <summary>Ignored if the hero's level is too low, or if the hero is dead or in a dungeon.</summary>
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

    /// <summary>Also offered to a dead hero, who may be revived in time.</summary>
    void OnEventNationWarCall(Guid guidCallerId, string strCallerName, int nNoblesseId)
    {
        if (
            !IsOnContinent
            || MyHero.Level < CsGameConfig.Instance.PvpMinHeroLevel
            || m_nationWarCall?.End > Time.Real
        )
            return;
        var flEnd = Time.Real + CsGameConfig.Instance.NationCallLifetime;
        m_nationWarCall = new(
            flEnd,
            CallOf(CsGameData.Instance.GetNationNoblesse(nNoblesseId), strCallerName),
            () => OnClickNationWarCall(true),
            () => OnClickNationWarCall(false),
            flEnd
        );
        NationQuestions.Update();
    }

    void OnClickNationWarCall(bool bAccept)
    {
        m_nationWarCall = null;
        if (bAccept)
            CsNationWarManager.Instance.SendNationWarCallTransmission();
        NationQuestions.Update();
    }

    void OnEventNationWarFinished(Guid guidDeclarationId, int nWinNationId)
    {
        if (IsOwnNationAtWar)
            return;
        m_nationWarCall = null;
        NationQuestions.Update();
    }
}
