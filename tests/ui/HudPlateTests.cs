/*
 * Raises the ToUI and Hub events that create, refill and delete the plates over heroes, NPCs and
 * monsters, then reads the resulting nodes back as text, colour, alpha and active state. Tests
 * that need no time to pass run whole inside one App.Do; the others wrap single calls in it and
 * let time pass with Steps or Until in between. Plate and Say share s_friend, so a chat message
 * belongs to the hero whose plate was requested. The overlap tests swap App.Screen.Project for a
 * simple formula and put the real one back at the end, so screen positions can be worked out by
 * hand.
 */
using ClientCommon;
using Mrvn;
using WebCommon;

namespace Tests.Views;

/// <summary>Name plates above units: requested, filled, refilled and removed.</summary>
public sealed class HudPlateTests : HudTest
{
    static readonly Guid s_friend = new(1, 2, 3, new byte[8]);

    static Node Plates(string layer) => Panel("PanelHUD/" + layer);

    /// <summary>
    /// The event takes the office before the title, the reverse of the parameters here, so callers
    /// name both. The event may return null, and a request that yields no plate then fails right
    /// here with an exception.
    /// </summary>
    static Node Plate(int nation, string? guild = null, int grade = 0, int title = 0, int office = 0) =>
        ToUI.OnEventCreateHeroHUD(
            new(s_friend, "Ysolde", nation, 1, 30, 10, 10, 0),
            guild,
            grade,
            0,
            0,
            false,
            false,
            default,
            office,
            title
        )!.Node;

    [Fact]
    public void A_repeated_request_refills_the_same_plate() => App.Do(() =>
    {
        // No guild, title 0 and office 0 each have to read as "-", so the second request below
        // starts from empty fields.
        var plate = Plate(nation: 1);
        Assert.Equal(
            ("Ysolde", "-", "-", "-"),
            (
                Read(plate, "Name/Text"),
                Read(plate, "TextGuild"),
                Read(plate, "Title/Text"),
                Read(plate, "WorldClass/ImageWorldClass/Text")
            )
        );
        Assert.Equal(CsUIData.Instance.ColorWhite, plate.Get<Label>("Name/Text").Color);

        // Same id, other details: the node must be the identical object, and the Single check
        // further down proves that no second plate was added beside it. The name turns from white
        // to red because nation 3 is not the hero's own.
        Assert.Same(plate, Plate(nation: 3, "Night Watch", 4, title: 3, office: 2));
        Assert.Equal(("Night Watch", "Chancellor"), (Read(plate, "TextGuild"), Read(plate, "WorldClass/ImageWorldClass/Text")));
        Assert.Contains(Data.GetTitle(3)!.Name, Read(plate, "Title/Text"));
        Assert.Equal(Color.Of(187, 32, 27), plate.Get<Label>("Name/Text").Color);
        Assert.Single(Plates("Hero").Children);

        CsDungeonManager.Instance.DungeonPlay = EnDungeonPlay.InfiniteWar;
        // The details are sent in full once more, so whatever is blank afterwards was hidden by
        // the dungeon and not by missing data.
        Plate(nation: 1, "Night Watch", 4, title: 3, office: 2);
        // Joins the names of the active children, so "Text" alone means that each icon beside the
        // name is switched off as well.
        Assert.Equal("Text", string.Join(",", plate.Get("Name").Children.Where(part => part.Active).Select(part => part.Name)));
        Assert.Equal(("-", "-"), (Read(plate, "TextGuild"), Read(plate, "Title/Text")));
    });

    [Fact]
    public void A_new_office_is_shown_at_once() => App.Do(() =>
    {
        CsDungeonManager.Instance.DungeonPlay = EnDungeonPlay.InfiniteWar; // hides everything but the names of others
        var plate = ToUI.OnEventCreateHeroHUD(Hero, "Night Watch", 4, 0, 0, false, false, default, 0, 0)!.Node;
        // The list has to change before the event is raised. The dismissal further down carries no
        // arguments at all, so the emptied list is what tells that the office is gone.
        Hero.NationNoblesseInstanceList.Add(new(new() { noblesseId = 2, heroId = Hero.HeroId, heroName = Hero.Name }));
        Hub.OnEventNationNoblesseAppointed(2, Hero.Name);
        Assert.Equal(("Chancellor", "Night Watch"), (Read(plate, "WorldClass/ImageWorldClass/Text"), Read(plate, "TextGuild")));
        Hero.NationNoblesseInstanceList.Clear();
        Hub.OnEventNationNoblesseDismissed();
        Assert.Equal("-", Read(plate, "WorldClass/ImageWorldClass/Text"));
    });

