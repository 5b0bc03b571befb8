namespace SampleWorld;

/// <summary>
/// What fits together: how long a level takes, what a minute is worth, how strong monsters are. Whoever writes a row says how many minutes its
/// work takes and on which level, so nothing drifts apart.
/// </summary>
public static class Numbers
{
    /// <summary>Who hunts brings down so many monsters a minute.</summary>
    const int KillsAMinute = 7;

    public static long KillExp(int level) => 8 + 7L * level;
    public static long KillGold(int level) => 3 + 2L * level;

    /// <summary>For how many common monsters one counts that has so many times their health: a minute with a boss brings what a minute's hunt brings.</summary>
    public static int KillsIn(double tough) => Math.Max(1, (int)(KillsAMinute * tough / 12));

    /// <summary>The experience that so many minutes of hunting bring.</summary>
    public static long Worth(int level, double minutes) => (long)(KillsAMinute * minutes * KillExp(level));

    /// <summary>The gold that so many minutes of hunting bring.</summary>
    public static long Purse(int level, double minutes) => (long)(KillsAMinute * minutes * KillGold(level));

    /// <summary>545, 1890, 4035 ... : a level takes 8 minutes of hunting times itself.</summary>
    public static long NextLevelExp(int level) => 400L * level * level + 145 * level;

    /// <summary>A common monster lasts 4 to 6 seconds, one that is 12 times as tough a minute.</summary>
    public static double MonsterHp(int level) => 350 + 130 * (level - 1) + 11 * (level - 1) * (level - 1);

    /// <summary>Up to level 7 nobody has to fear them. From then on somebody who stands still among a herd falls sooner or later.</summary>
    public static double MonsterAttack(int level) => 26 + 4 * (level - 1) + .33 * (level - 1) * (level - 1);

    /// <summary>How many times the health and the blows of their rows monsters have in the grades of one dungeon. The last is for who steps aside in time.</summary>
    public static (float Health, float Blows) GradeOf(int difficulty) => difficulty switch { <= 1 => (1, 1), 2 => (1.2f, 1.55f), _ => (1.4f, 2.1f) };

    /// <summary>The battle power of a hero who uses what is open to him: what dungeons recommend, and what others of that level have.</summary>
    public static long Power(int level) => 1000 + 480L * (level - 1) + 23L * (level - 1) * (level - 1);

    /// <summary>What is 100 on level 1 is 112 on level 2 and 650 on level 30: the values of heroes themselves.</summary>
    public static double Grown(double start, int level) => start * (1 + .12 * (level - 1) + .0024 * (level - 1) * (level - 1));

    /// <summary>What he has of it with all that he wears, has learned and has grown: three times as much on level 30. What comes late is measured by this, or nobody would feel it.</summary>
    public static double Whole(double start, int level) => Grown(start, level) * (1 + level / 15.0);
}
