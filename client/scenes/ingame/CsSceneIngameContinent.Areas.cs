/*
 * Builds the trigger areas under the "Area" node that mark where quests send the hero on this
 * continent. CreateQuestAreas makes the first set once the scene is active, and quest events later
 * call the same Create methods again. Apart from fishing and scenery, each of these removes its
 * old area and then checks the manager's present state, so a finished quest simply gets no new
 * area. Managers must therefore have updated their state before they raise an event. The guild
 * mission area is not in the first set but follows its own event.
 */
namespace Mrvn;

// Places that quests send the hero to. Each kind is created again whenever its quest advances.
public abstract partial class CsSceneIngameContinent
{
    /// <summary>The type of a mission that ends when the hero arrives.</summary>
    const int c_nMoveMission = 1;
    /// <summary>
    /// The only type of guild mission that gets an area here.
    /// </summary>
    const int c_nSpiritMission = 4;
    /// <summary>
    /// Compared with GuildMissionState after a cast to int.
    /// </summary>
    const int c_nAccepted = 1;

    CsQuestArea? m_csGuildMissionArea;
    CsQuestArea? m_csWeeklyQuestArea;
    readonly List<CsQuestArea> m_listCsBiographyQuestArea = [];
    CsQuestArea? m_csTrueHeroQuestArea;
    CsQuestArea? m_csFarmQuestArea;

    /// <summary>
    /// False when the hero has no nation, since null equals no number. With nation 2, a parameter
    /// of 2 gives true and 1 gives false.
    /// </summary>
    static bool IsOwnTerritory => MyHero.Nation?.NationId == MyHero.InitEntranceLocationParam;

    /// <summary>
    /// A quest without a target continent passes null, which matches no continent, so it gets no
    /// area.
    /// </summary>
    bool IsHere(int? nContinentId) => m_csContinent != null && m_csContinent.ContinentId == nContinentId;

    /// <summary>
    /// Waits for the hero. Until the server has let him in, the client only knows in whose land he wanted to be, and he may have been sent
    /// back.
    /// </summary>
    IEnumerator<Wait> CreateQuestAreas()
    {
        yield return Wait.Until(() => Ingame.ActiveScene);
        CreateFishingAreas();
        CreateSceneryQuestArea();
        CreateWeeklyQuestArea();
        CreateTrueHeroQuestArea();
        CreateBiographyQuestArea();
        CreateCreatureFarmQuestArea();
    }

    /// <summary>
    /// The collider is added before the area and init runs last, so both are on the node when Init
    /// is called. The radius is not set here.
    /// </summary>
    CsQuestArea AddArea(string strName, Action<CsQuestArea> init)
    {
        var node = new Node(strName, Node.Get("Area"));
        node.Add<SphereCollider>().IsTrigger = true;
        var area = node.Add<CsQuestArea>();
        init(area);
        return area;
    }

    /// <summary>
    /// Takes the field by reference so that it is null afterwards and a second call does nothing.
    /// Destroying the node takes the collider and the area with it.
    /// </summary>
    static void RemoveArea(ref CsQuestArea? area)
    {
        if (area != null)
            area.Node.Destroy();
        area = null;
    }

    /// <summary>Fishing spots, named by their number.</summary>
    void CreateFishingAreas()
    {
        foreach (var spot in (Data.FishingQuest?.FishingQuestSpotList ?? []).Where(spot => IsHere(spot.Continent?.ContinentId)))
        {
            // The name is the only place where the spot's number is kept, as CsFishingArea gets no
            // Init call. The invariant culture keeps the text the same whatever the language of
            // the device.
            var node = new Node(spot.SpotId.ToString(System.Globalization.CultureInfo.InvariantCulture), Node.Get("Area"))
            {
                Position = new(spot.XPosition, spot.YPosition, spot.ZPosition),
            };
            var collider = node.Add<SphereCollider>();
            (collider.IsTrigger, collider.Radius) = (true, spot.Radius);
            node.Add<CsFishingArea>();
        }
    }

    void CreateSceneryQuestArea()
    {
        // A parameter of 0 is let through as well as the hero's own nation. For a hero of nation
        // 1, the values 0 and 1 go on and 2 stops here.
        if (!IsOwnTerritory && MyHero.InitEntranceLocationParam != 0)
            return;
        // Nothing is removed first, so a second call in the same scene would add every unfinished
        // area twice.
        foreach (var quest in Data.SceneryQuestList)
            if (
                IsHere(quest.Continent?.ContinentId) && !CsIllustratedBookManager.Instance.CompletedSceneryQuestList.Contains(quest.QuestId)
            )
                AddArea("SceneryArea", area => area.Init(quest));
    }

    void CreateWeeklyQuestArea()
    {
        // Comes before the checks, so that the old area also disappears when the round is over or
        // its next mission needs none.
        RemoveWeeklyQuestArea();
        if (
            CsWeeklyQuestManager.Instance.AcceptedRound?.WeeklyQuestMission is { Type: c_nMoveMission } mission
            && IsOwnTerritory
            && IsHere(mission.TargetContinent?.ContinentId)
        )
            m_csWeeklyQuestArea = AddArea("WeeklyQuestArea", area => area.Init(mission));
    }