    [Fact]
    public void Where_names_overlap_only_the_nearest_is_shown()
    {
        var npcs = Data.NpcInfoList.Take(3).ToArray();
        var eye = App.Screen.Project;
        // Puts a unit at 640 + 40 * X across, at a fixed height, with a depth of 5 + Z. Only X
        // decides whether names overlap and only Z which is nearer.
        App.Screen.Project = at => new(640 + at.X * 40, 360, 5 + at.Z);
        var plates = npcs.Select(npc => App.Do(() => ToUI.OnEventCreateNpcHUD(npc.NpcId)!.Node)).ToArray();
        // Plates 0 and 1 both land on 640, with depths 9 and 5, so 1 is nearer and 0 must vanish.
        // Plate 2 lands on 640 + 12 * 40 = 1120 and overlaps neither.
        App.Do(() => (plates[0].Position, plates[1].Position, plates[2].Position) = (new(0, 0, 4), default, new(12, 0, 2)));
        Steps(10);
        Assert.Equal([0, 1, 1], plates.Select(plate => plate.Get("TextName").Rect.Alpha));
        // A plate that is switched off must no longer hold back the one behind it, so name 0 comes
        // back.
        App.Do(() => plates[1].Active = false);
        Steps(10);
        Assert.Equal(1, plates[0].Get("TextName").Rect.Alpha);
        App.Screen.Project = eye;
    }

    [Fact]
    public void The_heros_own_name_makes_way_for_a_persons_name()
    {
        var eye = App.Screen.Project;
        // The depth is 5 for everything, so nearness can't decide here and the hero's own name has
        // to give way for being his own.
        App.Screen.Project = at => new(640 + at.X * 40, 360, 5);
        var own = App.Do(() =>
        {
            CsDungeonManager.Instance.DungeonPlay = default; // some dungeons hide the guild
            return ToUI.OnEventCreateHeroHUD(Hero, "Night Watch", 4, 0, 0, false, false, default, 0, 0)!.Node;
        });
        var person = App.Do(() => ToUI.OnEventCreateNpcHUD(Data.NpcInfoList[0].NpcId)!.Node);
        // At X = 0 both names stand on 640 and the hero's fades out; at X = 8 the other stands on
        // 960 and both can be read. The guild line must follow the name, while the person's name
        // stays at 1 throughout.
        foreach (var (x, alpha) in ((float, float)[])[(0, 0), (8, 1)])
        {
            App.Do(() => (own.Position, person.Position) = (default, new(x, 0, 0)));
            Steps(10);
            var shown = (own.Get("Name").Rect.Alpha, own.Get("TextGuild").Rect.Alpha, person.Get("TextName").Rect.Alpha);
            Assert.Equal((alpha, alpha, 1), shown);
        }
        App.Screen.Project = eye;
    }

    /// <summary>
    /// Attacker, target and status of the nation's own war and of the ally's. The hero's nation is 1, allied with 2, and he is in the
    /// territory of 3.
    /// </summary>
    [Theory]
    [InlineData(1, 3, 1, null, 1, "attack"), InlineData(1, 3, 1, null, 3, "defence"), InlineData(1, 3, 1, null, 2, "alliance")]
    [InlineData(1, 3, 2, null, 1, ""), InlineData(1, 2, 1, null, 1, "")]
    [InlineData(1, 3, 1, 2, 1, "attack")]
    public void In_a_war_each_hero_is_marked_with_his_side(
        int attacker,
        int target,
        int status,
        int? allyStatus,
        int nation,
        string part
    ) =>
        App.Do(() =>
    {
        // The land must be flagged as a war target and be listed in Data before the hero is placed
        // on it by its location id.
        var continent = new CsContinent(new WPDContinent { continentId = 77, locationId = 77, isNationWarTarget = true });
        Data.ContinentList.Add(continent);
        (Hero.LocationId, Hero.InitEntranceLocationParam) = (continent.LocationId, 3);
        CsNationAllianceManager.Instance.Init([new() { nationIds = [1, 2] }], null);
        PDNationWarDeclaration[] wars = [new() { nationId = attacker, targetNationId = target, status = status }];
        // Only the last row adds the ally's war, nation 2 against 3 with status 2. It must not
        // displace the mark of the hero's own running war.
        if (allyStatus is { } ended)
            wars = [.. wars, new() { nationId = 2, targetNationId = 3, status = ended }];
        CsNationWarManager.Instance.Init(wars, 0, false, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, null);
        var icon = Plate(nation).Get("Name/ImageWar");
        // Compares what follows the last underscore of the sprite's location, so a location ending
        // in "_attack" gives "attack". An icon that is switched off counts as "".
        Assert.Equal(part, icon.Active ? icon.Get<Image>().Sprite!.Location.Split('_')[^1] : "");
    });

