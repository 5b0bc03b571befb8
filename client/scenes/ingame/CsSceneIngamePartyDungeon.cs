/*
 * Tells the dungeon manager when a companion is hit, gains a level or leaves, each time after the
 * base class has handled the event.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>A dungeon for several heroes. Who looks at his companions sees how they are.</summary>
public abstract class CsSceneIngamePartyDungeon : CsSceneIngameDungeon
{
    protected override void OnEventEvtHeroHit(SEBHeroHitEventBody e)
    {
        base.OnEventEvtHeroHit(e);
        // The player's own hits change nothing about the companions.
        if (e.heroId != MyHero.HeroId)
            Dungeons.UpdateDungeonMember();
    }

    protected override void OnEventEvtHeroLevelUp(SEBHeroLevelUpEventBody e)
    {
        base.OnEventEvtHeroLevelUp(e);
        // Heroes who aren't in this scene's dictionary are ignored.
        if (m_dicHeros.ContainsKey(e.heroId))
            Dungeons.UpdateDungeonMember();
    }

    protected override void OnEventEvtHeroExit(SEBHeroExitEventBody e)
    {
        base.OnEventEvtHeroExit(e);
        Dungeons.OnEventPartyDungeonHeroExit(e.heroId);
    }
}
