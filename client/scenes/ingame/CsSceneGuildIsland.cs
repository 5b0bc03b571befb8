using ClientCommon;

namespace Mrvn;

/// <summary>The guild's island, where its members meet.</summary>
public class CsSceneGuildIsland : CsSceneIngame
{
    static CsGuildManager Guilds => CsGuildManager.Instance;

    protected override void Started()
    {
        base.Started();
        Wiring.Connect(typeof(CsSceneGuildIsland), Guilds);
        if (CsSceneMainUI.IsNextPlaceWanted)
            return;
        if (Ingame.MyHeroDead)
            Guilds.SendGuildTerritoryEnterForGuildTerritoryRevival();
        else if (MyHero.LocationId == CsGuildManager.GuildTerritory?.LocationId)
            SendHeroInitEnterCommand();
        else
            Guilds.SendGuildTerritoryEnter();
    }

    [Hears("EventGuildTerritoryEnter", "EventGuildTerritoryEnterForGuildTerritoryRevival")]
    void OnEntered(Guid guidPlaceInstanceId, PDHero[] aHero, PDMonsterInstance[] aMonster, PDVector3 position, float flRotationY)
    {
        Ingame.MyHeroDead = false;
        SetMyHeroLocation(CsGuildManager.GuildTerritory?.LocationId ?? 0);
        SetEnter(position, flRotationY, guidPlaceInstanceId, aHero, aMonster, null, null, false);
        foreach (var npc in CsGuildManager.GuildTerritory?.GuildTerritoryNpcList ?? [])
            CreateGuildTerritoryNpc(npc);
        ToUI.OnEventMyHeroInfoUpdate();
    }

    void CreateGuildTerritoryNpc(CsGuildTerritoryNpc npc)
    {
        if (Ingame.LoadAsset<Template>("Prefab/NpcObject/" + npc.TemplateName) is { } template)
            PutNpc(npc.NpcId, template, npc.Position, unit => unit.InitGuildTerritoryNpc(npc));
        else
            Log.Warning($"There is no model for {npc.TemplateName}");
    }

    [Hears("EventGuildTerritoryExit", "EventGuildExit", "EventGuildBanished")]
    void OnLeft(int nPreviousContinentId) => DungeonExit();

    // Somebody else at work in the field

    void OnEventHeroGuildFarmQuestInteractionStarted(Guid guidHeroId) => Other(guidHeroId, hero => hero.NetEventInteractionStart());
    void OnEventHeroGuildFarmQuestInteractionCompleted(Guid guidHeroId) => Other(guidHeroId, hero => hero.NetEventInteractionFinished());
    void OnEventHeroGuildFarmQuestInteractionCanceled(Guid guidHeroId) => Other(guidHeroId, hero => hero.NetEventInteractionCancel());

    public override void InitPlayThemes()
    {
        base.InitPlayThemes();
        AddPlayTheme(new CsPlayThemeQuestJobChange());
    }
}