    [Fact]
    public void A_monster_tougher_than_its_kind_has_a_bar_of_its_own_length() => App.Do(() =>
    {
        // The monster has MaxHp points left out of twice as many. The event below passes only the
        // points left, so the bar has to take its maximum from this list: measured against the
        // kind's MaxHp it would be full instead of half.
        Data.ListMonsterObjectInfo.Add(new Target(70, Wild, Wild.MaxHp, 2 * Wild.MaxHp));
        var bar = ToUI.OnEventCreateMonsterHUD(70, Wild, "", false, Wild.MaxHp)!.Node.Get<Slider>("SliderMonsterHp");
        Assert.Equal(.5f, bar.Value / bar.Max);
    });

    [Fact]
    public void A_monsters_hit_points_are_shown_for_a_while_after_each_hit()
    {
        var plate = App.Do(() => ToUI.OnEventCreateMonsterHUD(70, Wild, "", false, Wild.MaxHp)!.Node);
        var life = plate.Get("SliderMonsterHp");
        App.Do(() => ToUI.OnEventCreateMonsterHUD(71, Wild, "Orm", true, 5));
        Until(2);
        Hit(70, 5);
        Assert.Equal((true, 5f), (life.Active, life.Get<Slider>().Value));
        // The bar is still up 2.5 seconds after the hit and gone a second later. The hit on
        // monster 71 just before that second check shows that another monster's wound doesn't
        // bring it back.
        Until(2.5f);
        Assert.True(life.Active);
        Until(1);
        Hit(71, 1);
        Assert.False(life.Active);
        // A hit that leaves no points hides the bar within 1.2 seconds, sooner than the 2.5 it
        // survived above.
        Hit(70, 0);
        Until(1.2f);
        Assert.False(life.Active);
        App.Do(() => ToUI.OnEventDeleteMonsterHUD(70));
        // The children are counted one step after the deletion, so that the removal has taken
        // effect.
        Steps(1);
        Assert.Equal("71", string.Join(",", Plates("Monster").Children.Select(left => left.Name)));
        App.Do(() => Hub.OnEventDeleteAllHUD());
        Steps(1);
        Assert.Empty(Plates("Monster").Children);
    }

    [Fact]
    public void Speech_bubbles_disappear_after_a_few_seconds()
    {
        var plate = App.Do(() => Plate(nation: 1));
        Steps(12);
        App.Do(() => Settings.Set(CsConfiguration.Instance.PlayerPrefsKeyChattingBubble, 0));
        Say("Hello");
        Assert.Equal("-", Read(plate, "MessageBubble/ImageText/Text")); // the player has turned speech bubbles off
        App.Do(() => Settings.Set(CsConfiguration.Instance.PlayerPrefsKeyChattingBubble, 1));
        Say("Hello");
        Until(3);
        // The second message comes while the first may still be up. Three seconds later its text
        // must be showing, although six have passed since the first.
        Say("Here!");
        Until(3);
        Assert.Equal("Here!", Read(plate, "MessageBubble/ImageText/Text"));
        Until(Config.ChattingBubbleDisplayDuration);
        Assert.False(plate.Get("MessageBubble").Active);

        void Say(string text) =>
            App.Do(() =>
                Hub.OnEventChattingMessageReceived(
                    new(
                        1,
                        [text],
                        null,
                        new()
                        {
                            id = s_friend,
                            name = "Ysolde",
                            jobId = 1,
                            level = 1,
                            nationId = 1,
                        },
                        null
                    )
                )
            );
    }

    /// <summary>Two hundred visible plates cost nothing as long as nothing changes.</summary>
    [Fact]
    public void Many_plates_follow_their_units_without_allocating()
    {
        var plates = App.Do(() =>
        {
            // The plates are placed on the screen through a camera, so one has to exist before
            // they are moved.
            new Node("Main Camera").Add<Camera>().Node.Position = new(0, 3, -12);
            return Enumerable.Range(0, 200).Select(i => ToUI.OnEventCreateMonsterHUD(1000 + i, Wild, "Orm", true, 5)!.Node).ToArray();
        });
        // Thirty frames of warming up, so that one-time allocations are over before the counter is
        // read.
        for (var i = 0; i < 30; i++) Move(i);
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 50; i++) Move(i);
        // Allows 2,000 bytes a frame for 200 plates. Even one small object of 24 bytes for each
        // plate would come to 4,800 and fail.
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 50 * 2000);

        void Move(int frame)
        {
            // Twenty columns by ten rows, shifted a little each frame so that each plate really
            // moves. Plate 45 in frame 10 stands at X = 5 - 10 + .1 = -4.9 and Z = 2.
            for (var i = 0; i < plates.Length; i++) plates[i].Position = new(i % 20 - 10 + frame * .01f, 1, i / 20);
            App.Step(.001f);
        }
    }
}
