namespace Mrvn;

// Until the feature is here: whoever builds it deletes this file.

public class CsPlayThemeQuestGuildMission : CsPlayTheme;

public partial class CsGuildManager
{
    public CsGuildMission? GuildMission => null;
    public int GuildMissionState => 0;
}
