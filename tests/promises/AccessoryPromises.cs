/*
 * Plays a hero through the accessory pages and compares what they announce with what really
 * changes. Prices and bonuses are read from the page before a button is tapped, since the page
 * shows the next step afterwards. The tap itself runs inside Costs, Strengthens or similar checks
 * of the base class, and the tests end with AllKept. Prepare supplies the materials, the stones
 * and the one accessory under test.
 */
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Promises;

/// <summary>What the pages for accessories and their stones charge, what they add to the hero, and where they lead.</summary>
public sealed class AccessoryPromises : PromiseTable
{
    /// <summary>
    /// The subGearId of the accessory that Prepare gives and the tests put on.
    /// </summary>
    const int Belt = 2;

    static readonly int[] s_materials = [Ids.Item.PolishingCloth, Ids.Item.GradeThread, Ids.Item.RefiningSalt],
        s_stones = [Ids.Item.RubySoulstone, Ids.Item.AmberSoulstone, Ids.Item.JadeSoulstone, Ids.Item.FireRune, Ids.Item.LightRune];

    protected override void Prepare(Hero hero)
    {
        (hero.Sheet.Level, hero.Sheet.Gold, hero.Sheet.OwnDia, hero.State<MainQuests.Story>().No) = (30, 500_000, 5000, 40);
        foreach (var item in s_materials)
            Game.The<Inventory>().Give(hero, item, 900, owned: true, 0);
        foreach (var stone in s_stones)
            Game.The<Inventory>().Give(hero, stone, 9, owned: true, 0);
        Game.The<SubGears>().Give(hero, Belt, 0);
    }

    /// <summary>
    /// Sends the command from within the client and lets it take effect before a page is opened
    /// that depends on it.
    /// </summary>
    void Wear(Action send)
    {
        Me.Do(send);
        Settle(12);
    }

    /// <summary>From the first level to the last, through all qualities and grades.</summary>
    [Fact]
    public void Accessories()
    {
        const string page = "SubGearLevelUp/", costs = page + "ItemGrid/";
        Wear(() => CsCommandEventManager.Instance.SendSubGearEquip(Belt));
        Open(EnMainMenu.SubGear);
        // Takes the first button that is ready, whichever kind of step comes next, and stops when
        // none is.
        while (Array.Find(["ButtonLevelUp", "ButtonQualityUp", "ButtonGradeUp"], name => IsReady(page + name)) is { } button)
        {
            var step = $"{button} at {Read(page + "LevelTextGrid/TextLevel")}";
            var price = Shown(costs + "ItemGrid2/ItemSlotMaterial1") + Shown(costs + "ItemSlotMaterial2");
            // The checks are nested so that one tap is measured for both its bonus and its price.
            Strengthens(step, Listed(page + "NextAttrList", "TextName", "TextChangeValue"), () =>
                Costs(step, price, () => Tap(page + button)));
        }
        // The loop would also stop for lack of material, so the page must confirm that the end was
        // really reached.
        Keeps("highest level", Me.Shown(page + "TextMaxLevel"));
        Stones();
        Sockets("SubGearSoulstoneInfo/", EnSubMenu.SubGearSoulstone, "SoulstoneList", "ToggleSoulstone0", "ButtonList/", 3);
        Sockets("SubGearRuneInfo/", EnSubMenu.SubGearRune, "RuneList", "ToggleRuneItem0", "", 2);
        AllKept();
    }

    /// <summary>"From level 9 you can set it into an accessory": no accessory can have a higher level than its hero.</summary>
    void Stones()
    {
        var page = Data.subMenus.First(row => row.subMenuId == (int)EnSubMenu.SubGearSoulstone).contentId;
        var opens = Data.menuContents.First(row => row.contentId == page).requiredHeroLevel;
        foreach (var socket in Data.subGearSoulstoneSockets.Where(socket => socket.subGearId == Belt))
        {
            // Both conditions must hold, so the higher level counts: a page that opens at 9 and a
            // grade that starts at 1 give 9. First finds the start of a grade because it takes the
            // earliest matching row.
            var level = Math.Max(opens, Data.subGearLevels.First(row => row.grade == socket.requiredSubGearGrade).level);
            foreach (var stone in Data.items.Where(item => item.itemType == socket.itemType))
            {
                var text = Me.Do(() => CsGameData.Instance.GetItem(stone.itemId)!.Description);
                Keeps(text, Number(text) == level, $"level {level}");
            }
        }
    }

