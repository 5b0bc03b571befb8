namespace Mrvn;

// Until the feature is here: whoever builds it deletes this file.

public class CsPlayThemeQuestJobChange : CsPlayTheme;

public partial class CsJobChangeManager
{
    public CsHeroJobChangeQuest? HeroJobChangeQuest => null;
}
