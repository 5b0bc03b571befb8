namespace Mrvn;

// Until the feature is here: whoever builds it deletes this file.

public class CsPlayThemeQuestTrueHero : CsPlayTheme;

public partial class CsTrueHeroQuestManager
{
    public void MyHeroTrueHeroQuestInteractionStart() { }
    public bool IsStateinteracting => false;
    public CsTrueHeroQuest? TrueHeroQuest => null;
    public CsTrueHeroQuestStep? TrueHeroQuestStep => null;
    public void TryTrueHeroObjectInteractionCancel() { }
}
