using ClientCommon;
using Mrvn;
using Server;
using Tests.Events;

namespace Tests.Ingame;

/// <summary>
/// Plays every kind of dungeon with complete clients: entering through the manager, winning, checking the result, and returning home in
/// every possible way. A new kind needs just one more line in <see cref="s_kinds"/>.
/// </summary>
public sealed class DungeonTests : SceneTest
{
    /// <summary>The kind, the difficulty or floor to play, and whether heroes can be revived there.</summary>
    static readonly (EnDungeon Dungeon, int Stage, bool Revival)[] s_kinds =
    [
        (EnDungeon.ExpDungeon, 1, true),
        (EnDungeon.GoldDungeon, 1, true),
        (EnDungeon.StoryDungeon, 1, true),
        (EnDungeon.ArtifactRoom, 1, false),
        (EnDungeon.OsirisRoom, 1, false),
        (EnDungeon.ProofOfValor, 1, false),
        (EnDungeon.WisdomTemple, 1, false),
        (EnDungeon.FieldOfHonor, 20, false),
        (EnDungeon.SoulCoveter, 2, true),
        (EnDungeon.TradeShip, 1, true),
        (EnDungeon.FearAltar, 1, true),
        (EnDungeon.AncientRelic, 1, true),
        (EnDungeon.DragonNest, 1, true),
        (EnDungeon.InfiniteWar, 1, true),
        (EnDungeon.AnkouTomb, 1, true),
        (EnDungeon.WarMemory, 1, true),
        (EnDungeon.RuinsReclaim, 1, true),
        (EnDungeon.EliteDungeon, 1, true),
        (EnDungeon.BiographyDungeon, 1, true),
    ];

    public static IEnumerable<object[]> Kinds => s_kinds.Select(kind => new object[] { kind.Dungeon, kind.Stage });
    public static IEnumerable<object[]> KindsWithRevival =>
        s_kinds.Where(kind => kind.Revival).Select(kind => new object[] { kind.Dungeon, kind.Stage });

    const string Result = "Canvas2/PanelDungeon/PopupResult";

    /// <summary>The ruins have a result window of their own.</summary>
    const string Cards = "Canvas2/PanelDungeon/PopupRuinsReclaimClear";

    const string Prize = "RewardList/Viewport/Content/";

    /// <summary>Elements that the results of some kinds show besides items.</summary>
    static readonly Dictionary<EnDungeon, string> s_named = new()
    {
        [EnDungeon.OsirisRoom] = "Lines/ResultLine2",
        [EnDungeon.InfiniteWar] = "Lines/ResultLine0",
        [EnDungeon.FearAltar] = "Lines/ResultLine0",
        [EnDungeon.ProofOfValor] = Prize + "Card",
        [EnDungeon.TradeShip] = Prize + "Gold",
        [EnDungeon.AnkouTomb] = Prize + "Gold",
        [EnDungeon.EliteDungeon] = "GradeList",
    };

    protected override void Prepare(Hero hero)
    {
        (hero.Sheet.Level, hero.Sheet.UnOwnDia) = (_level, 100);
        Game.The<Inventory>().Give(hero, SampleWorld.Dungeons.Horn, 1, owned: true, 0);
        Game.The<Mounts>().Give(hero, SampleWorld.Ids.Mount.SnowStag);
        (hero.State<ArtifactRoom.Tower>().Current, hero.State<ArtifactRoom.Tower>().Best) = (_floor, _floor);
        hero.State<Biographies.Shelf>().Lives[2] = new() { biographyId = 2, quest = new() { questNo = 4 } };
    }

    int _level = 30, _floor = 1;

    /// <summary>The arena needs opponents to challenge.</summary>
    protected override Game Open() =>
        new(
            Setup with
            {
                Wild = new(),
                Champions = SampleWorld.Champions.All,
                Before = command =>
                {
                    if (command == _refused)
                        throw new Refusal(Refusal.NotAllowed);
                },
            }
        );

    ClientCommandName _refused;

    SceneClient _me = null!;
    string[] _screen = [];

    Hero Hero => Game.People.Hero(_me.HeroId)!;

    /// <summary>Keeps the hero alive, whatever strikes it.</summary>
    bool IsUnhurt() => Game.Run(() => Hero.Sheet.Hp = 10 * Game.The<Growth>().MaxHpOf(Hero)) > 0;

    /// <summary>Biography dungeons have no card, and the hero's level is too high for the first story dungeon.</summary>
    static CsDungeonKind CardOf(EnDungeon dungeon) =>
        CsDungeonKind.Of(dungeon)!.Cards.FirstOrDefault(card => card.Lock == null) ?? CsDungeonKind.Of(dungeon)!;

    void Enter(EnDungeon dungeon, int stage, Action? whileSearching = null)
    {
        _me = Play("Ayla");
        _me.Do(() => CsCommandEventManager.Instance.SendMountEquip(SampleWorld.Ids.Mount.SnowStag));
        Steps(40);
        _screen = _me.Screen;
        _me.Do(() =>
        {
            var kind = CardOf(dungeon);
            if (kind.IsForSeveral)
                kind.Search(false, stage);
            else
                kind.Enter(stage);
        });
        Steps(5);
        _me.Do(() => whileSearching?.Invoke());
        Until(
            () => Hero.Place is { IsContinent: false } && _me.Stands && CsDungeonKind.Of(dungeon) == _me.Do(() => CsDungeonKind.Now),
            seconds: 40
        );
    }