    /// <summary>The hero's own level allows any accessory, so only the accessory's level counts.</summary>
    [Theory]
    [InlineData(EnSubMenu.SubGearSoulstone, "SubGearSoulstoneInfo/", "SoulstoneList", "ButtonList/ButtonMount")]
    [InlineData(EnSubMenu.SubGearRune, "SubGearRuneInfo/", "RuneList", "ButtonMount")]
    public void Sockets_open_at_the_level_or_grade_they_name(EnSubMenu tab, string page, string list, string mount)
    {
        const string locked = "BotFrame/TextLock";
        Wear(() => CsCommandEventManager.Instance.SendSubGearEquip(Belt));
        // At level 1 the sockets with a requirement are still locked. ToArray below fixes their
        // list now, as the loop changes the level and with it the locks.
        Show(1);
        foreach (var socket in RowsOf(page + "ImageSocketBack/SocketList").Where(socket => Me.Shown(socket + "/ImageLock")).ToArray())
        {
            // The previous round raised the level, so go back down to make this socket show its
            // requirement.
            Show(1, socket);
            var text = Read(page + locked);
            // The text names either a level, used as it is, or a grade, which is turned into the
            // first level that has it.
            var level = Number(text) is > 0 and var named ? (int)named : Me.Do(() =>
                CsGameData.Instance.GetSubGear(Belt)!.SubGearLevelList.First(row => text.EndsWith(row.SubGearGrade.Name)).Level);
            // Tests both sides of the limit: locked one level below, and at the level itself a
            // stone must go in.
            Show(level - 1, socket);
            Keeps($"{text}, one level below", Me.Shown(page + locked));
            Show(level, socket);
            Tap(RowsOf($"{page}{list}/ImageBackground/Scroll View/Viewport/Content")[0]);
            var stone = Read(page + "BotFrame/FillSocket/TextName");
            Costs($"{text}: {stone}", new([(stone, 1)]), () => Tap($"{page}BotFrame/FillSocket/{mount}"));
        }
        AllKept();

        void Show(int level, string socket = "")
        {
            // Changes the level directly on the server, then lets the hero return so that the
            // client learns of it. Me is replaced, and the page has to be opened again.
            Game.Run(() => SubGears.GearOf(MyHero, Belt).level = level);
            Me = Return(Me);
            Open(EnMainMenu.SubGear, tab);
            if (socket != "") Tap(socket);
        }
    }

    /// <summary>
    /// Takes each socket through its whole cycle: set a stone in, improve it if that is offered,
    /// take it out again.
    /// </summary>
    void Sockets(string page, EnSubMenu tab, string list, string first, string buttons, int count)
    {
        const string fill = "BotFrame/FillSocket/";
        Open(EnMainMenu.SubGear, tab);
        for (var socket = 0; socket < count; socket++)
        {
            Tap($"{page}ImageSocketBack/SocketList/ToggleSocket{socket}");
            Tap($"{page}{list}/ImageBackground/Scroll View/Viewport/Content/{first}");
            var stone = Read(page + fill + "TextName");
            Strengthens($"{stone} set in", Bonus(), () =>
                Costs(stone, new Amounts().And(stone, 1), () => Tap($"{page}{fill}{buttons}ButtonMount")));
            var improve = $"{page}{fill}{buttons}ButtonLevelUp";
            if (Me.Shown(improve))
            {
                var item = Me.Do(() => CsUIData.Instance.ChosenSubGear!.GetHeroSubGearSoulstoneSocket(socket)!.Item.ItemId);
                var recipe = Data.itemCompositionRecipes.First(recipe => recipe.materialItemId == item);
                // If four stones make a better one, three are charged here on top of what the
                // button shows.
                var price = Shown(improve).And(stone, recipe.materialItemCount - 1); // the stone in the socket is one of them
                // Bonus is passed as a function, not a value, so it can be read again after the
                // tap.
                Raises($"{stone} improved", Bonus, () => Costs($"{stone} improved", price, () => Tap(improve)));
            }
            // Read again because an improved stone has a different name, and it is this one that
            // comes back.
            stone = Read(page + fill + "TextName");
            // Taking the stone out must lose just the bonus shown now, hence the minus sign.
            Strengthens($"{stone} taken out", -Bonus(), () =>
                Brings(stone, new Amounts().And(stone, 1), () => Tap($"{page}{fill}{buttons}ButtonUnMount")));
        }

        Amounts Bonus()
        {
            const string bonus = fill + "TextSocketAttr";
            return new Amounts().And(Read(page + bonus), Number(Read(page + bonus + "/TextValue")));
        }
    }
}
