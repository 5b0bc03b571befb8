using System.Text.RegularExpressions;
using ClientCommon;

namespace Mrvn;

/// <summary>The subject of a chat line that isn't simply a hero's message.</summary>
public enum EnNoticeType { None, GuildApply, GuildEvent, Party, Taunting, GuildBlessingBuff, SystemMessage }

/// <summary>
/// One line of the chat: a hero's message or an announcement by the game. Pass new ones to <see cref="CsUIData.AddChattingMessage"/>.
/// </summary>
[Properties]
public partial class CsChattingMessage : IComparable
{
    [As("NoticeType")] readonly EnNoticeType m_enNoticeType;
    [As("ChattingType")] readonly int m_nType;
    [As("Messages")] string[] m_astrMessage = [];
    [As(null)] PDChattingLink? m_pDChattingLink;
    [As("Sender")] readonly CsSimpleHero? m_csSimpleHeroSender;
    [As("Target")] readonly CsSimpleHero? m_csSimpleHeroTarget;
    [As("ChatType")] readonly CsChattingType? m_csChatType;
    string m_strChattingMessage = "";
    string m_strGearName = "";
    DateTime m_dtDateTime;
    readonly Guid m_guidGuildId;
    readonly string m_strGuildName = "";
    readonly Guid m_guidHeroId;
    readonly string m_strHeroName = "";
    readonly int m_nContentId;
    readonly int m_nContinentId;
    readonly int m_nNationId;
    readonly Vector3 m_vtTrueHeroPosition;
    readonly bool m_bIsBlessingBuffRunning;

    CsChattingMessage(EnNoticeType enNoticeType, int nType)
    {
        (m_enNoticeType, m_nType) = (enNoticeType, nType);
        (m_csChatType, m_dtDateTime) = (CsGameData.Instance.GetChattingType((EnChattingType)nType), Now);
    }

    /// <summary>A hero's message. If there is a link, a piece of gear appears between its two parts.</summary>
    public CsChattingMessage(int nType, string[] astrMessage, PDChattingLink? pDChattingLink, PDSimpleHero sender, PDSimpleHero? target)
        : this(EnNoticeType.None, nType)
    {
        (m_csSimpleHeroSender, m_csSimpleHeroTarget) = (new(sender), target == null ? null : new(target));
        Update(astrMessage, pDChattingLink);
    }

    /// <summary>A guild is looking for members.</summary>
    public CsChattingMessage(
        int nType,
        EnNoticeType enNoticeType,
        Guid guidGuildId,
        string strGuildName,
        Guid guidHeroId,
        string strHeroName,
        int nContinentId
    )
        : this(enNoticeType, nType) =>
        (m_guidGuildId, m_strGuildName, m_guidHeroId, m_strHeroName, m_nContinentId) = (
            guidGuildId,
            strGuildName,
            guidHeroId,
            strHeroName,
            nContinentId
        );

    /// <summary>A guild member asks for help with the day's work.</summary>
    public CsChattingMessage(int nType, EnNoticeType enNoticeType, PDSimpleHero sender, int nContentId) : this(enNoticeType, nType) =>
        (m_csSimpleHeroSender, m_nContentId) = (new(sender), nContentId);

    /// <summary>A true hero taunts another nation.</summary>
    public CsChattingMessage(Guid guidHeroId, string strHeroName, int nNationId, int nContinentId, Vector3 vtPosition)
        : this(EnNoticeType.Taunting, (int)EnChattingType.Nation) =>
        (m_guidHeroId, m_strHeroName, m_nNationId, m_nContinentId, m_vtTrueHeroPosition) = (
            guidHeroId,
            strHeroName,
            nNationId,
            nContinentId,
            vtPosition
        );

    /// <summary>The guild's blessing begins or ends.</summary>
    public CsChattingMessage(bool bIsBlessingBuffRunning)
        : this(EnNoticeType.GuildBlessingBuff, (int)EnChattingType.Guild) => m_bIsBlessingBuffRunning = bIsBlessingBuffRunning;

    /// <summary>An announcement by the game itself, outside all channels.</summary>
    public CsChattingMessage(string strChattingMessage) : this(EnNoticeType.SystemMessage, 0) => m_strChattingMessage = strChattingMessage;

