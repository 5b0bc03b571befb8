/*
 * Adds to a dungeon scene what several heroes need: an up-to-date list of companions, a common
 * victory scene, and traps. The overridden server events run the base handling first and then tell
 * the dungeon manager. Traps live in m_dicTrap under their id, from ShowTrap until RemoveTrap, and
 * FireTrap works only in between. Trap hits and their end are sent either to the player's own hero
 * or to another one, depending on the hero id.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>A dungeon for several heroes. The list of companions is updated when one of them is hit, levels up or leaves.</summary>
public abstract class CsSceneIngamePartyDungeon : CsSceneIngameDungeon
{
    /// <summary>The server's type number for bosses.</summary>
    protected const int c_nBoss = 2;

    readonly Dictionary<int, CsTrapObject> m_dicTrap = [];

    protected override void OnEventEvtHeroHit(SEBHeroHitEventBody e)
    {
        base.OnEventEvtHeroHit(e);
        // A hit on the player's own hero does not refresh the list of companions.
        if (e.heroId != MyHero.HeroId)
            Dungeons.UpdateDungeonMember();
    }

    protected override void OnEventEvtHeroLevelUp(SEBHeroLevelUpEventBody e)
    {
        base.OnEventEvtHeroLevelUp(e);
        // Heroes who are not in this scene are ignored.
        if (m_dicHeros.ContainsKey(e.heroId))
            Dungeons.UpdateDungeonMember();
    }

    protected override void OnEventEvtHeroExit(SEBHeroExitEventBody e)
    {
        base.OnEventEvtHeroExit(e);
        Dungeons.OnEventPartyDungeonHeroExit(e.heroId);
    }

    /// <summary>The remaining monsters fall.</summary>
    protected void LetMonstersFall()
    {
        // ToArray takes a copy, so the loop holds even if a falling monster is taken out of
        // m_dicMonsters.
        foreach (var monster in m_dicMonsters.Values.ToArray())
            monster.NetEventDungeonClear();
    }

    /// <summary>The hero cheers on the spot.</summary>
    protected void ShowVictory()
    {
        LetMonstersFall();
        // The monsters fall even without a player object; only the cheering needs one.
        if (m_csPlayer != null)
            Run(DungeonClearDirection(m_csPlayer.Node.Position, m_csPlayer.Node.Angles.Y, 1));
    }

    // Traps on the floor: a ring marks each one, and fire shows when it strikes

    /// <summary>Heroes who have just stepped on a trap are slow.</summary>
    protected void ShowHeroes(PDHero[] aHero, Guid[] aguidSlow)
    {
        // Each hero is created by a coroutine of its own, so they may appear at different times.
        // The last argument is true for those whose id is in aguidSlow.
        foreach (var hero in aHero)
            Run(AsyncCreateHero(hero, bFirst: false, bRevivalEnter: false, 0, aguidSlow.Contains(hero.id)));
    }

    protected void ShowTrap(int nTrapId, Vector3 vtPosition, float flScale)
    {
        // Calling this again for a trap that is already shown changes nothing, so a scene may call
        // it at every step.
        if (m_dicTrap.ContainsKey(nTrapId) || Ingame.LoadAsset<Template>("Prefab/TrapObject/Fire_Trap") is not { } template)
            return;
        var node = template.Create(Node.Get("Object"), $"Trap{nTrapId}", vtPosition);
        node.LocalScale = new(flScale);
        m_dicTrap[nTrapId] = node.Add<CsTrapObject>();
        m_dicTrap[nTrapId].Show(bReady: true, bFire: false);
    }

    protected void RemoveTrap(int nTrapId)
    {
        // Unknown ids are ignored, so traps that were never shown can be removed too.
        if (m_dicTrap.Remove(nTrapId, out var trap))
            trap.Node.Destroy();
    }

    protected IEnumerator<Wait> FireTrap(int nTrapId, float flSeconds)
    {
        if (!m_dicTrap.TryGetValue(nTrapId, out var trap))
            yield break;
        trap.Show(bReady: true, bFire: true);
        yield return Wait.Seconds(flSeconds);
        // The trap may have been removed while the fire was burning. Otherwise the ring stays and
        // only the fire goes out.
        if (trap != null)
            trap.Show(bReady: true, bFire: false);
    }

    protected void HitByTrap(
        Guid guidHeroId,
        int nHp,
        int nDamage,
        int nHpDamage,
        long[] alRemoved,
        PDAbnormalStateEffectDamageAbsorbShield[] aShield,
        int nMoveSpeed
    )
    {
        // The player's own hero and the others are reached in different ways, but both get the
        // same values.
        if (guidHeroId == MyHero.HeroId)
            Mine(hero => hero.NetTrapHit(nHp, nDamage, nHpDamage, alRemoved, true, nMoveSpeed, aShield));
        else
            Other(guidHeroId, hero => hero.NetTrapHit(nHp, nDamage, nHpDamage, alRemoved, true, nMoveSpeed, aShield));
    }

    protected void FreeFromTrap(Guid guidHeroId)
    {
        if (guidHeroId == MyHero.HeroId)
            Mine(hero => hero.NetTrapEffectFinished());
        else
            Other(guidHeroId, hero => hero.NetTrapEffectFinished());
    }
}
