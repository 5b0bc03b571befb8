/*
 * Brings the hero onto the island, fills it with NPCs and trigger areas, and turns guild work into
 * hero states. Started connects the guild manager's events and then sends one of three requests; a
 * successful answer ends in OnEntered, which places the hero before it creates the rest. From then
 * on the handlers marked with Hears react to guild events, either for the player's own hero or for
 * another one found by id.
 */
using System.Globalization;
using ClientCommon;

namespace Mrvn;

/// <summary>The guild's island, a meeting place for its members.</summary>
public class CsSceneGuildIsland : CsSceneIngame
{
    /// <summary>
    /// Survives a second OnEntered in the same scene, such as after a revival, so that the areas
    /// aren't created twice.
    /// </summary>
    bool m_bAreas;

    static CsGuildManager Guilds => CsGuildManager.Instance;

    protected override void Started()
    {
        base.Started();
        // Connected before any request goes out, so that OnEntered is listening when the answer
        // comes. Wiring looks only at handlers declared in the class it is given, hence the
        // explicit type.
        Wiring.Connect(typeof(CsSceneGuildIsland), Guilds);
        if (CsSceneMainUI.IsNextPlaceWanted)
            return;
        // Death is tested first, because a dead hero's location may already be the island and
        // would otherwise lead to the ordinary login request. A living hero already located here
        // has logged in on the island; one from elsewhere needs the territory command.
        if (Ingame.MyHeroDead)
            Guilds.SendGuildTerritoryEnterForGuildTerritoryRevival();
        else if (MyHero.LocationId == CsGuildManager.GuildTerritory?.LocationId)
            SendHeroInitEnterCommand();
        else
            Guilds.SendGuildTerritoryEnter();
    }

    /// <summary>A player who logged out here returns to the same position, unless the hero has just been expelled.</summary>
    protected override void OnEventResHeroInitEnter(int nReturnCode, HeroInitEnterResponseBody csRes)
    {
        // Doesn't call the base version, so code 101 doesn't lead to the safety area here: each
        // failure sends the hero home, unless another place is already wanted.
        if (nReturnCode == 0)
            OnEntered(csRes.placeInstanceId, csRes.heroes, csRes.monsterInsts, csRes.position, csRes.rotationY);
        else if (!CsSceneMainUI.IsNextPlaceWanted)
            Guilds.GoHome(MyHero.PreviousContinentId);
    }

    /// <summary>
    /// Called by Wiring for two events and directly after a login, so the parameters must keep
    /// matching what both events deliver.
    /// </summary>
    [Hears("EventGuildTerritoryEnter", "EventGuildTerritoryEnterForGuildTerritoryRevival")]
    void OnEntered(Guid guidPlaceInstanceId, PDHero[] aHero, PDMonsterInstance[] aMonster, PDVector3 position, float flRotationY)
    {
        // Left set, it would make the next Started ask for a revival again.
        Ingame.MyHeroDead = false;
        SetMyHeroLocation(CsGuildManager.GuildTerritory?.LocationId ?? 0);
        // The island passes no continent objects or carts. The final false means that even a login
        // isn't treated as a first entrance.
        SetEnter(position, flRotationY, guidPlaceInstanceId, aHero, aMonster, null, null, false);
        foreach (var npc in CsGuildManager.GuildTerritory?.GuildTerritoryNpcList ?? [])
            CreateGuildTerritoryNpc(npc);
        CreateAreas();
        ToUI.OnEventMyHeroInfoUpdate();
    }

    void CreateGuildTerritoryNpc(CsGuildTerritoryNpc npc)
    {
        // A missing model costs only this NPC; the loop in OnEntered goes on with the others.
        if (Ingame.LoadAsset<Template>("Prefab/NpcObject/" + npc.TemplateName) is { } template)
            PutNpc(npc.NpcId, template, npc.Position, unit => unit.InitGuildTerritoryNpc(npc));
        else
            Log.Warning($"There is no model for {npc.TemplateName}");
    }