    void KillAll() => Game.Run(() =>
    {
        foreach (var monster in Hero.Place!.Monsters.Values.Where(monster => monster.CanBeHurtBy(Hero)).ToArray())
            Game.The<Monsters>().Hurt(monster, Hero, monster.Hp);
    });

    /// <summary>Kills all monsters with one hit until the result is shown.</summary>
    void Win()
    {
        var isMet = false;
        Until(() =>
        {
            Assert.True(Hero.Place is { IsContinent: false }, $"Nobody has shown the result.\n{string.Join("\n", _me.Errors)}");
            GoToThem();
            isMet |= Hero.Place!.Monsters.Count + Hero.Place.Copies.Count > 0;
            KillAll();
            PassHours();
            return _me.Shown(Result) || _me.Shown(Cards);
        }, seconds: 300);
        Assert.True(isMet, "There was nothing to fight");
    }

    /// <summary>
    /// For a battle that only ends with its time limit: advances the server's clock, but not so far that the connection times out.
    /// </summary>
    void PassHours()
    {
        if (CsDungeonKind.Of(EnDungeon.InfiniteWar) == _me.Do(() => CsDungeonKind.Now))
            Clock.Pass(10 * Frame);
    }

    static bool IsFaceBesideResult()
    {
        var corners = new System.Numerics.Vector2[4];
        Scenes.GetNode(Result).Rect.Corners(corners);
        var (face, window) = (
            Camera.Main!.ToScreen(CsGameData.Instance.MyHeroTransform!.Position + new System.Numerics.Vector3(0, 1.4f, 0)),
            Camera.Main.Pixels
        );
        return face is { Z: > 0, X: > 0, Y: > 0 } && face.Y < window.Y && face.X < corners.Min(corner => corner.X);
    }

    /// <summary>The amount of gold or experience shown in the result.</summary>
    long Won(string value) =>
        _me.Do(() =>
            long.Parse(
                Scenes.GetNode($"{Result}/{Prize}{value}/TextCount").Get<Label>().Text,
                System.Globalization.NumberStyles.AllowThousands,
                System.Globalization.CultureInfo.InvariantCulture
            )
        );

    void LeaveResult()
    {
        if (_me.Shown(Cards))
        {
            _me.Tap(Cards + "/FrameTop/RewardCardList/Card2/ImageButtonBack");
            Steps(5);
            _me.Tap(Cards + "/ButtonExit");
        }
        else
            _me.Tap(Result + "/ButtonExit");
    }

    /// <summary>In some dungeons, monsters only appear after the hero has walked on or opened chests. Auto-play does that.</summary>
    void GoToThem()
    {
        if (Hero.Place?.Monsters.Count == 0)
            _me.Do(() => CsDungeonManager.Instance.StartAutoPlay());
    }

    void IsHome(System.Numerics.Vector3 before)
    {
        Until(() => Hero.Place is { IsContinent: true } && _me.Stands, seconds: 60);
        Assert.True(System.Numerics.Vector3.Distance(before, _me.Position) < 1, $"{before} {_me.Position}");
        Assert.Equal(
            (EnDungeon.None, true, false),
            _me.Do(() =>
                (CsUIData.Instance.DungeonInNow, Scenes.GetNode("Canvas").Get<Canvas>().TakesInput, CsIngameData.Instance.MyHeroDead)
            )
        );
        Assert.False(_me.Shown(Result));
        Assert.Empty(_me.Errors);
    }

    [Theory, MemberData(nameof(Kinds))]
    public void Every_dungeon_can_be_won_and_left_and_its_counters_match_a_new_login(EnDungeon dungeon, int stage)
    {
        const int whetstone = SampleWorld.Ids.Item.Whetstone;
        Enter(dungeon, stage);
        var road = new System.Numerics.Vector3(Hero.Sheet.Position.x, Hero.Sheet.Position.y, Hero.Sheet.Position.z);
        var purse = Hero.Sheet.Gold;
        Win();
        Steps(20);
        if (Environment.GetEnvironmentVariable("PICTURES") != null)
            Views.UiTest.Picture(_me.App, $"result-{dungeon}");
        if (s_named.TryGetValue(dungeon, out var strNamed))
            Assert.True(_me.Shown($"{Result}/{strNamed}"), strNamed);
        if (_me.Shown(Result))
        {
            Assert.Equal(Hero.Sheet.Gold - purse, _me.Shown($"{Result}/{Prize}Gold") ? Won("Gold") : 0);
            Until(() => _me.Do(IsFaceBesideResult), seconds: 5);
            _me.Do(() => CsGameEventUIToUI.Instance.OnEventDropObjectLooted([new CsDropObjectItem(2, whetstone, true, 1)], []));
            Steps(5);
            Assert.False(_me.Shown("PopupDropObject"), "Loot covers the result");
        }
        LeaveResult();
        IsHome(road);
        if (_me.Do(() => CardOf(dungeon).Tab) != EnSubMenu.Default)
            Until(() => _me.Shown("Canvas2/MainPopupSubMenu/SubMenu1/PopupDungeonCategory/DungeonInfo"));
        var (row, hero) = Known(_me, dungeon);
        var again = LogInAnew(_me);
        Assert.Equal((row, hero), Known(again, dungeon));
    }

    [Fact]
    public void The_time_limit_counts_from_the_first_wave()
    {
        const int limit = 10;
        Game.Run(() => Game.Data.Rows.tradeShip.limitTime = limit);
        Enter(EnDungeon.TradeShip, 1);
        Until(() => Hero.Place!.Monsters.Count > 0);
        var begun = Clock.GetUtcNow();
        Until(() => _me.Shown(Result));
        Assert.InRange((Clock.GetUtcNow() - begun).TotalSeconds, limit - 1, limit + 1);
    }

