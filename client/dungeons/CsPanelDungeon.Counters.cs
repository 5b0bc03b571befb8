using ClientCommon;

namespace Mrvn;

// Time and damage, for the results that show them.
public partial class CsPanelDungeon
{
    int m_nHit;
    int m_nDamaged;
    float m_flDungeonCelarTime;

    /// <summary>The part of a run that counts has begun.</summary>
    void RunStart() => (m_nHit, m_nDamaged, m_flDungeonCelarTime) = (0, 0, Time.Real);

    void OnEventDungeonRunStarted() => RunStart();

    void OnEventStoryDungeonStepStart()
    {
        if (Dungeons.StoryDungeonStep is { Step: 1 })
            RunStart();
    }

    void OnEventOsirisRoomWaveStart()
    {
        if (Dungeons.OsirisRoomDifficultyWave is { WaveNo: 1 })
            RunStart();
    }

    void OnEventEvtMonsterHit(SEBMonsterHitEventBody eventBody)
    {
        m_nHit += eventBody.hitResult.hpDamage;
        TellShipObjectHit(eventBody);
    }

    void OnEventEvtHeroHit(SEBHeroHitEventBody eventBody) => m_nDamaged += eventBody.hitResult.hpDamage;

    /// <summary>How long it took, and the damage dealt and taken.</summary>
    IReadOnlyList<(string, string)> Counters =>
    [
        (Text("A13_TXT_00010"), Times.Clock(Time.Real - m_flDungeonCelarTime)),
        (Text("A13_TXT_00011"), m_nHit.ToString("#,##0")),
        (Text("A13_TXT_00012"), m_nDamaged.ToString("#,##0")),
    ];
}
