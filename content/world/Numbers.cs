namespace SampleWorld;

/// <summary>
/// The balance of the world: how long a level takes, what a minute is worth, and how strong monsters are. A new row only states how many
/// minutes its work takes and at which level, so that everything stays consistent.
/// </summary>
public static class Numbers
{
    /// <summary>The monsters that a hunting hero kills per minute.</summary>
    const int KillsAMinute = 7;

    public static long KillExp(int level) => 8 + 7L * level;
    public static long KillGold(int level) => 3 + 2L * level;

    /// <summary>
    /// How many common monsters one with this factor for its health counts as. A minute with a boss then gives as much as a minute of
    /// hunting.
    /// </summary>
    public static int KillsIn(double tough) => Math.Max(1, (int)(KillsAMinute * tough / 12));

    /// <summary>The experience for this many minutes of hunting.</summary>
    public static long Worth(int level, double minutes) => (long)(KillsAMinute * minutes * KillExp(level));

    /// <summary>
    /// The experience for a quest that takes this many minutes: twice as much as hunting. On the first evening it is four times as much, so
    /// that nobody has to hunt for a level between two quests.
    /// </summary>
    public static long QuestWorth(int level, double minutes) => Worth(level, (level <= FirstEvening ? 4 : 2) * minutes);

    /// <summary>The last level of the first evening.</summary>
    const int FirstEvening = 7;

    /// <summary>The gold for this many minutes of hunting.</summary>
    public static long Purse(int level, double minutes) => (long)(KillsAMinute * minutes * KillGold(level));

    /// <summary>545, 1890, 4035 ... : level n takes about 8 n minutes of hunting.</summary>
    public static long NextLevelExp(int level) => 400L * level * level + 145 * level;

    /// <summary>A common monster lasts 4 to 6 seconds, and one with 12 times its health a minute.</summary>
    public static double MonsterHp(int level) => 350 + 130 * (level - 1) + 12 * (level - 1) * (level - 1);

    /// <summary>Up to level 7 monsters are no danger. After that, a hero who stands still among a herd falls sooner or later.</summary>
    public static double MonsterAttack(int level) => 26 + 4 * (level - 1) + .36 * (level - 1) * (level - 1);

    /// <summary>
    /// Factors for the health and damage of monsters at the difficulties of a dungeon. The last one is for players who step aside in time.
    /// </summary>
    public static (float Health, float Blows) GradeOf(int difficulty) =>
        difficulty switch
        {
            <= 1 => (1, 1),
            2 => (1.2f, 1.6f),
            _ => (1.4f, 2.2f),
        };

    /// <summary>
    /// The battle power of a hero who uses everything available at this level. Dungeons recommend it, and champions have it.
    /// </summary>
    public static long Power(int level) => 1000 + 480L * (level - 1) + 23L * (level - 1) * (level - 1);

    /// <summary>The growth of the heroes' own attributes: 100 at level 1 becomes 112 at level 2 and 650 at level 30.</summary>
    public static double Grown(double start, int level) => start * (1 + .12 * (level - 1) + .0024 * (level - 1) * (level - 1));

    /// <summary>
    /// The same attribute with all gear, skills and improvements: three times as much at level 30. Late bonuses are measured against this,
    /// or nobody would notice them.
    /// </summary>
    public static double Whole(double start, int level) => Grown(start, level) * (1 + level / 15.0);
}
