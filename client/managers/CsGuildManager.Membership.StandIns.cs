namespace Mrvn;

// Until the feature is here: whoever builds it deletes this file.

public abstract class CsPopupGuildApply : CsUIView
{
    public event Delegate? EventCloseGuildApply;
    public void OnEventCloseGuildApply() => EventCloseGuildApply?.Invoke();
}

public partial class CsGuildManager
{
    public Guid GuildId => Guild?.Id ?? default;
}
