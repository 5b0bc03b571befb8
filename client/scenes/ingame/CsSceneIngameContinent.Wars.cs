/*
 * Handles nation wars in a continent scene, and the entries that follow a war or a guild's call.
 * Each entrance received is handed to SetEnter, which places the hero. The start and the end of a
 * war refresh the state of the heroes, and the end also clears the war's NPCs and monsters unless
 * a current war is still fought here. The death of one type of monster brings an NPC, and the
 * wall's spawn takes its NPC away.
 */
using ClientCommon;

namespace Mrvn;

// Nation wars, and calls that summon the hero elsewhere.
public abstract partial class CsSceneIngameContinent
{
    /// <summary>The type of the monster whose death makes the war's NPC appear.</summary>
    const int c_nWarMonsterOfPeople = 5;

    static CsNationWarManager War => CsNationWarManager.Instance;

    void OnEventContinentEnterForGuildCallTransmission(PDContinentEntranceInfo info) => SetEnter(info, false);
    void OnEventContinentEnterForNationWarJoin(PDContinentEntranceInfo info) => SetEnter(info, false);
    void OnEventContinentEnterForNationWarTransmission(PDContinentEntranceInfo info) => SetEnter(info, false);
    void OnEventContinentEnterForNationWarNpcTransmission(PDContinentEntranceInfo info) => SetEnter(info, false);
    void OnEventContinentEnterForNationWarRevive(PDContinentEntranceInfo info) => SetEnter(info, false);
    void OnEventContinentEnterForNationWarCallTransmission(PDContinentEntranceInfo info) => SetEnter(info, false);

    void OnEventNationWarRevive(int nContinentId) => Mine(hero => hero.NetEventRevive(0));

    void OnEventNationWarStart(Guid guidDeclarationId)
    {
        // Without a declaration of the hero's own nation the left side is null, which equals no
        // id, so only the other heroes are refreshed.
        if (War.MyNationWarDeclaration?.DeclarationId == guidDeclarationId)
            Mine(hero => hero.NetEventNationWarChangeState());
        AllOthers(hero => hero.NetEventNationWarChangeState());
    }

    /// <summary>Several wars may be fought at the same time, each in a land of its own.</summary>
    void OnEventNationWarFinished(Guid guidDeclarationId, int nWinNationId)
    {
        // The heroes need the same refresh at the end as at the start.
        OnEventNationWarStart(guidDeclarationId);
        if (Data.NationWar is not { } war || IsWarHere)
            return;
        war.NationWarNpcList.ForEach(npc => RemoveNpc(npc.NpcId));
        // The matches are copied first, so that RemoveMonster can change the dictionary during the
        // loop.
        foreach (
            var (lInstanceId, _) in m_dicMonsters
                .Where(monster => monster.Value.InstanceType == MonsterInstanceType.NationWarMonster)
                .ToArray()
        )
            RemoveMonster(lInstanceId);
    }

    /// <summary>
    /// No declaration for this place fails the pattern too, and counts as no war.
    /// </summary>
    static bool IsWarHere =>
        War.GetNationWarDeclaration(MyHero.InitEntranceLocationParam) is { Status: (int)EnNationWarDeclaration.Current };

    void OnEventNationWarMonsterDead(int nArrangeId)
    {
        // Without war data the loop runs over an empty array.
        foreach (var arrange in Data.NationWar?.NationWarMonsterArrangeList.ToArray() ?? [])
            if (arrange.ArrangeId == nArrangeId && arrange.Type == c_nWarMonsterOfPeople)
                Run(AsyncCreateNationWarNPC(arrange.NationWarNpc));
    }

    void OnEventNationWarMonsterSpawn(int nArrangeId, int nNationId)
    {
        if (nArrangeId == CsNationWarManager.c_nWall && Data.NationWar?.GetNationWarMonsterArrange(nArrangeId)?.NationWarNpc is { } npc)
            RemoveNpc(npc.NpcId);
    }
}
