namespace Mrvn;

// Until the feature is here: whoever builds it deletes this file.

public class CsPlayThemeQuestWeekly : CsPlayTheme;

public partial class CsWeeklyQuestManager
{
    public CsHeroWeeklyQuest? HeroWeeklyQuest => null;
}
