/*
 * Keeps a chat message with its sender, target and link, stamped with the hero's time. Update
 * replaces text, link and time together, which also moves the message in the sort order.
 */
namespace Mrvn;

/// <summary>One line of the chat.</summary>
public class CsChattingMessage(int nType, string[] astrMessage, ClientCommon.PDChattingLink? pDChattingLink, ClientCommon.PDSimpleHero sender, ClientCommon.PDSimpleHero? target) : IComparable<CsChattingMessage>
{
    public int Type => nType;
    public CsSimpleHero SimpleHeroSender { get; } = new(sender);
    public CsSimpleHero? SimpleHeroTarget { get; } = target == null ? null : new(target);
    public string[] Message { get; private set; } = astrMessage;
    public ClientCommon.PDChattingLink? ChattingLink { get; private set; } = pDChattingLink;
    /// <summary>
    /// Needs a hero, so messages can't be created before MyHeroInfo is set.
    /// </summary>
    public DateTime DateTime { get; private set; } = CsGameData.Instance.MyHeroInfo!.CurrentDateTime;

    public void Update(string[] astrMessage, ClientCommon.PDChattingLink? pDChattingLink) =>
        (Message, ChattingLink, DateTime) = (astrMessage, pDChattingLink, CsGameData.Instance.MyHeroInfo!.CurrentDateTime);

    /// <summary>
    /// Negated to sort the newest first: 10:05 comes before 10:00, and null counts as the earliest
    /// time.
    /// </summary>
    public int CompareTo(CsChattingMessage? other) => -DateTime.CompareTo(other?.DateTime ?? default);
}
