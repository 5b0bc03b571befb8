namespace Mrvn;

// Until the feature is here: whoever builds it deletes this file.

public class CsPlayThemeQuestCreatureFarm : CsPlayTheme;

public partial class CsCreatureFarmQuestManager
{
    public int CreatureFarmQuestState => 0;
    public CsHeroCreatureFarmQuest? HeroCreatureFarmQuest => null;
}
