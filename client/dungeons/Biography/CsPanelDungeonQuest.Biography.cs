using ClientCommon;

namespace Mrvn;

// Some waves of a biography are about one particular monster.
public partial class CsPanelDungeonQuest
{
    const int c_nOneOfThem = 2;

    /// <summary>The name of that monster.</summary>
    internal string? BiographyTarget { get; private set; }

    void OnEventBiographyQuestDungeonWaveStart(PDBiographyQuestDungeonMonsterInstance[] aMonster)
    {
        var wave = Dungeons.BiographyQuestDungeonWave;
        var target =
            wave?.TargetType == c_nOneOfThem ? aMonster.LastOrDefault(monster => monster.arrangeKey == wave.TargetArrangeKey) : null;
        BiographyTarget = target == null ? null : Data.GetMonsterInfo(target.monsterId)?.Name;
    }
}
