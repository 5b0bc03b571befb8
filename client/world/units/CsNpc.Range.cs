/*
 * Tells the UI or a quest manager when the player's hero comes into range of an NPC or leaves it.
 * Trigger events, and a distance check made on updates, set m_bAreaEnter and call Meet, which
 * picks the receiver by m_bInteractionNpc and the NPC's id. The quest events change that flag
 * while the hero may be standing in range, so the old receiver has to be told of the departure
 * before the flag switches.
 */
namespace Mrvn;

// Talk range, and which quest an NPC belongs to.
public partial class CsNpc
{
    /// <summary>
    /// Slack added to the scaled collider radius: radius 4 at scale 1.5 counts the hero as gone
    /// beyond 4 * 1.5 + 2 = 8.
    /// </summary>
    const float c_flGone = 2;

    /// <summary>
    /// Without hero data this is false, so callers then treat the hero as being abroad.
    /// </summary>
    static bool IsInOwnNation => CsGameData.Instance.MyHeroInfo is { } hero && hero.InitEntranceLocationParam == hero.Nation?.NationId;

    // The targets of these quests only exist abroad.
    void SetQuestTarget()
    {
        if (IsQuestTarget && !IsInOwnNation)
            m_bInteractionNpc = true;
        else if (IsQuestTarget && m_capsuleCollider != null)
            (m_capsuleCollider.Enabled, m_capsuleCollider.IsTrigger) = (false, false);
    }

    /// <summary>
    /// The guild farm quest is not covered here; OnEventUpdateFarmQuestState follows it separately.
    /// </summary>
    bool IsQuestTarget =>
        CsSecretLetterQuestManager.Instance.CheckInteractionNpc(m_nNpcId)
        || CsMysteryBoxQuestManager.Instance.CheckInteractionNpc(m_nNpcId)
        || CsDimensionRaidQuestManager.Instance.CheckInteractionNpc(m_nNpcId);

    public void TriggerEnter(Collider other)
    {
        if (!CsBaseArea.IsMyHero(other))
            return;
        m_bAreaEnter = true;
        Meet(true);
    }

    public void TriggerExit(Collider other)
    {
        if (CsBaseArea.IsMyHero(other))
            Leave();
    }

    void Leave()
    {
        m_bAreaEnter = false;
        Meet(false);
    }

    /// <summary>A driver who gets off beside his cart may be out of range at once, while the cart still stands in it.</summary>
    bool IsHeroGone(Vector3 vtHero) =>
        m_bAreaEnter && m_capsuleCollider != null && !IsTargetInDistance(vtHero, m_capsuleCollider.Radius * Node.Scale.X + c_flGone);

    /// <summary>
    /// Sends to one receiver at most. If the flag is set but no manager claims the id, nobody is
    /// told.
    /// </summary>
    void Meet(bool bEnter)
    {
        if (!m_bInteractionNpc)
            CsGameEventToUI.Instance.OnEventNpcInteractionArea(bEnter, m_nNpcId);
        else if (CsSecretLetterQuestManager.Instance.CheckInteractionNpc(m_nNpcId))
            CsSecretLetterQuestManager.Instance.InteractionArea(bEnter);
        else if (CsMysteryBoxQuestManager.Instance.CheckInteractionNpc(m_nNpcId))
            CsMysteryBoxQuestManager.Instance.InteractionArea(bEnter);
        else if (CsDimensionRaidQuestManager.Instance.CheckInteractionNpc(m_nNpcId))
            MeetDimensionRaid(bEnter);
        else if (CsGuildManager.Instance.IsGuildFarmQuestInteractionNpc(m_nNpcId))
            CsGuildManager.Instance.FarmInteractionArea(bEnter);
    }

    void MeetDimensionRaid(bool bEnter)
    {
        var manager = CsDimensionRaidQuestManager.Instance;
        // Removed before it is added, so repeated entries leave a single subscription.
        manager.EventDimensionRaidInteractionCompleted -= OnEventDimensionRaidInteractionCompleted;
        if (bEnter)
            manager.EventDimensionRaidInteractionCompleted += OnEventDimensionRaidInteractionCompleted;
        manager.InteractionArea(bEnter);
    }

    void OnEventUpdateState()
    {
        if (m_capsuleCollider == null || m_csNpcInfo == null || IsInOwnNation)
            return;
        if (m_bInteractionNpc && !IsQuestTarget)
            m_capsuleCollider.IsTrigger = false;
        else if (!m_bInteractionNpc && IsQuestTarget)
        {
            // Meet still routes by the old flag here. After the switch the talk button would not
            // be told to go.
            if (m_bAreaEnter)
                Meet(false); // as somebody to talk to
            m_bInteractionNpc = true;
            SetRange(m_csNpcInfo.InteractionMaxRange);
        }
    }

    void OnEventUpdateFarmQuestState()
    {
        var bTarget = CsGuildManager.Instance.IsGuildFarmQuestInteractionNpc(m_nNpcId);
        if (bTarget == m_bInteractionNpc)
            return;
        m_bInteractionNpc = bTarget;
        if (!m_bAreaEnter)
            return;
        // The hero is already in range, so both receivers are told at once: one button goes as the
        // other comes.
        CsGameEventToUI.Instance.OnEventNpcInteractionArea(!bTarget, m_nNpcId);
        CsGuildManager.Instance.FarmInteractionArea(bTarget);
    }

    void OnEventDimensionRaidInteractionCompleted()
    {
        if (!m_bInteractionNpc)
            return;
        Log.Info("OnEventDimensionRaidInteractionCompleted       >>>>>>>>>>>            Fire Start");
        // Makes the check above ignore a repeated completion, and sends later Meet calls to the
        // talk button.
        m_bInteractionNpc = false;
        if (Node.Find("FX_ObjFire") is { } fire)
            fire.Active = true;
    }
}
