/*
 * Supplies the box-search variant of WorkAbroad: the base class checks and times each search and
 * then calls Done, which rolls a grade, while Reward pays once the hero hands the quest in at
 * home. The hero's Box carries the count and best grade from accepting to payment.
 */
using ClientCommon;
using SampleWorld;

namespace Server;

/// <summary>
/// Mystery boxes: heroes search through a heap of them in a neighbouring nation. Searching again may turn up a better box, never a worse
/// one.
/// </summary>
sealed class MysteryBox : WorkAbroad
{
    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        // The daily count goes out even when no quest is on, because it outlives a completed
        // quest.
        var box = hero.Peek<Box>();
        (login.dailyMysteryBoxQuestStartCount, login.mysteryBoxQuest) = (box.Starts.On(Today), box.IsOn ? Seen(box) : null);
    }

    public override void Describe(Hero hero, PDHero record) => (record.isMysteryBoxPicking, record.pickedMysteryBoxGrade) =
        (The<TimedWork>().IsAt(this, hero), hero.Peek<Box>() is { IsOn: true } box ? box.Grade : 0);

    MysteryBoxQuestAcceptResponseBody MysteryBoxQuestAccept(Hero hero)
    {
        var box = Accept(hero);
        return new() { quest = Seen(box), date = Today, dailyStartCount = box.Starts.On(Today) };
    }

    protected override void Done(Hero hero, Errand box)
    {
        Find(box);
        Tell(hero, new SEBMysteryBoxPickCompletedEventBody { pickCount = box.Count, pickedBoxGrade = box.Grade });
    }

    void MysteryBoxPickCancel(Hero hero) => The<TimedWork>().BreakOff(this, hero);

    protected override Thanks Reward(Hero hero, Errand box)
    {
        Count(hero, Deed.MysteryBox);
        Tell(InView(hero), new SEBHeroMysteryBoxQuestCompletedEventBody { heroId = hero.Id });
        // Experience depends on grade and level, merit on grade alone. A row that isn't found
        // gives reward id 0 instead of an error.
        return Pay(
            hero,
            Data.One(Data.Rows.mysteryBoxQuestRewards, row => (row.grade, row.level), (box.Grade, hero.Sheet.Level))?.expRewardId ?? 0,
            Data.One(Data.Rows.mysteryBoxGrades, row => row.grade, box.Grade)?.exploitPointRewardId ?? 0);
    }

    protected override Errand StateOf(Hero hero) => hero.State<Box>();

    protected override Order OrderOf(Errand box)
    {
        var rule = Data.Rows.mysteryBoxQuest;
        // Once grade 5 is found the target NPC becomes 0, which makes the base class refuse
        // another search.
        return new(rule.requiredHeroLevel, rule.limitCount, rule.questNpcId, IsBest(box) ? 0 : rule.targetNpcId, rule.interactionDuration);
    }

    static PDHeroMysteryBoxQuest Seen(Errand box) => new() { pickCount = box.Count, pickedBoxGrade = box.Grade };

    internal sealed class Box : Errand;
}
