/*
 * Supplies WorkAbroad with what is particular to secret letters: their state, terms, land and
 * reward. The target nation isn't stored for the day but computed from the date, so it changes at
 * midnight without any saved schedule. Accepting a quest copies that day's nation into the letter,
 * and from then on IsRightLand and the client's view of the quest go by the copy.
 */
using ClientCommon;
using SampleWorld;

namespace Server;

/// <summary>Secret letters: like the mystery boxes, but only in the land of one particular neighbour, which changes every night.</summary>
sealed class SecretLetter : WorkAbroad
{
    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        var letter = hero.Peek<Letter>();
        (login.dailySecretLetterQuestStartCount, login.secretLetterQuest) = (letter.Starts.On(Today), letter.IsOn ? Seen(letter) : null);
        // Today's target for a new quest; it can differ from the nation inside a quest accepted
        // earlier.
        login.secretLetterQuestTargetNationId = TargetOf(hero);
    }

    public override void Describe(Hero hero, PDHero record) => (record.isSecretLetterPicking, record.pickedSecretLetterGrade) =
        (The<TimedWork>().IsAt(this, hero), hero.Peek<Letter>() is { IsOn: true } letter ? letter.Grade : 0);

    /// <summary>A quest that was already accepted is finished in the land where it began.</summary>
    [Midnight]
    void NameAnother(Hero hero) => Tell(hero, new SEBSecretLetterQuestTargetNationChangedEventBody { targetNationId = TargetOf(hero) });

    int TargetOf(Hero hero)
    {
        // For nations 1, 2 and 3, a hero of nation 2 has the others 1 and 3. Day 20000 since the
        // epoch gives index 0, nation 1; the next day gives nation 3. The order of the rows
        // therefore decides the sequence, and 0 means that there is no other nation.
        int[] others = [.. (Data.Rows.nations ?? []).Select(nation => nation.nationId).Where(id => id != hero.Peek<HeroSheet>().NationId)];
        return others.Length == 0 ? 0 : others[(Today - DateTime.UnixEpoch).Days % others.Length];
    }

    SecretLetterQuestAcceptResponseBody SecretLetterQuestAccept(Hero hero)
    {
        var letter = (Letter)Accept(hero);
        // Fixes the land for this quest; without it, the midnight change would move the goal of a
        // running quest.
        letter.Nation = TargetOf(hero);
        return new() { quest = Seen(letter), date = Today, dailyStartCount = letter.Starts.On(Today) };
    }

    protected override bool IsRightLand(Hero hero, Errand letter) =>
        IsAbroad(hero) && Continents.NationShownTo(hero) == ((Letter)letter).Nation;

    protected override void Done(Hero hero, Errand letter)
    {
        Find(letter);
        Tell(hero, new SEBSecretLetterPickCompletedEventBody { pickCount = letter.Count, pickedLetterGrade = letter.Grade });
    }

    void SecretLetterPickCancel(Hero hero) => The<TimedWork>().BreakOff(this, hero);

    protected override Thanks Reward(Hero hero, Errand letter)
    {
        Count(hero, Deed.SecretLetter);
        Tell(InView(hero), new SEBHeroSecretLetterQuestCompletedEventBody { heroId = hero.Id });
        // Experience depends on grade and level together, exploit points on the grade alone. A
        // missing row yields reward id 0.
        return Pay(
            hero,
            Data.One(Data.Rows.secretLetterQuestRewards, row => (row.grade, row.level), (letter.Grade, hero.Sheet.Level))?.expRewardId ?? 0,
            Data.One(Data.Rows.secretLetterGrades, row => row.grade, letter.Grade)?.exploitPointRewardId ?? 0);
    }

    protected override Errand StateOf(Hero hero) => hero.State<Letter>();

    protected override Order OrderOf(Errand letter)
    {
        var rule = Data.Rows.secretLetterQuest;
        return new(
            rule.requiredHeroLevel,
            rule.limitCount,
            rule.questNpcId,
            IsBest(letter) ? 0 : rule.targetNpcId,
            rule.interactionDuration
        );
    }

    /// <summary>
    /// Shows the nation stored in the letter rather than today's.
    /// </summary>
    static PDHeroSecretLetterQuest Seen(Letter letter) =>
        new()
        {
            pickCount = letter.Count,
            pickedLetterGrade = letter.Grade,
            targetNationId = letter.Nation,
        };

    internal sealed class Letter : Errand
    {
        public int Nation;
    }
}