    [Fact]
    public void Champions_fill_the_places_of_missing_heroes_in_the_infinite_war()
    {
        Enter(EnDungeon.InfiniteWar, 1);
        int PointsOf(bool own) =>
            _me.Do(() =>
                CsDungeonManager.Instance.DicInfiniteWarHeroPoint.Where(one => one.Key == _me.HeroId == own).Sum(one => one.Value.Point)
            );
        Until(() => IsUnhurt() && _me.Do(() => CsDungeonManager.Instance.DicInfiniteWarHeroPoint.Count) == 6, seconds: 30);
        Until(() => IsUnhurt() && PointsOf(own: false) > 0, seconds: 60);

        // Weakened champions are defeated like any hero, and are revived.
        _me.Do(() => CsDungeonManager.Instance.StartAutoPlay());
        var rivals = Hero.Place!.Copies.Values;
        Until(() =>
        {
            Game.Run(() => { foreach (var rival in rivals.Where(rival => rival.Seen.hp > 1)) rival.Seen.hp = 1; });
            return IsUnhurt() && PointsOf(own: true) >= 50;
        }, seconds: 60);
        Until(() => IsUnhurt() && rivals.All(rival => rival.Seen.hp > 0), seconds: 20);
        Assert.Empty(_me.Errors);
    }

    [Fact]
    public void Stunned_champions_stand_still()
    {
        Enter(EnDungeon.InfiniteWar, 1);
        Until(() => IsUnhurt() && Hero.Place!.Copies.Count == 5, seconds: 30);
        (PDVector3, int)[] Champions() => [.. Hero.Place!.Copies.Values.Select(one => (one.Seen.position, one.Seen.hp))];
        var called = Champions();
        Until(() => IsUnhurt() && !Champions().SequenceEqual(called), seconds: 30);
        Game.Run(() =>
        {
            foreach (var champion in Hero.Place!.Copies.Values)
                Game.The<AbnormalStates>().Leave(champion, Hero, new() { skillId = 3, hitId = 1 }, damage: 1);
        });
        var stunned = Champions();
        Steps(45);
        Assert.Equal(stunned, Champions());
        Until(() => IsUnhurt() && !Champions().SequenceEqual(stunned), seconds: 5);
        Assert.Empty(_me.Errors);
    }

    (string Row, (int, int, long) Hero) Known(SceneClient client, EnDungeon dungeon)
    {
        // The hero's rank arrives with the arena's page.
        client.Do(() => CsDungeonManager.Instance.SendFieldOfHonorInfo());
        Settle();
        return client.Do(() =>
        (
            string.Join(
                "\n",
                (CardOf(dungeon).Row is { } row ? Memory.Of(row) : [])
                    .Where(fact => !fact.Key.Contains("Date"))
                    .Select(fact => $"{fact.Key}: {fact.Value}")
            ),
            (client.Hero.Stamina, client.Hero.FreeSweepDailyCount, client.Hero.Exp)));
    }

    [Theory, MemberData(nameof(Kinds))]
    public void A_hero_who_gives_up_returns_to_where_he_came_from(EnDungeon dungeon, int stage)
    {
        Enter(dungeon, stage);
        var road = new System.Numerics.Vector3(Hero.Sheet.Position.x, Hero.Sheet.Position.y, Hero.Sheet.Position.z);
        _me.Do(() => CsDungeonManager.Instance.StartAutoPlay());
        _me.Do(() => CsDungeonKind.Now!.Leave());
        IsHome(road);
        NothingIsLeft();
        Assert.False(_me.Do(() => CsDungeonManager.Instance.Auto), "auto-play would not start in the next dungeon");
    }

    [Theory, MemberData(nameof(Kinds))]
    public void After_a_lost_connection_the_hero_is_outside_and_searches_again_for_a_party_dungeon(EnDungeon dungeon, int stage)
    {
        Enter(dungeon, stage);
        var told = new List<string>();
        _me.Do(() => CsGameEventUIToUI.Instance.EventToastMessage += (_, text) => told.Add(text));
        _me.Pull();
        Steps(30);
        _me.Tap("Canvas3/PanelModal/CommonModal/Buttons/Button1");
        Until(() => Hero.Place is { IsContinent: true } && _me.Stands, seconds: 60);
        Assert.Equal(EnDungeon.None, _me.Do(() => CsUIData.Instance.DungeonInNow));
        Assert.Contains("The connection was lost in the dungeon. You are back on the road.", told);
        if (_me.Do(() => CardOf(dungeon).IsForSeveral))
        {
            Until(() => _me.Shown("Canvas2/PanelDungeon/MatchingState")); // the player may still decline
            Until(
                () => Hero.Place is { IsContinent: false } && _me.Stands && CsDungeonKind.Of(dungeon) == _me.Do(() => CsDungeonKind.Now),
                seconds: 40
            );
            Win();
        }
        else
            NothingIsLeft();
    }

    [Theory, MemberData(nameof(Kinds))]
    public void A_hero_whose_time_is_up_is_told_and_sent_home(EnDungeon dungeon, int stage)
    {
        Enter(dungeon, stage);
        var road = new System.Numerics.Vector3(Hero.Sheet.Position.x, Hero.Sheet.Position.y, Hero.Sheet.Position.z);
        if (dungeon != EnDungeon.ExpDungeon) // nobody fails there
            Until(() => HasPassed() && _me.Shown(Result), seconds: 300);
        Until(() => HasPassed() && Hero.Place is not { IsContinent: false }, seconds: 300);
        IsHome(road);
        NothingIsLeft();
    }

