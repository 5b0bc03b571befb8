/*
 * Looks at the screen as a whole: the layout of a fight, where presses land, loading and fading,
 * the warning glow and the numbers that float up. Each test raises events through Hub, ToUI or a
 * manager, or switches on a panel, then lets time pass and reads the nodes back, in some cases
 * with a picture as well. Loading and fading meet in one event: the loading bar raises
 * EventLoadingSliderComplete when it ends, and the fade waits for it before it lets the screen
 * reappear. The tests of floating numbers find them by name among the children of PanelDamageText.
 */
using ClientCommon;
using Mrvn;

namespace Tests.Views;

/// <summary>The whole screen as a player sees it in the middle of a fight.</summary>
public sealed class HudScreenTests : HudTest
{
    [Theory]
    [InlineData(1280, 720, 1f), InlineData(1024, 720, 1f), InlineData(1280, 720, 1.3f)]
    public void The_fight_screen_fits_every_screen_size(int width, int height, float texts)
    {
        (App.Screen.Pixels, App.Screen.TextScale) = (new(width, height), texts);
        App.Do(() =>
        {
            // The camera gives the plates their place on the screen, so it is set up before they
            // are created.
            var camera = new Node("Main Camera").Add<Camera>();
            camera.Node.Position = new(0, 3.4f, -9);
            camera.Node.LookAt(new(0, 1.2f, 0));
            (Hero.LocationId, Hero.InitEntranceLocationParam) = (1, 1);
            // The monster is listed before it is selected, with 620 of 900 points left.
            Data.ListMonsterObjectInfo.Add(new Target(7, Wild, 620, 900));
            ToUI.OnEventSelectMonsterInfo(7, 1);
            Put(ToUI.OnEventCreateHeroHUD(Hero, "Night Watch", 2, 1, 2, true, false, default, 2, 3)!, new(0, 2, 0));
            Put(
                ToUI.OnEventCreateHeroHUD(
                    new(new(1, 2, 3, new byte[8]), "Ysolde", 2, 2, 30, 10, 10, 3),
                    "",
                    0,
                    0,
                    0,
                    false,
                    false,
                    default,
                    0,
                    1
                )!,
                new(-3.5f, 2, 1)
            );
            Put(ToUI.OnEventCreateNpcHUD(Data.NpcInfoList[0].NpcId)!, new(3.2f, 2, 4));
            Put(ToUI.OnEventCreateMonsterHUD(7, Wild, "", false, 620)!, new(2.4f, 1.4f, -1));
            Put(ToUI.OnEventCreateMonsterHUD(8, Wild, "Aldric", true, 900)!, new(-6, 1.4f, 3));
            // Given as shares of the width and height, so the numbers keep their place in the
            // picture at each size.
            ToUI.OnEventCreatDamageText(EnDamageTextType.Critical, 3960, new(width * .64f, height * .55f), false);
            ToUI.OnEventCreatDamageText(EnDamageTextType.None, 1204, new(width * .58f, height * .5f), false);
            ToUI.OnEventCreatDamageText(EnDamageTextType.None, 87, default, true);
            ToUI.OnEventConfirmUseSkill(true, 3);
            Hub.OnEventExpAcuisitionText(1250);
        });
        Steps(3);
        // The height is the same in each row, so width and text scale are enough to keep the
        // pictures apart.
        Picture($"fight-{width}-{texts}");
        Assert.Empty(Errors);

        static void Put(Rect plate, Vector3 at) => plate.Node.Position = at;
    }

    /// <summary>Below a short list of quests and beside the invitation to write.</summary>
    [Theory, InlineData("PanelQuest/QuestPartyPanel/Quest", .5f, .1f), InlineData("PanelChat/PopupMiniChat/TextHint", 1.5f, .5f)]
    public void Presses_where_nothing_can_be_seen_mean_the_world(string view, float x, float y)
    {
        App.Input.IsMouse = true;
        Steps(3);
        Assert.Equal("PanelTouch", App.Do(() =>
        {
            Span<Vector2> corners = stackalloc Vector2[4];
            Panel("Canvas/" + view).Rect.Corners(corners);
            // Goes from one corner towards the opposite one. With corners (100, 100) and (300,
            // 200), the shares .5 and .1 give (200, 110), inside the list, and 1.5 and .5 give
            // (400, 150), beyond the hint.
            return Ui.Hit(corners[0] + (corners[2] - corners[0]) * new Vector2(x, y))?.Name;
        }));
    }

