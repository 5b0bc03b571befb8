/*
 * Decouples its callers from the concrete scene: they have it resolve nodes and ids into heroes,
 * units, names and sounds, report events such as a monster's death, and ask about the player's
 * state. It is reached through CsIngameData.Instance.IngameManagement, which may be null; a
 * fishing area, for instance, then takes IsContinent as false. Lookups that take a nullable node
 * can be handed a target without checking it first.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>
/// The current scene as seen by units, managers and auto-play. If something can't be found, the result is null, an empty id or 0.
/// </summary>
[AliveOrNull]
public interface IIngameManagement
{
    void Test(int nNum);
    void Interaction(long lInstanceId, EnInteractionQuestType enInteractionQuestType, CsContinentObject csContinentObject);
    void StateEndOfInteraction();
    void TartgetReset();
    void CreateGold(Node trMonster);
    void MonsterDead(long lInstanceId);
    void LookAtTarget(Vector3 vtPos);
    void DirectingEnd(bool bFade);
    void PortalAreaEnter(int nPortalId);
    void RemoveHeroCart(Guid guidHeroId, long lInstanceId);
    void TrasfomationAttackStart();
    void TrasfomationAttackEnd();
    bool MyHeroRequestRidingCart();
    /// <summary>
    /// The arguments correspond to a CsHitInfoNode: target, result, time, and an optional later
    /// result for the same target that is shown with the first.
    /// </summary>
    void AttackByHit(Node trTarget, PDHitResult pDHitResult, float flHitTime, PDHitResult? pDAddHitResult, bool bMyHero, bool bKnockback);
    void NpcDialog(int nNpcId);
    CsCartObject? GetCsCartObject(long lInstaceId);
    CsInteractionObject? GetInteractionObject(int nObjectId);
    Node? GetAttacker(PDAttacker? pDAttacker);
    void SelectHero(Node? trHero, bool bSelect);
    Guid GetHeroId(Node? trHero);
    CsHero? GetHero(Node? trHero);
    CsHero? GetHero(Guid guidHeroId);
    long GetInstanceId(Node? trTarget);
    int GetNpcId(Node? trNpc);
    CsMoveUnit? GetCsMoveUnit(Node? trTarget);
    float GetHeroHeight(Guid guidHeroId);
    string? GetName(Node? trTarget);
    CsJob? GetHeroJob(Node? trTarget);
    CsNpcInfo? GetNpcInfo(Node? trTarget);
    Sound? GetNpcVoice(string strTemplateName);
    Sound? GetMonsterSound(string strName);
    bool IsViewHero(Node trHero);
    bool IsContinent();
    bool IsDungeonStart();
    bool IsHeroStateIdle();
    bool IsHeroStateAttack();
    bool IsHeroStateNoJoyOfMove();
    void InitPlayThemes();
    void UninitPlayThemes();
}
