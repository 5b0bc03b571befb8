using ClientCommon;

namespace Mrvn;

/// <summary>Friends, and those whom the player doesn't want to hear.</summary>
[Properties]
public partial class CsFriendManager : CsManager
{
    public static CsFriendManager Instance => CsSingleton<CsFriendManager>.GetInstance();

    readonly List<CsBlacklistEntry> m_listCsBlacklistEntry = [];

    public void Init(PDFriend[]? friends, PDTempFriend[]? tempFriends, PDBlacklistEntry[]? blacklistEntries, PDDeadRecord[]? deadRecords)
    {
        Subscribe();
        m_listCsBlacklistEntry.Refill((blacklistEntries ?? []).Select(entry => new CsBlacklistEntry(entry)));
    }

    public CsBlacklistEntry? GetBlacklistEntry(Guid guidHeroId) => m_listCsBlacklistEntry.Find(guidHeroId, entry => entry.HeroId);
}
