/*
 * Adds donations, offices and alliance settings for nations. Nation turns each gift into a
 * donation entry and the two reward rows it refers to, then builds the offices, whose attributes
 * and appointment rights point to them by noblesseId. OpenNationAlliances is separate: it writes
 * limits to gameConfig and links the alliance content to its tab, which has to exist already.
 */
using WebCommon;

namespace SampleWorld;

/// <summary>Donations to the nation, its offices, and alliances with other nations.</summary>
sealed partial class WorldBuilder
{
    const int AlliancesContent = 172, AlliancesTab = 2003, AlliancesLevel = 21;

    [Feature]
    void Nation()
    {
        (int Money, int Amount, int Merit, int Fund)[] gifts = [(1, 1000, 10, 100), (1, 10000, 60, 900), (2, 20, 100, 1500)];
        // The amount is also the id, here and for the fund below, so no two gifts may give the
        // same merit or the same fund. The second gift uses the ids 60 and 900.
        _data.exploitPointRewards +=
        [
            .. gifts.Select(gift => new WPDExploitPointReward { exploitPointRewardId = gift.Merit, value = gift.Merit }),
        ];
        _data.nationFundRewards += [.. gifts.Select(gift => new WPDNationFundReward { nationFundRewardId = gift.Fund, value = gift.Fund })];
        _data.nationDonationEntries += [.. gifts.Select((gift, i) => new WPDNationDonationEntry
        {
            entryId = i + 1,
            nameKey = $"DONATION_{i + 1}",
            moneyType = gift.Money,
            moneyAmount = gift.Amount,
            exploitPointRewardId = gift.Merit,
            nationFundRewardId = gift.Fund,
        })];

        // The holder of the first office rules, and appoints the others.
        _data.nationNoblesses += [.. Enumerable.Range(1, 5).Select(id => new WPDNationNoblesse
        {
            noblesseId = id,
            nameKey = $"NATION_OFFICE_{id}",
            nationWarDeclarationEnabled = id <= 2,
            nationCallEnabled = id <= 3,
            nationWarCallEnabled = id <= 3,
            nationWarConvergingAttackEnabled = id <= 3,
            nationAllianceEnabled = id <= 2,
        })];
        // Health falls by 200 with each office, from 1000 for office 1 to 200 for office 5; a
        // sixth would get 0.
        _data.nationNoblesseAttrs +=
        [
            .. _data.nationNoblesses.Select(office => new WPDNationNoblesseAttr
            {
                noblesseId = office.noblesseId,
                attrId = Ids.Attr.MaxHp,
                attrValueId = Value(1200 - 200 * office.noblesseId),
            }),
        ];
        // Range takes a start and a count, so this covers offices 2 to 5.
        _data.nationNoblesseAppointmentAuthorities +=
        [
            .. Enumerable.Range(2, 4).Select(id => new WPDNationNoblesseAppointmentAuthority { noblesseId = 1, targetNoblesseId = id }),
        ];
    }

    [Feature]
    void OpenNationAlliances()
    {
        var config = _data.gameConfig;
        config.nationAllianceRequiredFund = 3000;
        config.nationAllianceRenounceUnavailableDuration = 600;
        (config.nationAllianceUnavailableStartTime, config.nationAllianceUnavailableEndTime) = (4 * 3600, 5 * 3600);
        Content(21, "nation", (AlliancesContent, AlliancesLevel, 0));
        _data.subMenus.First(tab => tab.subMenuId == AlliancesTab).contentId = AlliancesContent;
    }
}