    /// <summary>A little time passes, in which nothing happens to the hero.</summary>
    bool HasPassed()
    {
        Clock.Pass(10 * Frame);
        return IsUnhurt();
    }

    /// <summary>Checks that the screen looks as it did before.</summary>
    void NothingIsLeft()
    {
        Steps(40);
        Assert.Equal(
            "",
            string.Join(
                ",",
                _me.Screen.Except(_screen).Select(more => "+ " + more).Concat(_screen.Except(_me.Screen).Select(less => "- " + less))
            )
        );
    }

    [Theory, MemberData(nameof(KindsWithRevival))]
    public void A_dead_hero_can_be_revived_or_go_home(EnDungeon dungeon, int stage)
    {
        Enter(dungeon, stage);
        var road = new System.Numerics.Vector3(Hero.Sheet.Position.x, Hero.Sheet.Position.y, Hero.Sheet.Position.z);
        Fall();
        Until(
            () =>
                _me.Do(() =>
                    Scenes.FindNode("PopupRevive/ImageBackGround/ReviveList/ButtonSaftyRevive")?.Get<Button>().Interactable == true
                ),
            seconds: 40
        );
        _me.Tap("PopupRevive/ImageBackGround/ReviveList/ButtonSaftyRevive");
        Until(() => Hero.Sheet.Hp > 0 && !_me.Shown("PopupRevive"));
        Assert.NotEqual("0", _me.Do(() => Scenes.GetNode("PanelMyHeroInfo/MyheroInfo/TextSliderValue").Get<Label>().Text));
        Fall();
        Until(() => _me.Shown("PopupRevive"));
        _me.Tap("PopupRevive/ImageBackGround/ReviveList/ButtonAbandon");
        Steps(5);
        _me.Tap("Canvas3/PanelModal/CommonModal/Buttons/Button1");
        IsHome(road);
    }

    [Theory, InlineData(false), InlineData(true)]
    public void A_hero_killed_in_a_dungeon_returns_alive_and_is_told_if_the_attack_was_announced(bool isAnnounced)
    {
        Enter(EnDungeon.ProofOfValor, 1);
        var road = new System.Numerics.Vector3(Hero.Sheet.Position.x, Hero.Sheet.Position.y, Hero.Sheet.Position.z);
        Until(() =>
        {
            if (!isAnnounced || Hero.Place!.Monsters.Values.Any(monster => monster.Announced != null))
                Game.Run(() => Hero.Sheet.Hp = Math.Min(1, Hero.Sheet.Hp));
            return _me.Shown(Result);
        }, seconds: 60);
        Assert.Equal(isAnnounced, _me.Shown(Result + "/TextDetail"));
        LeaveResult();
        Until(() => _me.Hero.Hp > 0);
        // The hit is only shown now.
        _me.Do(() =>
            CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>().AttackByHit(new() { damage = 1 }, Time.Now - 1, null, true, false)
        );
        IsHome(road);
        Assert.NotEqual(0, _me.Hero.Hp);
    }

    [Fact]
    public void Each_wave_of_the_gold_dungeon_has_its_own_message()
    {
        Enter(EnDungeon.GoldDungeon, 1);
        var said = new HashSet<string>();
        Until(() =>
        {
            GoToThem();
            Game.Run(() =>
            {
                foreach (var thief in Hero.Place!.Monsters.Values.ToArray())
                    Game.The<Monsters>().Hurt(thief, Hero, thief.Hp);
            });
            if (_me.Shown("PanelQuest/ImageDungeonNpcDialog"))
                said.Add(_me.Do(() => Scenes.GetNode("PanelQuest/ImageDungeonNpcDialog/TextDialog").Get<Label>().Text));
            return _me.Shown(Result);
        }, seconds: 120);
        Assert.Equal(
            _me.Do(() =>
                CsGameData
                    .Instance.GoldDungeon!.GoldDungeonDifficultyList[0]
                    .GoldDungeonStepList[0]
                    .GoldDungeonStepWaveList.Select(wave => wave.GuideContent)
                    .Order()
                    .ToArray()
            ),
            said.Order()
        );
    }

    /// <summary>The monsters that were still falling must not be taken for those of the next run.</summary>
    [Fact]
    public void The_end_of_a_dungeon_is_seen_even_if_the_connection_was_lost_at_the_end_of_the_last_one()
    {
        Enter(EnDungeon.ProofOfValor, 1);
        Until(() => Hero.Place!.Monsters.Count > 0);
        Settle();
        _me.Do(() => CsDungeonManager.Instance.DungeonResult(true));
        _me.Pull();
        Steps(30);
        _me.Tap("Canvas3/PanelModal/CommonModal/Buttons/Button1");
        Until(() => Hero.Place is { IsContinent: true } && _me.Stands, seconds: 60);
        var isSeen = false;
        _me.Do(() =>
        {
            CsDungeonManager.Instance.EventDungeonClear += () => isSeen = true;
            CardOf(EnDungeon.ProofOfValor).Enter(1);
        });
        Until(() => Hero.Place is { IsContinent: false } && _me.Stands, seconds: 60);
        Win();
        Assert.True(isSeen);
    }

