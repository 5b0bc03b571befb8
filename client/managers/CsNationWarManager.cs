using ClientCommon;

namespace Mrvn;

/// <summary>Nation wars: who has declared war on whom, and the course of the player's own nation's war.</summary>
[Properties]
public partial class CsNationWarManager : CsManager
{
    public static CsNationWarManager Instance => CsSingleton<CsNationWarManager>.GetInstance();

    /// <summary>Declared, current and past wars.</summary>
    readonly List<CsNationWarDeclaration> m_listNationWarDeclaration = [];

    [Weekly] int m_nWeeklyNationWarDeclarationCount;

    /// <summary>Whether the hero took part in the latest war.</summary>
    bool m_bNationWarJoined;

    public event Delegate? EventMyNationWarDeclaration;
    public event Delegate<PDNationWarHistory[]>? EventNationWarHistory;
    public event Delegate<CsNationWarDeclaration>? EventNationWarDeclaration;
    public event Delegate<Guid>? EventNationWarStart;
    public event Delegate<Guid, int>? EventNationWarFinished;

    public override void Login(HeroLoginResponseBody login) =>
        Init(
            nationWarDeclarations: login.nationWarDeclarations, nWeeklyNationWarDeclarationCount: login.weeklyNationWarDeclarationCount,
            bNationWarJoined: login.nationWarJoined,
            nNationWarKillCount: login.nationWarKillCount,
            nNationWarAssistCount: login.nationWarAssistCount,
            nNationWarDeadCount: login.nationWarDeadCount, nNationWarImmediateRevivalCount: login.nationWarImmediateRevivalCount,
            nDailyNationWarFreeTransmissionCount: login.dailyNationWarFreeTransmissionCount,
            nDailyNationWarPaidTransmissionCount: login.dailyNationWarPaidTransmissionCount,
            nDailyNationWarCallCount: login.dailyNationWarCallCount,
            flNationWarCallRemainingCoolTime: login.nationWarCallRemainingCoolTime,
            nDailyNationWarConvergingAttackCount: login.dailyNationWarConvergingAttackCount,
            flNationWarConvergingAttackRemainingCoolTime: login.nationWarConvergingAttackRemainingCoolTime,
            nNationWarConvergingAttackTargetArrangeId: login.nationWarConvergingAttackTargetArrangeId,
            nationWarMonsterInsts: login.nationWarMonsterInsts);

    public void Init(
        PDNationWarDeclaration[]? nationWarDeclarations, int nWeeklyNationWarDeclarationCount, bool bNationWarJoined,
        int nNationWarKillCount, int nNationWarAssistCount, int nNationWarDeadCount, int nNationWarImmediateRevivalCount,
        int nDailyNationWarFreeTransmissionCount, int nDailyNationWarPaidTransmissionCount, int nDailyNationWarCallCount,
        float flNationWarCallRemainingCoolTime, int nDailyNationWarConvergingAttackCount,
        float flNationWarConvergingAttackRemainingCoolTime, int nNationWarConvergingAttackTargetArrangeId,
        PDSimpleNationWarMonsterInstance[]? nationWarMonsterInsts)
    {
        Subscribe();
        (m_nWeeklyNationWarDeclarationCount, m_bNationWarJoined) = (nWeeklyNationWarDeclarationCount, bNationWarJoined);
        m_listNationWarDeclaration.Refill((nationWarDeclarations ?? []).Select(declaration => new CsNationWarDeclaration(declaration)));
        m_listSimpleNationWarMonster.Refill(nationWarMonsterInsts ?? []);
        (m_nNationWarKillCount, m_nNationWarAssistCount, m_nNationWarDeadCount, m_nNationWarImmediateRevivalCount) = (
            nNationWarKillCount,
            nNationWarAssistCount,
            nNationWarDeadCount,
            nNationWarImmediateRevivalCount
        );
        (m_nDailyNationWarFreeTransmissionCount, m_nDailyNationWarPaidTransmissionCount) = (
            nDailyNationWarFreeTransmissionCount,
            nDailyNationWarPaidTransmissionCount
        );
        SetCalls(default, nDailyNationWarCallCount, flNationWarCallRemainingCoolTime);
        SetConvergingAttacks(default, nDailyNationWarConvergingAttackCount, flNationWarConvergingAttackRemainingCoolTime);
        m_nNationWarConvergingAttackTargetArrangeId = nNationWarConvergingAttackTargetArrangeId;
        m_bAppearNpc = IsNaionWar() && GetMonster(c_nWall) == null;
    }

    // Wars and enemies

    /// <summary>
    /// The war that a nation is involved in, as attacker or defender: the current one, otherwise the next one, otherwise the latest.
    /// </summary>
    public CsNationWarDeclaration? GetNationWarDeclaration(int nNationId) =>
        m_listNationWarDeclaration.FindAll(declaration => declaration.NationId == nNationId || declaration.TargetNationId == nNationId)
        .OrderBy(declaration =>
            declaration.Status switch
            {
                (int)EnNationWarDeclaration.Current => 0,
                (int)EnNationWarDeclaration.Before => 1,
                _ => 2,
            }
        )
        .ThenByDescending(declaration => declaration.Time).FirstOrDefault();

    public CsNationWarDeclaration? GetMyHeroNationWarDeclaration() => GetNationWarDeclaration(MyNationId);

    /// <summary>The same as a property. A nation has only one war at a time.</summary>
    public CsNationWarDeclaration? MyNationWarDeclaration => GetMyHeroNationWarDeclaration();

