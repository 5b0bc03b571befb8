using ClientCommon;

namespace Mrvn;

// The guild blessing: lanterns on the pond that give all members more experience for a while.
public partial class CsGuildManager
{
    // Nothing needs to listen to the first one: the member who starts a blessing gets the same announcement as everyone else.
    public event Delegate? EventGuildBlessingBuffStart;
    public event Delegate<CsChattingMessage>? EventGuildBlessingBuffStarted;
    public event Delegate<CsChattingMessage>? EventGuildBlessingBuffEnded;
    public event Delegate<int>? EventFishingDialog;

    /// <summary>Whether the hero's guild rank permits it.</summary>
    public bool MayBless => m_csGuild != null && m_csGuildMemberGrade is { GuildBlessingBuffEnabled: true };

    /// <summary>Whether a blessing can be started: none has been today, and yesterday's is over.</summary>
    public bool IsBlessingFree =>
        m_csGuild is { IsBlessingBuffRunning: false } guild && guild.LastBlessingBuffStartDate.Date != MyHero.CurrentDateTime.Date;

    /// <summary>Called when the hero talks to an NPC on the island, who may offer the blessing.</summary>
    public void FishingDialog(int nNpcId) => EventFishingDialog?.Invoke(nNpcId);

    public bool SendGuildBlessingBuffStart(int nBuffId) => Command(new GuildBlessingBuffStartCommandBody { buffId = nBuffId });

    void OnEventResGuildBlessingBuffStart(int nReturnCode, GuildBlessingBuffStartResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A152_ERROR_001", 6))
            return;
        (MyHero.OwnDia, MyHero.UnOwnDia) = (responseBody.ownDia, responseBody.unOwnDia);
        EventGuildBlessingBuffStart?.Invoke();
    }

    void OnEventEvtGuildBlessingBuffStarted(SEBGuildBlessingBuffStartedEventBody eventBody)
    {
        m_csGuild?.LastBlessingBuffStartDate = eventBody.blessingBuffStartDate;
        var message = TellBlessing(bRunning: true);
        EventGuildBlessingBuffStarted?.Invoke(message);
    }

    void OnEventEvtGuildBlessingBuffEnded(SEBGuildBlessingBuffEndedEventBody eventBody)
    {
        var message = TellBlessing(bRunning: false);
        EventGuildBlessingBuffEnded?.Invoke(message);
    }

    CsChattingMessage TellBlessing(bool bRunning)
    {
        m_csGuild?.IsBlessingBuffRunning = bRunning;
        return Say(new(bRunning));
    }
}
