namespace Mrvn;

// Until the feature is here: whoever builds it deletes this file.

public partial class CsGuildManager
{
    public int DailyGuildApplicationCount => 0;
    public float GuildRejoinRemainingTime => 0;
    public void SendGuildApply(Guid guidGuildId) { }
}