    /// <summary>The latest finished war, for its result. The next one may already have been declared.</summary>
    public CsNationWarDeclaration? GetLastNationWar() =>
        m_listNationWarDeclaration.FindLast(war =>
            war.Status == (int)EnNationWarDeclaration.End && (war.NationId == MyNationId || war.TargetNationId == MyNationId)
        );

    static int MyNationId => CsGameData.Instance.MyHeroInfo?.Nation?.NationId ?? 0;

    /// <summary>Whether the nation has a current or declared war. Finished wars don't prevent another one.</summary>
    public bool IsEngaged(int nNationId) => GetNationWarDeclaration(nNationId) is { Status: not (int)EnNationWarDeclaration.End };

    /// <summary>Whether the player's nation is at war right now.</summary>
    public bool IsNaionWar() => MyNationWarDeclaration is { Status: (int)EnNationWarDeclaration.Current };

    /// <summary>Whether the war is being fought in the territory the hero is in, and the hero's level permits taking part.</summary>
    public bool IsAroundMyHero => IsNaionWar() && MyNationWarDeclaration!.TargetNationId == MyHero.InitEntranceLocationParam
        && MyHero.Level >= CsGameConfig.Instance.PvpMinHeroLevel
        && CsGameData.Instance.GetContinent(MyHero.LocationId) is { IsNationWarTarget: true };

    /// <summary>
    /// Whether the hero can fight the soldiers of a nation. They take up their posts a moment before the war begins. If its war isn't
    /// known, the server decides.
    /// </summary>
    public bool IsFoe(int nNationId) => GetNationWarDeclaration(nNationId) is not { } war
        || MyHero.Level >= CsGameConfig.Instance.PvpMinHeroLevel && nNationId != MyNationId
            && (war.NationId == MyNationId || war.TargetNationId == MyNationId);

    /// <summary>Whether this is neither the player's nation nor its ally.</summary>
    public bool IsEnemyNation(int nNationId) =>
        nNationId != MyNationId && nNationId != CsNationAllianceManager.Instance.GetNationAllianceId(MyNationId);

    // Declaring

    public void SendNationWarDeclaration(int nTargetNationId) =>
        Command(new NationWarDeclarationCommandBody { targetNationId = nTargetNationId });
    public void SendNationWarHistory() => WhenFree(() => Command(new NationWarHistoryCommandBody()));

    public void ResetWeeklyNationWarDeclarationCount() => m_nWeeklyNationWarDeclarationCount = 0;

    void OnEventResNationWarDeclaration(int nReturnCode, NationWarDeclarationResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A70_ERROR_001", 8))
            return;
        MyHero.NationFund = responseBody.nationFund;
        m_nWeeklyNationWarDeclarationCount = responseBody.weeklyNationWarDeclarationCount;
        Add(responseBody.declaration);
        EventMyNationWarDeclaration?.Invoke();
    }

    void OnEventResNationWarHistory(int nReturnCode, NationWarHistoryResponseBody responseBody)
    {
        if (Succeeded(nReturnCode))
            EventNationWarHistory?.Invoke(responseBody.histories);
    }

    /// <summary>
    /// Recorded even if nothing listens. A declaration by another officer of the nation counts towards the same weekly limit.
    /// </summary>
    void OnEventEvtNationWarDeclaration(SEBNationWarDeclarationEventBody eventBody)
    {
        if (eventBody.nationWarDeclaration.nationId == MyNationId && Find(eventBody.nationWarDeclaration.declarationId) == null)
            m_nWeeklyNationWarDeclarationCount++;
        var declaration = Add(eventBody.nationWarDeclaration);
        EventNationWarDeclaration?.Invoke(declaration);
    }

    // The server may send the same declaration twice; keep one.
    CsNationWarDeclaration Add(PDNationWarDeclaration declaration)
    {
        if (Find(declaration.declarationId) is { } known)
            return known;
        m_listNationWarDeclaration.Add(new(declaration));
        return m_listNationWarDeclaration[^1];
    }

    CsNationWarDeclaration? Find(Guid guidDeclarationId) =>
        m_listNationWarDeclaration.Find(declaration => declaration.DeclarationId == guidDeclarationId);

    // Start and end

    void OnEventEvtNationWarStart(SEBNationWarStartEventBody eventBody)
    {
        if (Find(eventBody.declarationId) is { } war)
        {
            war.Status = (int)EnNationWarDeclaration.Current;
            if (war == MyNationWarDeclaration)
                BeginMyWar();
        }
        EventNationWarStart?.Invoke(eventBody.declarationId);
    }

    /// <summary>Resets the record of the previous war.</summary>
    void BeginMyWar()
    {
        m_bNationWarJoined = m_bAppearNpc = false;
        (m_nNationWarKillCount, m_nNationWarAssistCount, m_nNationWarDeadCount, m_nNationWarImmediateRevivalCount) = (0, 0, 0, 0);
        SendNationWarInfo();
    }

    void OnEventEvtNationWarFinished(SEBNationWarFinishedEventBody eventBody)
    {
        if (Find(eventBody.declarationId) is { } war)
        {
            if (war == MyNationWarDeclaration)
            {
                m_bAppearNpc = false;
                m_listSimpleNationWarMonster.Clear();
            }
            war.Status = (int)EnNationWarDeclaration.End;
        }
        EventNationWarFinished?.Invoke(eventBody.declarationId, eventBody.winNationId);
    }
}
