/*
 * Keeps the hero's progress through the numbered artifacts and asks the server to level one up or
 * equip one. Login hands the stored values to Init, and from then on the response and event
 * handlers update them, not the Send methods. A Send method gives Command a callback that notes
 * its argument, and the matching OnEventRes handler reads the note back once the request has
 * succeeded. LevelOf turns the progress into a level for a given artifact, and GetBattlePower
 * builds on that.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>The artifact being levelled, its progress, and the one the hero has equipped. All artifacts before it are complete.</summary>
[Properties]
public partial class CsArtifactManager : CsManager
{
    public static CsArtifactManager Instance => CsSingleton<CsArtifactManager>.GetInstance();

    /// <summary>
    /// Splits the artifacts by number: at 3, LevelOf gives artifact 2 its last level and artifact 4
    /// its first. Below 1, GetBattlePower returns 0 whichever artifact it is asked about.
    /// </summary>
    int m_nArtifactNo;
    int m_nArtifactLevel;
    /// <summary>
    /// Counts within the current level. GetRequireExpForCurrentLevelToMaxLevel subtracts it from
    /// the requirements of this level and the later ones: with 30 here and levels needing 100 and
    /// 200 left, the result is 270.
    /// </summary>
    int m_nArtifactExp;
    int m_nEquippedArtifactNo;
    /// <summary>
    /// Gear offered in the last level-up request, kept until OnEventResArtifactLevelUp takes it out
    /// of the inventory.
    /// </summary>
    [As(null)] Guid[] m_aGuidMainGears = [];
    [As(null)] int m_nArtNo;

    public event Delegate? EventArtifactLevelUp;
    public event Delegate? EventArtifactEquip;
    public event Delegate? EventArtifactOpened;
    public event Delegate<Guid, int>? EventHeroEquippedArtifactChanged;

    public override void Login(HeroLoginResponseBody login) =>
        Init(
            nArtifactNo: login.artifactNo,
            nArtifactLevel: login.artifactLevel,
            nArtifactExp: login.artifactExp,
            nEquippedArtifactNo: login.equippedArtifactNo
        );

    public void Init(int nArtifactNo, int nArtifactLevel, int nArtifactExp, int nEquippedArtifactNo)
    {
        Subscribe();
        (m_nArtifactNo, m_nArtifactLevel, m_nArtifactExp, m_nEquippedArtifactNo) = (
            nArtifactNo,
            nArtifactLevel,
            nArtifactExp,
            nEquippedArtifactNo
        );
    }

    /// <summary>
    /// The artifact's level for this hero: the last one if complete, the current one if in progress, otherwise the first.
    /// </summary>
    public CsArtifactLevel? LevelOf(CsArtifact artifact) =>
        artifact.ArtifactNo == m_nArtifactNo ? artifact.GetArtifactLevel(m_nArtifactLevel)
        : artifact.ArtifactNo > m_nArtifactNo ? artifact.ArtifactLevelList.FirstOrDefault()
        : artifact.ArtifactLevelList.LastOrDefault();

    /// <summary>What the artifact adds to the hero's battle power. Unlike that of gear, its attack counts only once.</summary>
    public long GetBattlePower(int nArtifactNo) => m_nArtifactNo < 1 || CsGameData.Instance.GetArtifact(nArtifactNo) is not { } artifact ? 0
        : LevelOf(artifact)?.ArtifactLevelAttrList.Sum(attr => (attr.Attr?.BattlePowerFactor ?? 0L) * (attr.AttrValue?.Value ?? 0)) ?? 0;

    /// <summary>Experience still needed to complete all artifacts, or the largest number if it is even more.</summary>
    public int GetRequireExpForCurrentLevelToMaxLevel() => (int)Math.Min(
        int.MaxValue,
        CsGameData.Instance.ArtifactList
            .SelectMany(
                artifact => artifact.ArtifactLevelList,
                (artifact, level) => (artifact.ArtifactNo, level.Level, level.NextLevelUpRequiredExp)
            )
            .Where(level => (level.ArtifactNo, level.Level).CompareTo((m_nArtifactNo, m_nArtifactLevel)) >= 0)
            .Sum(level => (long)level.NextLevelUpRequiredExp) - m_nArtifactExp
    );

    public void SendArtifactLevelUp(Guid[] aGuidMainGears) =>
        Command(new ArtifactLevelUpCommandBody { mainGears = aGuidMainGears }, () => m_aGuidMainGears = aGuidMainGears);

    public void SendArtifactEquip(int nArtifactNo) =>
        Command(new ArtifactEquipCommandBody { artifactNo = nArtifactNo }, () => m_nArtNo = nArtifactNo);

    void OnEventResArtifactLevelUp(int nReturnCode, ArtifactLevelUpResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A157_ERROR_001", 5))
            return;
        (m_nArtifactNo, m_nArtifactLevel, m_nArtifactExp) = (responseBody.artifactNo, responseBody.artifactLevel, responseBody.artifactExp);
        // The ids noted with the request decide which gear disappears, so nothing is removed when
        // the request fails.
        foreach (var guid in m_aGuidMainGears)
            MyHero.RemoveInventorySlot(guid);
        // Comes before the event, so that listeners find progress, inventory and health already up
        // to date.
        ApplyStrength(responseBody.maxHP, responseBody.hp);
        EventArtifactLevelUp?.Invoke();
    }

    void OnEventResArtifactEquip(int nReturnCode, ArtifactEquipResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A157_ERROR_002", 2))
            return;
        // The new number comes from the request. Until this point the old artifact still counts as
        // equipped.
        m_nEquippedArtifactNo = m_nArtNo;
        EventArtifactEquip?.Invoke();
    }

    /// <summary>
    /// Sent by the server without a request. It replaces the equipped number as well as the
    /// progress, so opening an artifact can change what the hero wears.
    /// </summary>
    void OnEventEvtArtifactOpened(SEBArtifactOpenedEventBody eventBody)
    {
        (m_nArtifactNo, m_nArtifactLevel, m_nArtifactExp, m_nEquippedArtifactNo) = (
            eventBody.artifactNo,
            eventBody.artifactLevel,
            eventBody.artifactExp,
            eventBody.equippedArtifactNo
        );
        ApplyStrength(eventBody.maxHP, eventBody.hp);
        EventArtifactOpened?.Invoke();
    }

    /// <summary>
    /// Passes the hero's id and artifact on to listeners and leaves m_nEquippedArtifactNo as it is.
    /// </summary>
    void OnEventEvtHeroEquippedArtifactChanged(SEBHeroEquippedArtifactChangedEventBody eventBody) =>
        EventHeroEquippedArtifactChanged?.Invoke(eventBody.heroId, eventBody.equippedArtifactNo);
}