    /// <summary>Creates the altar and the fishing pond.</summary>
    void CreateAreas()
    {
        if (m_bAreas)
            return;
        m_bAreas = true;
        // The altar gets fixed values, the default position and radius 1, while the fishing spots
        // take theirs from the quest data.
        AddArea("Altar", default, 1).Add<CsAltarArea>();
        foreach (var spot in Data.FishingQuest?.FishingQuestGuildTerritorySpotList ?? [])
            AddArea(spot.SpotId.ToString(CultureInfo.InvariantCulture), new(spot.XPosition, spot.YPosition, spot.ZPosition), spot.Radius)
                .Add<CsFishingArea>();
    }

    Node AddArea(string strName, Vector3 vtPosition, float flRadius)
    {
        var node = new Node(strName, Node.Get("Area")) { Position = vtPosition };
        // As a trigger the sphere reports who enters it without blocking the way.
        var collider = node.Add<SphereCollider>();
        (collider.IsTrigger, collider.Radius) = (true, flRadius);
        return node;
    }

    // Work done by the player's hero. It can't start while the hero is attacking, or if the player has led him away before the answer.

    [Hears("EventGuildFarmQuestInteractionStart", "EventGuildAltarSpellInjectionMissionStart")]
    void OnWorkBegun() => Mine(hero =>
    {
        // Battle mode and transformation end before the check, so they are gone even if the work
        // is then cancelled.
        hero.ResetBattleMode();
        hero.ChangeTransformationState(CsHero.EnTransformationState.None, true, null);
        if (hero.SkillStatus.IsStatusPlayAnim || Data.JoystickDragging || hero.State == CsHero.EnState.MoveByTouch)
            Guilds.GuildInteractionCancel();
        else
            hero.ChangeState(CsHero.EnState.Interaction);
    });

    /// <summary>
    /// For the player's own hero, completion and cancellation end alike; for other heroes they are
    /// told apart below.
    /// </summary>
    [Hears(
        "EventGuildFarmQuestInteractionCompleted",
        "EventGuildFarmQuestInteractionCanceled",
        "EventGuildAltarSpellInjectionMissionCompleted",
        "EventGuildAltarSpellInjectionMissionCanceled"
    )]
    void OnWorkEnded() => Mine(hero => hero.EndInteraction());

    [Hears("EventGuildTerritoryExit", "EventGuildExit", "EventGuildBanished")]
    void OnLeft(int nPreviousContinentId) => DungeonExit();

    // Work done by other heroes on the farm or at the altar

    [Hears("EventHeroGuildFarmQuestInteractionStarted", "EventHeroGuildAltarSpellInjectionMissionStarted")]
    void OnOtherBegun(Guid guidHeroId) => Other(guidHeroId, hero => hero.NetEventInteractionStart());

    [Hears("EventHeroGuildFarmQuestInteractionCompleted", "EventHeroGuildAltarSpellInjectionMissionCompleted")]
    void OnOtherDone(Guid guidHeroId) => Other(guidHeroId, hero => hero.NetEventInteractionFinished());

    [Hears("EventHeroGuildFarmQuestInteractionCanceled", "EventHeroGuildAltarSpellInjectionMissionCanceled")]
    void OnOtherStopped(Guid guidHeroId) => Other(guidHeroId, hero => hero.NetEventInteractionCancel());

    public override void InitPlayThemes()
    {
        base.InitPlayThemes();
        foreach (
            var theme in (CsPlayTheme[])
                [
                    new CsPlayThemeQuestJobChange(),
                    new CsPlayThemeQuestGuildFarm(),
                    new CsPlayThemeQuestGuildAltar(),
                    new CsPlayThemeQuestGuildAltarDefence(),
            new CsPlayThemeQuestGuildFoodWareHouse(), new CsPlayThemeQuestGuildFishing()])
            AddPlayTheme(theme);
    }
}
