namespace Mrvn;

// Until the feature is here: whoever builds it deletes this file.

public partial class CsGuildManager
{
    public void FarmInteraction() { }
    public bool Interaction => false;
    public void GuildInteractionCancel() { }
}