    [Fact]
    public void The_tower_leads_on_from_floor_to_floor()
    {
        Enter(EnDungeon.ArtifactRoom, 1);
        _me.Do(() => CsDungeonManager.Instance.StartAutoPlay());
        Win();
        _me.Tap(Result + "/ButtonNext");
        IsOn(2);
        // Auto-play continues, and the map shows the current floor.
        Until(() =>
            Hero.Place!.Monsters.Count > 0
            && _me.Do(() => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>().AutoPlay is CsPlayThemeDungeonArtifactRoom)
        );
        Assert.EndsWith("2", _me.Do(() => Scenes.FindNode("PanelMiniMap/ImageName/TextName")!.Get<Label>().Text));
        Win();
        // A player who just waits is moved on as well.
        IsOn(3);
        _me.Do(() => CsDungeonKind.Now!.Leave());
        Until(() => Hero.Place is { IsContinent: true } && _me.Stands, seconds: 60);
        Assert.Equal(
            (3, 3),
            _me.Do(() =>
                (CsGameData.Instance.ArtifactRoom!.ArtifactRoomCurrentFloor, CsGameData.Instance.ArtifactRoom.ArtifactRoomBestFloor)
            )
        );

        void IsOn(int floor)
        {
            Until(
                () =>
                    !_me.Shown(Result)
                    && _me.Stands
                    && Hero.Place is { IsContinent: false }
                    && _me.Do(() => CsDungeonManager.Instance.ArtifactRoomFloor?.Floor) == floor,
                seconds: 60
            );
            Assert.True(_me.Do(() => Scenes.GetNode("PanelMenuTop/ButtonList/ButtonExit").Get<Button>().Interactable));
            Assert.Empty(_me.Errors);
        }
    }

    [Fact]
    public void A_hero_who_fights_automatically_goes_to_the_next_monsters_until_he_is_stopped()
    {
        Enter(EnDungeon.StoryDungeon, 1);
        Until(() => _me.Do(() =>
            CsDungeonManager.Instance.DungeonStart()
            && !CsIngameData.Instance.Directing
            && CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>().IsStateIdle
        ));
        _me.Tap("Canvas/PanelConsumItemMenu/ButtonBattle");
        Until(() => Hero.Place!.Monsters.Values.Any(monster => monster.Hp < monster.MaxHp), seconds: 60);
        _me.Do(() => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>().ResetBattleMode()); // as if the hero had opened a chest
        Until(() => _me.Do(() => CsIngameData.Instance.AutoBattleMode) == EnBattleMode.Auto);
        _me.Tap("Canvas/PanelQuest/ButtonAutoCancel");
        Steps(5);
        Assert.Equal(
            (EnBattleMode.None, false),
            _me.Do(() => (CsIngameData.Instance.AutoBattleMode, CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>().IsAutoPlaying))
        );
    }

    [Fact]
    public void A_hero_who_dashes_onto_a_box_can_take_it()
    {
        const float dash = 6;
        Enter(EnDungeon.ProofOfValor, 1);
        CsBuffBoxArea? box = null;
        Until(() => IsUnhurt() && _me.Do(() => (box = Scenes.FindFirst<CsBuffBoxArea>()) != null), seconds: 60);
        var at = _me.Do(() => box!.Node.Position);
        Game.Run(() => Hero.Position = new(at.X + dash, Hero.Position.y, at.Z));
        _me.Do(() => CsGameData.Instance.MyHeroTransform!.Position = at);
        Until(() => _me.Do(() => box == null));
        Assert.False(_me.Do(() => CsPanelModal.IsAsking), "a message box covers the fight");
    }

    [Fact]
    public void Automatic_fighting_continues_on_the_next_floor()
    {
        Enter(EnDungeon.ArtifactRoom, 1);
        _me.Tap("Canvas/PanelConsumItemMenu/ButtonBattle");
        Win();
        _me.Tap(Result + "/ButtonNext");
        Until(() =>
            !_me.Shown(Result)
            && _me.Stands
            && _me.Do(() => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>().AutoPlay is CsPlayThemeDungeonArtifactRoom)
        );
    }

    [Fact]
    public void Automatic_play_ends_if_the_next_floor_refuses_the_hero()
    {
        Enter(EnDungeon.ArtifactRoom, 1);
        _me.Do(() => CsDungeonManager.Instance.StartAutoPlay());
        Win();
        _refused = ClientCommandName.ArtifactRoomEnter;
        _me.Tap(Result + "/ButtonNext");
        Until(() => Hero.Place is { IsContinent: true } && _me.Stands, seconds: 60);
        Assert.False(_me.Do(() => CsDungeonManager.Instance.Auto), "auto-play would not start in the next dungeon");
    }

    [Fact]
    public void A_player_who_leaves_the_tower_just_as_the_next_floor_opens_goes_home()
    {
        Enter(EnDungeon.ArtifactRoom, 1);
        Win();
        Lag = 15;
        Until(() => Game.Run(() => Hero.Place == null), seconds: 60);
        _me.Tap(Result + "/ButtonExit");
        Until(() => Hero.Place is { IsContinent: true } && _me.Stands, seconds: 60);
        Assert.False(_me.Do(() => CsPanelModal.IsAsking));
    }

    [Fact]
    public void After_the_last_floor_the_tower_can_be_swept()
    {
        _floor = 10;
        Enter(EnDungeon.ArtifactRoom, 10);
        Win();
        _me.Do(() => CsDungeonKind.Now!.Leave());
        Until(() => Hero.Place is { IsContinent: true } && _me.Stands, seconds: 60);
        _me.Do(() => CsDungeonManager.Instance.SendArtifactRoomInit());
        Until(() => Tower(_me).ArtifactRoomCurrentFloor == 1);
        _me.Do(() => CsDungeonManager.Instance.SendArtifactRoomSweep());
        Until(() => Tower(_me).ArtifactRoomSweepProgressFloor == 1);
        Game.Run(() => Hero.State<ArtifactRoom.Tower>().ClimbsSince = DateTimeOffset.UnixEpoch);
        Until(() => Tower(_me).ArtifactRoomSweepProgressFloor == 10);
        _me.Do(() => CsDungeonManager.Instance.SendArtifactRoomSweepComplete());
        Until(() => Tower(_me).ArtifactRoomCurrentFloor == 11);
        Assert.Empty(_me.Errors);

        static CsArtifactRoom Tower(SceneClient client) => client.Do(() => CsGameData.Instance.ArtifactRoom!);
    }