    public PDChattingLink? ChattingLink => m_pDChattingLink;

    static DateTime Now => CsGameData.Instance.MyHeroInfo!.CurrentDateTime;

    /// <summary>The latest message of a conversation replaces the previous one.</summary>
    public void Update(string[] astrMessage, PDChattingLink? pDChattingLink)
    {
        (m_astrMessage, m_pDChattingLink, m_dtDateTime) = (astrMessage, pDChattingLink, Now);
        UpdateChattingMessage(astrMessage, pDChattingLink);
    }

    void UpdateChattingMessage(string[] astrMessage, PDChattingLink? pDChattingLink)
    {
        var (strColorCode, strName) = LookOf(pDChattingLink);
        m_strGearName = string.IsNullOrEmpty(strName) ? "" : $"<color={strColorCode}>[{strName}]</color>";
        m_strChattingMessage = string.Concat(
            (astrMessage ?? []).Take(1).Select(Plain).Append(m_strGearName).Concat((astrMessage ?? []).Skip(1).Select(Plain))
        );
    }

    static (string? ColorCode, string? Name) LookOf(PDChattingLink? link)
    {
        var data = CsGameData.Instance;
        switch (link)
        {
            case PDMainGearChattingLink { gear: { } gear } when data.GetMainGear(gear.mainGearId) is { } mainGear:
                return (mainGear.MainGearGrade.ColorCode, mainGear.Name);
            case PDSubGearChattingLink { gear: { } gear }
                when data.GetSubGear(gear.subGearId) is { } subGear && subGear.GetSubGearLevel(gear.level)?.SubGearGrade is { } grade:
                return (grade.ColorCode, subGear.GetSubGearName(grade.Grade)?.Name);
            case PDMountGearChattingLink { gear: { } gear } when data.GetMountGear(gear.mountGearId) is { } mountGear:
                return (mountGear.MountGearGrade.ColorCode, mountGear.Name);
            default:
                return default;
        }
    }

    /// <summary>
    /// Removes colours, line breaks and long gaps from players' texts, which could otherwise be mistaken for announcements or gear, and
    /// piles of accents, which would cover the lines above.
    /// </summary>
    public static string Plain(string? strText)
    {
        strText ??= "";
        for (var nLength = -1; nLength != strText.Length;) // removing a tag may create another one
        {
            nLength = strText.Length;
            strText = Marks().Replace(strText, "");
        }
        return Gaps().Replace(Piles().Replace(strText, ""), " ");
    }

    [GeneratedRegex("<color=[^>]*>|</color>")]
    private static partial Regex Marks();

    /// <summary>A letter has three marks at most, in Burmese five.</summary>
    [GeneratedRegex(@"(?<=\p{M}{3})[\p{M}-[\p{IsMyanmar}]]+|(?<=\p{M}{5})\p{M}+")]
    private static partial Regex Piles();

    /// <summary>A single wide space is usual between Chinese words.</summary>
    [GeneratedRegex(@"\s{2,}|[^\S\u3000]")]
    private static partial Regex Gaps();

    /// <summary>Newest first.</summary>
    public int CompareTo(object? obj) => -m_dtDateTime.CompareTo(((CsChattingMessage)obj!).m_dtDateTime);

    /// <summary>Each private conversation between two heroes is a channel of its own.</summary>
    public bool IsSameChannel(CsChattingMessage other) =>
        other.m_nType == m_nType && (m_nType != (int)EnChattingType.OneToOne || Heroes.SetEquals(other.Heroes));

    HashSet<Guid?> Heroes => [m_csSimpleHeroSender?.HeroId, m_csSimpleHeroTarget?.HeroId];

    /// <summary>The player's partner in a private conversation; null in all other channels.</summary>
    public CsSimpleHero? Partner =>
        m_nType != (int)EnChattingType.OneToOne ? null
        : m_csSimpleHeroSender!.HeroId == CsGameData.Instance.MyHeroInfo!.HeroId ? m_csSimpleHeroTarget
        : m_csSimpleHeroSender;
}
