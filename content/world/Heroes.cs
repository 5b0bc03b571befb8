/*
 * Fills the tables that describe heroes: elements, nations, attributes, jobs and the steps from
 * level to level. Heroes() is the entry point and appends to the lists of _data; it calls Job once
 * for each of the four jobs, and Job adds one job row and that job's row for each level. LastLevel
 * bounds these level tables.
 */
using WebCommon;

namespace SampleWorld;

sealed partial class WorldBuilder
{
    /// <summary>
    /// Other tables of the builder count up to this level too, such as the holy war rewards and the
    /// advice on battle power, so changing it changes their length as well.
    /// </summary>
    public const int LastLevel = 30;

    public void Heroes()
    {
        _data.elementals += [.. Enumerable.Range(1, 4).Select(id => new WPDElemental { elementalId = id, nameKey = $"ELEMENT_NAME_{id}" })];
        _data.nations +=
        [
            .. Enumerable
                .Range(1, 3)
                .Select(id => new WPDNation
                {
                    nationId = id,
                    nameKey = $"NATION_NAME_{id}",
                    descriptionKey = $"NATION_DESC_{id}",
                }),
        ];
        // Range takes a start and a count, so Range(12, 8) means 12 to 19. In all there are rows
        // for 1 to 5, 10 to 19 and 26 to 29.
        _data.attrs += [Attr(1, 1), Attr(2, 8), Attr(3, 8), Attr(4, 6), Attr(5, 6),
            Attr(Ids.Attr.Smash, 25), Attr(Ids.Attr.Guard, 25), .. Enumerable.Range(12, 8).Select(id => Attr(id, 4)),
            Attr(26, 20), Attr(27, 15), Attr(28, 15), Attr(29, 8)];

        Job(Ids.Job.Warden, run: 520, magical: false, element: 2, hp: 720, offense: 35, defense: 22, ward: 14);
        Job(Ids.Job.Blade, run: 560, magical: false, element: 4, hp: 600, offense: 41, defense: 16, ward: 14);
        Job(Ids.Job.Archer, run: 540, magical: false, element: 3, hp: 470, offense: 38, defense: 13, ward: 16);
        Job(Ids.Job.Witch, run: 520, magical: true, element: 1, hp: 500, offense: 42, defense: 11, ward: 22);
        // Dividing before multiplying rounds down to steps of five: level 4 gives 50 slots, level
        // 5 gives 55 and level 30 gives 80.
        _data.jobLevelMasters += [.. Enumerable.Range(1, LastLevel).Select(level => new WPDJobLevelMaster
        {
            level = level, nextLevelUpExp = NextLevelExp(level), inventorySlotAccCount = 50 + level / 5 * 5,
            restMaxExpRewardId = Exp(Worth(level, 20)), potionAttrMaxCount = level * 2,
        })];
    }

    static WPDAttr Attr(int id, int power) => new() { attrId = id, nameKey = $"ATTR_NAME_{id}", battlePowerFactor = power, sortNo = id };

    void Job(int id, int run, bool magical, int element, int hp, int offense, int defense, int ward)
    {
        _data.jobs += [new()
        {
            jobId = id, nameKey = $"JOB_NAME_{id}", descriptionKey = $"JOB_DESC_{id}", moveSpeed = run, walkMoveSpeed = 180,
            offenseType = magical ? 2 : 1, elementalId = element, radius = .4f, parentJobId = id,
        }];
        // Both kinds of offence get a value at each level. The one that the job doesn't use is
        // Value(0), so a Witch has 0 physical offence throughout.
        _data.jobLevels += [.. Enumerable.Range(1, LastLevel).Select(level => new WPDJobLevel
        {
            jobId = id, level = level,
            maxHpAttrValueId = Value(Grown(hp, level)),
            physicalOffenseAttrValueId = Value(magical ? 0 : Grown(offense, level)),
            magicalOffenseAttrValueId = Value(magical ? Grown(offense, level) : 0),
            physicalDefenseAttrValueId = Value(Grown(defense, level)),
            magicalDefenseAttrValueId = Value(Grown(ward, level)),
        })];
    }
}