    [Theory, InlineData(25, true), InlineData(25, false), InlineData(30, true)]
    public void Gems_triple_the_experience_once_and_only_below_the_maximum_level(int level, bool wins)
    {
        _level = level;
        if (!wins)
            Game.Run(() => Game.Data.Rows.tradeShip.limitTime = Game.Data.Rows.tradeShip.startDelayTime + 5);
        Enter(EnDungeon.TradeShip, 1);
        if (wins)
            Win();
        else
            LoseAfterOneBlow();
        Steps(20);
        const string offer = Result + "/MoreExp";
        Assert.Equal((level < 30, level < 30), (_me.Shown(offer), _me.Shown($"{Result}/{Prize}Exp")));
        if (level == 30)
            return;
        Assert.Equal("x 3", _me.Do(() => Scenes.GetNode(offer + "/ToggleList/Toggle2/Text").Get<Label>().Text));
        var (once, gems) = (Won("Exp"), Hero.Sheet.UnOwnDia);
        _me.Tap(offer + "/ToggleList/Toggle2");
        Steps(3);
        _me.Tap("Canvas3/PanelModal/CommonModal/Buttons/Button1");
        Until(() => !_me.Shown(offer));
        Assert.Equal((once * 3, gems - Game.Data.Rows.tradeShip.exp3xRewardRequiredUnOwnDia), (Won("Exp"), Hero.Sheet.UnOwnDia));
        Assert.Empty(_me.Errors);

        void LoseAfterOneBlow()
        {
            Until(() => Hero.Place!.Monsters.Count > 0);
            Game.Run(() =>
            {
                var raider = Hero.Place!.Monsters.Values.First(monster => monster.CanBeHurtBy(Hero));
                Game.The<Monsters>().Hurt(raider, Hero, raider.Hp);
            });
            Until(() => _me.Shown(Result));
        }
    }

    [Fact]
    public void The_result_shows_only_this_dungeons_gold_even_after_a_sweep_during_the_search()
    {
        Enter(EnDungeon.TradeShip, 1, whileSearching: () => CsDungeonManager.Instance.SendGoldDungeonSweep(2));
        var before = Hero.Sheet.Gold;
        Win();
        Steps(20);
        Assert.Equal(Hero.Sheet.Gold - before, Won("Gold"));
    }

    [Fact]
    public void A_blessing_bought_inside_ends_with_the_run()
    {
        const string button = "PanelMenuTop/ButtonMoneyBuff", popup = "PopupDungeonBuff/ImageBackground/";
        Enter(EnDungeon.OsirisRoom, 1);
        Game.Run(() => (Hero.Sheet.Gold, Hero.Sheet.OwnDia) = (1000, 100));
        _me.Do(() => (_me.Hero.Gold, _me.Hero.OwnDia) = (1000, 100));
        var before = Strength();
        Until(() => _me.Shown(button));
        Buy(gems: false);
        Until(() => Strength() > before);
        Settle();
        Assert.Equal((200, 200), (Hero.Sheet.Gold, _me.Hero.Gold));
        Until(() => _me.Do(() => Scenes.FindNode(button + "/Text")!.Get<Label>().Text) is "01:57" or "01:58");

        // Buying another blessing replaces this one, after a confirmation.
        var first = Strength();
        Buy(gems: true);
        _me.Tap("Canvas3/PanelModal/CommonModal/Buttons/Button1");
        Until(() => Strength() > first);
        Win();
        Steps(10);
        Assert.Equal((before, false), (Strength(), _me.Do(() => CsDungeonManager.Instance.IsBlessed)));
        Assert.Empty(_me.Errors);

        int Strength() => Game.Run(() => Game.The<Growth>().AttrsOf(Hero)[2]);

        void Buy(bool gems)
        {
            _me.Tap(button);
            Until(() => _me.Shown("PopupDungeonBuff"));
            if (gems)
                _me.Tap(popup + "BuffList/Toggle1");
            Steps(2);
            if (Environment.GetEnvironmentVariable("PICTURES") != null)
                Views.UiTest.Picture(_me.App, "blessing");
            _me.Tap(popup + "ButtonApply");
            Steps(2);
        }
    }

    [Fact]
    public void In_a_story_dungeon_the_camera_comes_closer_while_the_player_runs()
    {
        Enter(EnDungeon.StoryDungeon, 1);
        bool IsClose() => _me.Do(() => CsIngameData.Instance.InGameDungeonCamera!.IsAcceleartionCameraPlay());
        _me.App.Input.KeyDown(Key.W);
        Until(IsClose);
        _me.App.Input.KeyUp(Key.W);
        Until(() => !IsClose());
        Assert.Empty(_me.Errors);
    }

