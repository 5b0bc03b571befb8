/*
 * Raises a hero's ranks, rank skills, stars and artifact through their pages, and holds the
 * numbers shown there against what the hero loses and gains. Each step reads the promised gains
 * and the price before the tap; where both are known, Costs runs inside Strengthens, so that one
 * tap answers for both. Effects that can't be seen outside a fight are checked by Says, which
 * compares the numbers in a text with the rows of the data. Prepare gives enough for the whole
 * way, and Belongings adds the essence, which the stars cost.
 */
using System.Text.RegularExpressions;
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Promises;

/// <summary>Ranks, stars and artifacts: what they cost, and what they add to the hero.</summary>
public sealed partial class GrowthPromises : PromiseTable
{
    const int Sword = 1101;

    /// <summary>
    /// Gives three swords because Stars_and_artifacts breaks up one for each of its three levels.
    /// </summary>
    protected override void Prepare(Hero hero)
    {
        (hero.Sheet.Level, hero.Sheet.Gold, hero.State<MainQuests.Story>().No) = (30, 50_000_000, 40);
        (hero.Sheet.SpiritStone, hero.Sheet.ExploitPoint, hero.State<Constellations.Sky>().Essence) = (1000, 100_000, 100_000);
        Game.The<Inventory>().Give(hero, Ids.Item.SkillPage, 100, owned: true, 0);
        for (var i = 0; i < 3; i++)
            Game.The<MainGears>().Give(hero, Sword, owned: true, 0);
    }

    [Fact]
    public void Ranks_and_their_skills()
    {
        const string page = "PopupClass/", skills = "PopupClassSkill/", details = skills + "FrameSkillDetail/";
        const string effects = details + "FramePassiveSkillEffect/Viewport/Content";
        Open(EnMainMenu.Class);
        Brings("daily reward", Shown(page + "ImageRewardGold") + Shown(page + "ItemRewardList"), () => Tap(page + "ButtonReceive"));
        for (var rank = 2; rank <= Data.ranks.Length; rank++)
        {
            // The toggles count from 0 and the ranks from 1. For rank 2, ToggleClass1 shows what
            // it will add, then ToggleClass0 goes back to the rank the hero has, where the
            // promotion is pressed.
            Tap($"{page}ClassList/Viewport/Content/ToggleClass{rank - 1}");
            var gains = Listed(page + "ClassAttr", "TextAttrName", "TextAttrValue");
            var skill = FirstLevelOf(Read(page + "ClassAttr/TextRankPassiveSkill"));
            Tap($"{page}ClassList/Viewport/Content/ToggleClass{rank - 2}");
            Strengthens($"rank {rank}", gains + skill, () => Tap(page + "ButtonClassUp"));
        }
        Open(EnMainMenu.Class, EnSubMenu.ClassSkill);
        foreach (var kind in (string[])["Active", "Passive"])
            for (var skill = 0; skill < 3; skill++)
                for (var i = 0; i < 2; i++)
                {
                    Tap($"{skills}Frame{kind}Skill/ImageFrameScrollView/Scroll View/Viewport/Content/ToggleClassSkill{skill}");
                    // The page shows totals, so the gain is the next value less the current one:
                    // 80 after 50 promises 30.
                    var gains = Listed(effects, "TextName", "TextNextValue") - Listed(effects, "TextName", "TextCurrentValue");
                    var price = Shown(details + "FrameLevelUpRequiredGold") + Shown(details + "FrameLevelUpRequiredItem");
                    Strengthens($"{kind} skill {skill}", gains, () =>
                        Costs($"{kind} skill {skill}", price, () => Tap($"{skills}FrameButton{kind}Skill/ButtonLevelUp"))
                    );
                }
        AllKept();
    }

    /// <summary>A rank also brings its passive skill at the first level, whose own page says what it adds.</summary>
    Amounts FirstLevelOf(string skill) => Me.Do(() => new Amounts(
        from row in CsGameData.Instance.RankPassiveSkillList
        where row.Name == skill
        from attr in row.GetRankPassiveSkillLevel(1)!.RankPassiveSkillAttrLevelList
        select (attr.Attr.Name, (long)attr.AttrValue.Value)
    ));

