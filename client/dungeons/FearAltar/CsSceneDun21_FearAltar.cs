/*
 * Runs the scene of the altar of fear for a party: it asks to enter, shows who and what is already
 * there, and adds monsters with each wave. The monster with the relic takes its own path, because
 * the scene must remember it for the button on the panel. A click on that button arrives by way of
 * the manager and makes the hero select the remembered monster.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>The altar of fear. A button leads the hero to the monster with the relic.</summary>
public class CsSceneDun21_FearAltar : CsSceneIngamePartyDungeon
{
    /// <summary>
    /// The target of the button. Each arrival and each wave start replaces it, so it refers to the
    /// latest wave only.
    /// </summary>
    CsMonster? m_csHalidomMonster;

    protected override void SendEnter() => Dungeons.FearAltarEnter();
    protected override CsPlayThemeDungeon CreateTheme() => new CsPlayThemeDungeonFearAltar();
    /// <summary>
    /// The pattern checks the type as well as the number, so a monster of another type isn't a boss
    /// here, whatever its own number says.
    /// </summary>
    protected override bool IsBoss(PDMonsterInstance monster) => monster is PDFearAltarMonsterInstance { monsterType: c_nBoss };

    void OnEventFearAltarEnter(
        Guid guidPlaceInstanceId,
        PDVector3 position,
        float flRotationY,
        PDHero[] aHero,
        PDMonsterInstance[] aMonster
    )
    {
        // A hero who arrives late may find the monster with the relic already there.
        var halidomMonster = aMonster.OfType<PDFearAltarHalidomMonsterInstance>().FirstOrDefault();
        // The monster with the relic is left out of the list, or it would be shown twice: once
        // here and once below. If there is none, the comparison is with null and the whole list
        // stays.
        EnterAt(
            Dungeons.FearAltarStage?.Location?.LocationId,
            position,
            flRotationY,
            guidPlaceInstanceId,
            aHero,
            [.. aMonster.Where(monster => monster != halidomMonster)]
        );
        // Follows EnterAt, so that the place is set up before the monster is added to it.
        ShowHalidomMonster(halidomMonster);
    }

    void OnEventFearAltarWaveStart(PDFearAltarMonsterInstance[] aMonster, PDFearAltarHalidomMonsterInstance? halidomMonster)
    {
        Array.ForEach(aMonster, ShowMonster);
        ShowHalidomMonster(halidomMonster);
    }

    void ShowHalidomMonster(PDFearAltarHalidomMonsterInstance? halidomMonster)
    {
        // Called with null in a wave without such a monster. The "!" below relies on CreateMonster
        // returning null in that case, so that the relic's id is read only from a real instance.
        m_csHalidomMonster = CreateMonster(halidomMonster);
        if (m_csHalidomMonster != null)
            m_csHalidomMonster.NetEventSetFearAltarHalidomMonster(halidomMonster!.halidomId);
    }

    void OnEventClickFearAltarTargetHalidomMonsterTargetButton()
    {
        // The button may be pressed when no such monster is remembered; then the hero's selection
        // stays as it is.
        if (m_csHalidomMonster != null)
            Mine(hero => hero.NetEventSelectMonster(m_csHalidomMonster.Node));
    }
}