    [Fact]
    public void On_a_higher_difficulty_the_hero_rides_a_tamed_monster_through_a_room()
    {
        _me = Play("Ayla");
        Game.Run(() => Hero.State<Runs.Records>().Kinds["StoryDungeon2"] = new() { Cleared = { [1] = 1 } });
        _me.Do(() => CsDungeonManager.Instance.SendContinentExitForStoryDungeonEnter(2, 2));
        Until(() => Hero.Place is { IsContinent: false } && _me.Stands, seconds: 40);
        Until(() =>
        {
            GoToThem();
            KillAll();
            return _me.Shown("MonsterTame/ButtonMount");
        }, seconds: 120);
        // A single press is enough, even from far away, but not during an attack.
        Until(() => _me.Do(() => !CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>().SkillStatus.IsStatusPlayAnim));
        _me.Tap("MonsterTame/ButtonMount");
        Until(() => _me.Do(() => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>().IsTransformationStateTame()), seconds: 25);

        // The mount fights for the hero, and leaves before the last door.
        Until(() => Hero.Place!.Monsters.Count > 0, seconds: 30);
        var all = Hero.Place!.Monsters.Values.Sum(monster => monster.Hp);
        Until(() =>
        {
            _me.Do(() => CsDungeonManager.Instance.StartAutoPlay());
            return Hero.Place!.Monsters.Values.Sum(monster => monster.Hp) < all;
        }, seconds: 60);

        // Automatic play continues without it.
        KillAll();
        Until(() => _me.Do(() => !CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>().IsTransformationStateTame()));
        Assert.True(_me.Do(() => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>().AutoPlay is CsPlayThemeDungeonStory));
        Win();
        Steps(60);
        Assert.True(_me.Do(() =>
        {
            var hero = CsGameData.Instance.MyHeroTransform!;
            return Vector3.Dot(hero.Forward, Camera.Main!.Node.Position - hero.Position) > 0;
        }), "The camera shows the victor's back.");
        // Each story dungeon has its own counters.
        Assert.Equal(
            [(0, 0), (1, 2)],
            _me.Do(() => CsGameData.Instance.StoryDungeonList.Select(tale => (tale.PlayCount, tale.ClearMaxDifficulty)).ToArray())
        );
        Assert.Empty(_me.Errors);
    }

    /// <summary>Otherwise the quest board would claim that auto-play is on while the hero stands still.</summary>
    [Fact]
    public void Choosing_a_dungeon_stops_auto_play_of_the_story()
    {
        _me = Play("Ayla");
        _me.Do(() => CsMainQuestManager.Instance.StartAutoPlay());
        Until(() => _me.Do(() => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>().AutoPlay is CsPlayThemeQuestMain));
        _me.Do(() => CardOf(EnDungeon.ExpDungeon).Enter(1));
        Until(() => Hero.Place is { IsContinent: false } && _me.Stands, seconds: 40);
        Assert.False(_me.Do(() => CsMainQuestManager.Instance.Auto));
    }

    /// <summary>The map can be opened in a dungeon, too.</summary>
    [Fact]
    public void Choosing_a_place_outside_leaves_auto_play_in_the_dungeon_on()
    {
        Enter(EnDungeon.ExpDungeon, 1);
        _me.Do(() => CsDungeonManager.Instance.StartAutoPlay());
        Steps(30);
        Assert.False(_me.Do(() => CsGameEventToIngame.Instance.OnEventMapMove(1, _me.Hero.Nation!.NationId, new(5, 0, 5), 0)));
        Assert.True(_me.Do(() => CsDungeonManager.Instance.Auto));
    }

    void BeginChapter(int no = 1)
    {
        SetOutForChapter(no);
        Until(() => Hero.Place is { IsContinent: false } && _me.Stands, seconds: 40);
    }

    WebCommon.WPDMainQuest ChapterQuest(int no) => Game.Data.Rows.mainQuests.Where(quest => quest.targetDungeonId > 0).ElementAt(no - 1);

    void SetOutForChapter(int no = 1)
    {
        _me = Play("Ayla");
        Game.Run(() => Hero.State<MainQuests.Story>().No = ChapterQuest(no).mainQuestNo);
        _me = LogInAnew(_me);
        Until(() => _me.Stands);
        for (var i = 0; i < 2; i++)
        {
            _me.Do(() => CsMainQuestDungeonManager.Instance.ContinentExit());
            Steps(20);
        }
    }

    [Fact]
    public void Turning_back_before_a_main_quest_dungeon_has_loaded_keeps_the_hero_outside()
    {
        SetOutForChapter();
        Assert.Null(Hero.Place);
        _me.Do(() => CsMainQuestDungeonManager.Instance.SendMainQuestDungeonAbandon());
        Steps(600);
        Assert.True(Hero.Place is { IsContinent: true } && _me.Stands);
        Assert.Empty(_me.Errors);
    }

    /// <summary>The continent's scene must not ask the server to enter while the hero is still logging in.</summary>
    [Fact]
    public void A_connection_lost_while_leaving_a_main_quest_dungeon_can_be_restored()
    {
        BeginChapter();
        _me.Do(() => CsMainQuestDungeonManager.Instance.SendMainQuestDungeonAbandon());
        Until(() => Hero.Place == null);
        Steps(1);
        _me.Pull();
        Until(() => _me.Shown("PanelModal/CommonModal/Buttons/Button1"));
        Lag = 10;
        _me.Tap("PanelModal/CommonModal/Buttons/Button1");
        Steps(90);
        Until(() => Hero.Place is { IsContinent: true } && _me.Stands, seconds: 40);
        Assert.False(_me.Shown("PanelModal/CommonModal"));
        Assert.Empty(_me.Errors);
    }

    [Fact]
    public void The_board_lists_the_quests_again_after_a_connection_lost_in_a_main_quest_dungeon()
    {
        BeginChapter();
        _me.Pull();
        Steps(30);
        _me.Tap("Canvas3/PanelModal/CommonModal/Buttons/Button1");
        Until(() => Hero.Place is { IsContinent: true } && _me.Stands, seconds: 60);
        Assert.True(_me.Shown("Canvas/PanelQuest/QuestPartyPanel/Quest"));
    }

