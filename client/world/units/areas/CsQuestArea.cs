/*
 * Turns a spot in the world into a trigger that reports the hero's arrival to the manager of one
 * kind of quest. An Init overload picks the kind and passes position and radius to SetUp; the
 * enter, stay and exit steps then branch on that kind, so Init has to run before they have any
 * effect. Scenery and TrueHero are also checked while the hero stays, and GuildMission and
 * TrueHero are undone when he leaves. A Scenery area removes itself once its own quest is
 * completed.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>A place that a quest sends the hero to.</summary>
public class CsQuestArea : CsBaseArea
{
    public enum EnQuestType { None, GuildMission, Scenery, Biography, TrueHero, Weekly, CreatureFarm }

    /// <summary>
    /// Set for Scenery alone; it stays 0 for the other kinds.
    /// </summary>
    int m_nQuestId;
    EnQuestType m_enQuestType;

    static CsTrueHeroQuestManager TrueHero => CsTrueHeroQuestManager.Instance;
    static CsIllustratedBookManager Book => CsIllustratedBookManager.Instance;

    public void Init(CsWeeklyQuestMission mission) => SetUp(EnQuestType.Weekly, mission.TargetPosition, mission.TargetRadius);
    public void Init(CsCreatureFarmQuestMission mission) => SetUp(EnQuestType.CreatureFarm, mission.TargetPosition, mission.TargetRadius);
    public void Init(CsBiographyQuest quest) => SetUp(EnQuestType.Biography, quest.TargetPosition, quest.TargetRadius);
    public void Init(Vector3 vtPosition, float flRadius) => SetUp(EnQuestType.TrueHero, vtPosition, flRadius);
    public void Init(CsGuildMission mission) =>
        SetUp(EnQuestType.GuildMission, mission.TargetPosition, mission.ContinentObjectTarget.InteractionMaxRange);

    public void Init(CsSceneryQuest quest)
    {
        m_nQuestId = quest.QuestId;
        SetUp(EnQuestType.Scenery, quest.Position, quest.Radius);
        // Paired with the removal in Destroyed.
        Book.EventSceneryQuestCompleted += OnEventSceneryQuestCompleted;
    }

    void SetUp(EnQuestType enQuestType, Vector3 vtPosition, float flRadius)
    {
        m_enQuestType = enQuestType;
        Log.Info($"CsQuestArea.Init()              enQuestType = {enQuestType}");
        Node.Layer = IgnoreRaycast;
        Node.Position = vtPosition;
        SetRange(flRadius);
    }

    protected override void EnterAction()
    {
        switch (m_enQuestType)
        {
            case EnQuestType.GuildMission: CsGuildManager.Instance.GuildSpiritArea(true); break;
            case EnQuestType.Scenery: Book.SceneryQuestStart(m_nQuestId); break;
            case EnQuestType.Biography: CsBiographyManager.Instance.BiographyQuestMoveObjectiveComplete(); break;
            case EnQuestType.TrueHero: TrueHero.ChangeTrueHeroInteractionState(EnInteractionState.ViewButton); break;
            case EnQuestType.Weekly: CsWeeklyQuestManager.Instance.WeeklyQuestRoundMoveMissionComplete(); break;
            case EnQuestType.CreatureFarm: CsCreatureFarmQuestManager.Instance.MissionMoveObjectiveComplete(); break;
        }
    }

    protected override void StayAction()
    {
        // Offers the button again if the state has dropped back to None while the hero is still
        // inside; other states are left alone.
        if (m_enQuestType == EnQuestType.TrueHero && TrueHero.InteractionState == EnInteractionState.None)
            TrueHero.ChangeTrueHeroInteractionState(EnInteractionState.ViewButton);
        else if (m_enQuestType == EnQuestType.Scenery && Book.SceneryQuestId != m_nQuestId)
            Book.SceneryQuestStart(m_nQuestId);
    }

    protected override void ExitAction()
    {
        // Takes back what entering set.
        if (m_enQuestType == EnQuestType.GuildMission)
            CsGuildManager.Instance.GuildSpiritArea(false);
        else if (m_enQuestType == EnQuestType.TrueHero && TrueHero.InteractionState == EnInteractionState.ViewButton)
            TrueHero.ChangeTrueHeroInteractionState(EnInteractionState.None);
    }

    void OnEventSceneryQuestCompleted(PDItemBooty? booty, int nQuestId)
    {
        if (nQuestId == m_nQuestId)
            Node.Destroy();
    }

    protected override void Destroyed()
    {
        ExitAction();
        if (m_enQuestType == EnQuestType.Scenery)
            Book.EventSceneryQuestCompleted -= OnEventSceneryQuestCompleted;
    }
}
