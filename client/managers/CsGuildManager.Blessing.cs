using ClientCommon;

namespace Mrvn;

// Lanterns on the pond, by which all members learn more for a while.
public partial class CsGuildManager
{
    // Who has started a blessing hears of it as all members do, and of its price by the purse.
    public event Delegate? EventGuildBlessingBuffStart;
    public event Delegate<CsChattingMessage>? EventGuildBlessingBuffStarted;
    public event Delegate<CsChattingMessage>? EventGuildBlessingBuffEnded;
    public event Delegate<int>? EventFishingDialog;

    /// <summary>The hero's office allows it.</summary>
    public bool MayBless => m_csGuild != null && m_csGuildMemberGrade is { GuildBlessingBuffEnabled: true };

    /// <summary>There has been none today, and that of yesterday is over, too.</summary>
    public bool IsBlessingFree => m_csGuild is { IsBlessingBuffRunning: false } guild && guild.LastBlessingBuffStartDate.Date != MyHero.CurrentDateTime.Date;

    /// <summary>The hero has gone to somebody on the island, who may know about the blessing.</summary>
    public void FishingDialog(int nNpcId) => EventFishingDialog?.Invoke(nNpcId);

    public void SendGuildBlessingBuffStart(int nBuffId) => Command(new GuildBlessingBuffStartCommandBody { buffId = nBuffId });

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
