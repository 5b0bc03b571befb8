/*
 * Checks, by playing the client, that links, locks and texts agree with the levels and rows in
 * Data. Some tests bring the hero to chosen levels with Reach, press a button and look at where it
 * leads; others compare texts with the data alone. Toasts are gathered in _told, which stays empty
 * until Listen has run. Stop ends each attempt and may replace Me, so nothing read through the old
 * player should be kept past it. Keeps takes the single results, and AllKept comes last in each
 * test.
 */
using System.Text.RegularExpressions;
using Mrvn;
using SampleWorld;
using Server;
using WebCommon;

namespace Tests.Promises;

/// <summary>Whoever is sent somewhere finds it open, and what is locked opens at the level it says.</summary>
public sealed partial class SourcePromises : PromiseTable
{
    /// <summary>
    /// Guide and Categories end in a slash because names are appended to them directly. Ways and
    /// Tasks have none, as Leads adds the slash between list and row itself.
    /// </summary>
    const string Guide = "PopupImprovement/ImageBackground/",
        Categories = Guide + "CategoryScrollView/Viewport/Content/",
        Ways = Guide + "ContentScrollView/Viewport/Content",
        Tasks = "TodayTask/Scroll View/Viewport/Content";

    /// <summary>
    /// Toasts that the handler in Listen has heard. Clear it before a press whose answer matters,
    /// or an older toast may count as the answer.
    /// </summary>
    readonly List<string> _told = [];

    protected override void Prepare(Hero hero)
    {
        (hero.Sheet.Level, hero.Sheet.Gold, hero.State<MainQuests.Story>().No) = (1, 100_000, 40);
    }

    /// <summary>Presses a button that leads somewhere, where nothing may say that it is too early.</summary>
    void Leads(string what, string list, string row, string button)
    {
        // The scroll view is two nodes above the list, with the viewport in between. The row is
        // scrolled into view before its button is tapped.
        Me.Do(() => Scenes.GetNode(list).Parent!.Parent!.Get<ScrollView>().Reveal(Scenes.GetNode($"{list}/{row}")));
        Steps(2);
        // Taken before the tap, because the only sign that a button did something may be that this
        // text differs afterwards.
        var before = Screen();
        _told.Clear();
        Tap($"{list}/{row}/{button}");
        // ToArray reads the labels while still inside Do. Left lazy, the query would walk the
        // scene later and outside it. Toasts are added below, since a refusal can stand on a page
        // or pop up.
        var read = Me.Do(() => Scenes.FindAll<Label>().Where(label => label.Node.ActiveInTree).Select(label => label.Text).ToArray());
        var late = read.Concat(_told).Where(text => Later().IsMatch(text));
        Keeps(what, !late.Any(), string.Join(", ", late));
        // A page opened or closed, a new state or a toast counts as an answer. If none of them
        // comes, the button is dead.
        Keeps(what, Screen() != before || _told.Count > 0, "nothing happens");
        Stop();
    }

    /// <summary>The pages that are open, and where the hero is going.</summary>
    string Screen()
    {
        var pages = Me.Do(() => Scenes.FindAll<Page>().FindAll(page => page.Node.ActiveInTree).ConvertAll(page => page.Node.Name));
        // The state belongs to the text because a hero can set out without any page changing.
        return $"{State} {string.Join(" ", pages)}";
    }

    /// <summary>
    /// Each call adds one more handler, so call it once for a player; a second call would enter
    /// every toast twice.
    /// </summary>
    void Listen() => Me.Do(() => Hub.EventToastMessage += (_, text) => _told.Add(text));

    /// <summary>Whoever has set out would travel and talk to people, so the player leaves and returns.</summary>
    void Stop()
    {
        // A hero who isn't under way only has pages to close. The same player goes on, and the
        // handler stays attached.
        if (State == EnAutoStateType.None)
        {
            Me.Do(() => Hub.OnEventCloseAllPopup());
            Steps(4);
            return;
        }
        // Return hands back the player to use from now on, so the toasts have to be listened to
        // again.
        Me = Return(Me);
        Listen();
    }