    [Fact]
    public void The_loading_bar_creeps_to_90_and_completes_once_the_place_has_loaded()
    {
        var loading = Panel("Canvas3/PanelLoading");
        var ends = new List<string>();
        App.Do(() =>
        {
            // Both handlers write to one list, so the final "views,world" also proves the order in
            // which the two events are raised.
            Hub.EventLoadingSliderComplete += () => ends.Add("views");
            ToIngame.EventLoadingUIComplete += () => ends.Add("world");
            // Switching the panel on starts the bar, so the handlers are added first.
            loading.Active = true;
        });
        Assert.Equal("1 %", Read(loading, "TextPercent"));
        Until(3);
        Picture("loading");
        // After 13 seconds in all the bar still stands at 90, so time alone never completes it
        // within this test.
        Until(10);
        Assert.Equal("90 %", Read(loading, "TextPercent"));
        App.Do(() => ToUI.OnEventSceneLoadComplete(true));
        Steps(3);
        // The full bar is shown first and announced later: three steps after loading nobody has
        // been told yet.
        Assert.Equal(("100 %", 0), (Read(loading, "TextPercent"), ends.Count));
        Until(1.5f);
        Assert.Equal((false, "views,world"), (loading.Active, string.Join(",", ends)));
    }

    /// <summary>The action runs while the screen is black; the name of the place is shown once it can be read.</summary>
    [Fact]
    public void The_screen_fades_out_and_in()
    {
        var image = Panel("Canvas3/PanelFade/Image");
        var (left, areas) = (false, new List<string>());
        App.Do(() =>
        {
            (Hero.LocationId, Hero.InitEntranceLocationParam) = (Data.ContinentList[0].LocationId, 2);
            // Nation 2 is not the hero's own, which is why the text expected at the end finishes
            // with "False".
            Hub.EventToastChangeArea += (_, place, nation, own) => areas.Add($"{place}, {nation}, {own}");
            Panel("Canvas3/PanelFade").Get<CsPanelFade>().StartFadeOut(.6f, () => left = true);
        });
        Steps(4);
        // Halfway through the fade the action must not have run, as the screen is still partly
        // visible.
        Assert.Equal((true, false), (image.Active && image.Rect.Alpha is > .3f and < .9f, left));
        Steps(5);
        Assert.Equal((1f, true), (image.Rect.Alpha, left));
        // Stands in for the end of the loading bar. The screen remains black for at least another
        // .4 seconds, and the name of the place is held back as long.
        App.Do(() => Hub.OnEventLoadingSliderComplete());
        Until(.4f);
        Assert.Equal((1f, 0), (image.Rect.Alpha, areas.Count));
        Until(1.2f);
        Assert.Equal((false, $"{Data.ContinentList[0].Name}, {Data.GetNation(2)!.Name}, False"), (image.Active, Assert.Single(areas)));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_film_after_a_dungeon_is_seen_without_the_main_screen(bool film)
    {
        var shown = new List<bool>();
        App.Do(() =>
        {
            Panel("Canvas2/PanelDungeon/PopupBoss").Active = true;
            Hub.EventVisibleMainUI += shown.Add;
            CsIngameData.Instance.Directing = film;
            CsDungeonManager.Instance.OnEventDungeonLeft(1, false);
        });
        Steps(9);
        // Without a film both the fade and the main screen appear; with one, neither may. Calls
        // that hide the main screen may be in the list as well, so only a true counts.
        Assert.Equal((!film, !film), (Panel("Canvas3/PanelFade/Image").Active, shown.Contains(true)));
    }

    [Fact]
    public void The_result_of_a_battle_of_many_heroes_leaves_room_for_the_exit()
    {
        var result = Panel("Canvas2/PanelDungeon/PopupResult").Get<CsPopupResult>();
        // Thirty people make the list far longer than usual, which is what could push the exit
        // button off the screen.
        App.Do(() => result.Show(
            new(true)
            {
                Lines = [("Points", "970")],
                People = [.. Enumerable.Range(1, 30).Select(rank => new CsDungeonPerson($"Hero {rank}", 1, rank, 1000 - rank))],
                Rewards = [CsDungeonReward.Exp(1000)],
            },
            Time.Real + 30,
            () => { }
        ));
        Steps(5);
        Picture("many-heroes");
        var corners = new Vector2[4];
        result.Get<Node>("ButtonExit").Rect.Corners(corners);
        // Each corner is checked, so a button that is only partly cut off at the top or bottom
        // fails too.
        Assert.All(corners, corner => Assert.InRange(corner.Y, 0, App.Screen.Pixels.Y));
    }

    [Theory]
    [
        InlineData(300, false, false, true),
        InlineData(301, false, false, false),
        InlineData(1, true, false, false),
        InlineData(1, false, true, false)
    ]
    public void The_screen_glows_when_the_hero_is_close_to_death(int hp, bool dead, bool talking, bool warned)
    {
        App.Do(() =>
        {
            (Hero.Hp, Hero.MaxHp, CsIngameData.Instance.MyHeroDead) = (hp, 1000, dead);
            Panel("Canvas2/PanelDialog/Frame").Active = talking;
        });
        Until(1.3f);
        Assert.Equal(warned, Panel("Canvas2/PanelWarning/Image").Active);
        var attack = Panel("Canvas/PanelSkill/ButtonSkill0");
        // A hit on any child of the button counts through the start of its path, and hitting
        // nothing gives null, which the comparison turns into false. During a dialogue the button
        // must not be reached.
        Assert.Equal(!talking, App.Do(() => Ui.Hit(attack.Rect.ToScreen(new(-50, 50))))?.Path.StartsWith(attack.Path) == true); // the glow lets taps through
        Picture($"warning-{hp}-{warned}");
    }

    [Theory]
    [
        InlineData(EnDamageTextType.None, false, "BasicDamage", ""),
        InlineData(EnDamageTextType.Critical, false, "CriticalDamage", "Critical")
    ]
    [
        InlineData(EnDamageTextType.Critical, true, "BasicDamage", "Critical"),
        InlineData(EnDamageTextType.Blocked, true, "BasicDamage", "Guard")
    ]
    [
        InlineData(EnDamageTextType.Blocked, false, "BasicDamage", ""),
        InlineData(EnDamageTextType.Penetration, false, "BasicDamage", "Smash"),
        InlineData(EnDamageTextType.Immortal, true, "", "")
    ]
    public void Damage_numbers_show_the_kind_of_hit(EnDamageTextType kind, bool own, string label, string word)
    {
        App.Do(() => ToUI.OnEventCreatDamageText(kind, 12345, new(200, 300), own));
        Steps(1);
        // Copied into an array, so that the first number can still be examined after it has left
        // the panel.
        var numbers = Panel("Canvas/PanelDamageText").Children.Where(child => child.Name == "DamageText").ToArray();
        Assert.Equal(label, string.Join(",", Shown("Damage").Select(found => found.Node.Name)));
        Assert.Equal(word, string.Join(",", Shown("Text").Select(found => found.Text)));
        // An immortal hit shows neither number nor word, so there is no label left to check.
        if (label == "") return;
        Assert.Equal(
            ("12,345", own ? App.Screen.Units / 2 : new Vector2(200, 300)),
            (Shown("Damage").Single().Text, numbers[0].Rect.Position)
        );
        Until(2.6f);
        // Equal to null although the array still holds it: the number was destroyed within 2.6
        // seconds.
        Assert.True(numbers[0] == null);

        // Gathers the labels that are switched on below one part of each number. Several variants
        // lie ready there, and the active one tells the kind of hit.
        IEnumerable<Label> Shown(string part) =>
            numbers.SelectMany(number => number.Get(part).Children).Where(child => child.Active).Select(child => child.Get<Label>());
    }

    [Fact]
    public void Damage_numbers_stand_over_the_units_hit_and_spread_out_only_over_the_same_one()
    {
        // The second and the last hit share 300, so only the last is moved aside, by 54 to 354.
        // The others are 100 apart and keep their places.
        int[] units = [200, 300, 400, 300];
        App.Do(() =>
        {
            foreach (var x in units)
                ToUI.OnEventCreatDamageText(EnDamageTextType.None, 100, new(x, 300), false);
        });
        Steps(1);
        var numbers = Panel("Canvas/PanelDamageText").Children.Where(child => child.Name == "DamageText").Select(number => number.Rect.Position.X);
        Assert.Equal([200, 300, 400, 354], numbers);
    }

    [Fact]
    public void Ten_hits_at_once_on_the_players_hero_can_all_be_read()
    {
        App.Do(() =>
        {
            for (var i = 0; i < 10; i++)
                ToUI.OnEventCreatDamageText(EnDamageTextType.None, 100, default, true);
        });
        Steps(1);
        var numbers = Panel("Canvas/PanelDamageText").Children.Where(child => child.Name == "DamageText");
        // Positions are compared by value, so two numbers on the same spot would bring the count
        // below ten.
        Assert.Equal(10, numbers.Select(number => number.Rect.Position).Distinct().Count());
    }

    [Fact]
    public void A_potion_never_shows_a_loss()
    {
        App.Do(() =>
        {
            Hub.OnEventHpPotionUse(-50); // blows whose animations are still playing took more than it gave
            Hub.OnEventHpPotionUse(250);
        });
        Steps(1);
        var gains = Panel("Canvas/PanelDamageText").Children.Where(child => child.Name == "HpText");
        // One text with 250: the negative amount gets none and isn't subtracted from the next,
        // which would give 200.
        Assert.Equal(["250"], gains.Select(gain => gain.Get<Label>("Hp").Text));
    }

    [Fact]
    public void Experience_gained_twice_in_a_moment_takes_two_rows()
    {
        App.Do(() =>
        {
            Hub.OnEventExpAcuisitionText(29);
            Hub.OnEventExpAcuisitionText(3024);
        });
        Steps(1);
        var gains = Panel("Canvas/PanelDamageText").Children.Where(child => child.Name == "ExpText").Select(gain => gain.Rect.Position);
        // The amounts are not added up to 3053; the second gets a row of its own, 30 units from
        // the first.
        Assert.Equal([new(900, 200), new(900, 170)], gains);
    }
}
