/*
 * Damages, empties or multiplies the loaded game data by reflection and then opens the menu pages
 * to see how they cope. Fields walks from CsGameData.Instance through the records it reaches;
 * References and Lists pick from that walk, while Keep shortens the lists that CsGameData holds
 * itself. Texts opens each page in turn and collects what it shows. The data is one shared
 * instance, so a change is seen by every page that is opened after it.
 */
using System.Collections;
using System.Reflection;
using ClientCommon;
using Mrvn;
using Shots.Check;
using Tests.Heroes;

namespace Tests.Views;

/// <summary>
/// The game data may refer to rows that are missing, or have no, few or many rows of some kind. All menu pages must still open.
/// </summary>
public sealed class MissingRowsTests : UiTest
{
    /// <summary>
    /// Clears references in batches, opens every page on each batch, and puts the references back
    /// before the next one.
    /// </summary>
    [Fact]
    public void Pages_open_even_if_referenced_rows_are_missing()
    {
        Hero.InitEntranceLocationParam = Hero.Nation.NationId; // dungeon pages only open in the hero's own nation
        (string, Action Show)[] pages =
        [
            .. App.Do(MenuButtons.Pages),
            ("Improvement", () => Popup.Open("GUI/PopupImprovement/PopupImprovement")),
            .. CsDungeonKind.All.Where(kind => kind.Card != null).Select(kind => ($"{kind.Dungeon}", (Action)(() => Open(kind)))),
        ];
        // Grouping by field clears a field in all its owners at once. Chunks keep the number of
        // walks through the pages low: 95 fields would need three, with 40, 40 and 15 fields.
        foreach (var kinds in References().GroupBy(reference => reference.Field).Chunk(40))
        {
            // ToArray reads the rows now. A lazy query would read them only after they were set to
            // null, and nothing could be restored.
            var missing = kinds
                .SelectMany(kind => kind)
                .Select(reference => (reference.Owner, reference.Field, Row: reference.Field.GetValue(reference.Owner)))
                .ToArray();
            foreach (var (owner, field, _) in missing)
                field.SetValue(owner, null);
            foreach (var (_, show) in pages)
            {
                // The page gets two steps to draw itself and is closed before the next opens, so
                // an error can't come from two pages at once.
                App.Do(show);
                Steps(2);
                App.Do(Hub.OnEventCloseAllPopup);
                Steps(1);
            }
            // Without this the missing rows would add up from batch to batch, and later pages
            // might stop early for want of an earlier field.
            foreach (var (owner, field, row) in missing)
                field.SetValue(owner, row);
        }
        Assert.Empty(Errors);
    }