    /// <summary>The second chapter's dungeon is on another continent.</summary>
    [Theory, InlineData(1, false), InlineData(2, true)]
    public void Leaving_a_main_quest_dungeon_stops_its_auto_play(int chapter, bool isWon)
    {
        BeginChapter(chapter);
        const string quests = "Canvas/PanelQuest/QuestPartyPanel/Quest";
        Assert.Equal((true, false), (_me.Shown("Canvas/PanelDungeonQuest/ToggleDungeonQuest"), _me.Shown(quests)));
        _me.Do(() => CsMainQuestDungeonManager.Instance.StartAutoPlay());
        Assert.True(
            _me.Do(() => CsMainQuestDungeonManager.Instance.Auto && CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>().IsAutoPlaying)
        );
        if (isWon)
            Until(() =>
            {
                KillAll();
                return _me.Do(() => CsMainQuestDungeonManager.Instance.MainQuestDungeonClear);
            }, seconds: 60);
        else
            _me.Do(() => CsMainQuestDungeonManager.Instance.SendMainQuestDungeonAbandon());
        Until(() => Hero.Place is { IsContinent: true } && _me.Stands, seconds: 60);
        Assert.False(_me.Do(() => CsMainQuestDungeonManager.Instance.Auto));
        Assert.True(_me.Shown(quests));
        Assert.Empty(_me.Errors);
    }

    [Fact]
    public void A_hero_who_gave_up_a_main_quest_dungeon_can_enter_the_next_one()
    {
        BeginChapter(1);
        _me.Do(() => CsMainQuestDungeonManager.Instance.SendMainQuestDungeonAbandon());
        Until(() => Hero.Place is { IsContinent: true } && _me.Stands, seconds: 60);
        var next = ChapterQuest(2).mainQuestNo;
        Game.Run(() => Hero.State<MainQuests.Story>().No = next);
        _me.Do(() =>
        {
            CsMainQuestManager.Instance.Init(new() { no = next });
            CsMainQuestDungeonManager.Instance.ContinentExit();
        });
        Until(() => Hero.Place == null);
        Until(() => Hero.Place != null && _me.Stands, seconds: 60);
        Assert.False(Hero.Place!.IsContinent);
    }

    /// <summary>The whole process as a player experiences it, while auto-play does the fighting.</summary>
    [Fact]
    public void Auto_play_leads_from_the_card_to_the_result_and_back_to_the_open_page()
    {
        const string page = "Canvas2/MainPopupSubMenu/SubMenu1/PopupDungeonCategory";
        _me = Play("Ayla");
        _me.Do(() => CsGameEventUIToUI.Instance.OnEventPopupOpen(EnMainMenu.Dungeon, EnSubMenu.IndividualDungeon, null));
        Until(() => _me.Shown(page + "/Scroll View/Viewport/Content/ButtonDungeon0"));
        _me.Tap(page + "/Scroll View/Viewport/Content/ButtonDungeon0");
        Steps(3);
        _me.Tap(page + "/DungeonInfo/ImageBackground/Scroll View/Viewport/Content/ToggleDungeonStep0");
        Steps(3);
        _me.Tap(page + "/DungeonInfo/ImageBackground/DungeonInfo/ButtonChallenge");
        Until(
            () => _me.Do(() => Scenes.FindNode("Canvas/PanelDungeonQuest/ToggleDungeonQuest")?.Get<Toggle>().Interactable == true),
            seconds: 60
        );
        _me.Tap("Canvas/PanelDungeonQuest/ToggleDungeonQuest");
        var all = Hero.Place!.Monsters.Count;
        Until(() => Hero.Place!.Monsters.Count < all, seconds: 60);
        Win();
        _me.Tap(Result + "/ButtonExit");
        Until(() => _me.Stands && _me.Shown(page + "/DungeonInfo"), seconds: 30);
        Steps(3);
        Assert.Equal("1 / 2", Count());

        // A completed difficulty can be swept the next time.
        _me.Tap(page + "/DungeonInfo/ImageBackground/Scroll View/Viewport/Content/ToggleDungeonStep0");
        Steps(3);
        _me.Tap(page + "/DungeonInfo/ImageBackground/DungeonInfo/ButtonSweep");
        Steps(3);
        _me.Tap("Canvas3/PanelModal/CommonModal/Buttons/Button1");
        Until(() => Count() == "0 / 2");

        // Escape leads back to the cards.
        _me.App.Input.KeyDown(Key.Escape);
        Steps(2);
        Assert.Equal((false, true), (_me.Shown(page + "/DungeonInfo"), _me.Shown(page + "/Scroll View")));

        string Count() =>
            _me.Do(() => Scenes.GetNode(page + "/DungeonInfo/ImageBackground/DungeonInfo/InfoList/InfoCount/TextValue").Get<Label>().Text);
        Assert.Empty(_me.Errors);
    }

    /// <summary>The next hit kills the hero.</summary>
    void Fall()
    {
        Until(() =>
        {
            GoToThem();
            return Hero.Place!.Monsters.Count > 0;
        }, seconds: 40);
        Until(() =>
        {
            _me.Do(() => CsDungeonManager.Instance.StartAutoPlay());
            if (Hero.Sheet.Hp > 1)
                Game.Run(() => Hero.Sheet.Hp = 1);
            return Hero.Sheet.Hp <= 0;
        }, seconds: 40);
    }
}
