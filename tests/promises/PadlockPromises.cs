using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Promises;

/// <summary>Skills, stars and places for mount gear that are locked say when they open. They open then and not before.</summary>
public sealed class PadlockPromises : PromiseTable
{
    const string Skills = "SkillList/SkillList/ToggleSkillList",
        Skill = "SkillLevelUp/Background/",
        Signs = "ConstellationList/ConstellationLayout/ConstellationItem";

    protected override void Prepare(Hero hero)
    {
        (hero.Sheet.Level, hero.Sheet.Gold, hero.State<MainQuests.Story>().No) = (1, 1_000_000, Data.mainQuests.Length);
        Game.The<Inventory>().Give(hero, Ids.Item.SkillPage, 10, owned: true, 0);
    }

    /// <summary>Skills, stars and places for mount gear that can't be used yet, with what they say.</summary>
    (string Thing, string Reason)[] LockedThings()
    {
        Open(EnMainMenu.Skill);
        var skills = Said(Enumerable.Range(1, 5).Select(skill => $"{Skills}{skill}/ImageLcok/Text"));
        Open(EnMainMenu.Mount);
        var tack = Said(RowsOf("MountInfo/MountGearList").Select(place => place + "/ImageLock/TextLock"));
        Open(EnMainMenu.Constellation);
        return [.. skills, .. tack, .. Said(Enumerable.Range(0, Data.constellations.Length).Select(sign => $"{Signs}{sign}/TextLock"))];
    }

    (string, string)[] Said(IEnumerable<string> locks) => [.. locks.Where(Me.Shown).Select(path => (path, Read(path)))];

    /// <summary>What is locked, by what it says about that.</summary>
    ILookup<string, string> Reasons() => LockedThings().ToLookup(thing => thing.Reason, thing => thing.Thing);

    string[] Locked() => [.. LockedThings().Select(thing => thing.Thing)];

    /// <summary>Goes to where the things should still be locked, and then to where they shouldn't.</summary>
    void Unlock(IEnumerable<IGrouping<string, string>> reasons, Action before, Action then)
    {
        before();
        var early = Locked();
        then();
        var late = Locked();
        foreach (var things in reasons)
            foreach (var thing in things)
                Keeps($"{thing}: {things.Key}", early.Contains(thing) && !late.Contains(thing));
    }

    [Fact]
    public void They_open_at_the_level_they_name()
    {
        foreach (var reasons in Reasons().GroupBy(things => (int)Number(things.Key)).OrderBy(reasons => reasons.Key))
            Unlock(reasons, () => Reach(reasons.Key - 1), () => Reach(reasons.Key));
        AllKept();
    }

    [Fact]
    public void They_open_after_the_quest_they_name()
    {
        Reach(Data.jobLevelMasters.Length);
        Face(1);
        foreach (var things in Reasons())
        {
            var quest = Data.mainQuests.First(quest => things.Key.Contains($"\"{Text(quest.titleKey)}\""));
            Unlock([things], () => Face(quest.mainQuestNo), () => Face(quest.mainQuestNo + 1));
        }
        AllKept();

        string Text(string key) => Me.Do(() => CsConfiguration.Instance.GetString(key));
    }

    /// <summary>The quest becomes the hero's next one.</summary>
    void Face(int quest)
    {
        Game.Run(() => MyHero.State<MainQuests.Story>().No = quest);
        Me = Return(Me);
    }

    [Fact]
    public void Ranks_wait_for_the_merit_they_name()
    {
        const string rise = "PopupClass/ButtonClassUp";
        var named = 0L;
        foreach (var lacking in (int[])[2, 1, 0]) // the first time only to read the number
        {
            Game.Run(() => MyHero.Sheet.ExploitPoint = (int)Math.Max(0, named - lacking));
            Me = Return(Me);
            Open(EnMainMenu.Class);
            named = Number(Read("PopupClass/ImageRankUpExploit/TextRankupExploitValue"));
            Keeps($"a rank for {named}, {lacking} too few", IsReady(rise) == (lacking == 0));
        }
        Tap(rise);
        Keeps($"a rank for {named}", Game.Run(() => MyHero.Sheet.RankNo) == 2);
        AllKept();
    }

    [Fact]
    public void Skills_can_be_raised_at_the_level_they_name()
    {
        for (var i = 0; i < 2; i++)
        {
            Choose();
            var text = Read(Skill + "TextNeedLevel");
            Reach((int)Number(text) - 1);
            Choose();
            Keeps($"{text}, one level below", !IsReady(Skill + "ButtonLevelUp"));
            Reach((int)Number(text));
            Choose();
            Costs(text, Shown(Skill + "LevelUpResource"), () => Tap(Skill + "ButtonLevelUp"));
        }
        AllKept();

        void Choose() // the page moves on to other skills by itself
        {
            Open(EnMainMenu.Skill);
            Tap(Skills + "1");
        }
    }
}