    void CreateTrueHeroQuestArea()
    {
        RemoveTrueHeroQuestArea();
        var manager = CsTrueHeroQuestManager.Instance;
        // This quest is carried out abroad, so the territory check is the reverse of the one for
        // the weekly, biography and farm quests. Once Interacted is set, the area is left out
        // until the step changes or its waiting is cancelled and the manager clears the flag.
        if (
            manager.TrueHeroQuest is { } quest
            && manager is { Interacted: false, TrueHeroQuestStep: { } step }
            && !IsOwnTerritory
            && IsHere(step.TargetContinent?.ContinentId)
        )
            m_csTrueHeroQuestArea = AddArea("TrueHeroQuestArea", area =>
                area.Init(step.TargetObjectPosition, quest.TargetObjectInteractionMaxRange)
            );
    }

    void CreateBiographyQuestArea()
    {
        RemoveBiographyQuestArea();
        // An area is added for each biography whose current quest is a move mission that is
        // neither completed nor executed, hence a list instead of a single field.
        foreach (var biography in CsBiographyManager.Instance.HeroBiographyList)
            if (
                biography.HeroBiograhyQuest is { Completed: false, Excuted: false, BiographyQuest: { Type: c_nMoveMission } quest }
                && IsOwnTerritory
                && IsHere(quest.TargetContinent?.ContinentId)
            )
                m_listCsBiographyQuestArea.Add(AddArea("BiographyQuestArea", area => area.Init(quest)));
    }

    void CreateCreatureFarmQuestArea()
    {
        RemoveCreatureFarmQuestArea();
        var manager = CsCreatureFarmQuestManager.Instance;
        // Both the quest's state and its current mission must fit. A farm quest that is accepted
        // but whose mission isn't a move mission gets no area.
        if (
            manager.CreatureFarmQuestState == EnCreatureFarmQuestState.Accepted
            && manager.HeroCreatureFarmQuest?.CreatureFarmQuestMission is { TargetType: c_nMoveMission } mission
            && IsOwnTerritory
            && IsHere(mission.ContinentTarget?.ContinentId)
        )
            m_csFarmQuestArea = AddArea("CreatureFarmQuestArea", area => area.Init(mission));
    }

    void CreateGuildMissionArea()
    {
        RemoveGuildMissionArea();
        var manager = CsGuildManager.Instance;
        // Any one failed condition ends the method with the old area already gone. Territory isn't
        // checked, unlike for the weekly quest.
        if (
            manager.GuildMission is not { Type: c_nSpiritMission } mission
            || (int)manager.GuildMissionState != c_nAccepted
            || !IsHere(mission.TargetContinent?.ContinentId)
        )
            return;
        m_csGuildMissionArea = AddArea("GuildMissionArea", area => area.Init(mission));
        // Makes the mission's target objects usable again if they had been used before. ToArray
        // takes a copy first, so the loop doesn't depend on the dictionary staying unchanged while
        // objects regenerate.
        foreach (
            var thing in m_dicInteractionObject.Values.Where(thing => thing.ObjectId == mission.ContinentObjectTarget?.ObjectId).ToArray()
        )
            thing.InteractionRegeneration();
    }

    void RemoveWeeklyQuestArea() => RemoveArea(ref m_csWeeklyQuestArea);
    void RemoveTrueHeroQuestArea() => RemoveArea(ref m_csTrueHeroQuestArea);
    void RemoveCreatureFarmQuestArea() => RemoveArea(ref m_csFarmQuestArea);
    void RemoveGuildMissionArea() => RemoveArea(ref m_csGuildMissionArea);

    // Several biographies may lead here at the same time.
    void RemoveBiographyQuestArea()
    {
        foreach (var area in m_listCsBiographyQuestArea)
            if (area != null)
                area.Node.Destroy();
        // Without this, the next call would reach for nodes that are already destroyed.
        m_listCsBiographyQuestArea.Clear();
    }

    void OnEventUpdateMissionState() => CreateGuildMissionArea();
    /// <summary>
    /// Five events share this handler, so their names are listed instead of being taken from the
    /// method's name.
    /// </summary>
    [Hears(
        "EventWeeklyQuestRoundAccept",
        "EventWeeklyQuestRoundMoveMissionComplete",
        "EventWeeklyQuestRoundImmediatlyComplete",
        "EventWeeklyQuestTenRoundImmediatlyComplete",
        "EventWeeklyQuestCreated"
    )]
    void OnRoundChanged() => CreateWeeklyQuestArea();

    /// <summary>
    /// Acceptance, progress and completion all lead to the same call. Whether an area appears is
    /// decided by the checks in CreateTrueHeroQuestArea, not by which event came.
    /// </summary>
    void OnEventTrueHeroQuestAccept() => CreateTrueHeroQuestArea();
    void OnEventTrueHeroQuestStepCompleted() => CreateTrueHeroQuestArea();
    void OnEventTrueHeroQuestComplete() => CreateTrueHeroQuestArea();
    void OnEventTrueHeroQuestStepInteractionFinished() => CreateTrueHeroQuestArea();
    void OnEventTrueHeroQuestStepWaitingCanceled() => CreateTrueHeroQuestArea();
    void OnEventBiographyQuestAccept() => CreateBiographyQuestArea();
    void OnEventBiographyQuestComplete() => CreateBiographyQuestArea();
    void OnEventBiographyQuestMoveObjectiveComplete() => CreateBiographyQuestArea();
    void OnEventCreatureFarmQuestAccept() => CreateCreatureFarmQuestArea();
    void OnEventCreatureFarmQuestComplete() => CreateCreatureFarmQuestArea();
    void OnEventCreatureFarmQuestMissionMoveObjectiveComplete() => CreateCreatureFarmQuestArea();
    void OnEventCreatureFarmQuestMissionCompleted() => CreateCreatureFarmQuestArea();
}
