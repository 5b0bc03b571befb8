using System.Text.RegularExpressions;
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Promises;

/// <summary>Whoever is sent somewhere finds it open, and what is locked opens at the level it says.</summary>
public sealed partial class SourcePromises : PromiseTable
{
    const string Guide = "PopupImprovement/ImageBackground/",
        Categories = Guide + "CategoryScrollView/Viewport/Content/",
        Ways = Guide + "ContentScrollView/Viewport/Content",
        Tasks = "TodayTask/Scroll View/Viewport/Content";

    readonly List<string> _told = [];

    protected override void Prepare(Hero hero) => (hero.Sheet.Level, hero.Sheet.Gold, hero.State<MainQuests.Story>().No) = (1, 100_000, 40);

    void Reach(int level)
    {
        Game.Run(() =>
        {
            while (MyHero.Sheet.Level < level) Game.The<Growth>().GainInBattle(MyHero, Data.jobLevelMasters[MyHero.Sheet.Level - 1].nextLevelUpExp);
        });
        Until(() => Me.Hero.Level == level);
    }

    /// <summary>Presses a button that leads somewhere, where nothing may say that it is too early.</summary>
    void Leads(string what, string list, string row, string button)
    {
        Me.Do(() => Scenes.GetNode(list).Parent!.Parent!.Get<ScrollView>().Reveal(Scenes.GetNode($"{list}/{row}")));
        Steps(2);
        _told.Clear();
        Tap($"{list}/{row}/{button}");
        var read = Me.Do(() => Scenes.FindAll<Label>().Where(label => label.Node.ActiveInTree).Select(label => label.Text).ToArray());
        var late = read.Concat(_told).Where(text => Later().IsMatch(text));
        Keeps(what, !late.Any(), string.Join(", ", late));
        Me.Do(() =>
        {
            Hub.OnEventCloseAllPopup();
            CsGameEventToIngame.Instance.OnEventAutoStop(EnAutoStateType.None);
        });
        Steps(2);
    }

    [GeneratedRegex("(begins|starts|opens) at level")] private static partial Regex Later();

    /// <summary>Each way is tried at the level at which it appears.</summary>
    [Fact]
    public void The_guide_leads_to_what_is_open()
    {
        var ways = Data.improvementMainCategoryContents.Select(row => (Way: row.contentId, Parent: "", Category: $"{row.mainCategoryId}"))
            .Concat(
                from row in Data.improvementSubCategoryContents
                join sub in Data.improvementSubCategories on row.subCategoryId equals sub.subCategoryId
                select (Way: row.contentId, Parent: $"{sub.mainCategoryId}", Category: $"Sub{row.subCategoryId}")
            )
            .DistinctBy(way => way.Way)
            .ToList();
        Me.Do(() => Hub.EventToastMessage += (_, text) => _told.Add(text));
        foreach (var step in Data.improvementContents.GroupBy(way => way.requiredHeroLevel).Where(step => step.Key <= 30).OrderBy(step => step.Key))
        {
            Reach(step.Key);
            foreach (var (way, parent, category) in ways.Where(way => step.Any(row => row.contentId == way.Way)))
            {
                Open(EnMainMenu.Character, EnSubMenu.CharacterInfo);
                Me.Tap("CharacterEquipment/Equipment/ButtonImprovment");
                Steps(4);
                if (parent != "") Me.Tap(Categories + parent);
                Steps(4);
                Me.Do(() => Scenes.GetNode(Guide + "CategoryScrollView").Get<ScrollView>().Reveal(Scenes.GetNode(Categories + category)));
                Steps(2);
                Me.Tap(Categories + category);
                Steps(4);
                if (Me.Shown($"{Ways}/{way}"))
                    Leads($"{Read($"{Ways}/{way}/TextTitle")} at level {step.Key}", Ways, $"{way}", "ButtonMove");
                else
                    Keeps($"{way} at level {step.Key}", false, "it isn't there");
            }
        }
        AllKept();
    }

    [Fact]
    public void Daily_tasks_open_at_the_level_they_say_and_lead_there()
    {
        const int first = 12; // the menu of daily tasks opens
        Me.Do(() => Hub.EventToastMessage += (_, text) => _told.Add(text));
        var (locked, open) = (new Dictionary<string, long>(), new HashSet<string>());
        for (var level = first; level > 0; level = (int)locked.Values.Where(later => later > level).DefaultIfEmpty().Min())
        {
            Reach(level);
            foreach (var tab in (EnSubMenu[])[EnSubMenu.TodayTaskExp, EnSubMenu.TodayTaskItem, EnSubMenu.TodayTaskLimit])
            {
                Open(EnMainMenu.TodayTask, tab);
                foreach (var (row, task, later) in TaskRows())
                    if (later > 0)
                        Keeps($"{task} at level {level}", later > level && locked.TryAdd(task, later) | locked[task] == later, $"locked until {later}");
                    else if (open.Add(task))
                    {
                        if (locked.Remove(task, out var at)) Keeps($"{task} opens at level {at}", at == level, $"{level}");
                        if (!Me.Shown($"{Tasks}/{row}/ButtonAttend")) continue;
                        Open(EnMainMenu.TodayTask, tab);
                        Leads($"{task} at level {level}", Tasks, row, "ButtonAttend");
                        Open(EnMainMenu.TodayTask, tab);
                    }
            }
        }
        AllKept();
    }

    /// <summary>The rows of the tab with the level at which a task opens; 0 if it is open.</summary>
    (string Row, string Task, long Later)[] TaskRows() => Me.Do(() => Scenes.GetNode(Tasks).Children.Where(row => row.Active).Select(row => (
        row.Name,
        row.Get<Label>("SubMenuItemInfo/TextName").Text,
        row.Get("ImageLock").Active ? Number(row.Get<Label>("ImageLock/Text").Text) : 0
    )).ToArray());
}