    /// <summary>
    /// The verb must stand right before "at level": "opens at level 12" is a refusal, while "at
    /// level 12" alone is not.
    /// </summary>
    [GeneratedRegex("(begins|starts|opens) at level")] private static partial Regex Later();

    /// <summary>Each way is tried at the level at which it appears.</summary>
    [Fact]
    public void The_guide_leads_to_what_is_open()
    {
        // Parent is empty for a main category; for a subcategory it is the main one to tap first.
        // Category is the name of the node, such as "3" or "Sub7". DistinctBy keeps the first
        // entry, so a way listed under both kinds is tried through its main category.
        var ways = Data.improvementMainCategoryContents.Select(row => (Way: row.contentId, Parent: "", Category: $"{row.mainCategoryId}"))
            .Concat(
                from row in Data.improvementSubCategoryContents
                join sub in Data.improvementSubCategories on row.subCategoryId equals sub.subCategoryId
                select (Way: row.contentId, Parent: $"{sub.mainCategoryId}", Category: $"Sub{row.subCategoryId}")
            )
            .DistinctBy(way => way.Way)
            .ToList();
        Listen();
        // The number of rows in jobLevelMasters is taken as the highest level, and ways that ask
        // for more are left out.
        var reachable = Data.improvementContents.Where(way => way.requiredHeroLevel <= Data.jobLevelMasters.Length);
        // Ways with the same level share one call of Reach, and the levels rise from step to step.
        foreach (var step in reachable.GroupBy(way => way.requiredHeroLevel).OrderBy(step => step.Key))
        {
            Reach(step.Key);
            foreach (var (way, parent, category) in ways.Where(way => step.Any(row => row.contentId == way.Way)))
            {
                // The guide is opened afresh for each way, because Leads ends in Stop, which
                // closes the pages or brings the player back anew.
                Open(EnMainMenu.Character, EnSubMenu.CharacterInfo);
                Me.Tap("CharacterEquipment/Equipment/ButtonImprovment");
                Steps(4);
                if (parent != "") Me.Tap(Categories + parent);
                Steps(4);
                Me.Do(() => Scenes.GetNode(Guide + "CategoryScrollView").Get<ScrollView>().Reveal(Scenes.GetNode(Categories + category)));
                Steps(2);
                Me.Tap(Categories + category);
                Steps(4);
                // A missing row is noted as a broken promise here, as Leads would look for a node
                // that doesn't exist.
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
        Listen();
        // The first holds the level that a locked task has announced, by the task's name; the
        // second holds tasks already seen open, so that each is tried once.
        var (locked, open) = (new Dictionary<string, long>(), new HashSet<string>());
        // Goes on to the lowest announced level above the present one. With 15 and 20 noted at
        // level 12, the next is 15. When nothing lies ahead, DefaultIfEmpty yields 0 and the loop
        // ends, even if a task is still locked past its level.
        for (var level = first; level > 0; level = (int)locked.Values.Where(later => later > level).DefaultIfEmpty().Min())
        {
            Reach(level);
            foreach (var tab in (EnSubMenu[])[EnSubMenu.TodayTaskExp, EnSubMenu.TodayTaskItem, EnSubMenu.TodayTaskLimit])
            {
                Open(EnMainMenu.TodayTask, tab);
                foreach (var (row, task, later) in TaskRows())
                    if (later > 0)
                    {
                        // The first sighting just stores the level. Later ones must repeat it, and
                        // it must still lie ahead: a task noted for 20 that is locked until 20
                        // when the hero is at 20 breaks its promise.
                        if (!locked.TryAdd(task, later) && (locked[task] != later || later <= level))
                            Keeps($"{task} opens at level {locked[task]}", false, $"at level {level}, it is locked until {later}");
                    }
                    else if (open.Add(task))
                    {
                        // Remove hands back the announced level, which must be the present one. A
                        // task that was never seen locked has no entry, so just its button is
                        // tried.
                        if (locked.Remove(task, out var at)) Keeps($"{task} opens at level {at}", at == level, $"{level}");
                        if (!Me.Shown($"{Tasks}/{row}/ButtonAttend")) continue;
                        Open(EnMainMenu.TodayTask, tab);
                        Leads($"{task} at level {level}", Tasks, row, "ButtonAttend");
                        // Leads has left the page, and the next row is looked up on this tab.
                        Open(EnMainMenu.TodayTask, tab);
                    }
            }
        }
        AllKept();
    }

    /// <summary>The rows of the tab with the level at which a task opens; 0 if it is open.</summary>
    (string Row, string Task, long Later)[] TaskRows() => Me.Do(() => (
        from row in Scenes.GetNode(Tasks).Children
        where row.Active
        let later = row.Get("ImageLock").Active ? Number(row.Get<Label>("ImageLock/Text").Text) : 0
        select (row.Name, row.Get<Label>("SubMenuItemInfo/TextName").Text, later)
    ).ToArray());

    /// <summary>What players read about an item, or when they lack it.</summary>
    [Fact]
    public void Shops_and_monsters_have_what_texts_say()
    {
        (string Text, int Item)[] texts =
        [
            .. Data.items.Select(item => (item.descriptionKey, item.itemId)),
            .. Data.biographies.Select(life => (life.openConditionTextKey, life.requiredItemId)),
            ("A34_TXT_02002", Ids.Item.Speaker), ("A34_ERROR_00106", Ids.Item.Speaker), ("A41_TXT_NO_ORDER", SupplySupportFacts.Order),
            ("A46_TXT_02003", Ids.Item.Bait), ("DUN_GOTO_SHOP", Ids.Item.SweepTicket),
        ];
        (string Name, Func<int, bool> Has)[] sources =
        [
            ("honour shop sells", item => Data.honorShopProducts.Any(product => product.itemId == item)),
            ("gem shop", item => Data.diaShopProducts.Any(product => product.itemId == item)),
            ("shop in your inventory", item => Data.simpleShopProducts.Any(product => product.itemId == item)),
            .. Data.monsters.DistinctBy(monster => monster.nameKey).Select(monster => (
                Text(monster.nameKey) + "s carry",
                (Func<int, bool>)(item => Game.Wild.Drops.Any(drop => drop.ItemId == item && NameOf(drop.MonsterId) == monster.nameKey))
            )),
        ];
        foreach (var (key, item) in texts)
        {
            var text = Text(key);
            // A text is checked against those sources whose phrase it contains, in the same case;
            // one without such a phrase passes. If it says "gem shop", its item needs a row in
            // diaShopProducts.
            foreach (var (_, has) in sources.Where(source => text.Contains(source.Name)))
                Keeps(text, has(item));
        }
        foreach (var item in new[] { Ids.Item.Bait, Ids.Item.MistScroll })
            Keeps($"the quick menu leads to the gem shop for item {item}", Data.diaShopProducts.Any(product => product.itemId == item));
        AllKept();

        string Text(string key) => Me.Do(() => CsConfiguration.Instance.GetString(key));
        // Monsters with different ids can share a name key, so a drop counts for all that bear the
        // name. First throws if a drop belongs to an id that Data.monsters lacks.
        string NameOf(int id) => Data.monsters.First(monster => monster.monsterId == id).nameKey;
    }

    /// <summary>Numbers that are written into texts, not filled in.</summary>
    [Fact]
    public void Texts_name_the_numbers_of_the_rules()
    {
        (string Key, int[] Levels)[] texts =
        [
            ("CALENDAR_HOLYWAR_START", [Data.holyWarQuest.requiredHeroLevel]),
            ("CALENDAR_REINFORCEMENTS_START", [Data.holyWarQuest.requiredHeroLevel]),
            ("CALENDAR_STRANGERS_START", [Data.dimensionRaidQuest.requiredHeroLevel]),
            ("CALENDAR_WAR_START", [Data.gameConfig.pvpMinHeroLevel]),
            ("WEEKEND_DESC", [Data.weekendReward.requiredHeroLevel]),
            ("WING_FROM_1", [Data.gameConfig.wingOpenRequiredHeroLevel]),
            .. from goal in Data.attainmentEntries
               where goal.requiredHeroLevel > 0
               select (goal.nameKey, (int[])[goal.requiredHeroLevel]),
        ];
        foreach (var (key, levels) in texts)
        {
            var text = Me.Do(() => CsConfiguration.Instance.GetString(key));
            var named = Levels().Matches(text).Select(level => int.Parse(level.Groups[1].Value));
            // Number and order must both agree: for a single level 30, a text with "level 30"
            // passes, and one that also says "level 40" does not.
            Keeps(text, named.SequenceEqual(levels), string.Join(", ", levels));
        }
        // Pairs each level with the one after it: of rows 0, 1 and 2 come (0, 1) and (1, 2). The
        // rows must be in rising order, and the first is not checked itself.
        foreach (var (before, level) in Data.vipLevels.Zip(Data.vipLevels.Skip(1)))
            NamesWhatIsNew(before, level);
        foreach (var deed in Data.accomplishments.Where(deed => deed.rewardTitleId > 0))
        {
            var text = Me.Do(() => CsGameData.Instance.GetTitle(deed.rewardTitleId)!.AcquisitionText);
            var quest = Me.Do(() => CsGameData.Instance.GetMainQuest((int)deed.objectiveValue)?.Title);
            // The text may give the number or name the quest. The value is looked up as a quest
            // whatever the deed is about, so there may be none, and then the number alone decides.
            Keeps(text, Number(text) == deed.objectiveValue || quest != null && text.Contains(quest), $"{deed.objectiveValue}");
        }
        AllKept();
    }

    /// <summary>A VIP level lists how much more of everything there is than at the level before.</summary>
    void NamesWhatIsNew(WPDVipLevel before, WPDVipLevel level)
    {
        (string Words, double More)[] news =
        [
            ("more enchantments", level.mainGearEnchantMaxCount - before.mainGearEnchantMaxCount),
            ("and refinements", level.mainGearRefinementMaxCount - before.mainGearRefinementMaxCount),
            ("more merit a day", level.dailyMaxExploitPoint - before.dailyMaxExploitPoint),
            ("more refill of stamina", level.staminaBuyMaxCount - before.staminaBuyMaxCount),
            ("more draws a day", level.luckyShopPickMaxCount - before.luckyShopPickMaxCount),
            ("% more from the training grounds", 100 * level.expDungeonAdditionalExpRewardFactor),
        ];
        // Each part between commas is judged by itself, and one without a known phrase is passed
        // over. "One" is turned into a digit for Number. Rounding is needed for the percentage,
        // since a product like 100 * 0.07 isn't exactly 7 in floating point.
        foreach (var line in Me.Do(() => CsConfiguration.Instance.GetString(level.descriptionKey)).Split(", "))
            foreach (var (_, more) in news.Where(more => line.Contains(more.Words)))
                Keeps($"VIP {level.vipLevel}: {line}", Number(line.Replace("One", "1")) == Math.Round(more), $"{more}");
    }

    /// <summary>
    /// The first group holds the digits that are compared with the rules.
    /// </summary>
    [GeneratedRegex(@"[Ll]evel (\d+)")] private static partial Regex Levels();

    /// <summary>Too early, they lead nowhere else either.</summary>
    [Fact]
    public void Links_on_the_rank_page_lead_there()
    {
        (int Level, string Link, EnAutoStateType State)[] merit =
        [
            (Data.secretLetterQuest.requiredHeroLevel, "Letter", EnAutoStateType.SecretLetter),
            (Data.dimensionRaidQuest.requiredHeroLevel, "Raid", EnAutoStateType.DimensionRaid),
            (Data.mysteryBoxQuest.requiredHeroLevel, "Box", EnAutoStateType.MysteryBox),
        ];
        Listen();
        // One below the lowest of the three levels, so that every link has to refuse.
        Reach(merit.Min(link => link.Level) - 1);
        foreach (var (level, link, _) in merit)
        {
            Follow(link);
            // Contains compares whole toasts here, so the refusal must read exactly like this,
            // with nothing around it.
            Keeps($"{link}, too early", State == EnAutoStateType.None && _told.Contains($"From level {level}"), string.Join(", ", _told));
            Stop();
        }
        // The highest of the three levels opens all links at once.
        Reach(merit.Max(link => link.Level));
        foreach (var (_, link, state) in merit) // these lead abroad
        {
            Follow(link);
            Keeps(link, State == state, $"{State}");
            Stop();
            // After the return, the hero must stand in the world again before the next link is
            // followed.
            Until(() => Me.Stands);
        }
        AllKept();

        void Follow(string link)
        {
            Open(EnMainMenu.Class);
            Tap("PopupClass/ButtonGetExploit");
            Tap("PopupClass/ButtonPopupClose/ImageBackground/ShortCutList/Button" + link);
        }
    }

    /// <summary>Ways to a land are tried before it is open, and once it is.</summary>
    [Fact]
    public void Nobody_sets_out_for_a_land_that_is_still_closed()
    {
        const EnSubMenu beasts = (EnSubMenu)2204;
        var wood = Data.continents.First(land => land.continentId == Ids.Continent.GilderWood);
        (string Way, Action Press)[] ways =
        [
            ("a giant", () =>
            {
                Me.Do(() => GoTo.Go(EnTodayTaskType.FieldBoss));
                Until(() => Me.Shown("PopupFieldBoss"));
                Steps(2);
                // The last row has to be a giant in GilderWood, since the destination is compared
                // with that land below.
                Tap(RowsOf("PopupFieldBoss/Scroll View/Viewport/Content")[^1]);
                Tap("PopupFieldBoss/ButtonStart");
            }),
            ("a beast", () =>
            {
                Open(EnMainMenu.Achievement, beasts);
                Tap("EliteBook/CategoryList/ToggleIllustBookCategory1");
                Tap("EliteBook/ButtonShortCut");
            }),
            ("a call", () => Me.Do(() =>
            {
                // The call is raised in the client itself, so no second player is needed to send
                // it.
                CsGameEventToIngame.Instance.OnEventPartyCalled(wood.continentId, 0, new(0, 1, 10));
                Hub.OnEventHeroPosition();
            })),
        ];
        Listen();
        // Both sides of the border: if the land asks for level 20, these are 19 and 20.
        foreach (var level in (int[])[wood.requiredHeroLevel - 1, wood.requiredHeroLevel])
        {
            Reach(level);
            foreach (var (way, press) in ways)
            {
                _told.Clear();
                press();
                // Both are read before Stop, which ends the journey and may replace the player.
                var (isOnWay, isTold) = (
                    Me.Do(() => CsGameData.Instance.AutoMoveLocationId) == wood.continentId,
                    _told.Exists(text => Number(text) == wood.requiredHeroLevel)
                );
                var isOpen = level >= wood.requiredHeroLevel;
                // A closed land needs a toast with its level and no journey, an open one a journey
                // and no such toast. Doing both or neither fails at either level.
                Keeps($"{way} at level {level}", (isOnWay, isTold) == (isOpen, !isOpen), $"on the way: {isOnWay}, told: {isTold}");
                Stop();
            }
        }
        AllKept();
    }

    EnAutoStateType State => Me.Do(() => CsUIData.Instance.AutoStateType);
}