    /// <summary>
    /// Each case names a tab, a toggle on it and the record type whose references are cleared. The
    /// type is compared exactly, so records of a derived type keep theirs.
    /// </summary>
    [Theory]
    [InlineData(EnMainMenu.Collection, EnSubMenu.CardInventory, "CreatureCardCategory0", typeof(CsCreatureCard))]
    [InlineData(EnMainMenu.Achievement, EnSubMenu.IllustBook, "ToggleIllustBookCategory0", typeof(CsIllustratedBookType))]
    public void Choosing_a_category_skips_rows_that_refer_to_nothing(EnMainMenu menu, EnSubMenu tab, string category, Type row)
    {
        // References returns a finished list, so clearing fields here can't cut short the walk
        // that finds them.
        foreach (var (owner, field) in References().Where(reference => reference.Owner.GetType() == row))
            field.SetValue(owner, null);
        App.Do(() => Hub.OnEventPopupOpen(menu, tab, null));
        Steps(3);
        // First throws if no toggle has this name, so the test can't pass without choosing a
        // category.
        App.Do(Scenes.GetNode("Canvas2").FindAll<Toggle>().First(toggle => toggle.Node.Name == category).Click);
        Steps(1);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Pages_open_even_if_tables_are_empty()
    {
        Keep(0, "Nation", "Continent", "Rank");
        // Keep spares fields with "Vip" in their name, so this list is emptied by hand. It must
        // happen before VipPoint is set, or the level would still be found.
        CsGameData.Instance.VipLevelList.Clear();
        Hero.VipPoint = 0; // looks up the level again
        // Called only to open the pages; the texts themselves don't matter here.
        Texts();
        Assert.Empty(Errors);
    }

    /// <summary>What an old hero owns may have been taken out of the game since.</summary>
    [Fact]
    public void The_main_screen_and_the_bag_work_even_if_the_hero_owns_unknown_things()
    {
        const int unknown = 999;
        App.Do(() =>
        {
            var login = Veteran.Login();
            login.creatures =
            [
                new() { creatureId = unknown, level = unknown, injectionLevel = unknown, baseAttrs = [new() { attrId = unknown }] },
            ];
            // The last slot receives one of the item that creature variation requires, for the
            // creature checks at the end.
            login.placedInventorySlots[^1].inventoryObject = new PDItemInventoryObject
            {
                itemId = CsGameConfig.Instance.CreatureVariationRequiredItemId,
                count = 1,
            };
            login.mainGears[5].mainGearId = unknown;
            login.skills = [.. login.skills, new() { skillId = unknown, level = 1 }];
            login.subGears = [.. login.subGears, new() { subGearId = unknown, equipped = true }];
            (login.costumes, login.equippedCostumeId) = ([new() { costumeId = unknown }], unknown);
            // All changes to the login come first because the hero is built from it. The main
            // screen is loaded last, so it meets the unknown things from its first frame.
            CsGameData.Instance.MyHeroInfo = new(login);
            Hero.AddBelongings(login, true);
            Scenes.Load("MainUI");
        });
        Steps(12);
        foreach (var tab in (EnSubMenu[])[EnSubMenu.CharacterInfo, EnSubMenu.Inventory])
        {
            App.Do(() => Hub.OnEventPopupOpen(EnMainMenu.Character, tab, null));
            Steps(3);
        }
        var creatures = CsCreatureManager.Instance;
        // Both checks must be false. The second only runs if the first is false, and a true result
        // from either fails the test.
        Assert.False(App.Do(() => creatures.CheckCreatureVaritaion() || creatures.CheckCreatureInjection()));
        Assert.Empty(Errors);
    }

    /// <summary>A page may have room for more items than there are. The unused places must not remain visible.</summary>
    [Fact]
    public void Pages_hide_places_for_which_there_is_no_item()
    {
        // The texts with full data serve as the measure. A label that showed "Wolf" before and is
        // visible but blank now is a place left over; one that was blank before, or wasn't there,
        // is ignored.
        var all = Texts();
        Keep(2, "Monster");
        Assert.DoesNotContain(Texts(), label => label.Value == "" && all.GetValueOrDefault(label.Key) is { Length: > 0 });
    }

    /// <summary>Lists must scroll before anything leaves its frame or lies on something else.</summary>
    [Fact]
    public void Pages_have_room_for_three_times_as_many_rows()
    {
        // MemberwiseClone is protected, hence the reflection. The copy is shallow: it shares its
        // inner lists with the row it was made from.
        var copy = typeof(object).GetMethod(nameof(MemberwiseClone), BindingFlags.Instance | BindingFlags.NonPublic)!;
        // Adds every row twice more, so 5 rows become 15. ToArray is needed because a list can't
        // be extended while it is enumerated.
        foreach (var rows in Lists())
            foreach (var row in rows.Cast<object>().Concat(rows.Cast<object>()).ToArray())
                rows.Add(copy.Invoke(row, null));
        var report = new Report(ContentFolder.Home);
        foreach (var (name, show) in App.Do(MenuButtons.Pages))
        {
            App.Do(show);
            Steps(8);
            // One report collects the faults of all pages, so a failure lists them together rather
            // than stopping at the first page.
            foreach (var canvas in new[] { "Canvas1", "Canvas2" })
                new Inspection(App, (Engine.Window.Pages)App.Options.Metrics, name, report).Run(Scenes.GetNode(canvas), contrasts: false);
            App.Do(Hub.OnEventCloseAllPopup);
            Steps(1);
        }
        Assert.Empty(report.Faults);
    }

    /// <summary>
    /// The assertion makes a dungeon page that refuses to open a failure; otherwise the test would
    /// merely look at an empty screen.
    /// </summary>
    static void Open(CsDungeonKind kind) => Assert.True(CsUIManager.Instance.Get<CsPanelMenuTop>()!.OpenDungeon(kind));

    /// <summary>Removes most of the game data, except for what a hero needs.</summary>
    static void Keep(int count, params string[] besides)
    {
        // A field is spared if its name contains one of these parts in any case, so "Item" also
        // protects a longer name with "item" in the middle.
        string[] whole = ["Job", "Vip", "Item", "MainMenu", "ListCsMenu", "Location", "Attr", "LevelMaster", .. besides];
        // Arrays are passed over because their size is fixed, and dictionaries because they aren't
        // lists. Rows are removed from the end, so the first ones stay in order: with a count of
        // 2, a list of 7 keeps rows 0 and 1.
        foreach (
            var field in typeof(CsGameData)
                .GetFields(BindingFlags.Instance | BindingFlags.NonPublic)
                .Where(field => !whole.Any(part => field.Name.Contains(part, StringComparison.OrdinalIgnoreCase)))
        )
            if (field.GetValue(CsGameData.Instance) is IList { IsFixedSize: false } rows)
                while (rows.Count > count)
                    rows.RemoveAt(rows.Count - 1);
    }

    /// <summary>All visible texts on all pages, keyed by page and path.</summary>
    Dictionary<string, string> Texts()
    {
        Dictionary<string, string> texts = [];
        foreach (var (name, show) in App.Do(MenuButtons.Pages))
        {
            App.Do(show);
            Steps(3);
            // Only visible labels on this canvas count. If two labels share a path, the later one
            // replaces the earlier.
            foreach (var label in Scenes.GetNode("Canvas2").FindAll<Label>(hidden: false))
                texts[$"{name}: {label.Node.Path}"] = label.Text;
            App.Do(Hub.OnEventCloseAllPopup);
            Steps(1);
        }
        return texts;
    }

    /// <summary>Every field in the game data in which one record refers to another.</summary>
    static List<(object Owner, FieldInfo Field)> References() =>
        [.. Fields().Where(field => field.Owner is not CsGameData && IsRecord(field.Field.GetValue(field.Owner)))];

    /// <summary>The short lists in the game data, except for those that are as long in every world.</summary>
    static List<IList> Lists()
    {
        // These names only exempt lists held by CsGameData itself; a list inside a record is taken
        // even if its name matches. Lists of 1 to 15 records qualify, and the lower limit is what
        // allows rows[0] to be read.
        string[] same = ["Job", "Nation", "Menu", "Attr", "Grade", "MountGearType"];
        return
        [
            .. from field in Fields()
               where !(field.Owner is CsGameData && same.Any(field.Field.Name.Contains)) && !field.Field.Name.Contains("SubMenu")
               let rows = field.Field.GetValue(field.Owner) as IList
               where rows is { IsFixedSize: false, Count: > 0 and < 16 } && IsRecord(rows[0])
               select rows,
        ];
    }

    /// <summary>All fields of all records.</summary>
    static List<(object Owner, FieldInfo Field)> Fields()
    {
        var fields = new List<(object, FieldInfo)>();
        // Compares by reference, so records that count as equal are still visited separately, and
        // a circle such as A to B to A comes to an end.
        var seen = new HashSet<object>(ReferenceEqualityComparer.Instance);
        var open = new Stack<object>([CsGameData.Instance]);
        // Takes non-public instance fields of class types. Fields named after MyHero are left out,
        // which keeps the walk away from what the player owns.
        while (open.TryPop(out var owner))
            foreach (
                var field in owner
                    .GetType()
                    .GetFields(BindingFlags.Instance | BindingFlags.NonPublic)
                    .Where(field => field.FieldType.IsClass && !field.Name.Contains("MyHero"))
            )
            {
                var value = field.GetValue(owner);
                // Added whatever it holds, even null; the callers sort out what they need.
                fields.Add((owner, field));
                // A dictionary yields its values, a collection its elements, and anything else is
                // treated as a single value. Null passes through as well and is rejected by
                // IsRecord.
                foreach (var record in value is IDictionary map ? map.Values : value as ICollection ?? new[] { value })
                    if (IsRecord(record) && seen.Add(record!))
                        open.Push(record!);
            }
        return fields;
    }

    /// <summary>
    /// A list of records is not a record itself, since its type lies in another namespace. That is
    /// why References leaves lists alone and Lists has to look at the first row.
    /// </summary>
    static bool IsRecord(object? value) => value != null && value.GetType() is { Namespace: "Mrvn" } type && type.Name.StartsWith("Cs");
}