    /// <summary>Effects that only show in a fight: the numbers in their texts are held against the rows that the server uses.</summary>
    [Fact]
    public void Texts_about_the_levels_of_skills()
    {
        foreach (var level in Data.rankActiveSkillLevels)
        {
            var state = Data.rankActiveSkills.First(skill => skill.skillId == level.skillId).abnormalStateId;
            // The skill names only its state; the numbers stand in the row for that state and the
            // same level. First throws if there is none, so a gap in the data fails the test too.
            var effect = Data.abnormalStateRankSkillLevels.First(row => (row.abnormalStateId, row.skillLevel) == (state, level.level));
            // The row holds a hundred times the number in the text, so 2500 must be written as 25.
            Says(level.effectDescriptionKey, effect.duration, effect.value1 / 100);
        }
        // Levels that share a text are checked once, with the numbers of the first of them.
        foreach (var level in Data.jobSkillLevels.DistinctBy(level => level.summaryKey))
        {
            // Both kinds of offense are added, since the text has one number for them: 12000 and 0
            // make 120 after the division.
            var damage = ValueOf(level.physicalOffenseAmpAttrValueId) + ValueOf(level.magicalOffenseAmpAttrValueId);
            Says(level.summaryKey, damage / 100, ValueOf(level.offensePointAttrValueId));
        }
        foreach (var hit in Data.jobSkillHitAbnormalStates)
        {
            var state = Data.abnormalStateLevels.First(row => (row.abnormalStateId, row.jobId) == (hit.abnormalStateId, hit.jobId));
            Says(Data.jobSkills.First(skill => (skill.jobId, skill.skillId) == (hit.jobId, hit.skillId)).descriptionKey, state.duration);
        }
        AllKept();

        long ValueOf(long id) => Data.attrValues.First(row => row.attrValueId == id).value;
    }

    /// <summary>
    /// Sorts the numbers in the text and the expected ones, so their order is free but repeated
    /// numbers count. Zeros are left out of the expected ones: 5, 0 and 30 fit "30% for 5 s". Only
    /// runs of digits are read, so 1.5 would count as 1 and 5.
    /// </summary>
    void Says(string key, params long[] amounts)
    {
        var text = Me.Do(() => CsConfiguration.Instance.GetString(key));
        var said = Numbers().Matches(text).Select(number => long.Parse(number.Value));
        Keeps(text, said.Order().SequenceEqual(amounts.Where(amount => amount != 0).Order()), string.Join(", ", amounts));
    }

    [GeneratedRegex(@"\d+")] private static partial Regex Numbers();

    [Fact]
    public void Stars_and_artifacts()
    {
        const string sign = "ConstellationList/ConstellationDetail/AttrInfo/", work = sign + "FrameNonActivation/";
        Open(EnMainMenu.Constellation);
        Tap("ConstellationList/ConstellationLayout/ConstellationItem0");
        for (var star = 0; star < 5; star++) // the first round has four
            Strengthens($"star {star}", Listed(sign + "AttrLayout", "TextTitle", "TextBonusAttr"), () =>
            {
                // A try can leave the star unlit and still take its price, so the button is
                // pressed until Lit changes. Each try is checked for its cost, and all of them
                // together for the gain.
                for (var before = Lit; Lit == before;)
                {
                    var price = Listed(work + "ActiveCondition", "TextInfo", "TextDetail");
                    // The list of conditions also names the level the hero needs, which isn't
                    // paid, so that line is taken out of the price.
                    price.Remove(Read(work + "ActiveCondition/ConditionLevel/TextInfo"));
                    Costs($"star {star}", price, () => Tap(work + "ButtonActive"));
                }
            });

        const string artifact = "Artifact/", bonuses = artifact + "Attribute/Scroll View/Viewport/Content";
        Open(EnMainMenu.Soul);
        for (var level = 1; level <= 3; level++)
        {
            var need = Number(Read(artifact + "ProgressBar/TextProgress"));
            // One point is left to the next level, so a single sword is enough: with 100 needed,
            // this sets 99.
            Game.Run(() => MyHero.State<Artifacts.Hall>().Exp = (int)need - 1);
            // The power after the step isn't shown yet, so the old one goes in as a minus and the
            // new one is added after the tap: -500 and then 560 leave 60. This relies on And
            // changing gains itself, and on Strengthens comparing after the action.
            var gains = Listed(bonuses, "TextName", "Attr/TextBonusAttr").And(Amounts.Power, -Number(Read(artifact + "TextBattlePower")));
            Strengthens($"artifact {level}", gains, () =>
            {
                Tap(artifact + "Inventory/Scroll View/Viewport/Content/InventorySlot0");
                Tap(artifact + "ButtonDecomposition");
                gains.And(Amounts.Power, Number(Read(artifact + "TextBattlePower")));
            });
        }
        AllKept();
    }

    /// <summary>
    /// The essence is filed under the client's own word for it, so that it has the same name as in
    /// the prices read from the page.
    /// </summary>
    protected override Amounts Belongings()
    {
        var essence = Game.Run(() => MyHero.Peek<Constellations.Sky>().Essence);
        return base.Belongings().And(Me.Do(() => CsConfiguration.Instance.GetString("A163_TXT_00010")), essence);
    }

    (int, int, bool) Lit => Game.Run(() =>
    {
        // These three values together change when a star is lit or the next one begins. Only the
        // first step of the first sign is watched, the one that the test opens.
        var step = MyHero.Peek<Constellations.Sky>().Signs[0].steps[0];
        return (step.cycle, step.entryNo, step.activated);
    });
}
