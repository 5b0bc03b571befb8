using System.Reflection;
using ClientCommon;
using Mrvn;
using SampleWorld;
using Server;
using Tests.Events;
using Tests.Ingame;

namespace Tests.Monkey;

/// <summary>
/// Somebody presses whatever can be pressed, in any order and at any moment, often twice, and opens every page there is. Now and then the
/// server is slow or refuses a command, the connection breaks, preferably while a place is loading or a question is open, the client or
/// the server crashes, the hero falls in the middle of something, and midnight comes. <c>./monkey</c> runs this for an hour of game time.
/// The seed that it prints repeats the same hour.
/// </summary>
[Collection("Measured")]
public sealed partial class MonkeyTests : SceneTest
{
    /// <summary>Takes minutes, so it only runs on request.</summary>
    sealed class OnRequestAttribute : TheoryAttribute
    {
        public OnRequestAttribute() => Skip = Minutes == null ? "./monkey runs it" : null;
    }

    static readonly Key[] s_keys =
    [
        Key.Escape,
        Key.Escape,
        Key.Enter,
        Key.Space,
        Key.Tab,
        Key.B,
        Key.C,
        Key.M,
        Key.I,
        Key.E,
        Key.F1,
        Key.Digit1,
        Key.Digit2,
        Key.Digit3,
        Key.W,
        Key.S,
    ];

    static readonly ClientCommandName[] s_neverRefused =
    [
        // This journey has already been paid for, and the hero only hears of that on arrival.
        ClientCommandName.ContinentEnterForNationWarTransmission,
        // The hero goes home whatever the answer, so a server only refuses if it has already let him out.
        ClientCommandName.AnkouTombAbandon,
        ClientCommandName.AnkouTombExit,
        ClientCommandName.BiographyQuestDungeonAbandon,
        ClientCommandName.BiographyQuestDungeonExit,
        ClientCommandName.OsirisRoomAbandon,
        ClientCommandName.TradeShipAbandon,
        ClientCommandName.TradeShipExit,
    ];

    static readonly string[] s_expected = ["[Boot] RiruzAvavVersion", "ERROR (OnEventRes", "The hero may not enter"];

    /// <summary>The clocks of tests start at noon, on a Monday.</summary>
    const double MinutesToMidnight = 12 * 60 - 6;

    /// <summary>What was pressed this often is more likely to be closed.</summary>
    const int Boring = 30;

    readonly Random _luck = new(Seed);
    readonly List<string> _did = [];
    int _who;
    readonly Dictionary<string, string> _faults = [];
    readonly Dictionary<string, int> _pressed = [];

    /// <summary>For the summary: the commands that were sent, and everything that was done besides pressing buttons.</summary>
    readonly Dictionary<ClientCommandName, int> _sent = [];
    readonly Dictionary<string, int> _deeds = [];
    bool _isMoody;
    bool _hasMouse;
    bool _isAlone;

    /// <summary>A bad connection often means starting again, a good one gets further.</summary>
    int _goodLine;

    /// <summary>The second of two quick presses waits for another frame, and so would the next one, whatever is there by then.</summary>
    int _framesToPress;

    static string? Minutes => Environment.GetEnvironmentVariable("MONKEY");
    static int Seed { get; } = int.Parse(Environment.GetEnvironmentVariable("SEED") ?? $"{Random.Shared.Next(100_000)}");

    protected override Game Open()
    {
        PlanWar();
        return new(Setup with { Wild = new(), Champions = Champions.All, Before = Refuse });
    }

    [OnRequest]
    [InlineData(1)]
    [InlineData(2)]
    public void Pressing_anything_at_any_time_breaks_nothing(int players)
    {
        Tell($"seed {Seed}, {players} at play");
        Clock.Pass((MinutesToMidnight + 24 * 60 * _luck.Next(7)) * 60);
        (_goodLine, _hasMouse, _isAlone) = (1 + _luck.Next(10), _luck.Next(4) > 0, players == 1);
        var clients = Enumerable.Range(0, players).Select(i => Play($"Monkey{(char)('A' + i)}", 1 + (Seed + i) % 4, Equip)).ToArray();
        var (until, memory) = (double.Parse(Minutes!) * 60, new List<long>());
        var (passed, next) = (0.0, 0.0);
        while (passed < until)
        {
            _framesToPress = 1;
            for (var i = 0; i < players; i++) clients[_who = i] = Act(clients[i]);
            if (players == 2 && _luck.Next(40) is < 2 and var who) Approach(clients[_who = who], clients[1 - who]);
            if (Clock.GetUtcNow() > _nextWar) PlanWar();
            if (Clock.GetUtcNow() > _nextPlan) MakePlan(clients);
            if (_luck.Next(200) == 0)
                (Lag, _isMoody) = (_luck.Next(2) == 0 ? 1 : 2 + _luck.Next(25), _luck.Next(3) == 0);
            if (_luck.Next(1500) == 0)
            {
                var isKilled = _luck.Next(2) == 0;
                Did(isKilled ? "the server crashes" : "the server restarts");
                if (isKilled) Game.Store.Dispose(); // nobody is logged out any more
                Restart();
                if (isKilled) Log.Clear();
                Game.Run(() => Gather(clients));
            }
            var frames = Math.Max(_framesToPress, _luck.Next(10) switch { 0 => 1 + _luck.Next(90), < 6 => 1, _ => 1 + _luck.Next(12) });
            Steps(frames);
            passed += frames * Frame;
            foreach (var client in clients) Note(client);
            _looked = Clock.GetUtcNow();
            if (passed < next) continue;
            next += 5 * 60;
            memory.Add(GC.GetTotalMemory(true) >> 20);
            Tell($"{passed / 60,5:0} min  {memory[^1],4} of {Environment.WorkingSet >> 20,4} MB  {_pressed.Count,5} things pressed  {_faults.Count} faults");
            foreach (var client in clients) ComparePictures(client);
            for (var i = 0; i < players; i++) clients[i] = Compare(Leave(clients[i]));
            for (var i = 0; i < players; i++) LookAt(clients[i], clients[^(i + 1)]);
        }
        Tell($"deeds: {string.Join(", ", _deeds.OrderByDescending(one => one.Value).Select(one => $"{one.Key} {one.Value}"))}");
        Tell($"{_sent.Count} commands sent: {string.Join(" ", _sent.OrderBy(one => one.Key).Select(one => $"{one.Key} {one.Value}"))}");
        Tell($"refused: {string.Join(", ", _refusals.OrderByDescending(one => one.Value).Select(one => $"{one.Key} {one.Value}"))}");
        Tell($"never sent: {string.Join(" ", Enum.GetValues<ClientCommandName>().Except(_sent.Keys))}");
        Assert.True(_faults.Count == 0, $"seed {Seed}\n" + string.Join("\n\n", _faults.Values));
    }

    static void Tell(string line) => Console.WriteLine(line);

    /// <summary>
    /// Equips a hero of one of two nations: everything unlocked, a guild, often the same one, the throne if it is free, and some of
    /// everything in the bag, equipped and as companions. One hero in three is new and has nothing.
    /// </summary>
    void Equip(Hero hero)
    {
        hero.Sheet.NationId = _luck.Next(3) == 0 ? 2 : 1;
        if (_luck.Next(3) == 0)
            return;
        (hero.Sheet.Level, hero.Sheet.Gold, hero.Sheet.OwnDia, hero.Sheet.Hp) = (28 + _luck.Next(3), 5_000_000, 50_000, 1_000_000);
        var chapter = Some(Data.mainQuests.Where(quest => quest.targetDungeonId > 0), 1).Single();
        (hero.State<MainQuests.Story>().No, hero.State<MainQuests.Story>().IsCompleted) =
            _luck.Next(3) == 0 ? (chapter.mainQuestNo, false) : (30, true);
        if (_luck.Next(3) == 0 || Game.People.Heroes.FirstOrDefault(other => Game.The<Guilds>().GuildOf(other) != null) is not { } master)
            Do(new GuildCreateCommandBody { guildName = hero.Sheet.Name });
        else
        {
            var guild = Game.The<Guilds>().GuildOf(master)!;
            Do(new GuildApplyCommandBody { guildId = guild.Id });
            foreach (var paper in guild.Sheet.Applications.ToArray())
                Do(new GuildApplicationAcceptCommandBody { applicationId = paper.Id }, master);
        }
        for (var i = 0; i < 5; i++) Do(new NationDonateCommandBody { entryId = 3 });
        foreach (var gear in Some(Data.mainGears, 20))
            Do(new MainGearEquipCommandBody { heroMainGearId = Game.The<MainGears>().Give(hero, gear.mainGearId, owned: true, 1).Gear.id });
        foreach (var gear in Some(Data.mountGears, 8))
            Do(
                new MountGearEquipCommandBody
                {
                    heroMountGearId = Game.The<MountGears>().Give(hero, gear.mountGearId, owned: true, 1).Gear.id,
                }
            );
        foreach (var gear in Some(Data.subGears, 4))
        {
            Game.The<SubGears>().Give(hero, gear.subGearId, 1);
            Do(new SubGearEquipCommandBody { subGearId = gear.subGearId });
        }
        foreach (var mount in Some(Data.mounts, 2))
        {
            Game.The<Mounts>().Give(hero, mount.mountId);
            Do(new MountEquipCommandBody { mountId = mount.mountId });
        }
        foreach (var wing in Some(Data.wings, 2))
        {
            Game.The<Wings>().Give(hero, wing.wingId);
            Do(new WingEquipCommandBody { wingId = wing.wingId });
        }
        foreach (var card in Some(Data.creatureCards, 20)) Game.The<CreatureCards>().Give(hero, card.creatureCardId);
        for (var i = 0; i < 3; i++)
            Do(
                new CreatureEggUseCommandBody
                {
                    slotIndex = Game.The<Inventory>().Give(hero, CreatureFacts.Egg, 1, owned: true, 1)[0].index,
                    useCount = 1,
                }
            );
        foreach (var item in Some(Data.items, 40)) Game.The<Inventory>().Give(hero, item.itemId, 5, owned: true, codeWhenFull: 1);

        IEnumerable<T> Some<T>(IEnumerable<T> all, int count) => all.OrderBy(_ => _luck.Next()).Take(count);

        void Do(CommandBody command, Hero? who = null)
        {
            try { Game.RuleOf(MessageNames.CommandOf(command.GetType()))!.Run(who ?? hero, command); }
            catch (Refusal) { } // not everything suits every hero
        }
    }

    /// <summary>A publisher's server may refuse what ours never does, especially when a hero is on the way into a place.</summary>
    void Refuse(ClientCommandName command)
    {
        _sent[command] = _sent.GetValueOrDefault(command) + 1;
        if (s_neverRefused.Contains(command)) return;
        if (!_isMoody || _luck.Next($"{command}".Contains("Enter") ? 4 : 20) > 0) return;
        var code = _luck.Next(4) == 0 ? Refusal.NotAllowed : 99 + _luck.Next(14);
        Did($"{command} is refused with {code}");
        _moods.Add($"{command} refused with {code}");
        throw new Refusal(code);
    }

    /// <summary>Kills a monster, in a dungeon often all of them, so that hunts, dungeons and wars come to an end.</summary>
    void Win(Hero hero)
    {
        if (hero.Place is not { } place) return;
        var foes = place.Monsters.Values.Where(monster => monster.CanBeHurtBy(hero)).ToArray();
        if (foes.Length == 0) return;
        if (_plan == Plan.Quests) foes = [foes.MinBy(foe => foe.Position.DistanceTo(hero.Position))!];
        else if (place.IsContinent || _luck.Next(2) == 0) foes = _luck.GetItems(foes, 1);
        Did($"strikes down {foes.Length} monsters such as {foes[0].Row.monsterId}");
        foreach (var foe in foes) Game.The<Monsters>().Hurt(foe, hero, foe.Hp);
    }

    void Grow(Hero hero)
    {
        if (hero.Place == null) return;
        Did("grows");
        Game.The<Growth>().GainInBattle(hero, Game.Data.Level(hero.Sheet.Level)!.nextLevelUpExp);
    }

    /// <summary>Lets a hero fall, killed by an enemy if there is one.</summary>
    void Fall(Hero hero)
    {
        if (hero is not { Place: { } place, Sheet.Hp: > 0 }) return;
        PDAttacker by = place.Heroes.FirstOrDefault(other => AreFoes(hero, other)) is { Sheet: var foe } victor
            ? new PDHeroAttacker { heroId = victor.Id, name = foe.Name, nationId = foe.NationId } : new PDMonsterAttacker();
        Did(by is PDHeroAttacker ? "is struck down by the other" : "falls");
        hero.Sheet.Hp = 0;
        Game.Tell([hero], new SEBHeroHitEventBody { heroId = hero.Id, hitResult = new() { attacker = by } });
        Game.The<Battle>().TellFall(place, hero.Id, by);
    }

    /// <summary>In tests, heroes have learned everything. The next occasion brings one lesson back.</summary>
    void Unlearn(Guid heroId)
    {
        var lesson = _luck.GetItems(Enum.GetValues<EnTutorialType>(), 1)[0];
        Did($"unlearns {lesson}");
        Settings.Set($"{heroId}{lesson}", 1);
    }

    /// <summary>A returning client isn't refused at random, and what it showed before is over.</summary>
    new SceneClient Return(SceneClient client, double secondsAway = 0)
    {
        _isMoody = false;
        _apart.Remove(client.HeroId);
        _sights.Clear(); // what the other player sees changes meanwhile, too
        return base.Return(client, secondsAway);
    }

    SceneClient Act(SceneClient client)
    {
        if (client.Do(HasLeft))
        {
            Did("comes back");
            return Return(client);
        }
        if (_luck.Next(_goodLine * client.Do(() => CsPanelModal.IsAsking || Scenes.FindNode("PanelLoading") != null ? 40 : 400)) == 0)
        {
            Did("loses the connection");
            client.Pull();
        }
        if (_luck.Next(_plan == Plan.Dungeons ? 300 : 800) == 0) Game.Run(() => Fall(Game.People.Hero(client.HeroId)!));
        if (_luck.Next(_plan is Plan.Dungeons or Plan.Quests ? 15 : 60) == 0) Game.Run(() => Win(Game.People.Hero(client.HeroId)!));
        if (_luck.Next(400) == 0) Game.Run(() => Grow(Game.People.Hero(client.HeroId)!));
        if (_luck.Next(2000) == 0)
        {
            var hours = _isAlone && _luck.Next(2) == 0 ? 1 + _luck.Next(12) : 0;
            Did(hours == 0 ? "his machine dies" : $"takes a break of {hours} hours");
            return Return(client, hours * 3600);
        }
        if (_luck.Next(300) == 0) client.Do(() => Unlearn(client.HeroId));
        client.App.Input.IsMouse = _hasMouse;
        if (Waits(client)) return client;
        PressBlindly(client);
        client.Do(() =>
        {
            var input = App.Current.Input;
            switch (_luck.Next(40))
            {
                case 0 or 1: FollowPlan(); break;
                case 2: PressKey(s_keys[_luck.Next(s_keys.Length)]); break;
                case 3:
                    var (x, y) = (_luck.Next((int)App.Current.Screen.Pixels.X), _luck.Next((int)App.Current.Screen.Pixels.Y));
                    Did($"point {x},{y}");
                    input.Tap(x, y);
                    break;
                case 4 when input.Typing != null: Did("types"); input.Type(_luck.Next(2) == 0 ? "17" : "Hello <b>you"); break;
                case 5 when _luck.Next(8) == 0 && IsFree(): GoUnderground(); break;
                case 6 when _luck.Next(4) == 0 && IsFree(): GoToWar(); break;
                case 7 when IsFree(): WalkAway(); break;
                default: PressAny(); break;
            }
        });
        return client;
    }

    /// <summary>
    /// Requests of others expire soon, so they often come first. Otherwise picks the least pressed of up to three random controls.
    /// </summary>
    void PressAny()
    {
        var controls = Scenes
            .FindAll<Control>()
            .Where(control => IsInReach(control.Node))
            .Select(control => (control.Node, Place: PlaceOf(control.Node)))
            .ToArray();
        if (controls.Length == 0) return;
        var passing = controls.Where(control => s_passing.Any(control.Place.Contains)).ToArray();
        if (passing.Length > 0 && _luck.Next(3) == 0) controls = passing;
        var (node, place) = _luck.GetItems(controls, 1 + _luck.Next(3)).MinBy(control => _pressed.GetValueOrDefault(control.Place));
        if (_plan == Plan.Dungeons && place.EndsWith(WayOut) && _luck.Next(20) > 0) return;
        _pressed[place] = _pressed.GetValueOrDefault(place) + 1;
        if (_luck.Next(_pressed[place]) > Boring && place.Contains("Popup"))
        {
            PressKey(Key.Escape);
            return;
        }
        Did(PathOf(node));
        _sights.Remove(CsGameData.Instance.MyHeroInfo!.HeroId); // he looks at what he presses
        App.Current.Input.Tap(node);
        if (_luck.Next(4) > 0) return;
        Did("and again");
        App.Current.Input.Tap(node, isSeen: false);
        _framesToPress = 2;
    }

    void PressKey(Key key)
    {
        Did($"key {key}");
        _sights.Clear(); // who closes a page with a key knows what is behind it
        App.Current.Input.KeyDown(key);
        App.Current.Input.KeyUp(key);
    }

    void OpenPage()
    {
        var tabs = CsGameData
            .Instance.MainMenuList.SelectMany(menu => menu.SubMenuList)
            .Where(MenuButtons.IsOffered)
            .Where(tab => (EnMainMenu)tab.MenuId is not (EnMainMenu.ViewOtherUsers or EnMainMenu.NationWar))
            .ToArray();
        if (_plan == Plan.Menu && Array.FindAll(tabs, tab => tab.MenuId == (int)_menu) is { Length: > 0 } own) tabs = own;
        if (tabs.Length == 0) return;
        var tab = tabs[_luck.Next(tabs.Length)];
        Did($"page {(EnMainMenu)tab.MenuId}/{tab.EnSubMenu}");
        _sights.Clear(); // who opens a page looks at it
        CsGameEventUIToUI.Instance.OnEventPopupOpen((EnMainMenu)tab.MenuId, tab.EnSubMenu, null);
    }

    void GoUnderground()
    {
        if (
            CsMainQuestManager.Instance is { MainQuest.MainQuestType: EnMainQuestType.Dungeon, MainQuestState: EnMainQuestState.Accepted }
            && _luck.Next(2) == 0
        )
        {
            Did("goes into a chapter");
            CsMainQuestDungeonManager.Instance.ContinentExit();
            return;
        }
        var open = CsDungeonKind.All.SelectMany(kind => kind.Cards).Where(card => card.Lock == null).ToArray();
        if (open.Length == 0) return;
        var card = open[_luck.Next(open.Length)];
        Did($"goes into {card.Dungeon}");
        if (card.IsForSeveral) card.Search(false, card.DefaultStage);
        else card.Enter(card.DefaultStage);
    }

    // Folded parts are beyond the edge of the screen.
    static bool IsInReach(Node node) =>
        InputFeed.Middle(node) is var at
        && at.X >= 0
        && at.Y >= 0
        && at.X < App.Current.Screen.Pixels.X
        && at.Y < App.Current.Screen.Pixels.Y
        && Ui.CanBePressed(node);

    static string PathOf(Node node) => node.Parent is { } outer && outer.Parent != null ? $"{PathOf(outer)}/{node.Name}" : node.Name;

    // Another row of a list is the same place.
    static string PlaceOf(Node node) => string.Concat(PathOf(node).Where(letter => !char.IsDigit(letter)));

    void Did(string what)
    {
        if (!what.Contains('/')) _deeds[Kind(what)] = _deeds.GetValueOrDefault(Kind(what)) + 1;
        _did.Add($"{(char)('A' + _who)} {what}");
        if (_did.Count > 400) _did.RemoveRange(0, 200);
    }

    void Note(SceneClient client)
    {
        CompareSides(client);
        if (_luck.Next(20) == 0) Paint(client); // it takes longer than everything else
        LookUnderPointer(client);
        FollowWay(client);
        // There is no title page here, so a client that leaves for it finds no server. A refused login is logged.
        var server = Log.Where(line => line.Contains(" failed: ") || line.Contains("no rule")).ToArray();
        Log.Clear();
        foreach (var error in client.Errors.Where(error => !s_expected.Any(error.Contains)).Concat(server))
            Fault(Kind(error), $"{error}\n  {client.Do(State)}");
        lock (client.Log) client.Log.Clear();
    }

    void Fault(string kind, string what)
    {
        if (_faults.TryAdd(kind, $"{what}\n  {Clock.GetUtcNow():HH:mm}, after: {string.Join(" > ", _did.TakeLast(20))}"))
            Tell("FAULT " + _faults[kind]);
    }

    // The same fault may come with different numbers and times.
    static string Kind(string error) => string.Concat(string.Concat(error.Split('\n').Take(3)).Where(letter => !char.IsDigit(letter)));

    /// <summary>Whatever is open, a player must be able to get back to the world with Escape and the visible buttons.</summary>
    SceneClient Leave(SceneClient client)
    {
        _isMoody = false;
        for (var i = 0; i < 40 && !client.Do(IsFree); i++)
        {
            client = client.Do(HasLeft) ? Return(client) : client;
            client.Do(() =>
            {
                var way = new[]
                {
                    "PopupRevive/ImageBackGround/ReviveList/ButtonSaftyRevive",
                    "PanelModal/CommonModal/Buttons/Button1",
                    "Frame/ButtonSkip",
                    "Frame/ButtonAccept",
                    "Frame/ButtonNext",
                    "RewardCardList/Card0/ImageButtonBack",
                    "PopupResult/ButtonExit",
                    WayOut,
                }
                    .Select(Scenes.FindNode)
                    .FirstOrDefault(node => node is { } button && Ui.CanBePressed(button));
                if (way != null) App.Current.Input.Tap(way);
                else { App.Current.Input.KeyDown(Key.Escape); App.Current.Input.KeyUp(Key.Escape); }
            });
            Steps(30);
        }
        if (!client.Do(IsFree))
        {
            var left = client.Do(() =>
                string.Join(
                    " ",
                    Scenes.FindAll<Control>().Where(control => IsInReach(control.Node)).Select(control => PathOf(control.Node)).Take(12)
                )
            );
            Fault("no way out " + left, $"No way out of: {left}\n  {client.Do(State)}");
        }
        return client;
    }

    /// <summary>After all this, the player's client must know exactly what the server tells one that has just logged in.</summary>
    SceneClient Compare(SceneClient client)
    {
        var (won, today) = (Won(), Clock.GetUtcNow().Date);
        Steps(60);
        // A new login ends a transformation.
        if (!client.Do(IsFree) || Game.Run(() => Game.The<Transformations>().HasOne(Game.People.Hero(client.HeroId)!))) return client;
        var before = client.Do(Know);
        client = Return(client);
        if (Clock.GetUtcNow().Date != today || Won() != won) return client; // the event of a last hit may have been on its way
        var now = client.Do(Know);
        now["battle power"] = Game.Run(() => $"{Game.The<Growth>().BattlePowerOf(Game.People.Hero(client.HeroId)!)}");
        foreach (var (name, was) in before.Where(known => now.ContainsKey(known.Key)))
            if (was != now[name]) Fault(name, $"{now["name"]}: {name} was {Only(was, now[name])} and is {Only(now[name], was)}");
        return client;

        static string Only(string one, string other) => string.Join(", ", one.Split(", ").Except(other.Split(", ")));

        (long, long, int, int, int, string) Won() => Game.Run(() => Game.People.Hero(client.HeroId)! is var hero
            ? (
                hero.Sheet.Exp,
                hero.Sheet.Gold,
                hero.Peek<MainQuests.Story>().Progress,
                hero.Peek<GuildMissions.Book>().Progress,
                hero.Peek<Inventory.Bag>().Slots.Sum(slot => (slot.inventoryObject as PDItemInventoryObject)?.count ?? 1),
                HowNationsStand(hero)
            )
            : default
    );
    }

    /// <summary>The hero's money, bag and quests, and the daily limits used.</summary>
    static Dictionary<string, string> Know()
    {
        var hero = CsGameData.Instance.MyHeroInfo!;
        // The count of banishments is left out: it is only known once the members' page has opened.
        var known = (from one in App.Singles.OfType<CsManager>().Append<object>(hero)
                     from field in one.GetType().GetFields(BindingFlags.Instance | BindingFlags.NonPublic)
                     where field.IsDefined(typeof(DailyAttribute)) && field.FieldType == typeof(int) && field.Name != "m_nDailyBanishmentCount"
                     select (Name: $"{one.GetType().Name}.{field.Name}", Value: $"{field.GetValue(one)}")
                 ).ToDictionary(count => count.Name, count => count.Value);
        known["name"] = hero.Name;
        known["purse"] = $"{hero.Gold} gold, {hero.OwnDia} and {hero.UnOwnDia} gems, {hero.HonorPoint} honour, {hero.SoulPowder} powder";
        known["growth"] = $"level {hero.Level}, {hero.Exp}, rank {hero.RankNo}";
        known["battle power"] = $"{hero.BattlePower}";
        known["attributes"] = Memory.Of(hero)["m_dicAttrValue"].Replace(", ", ": ").Replace("] [", ", ");
        known["goals"] = string.Join(
            " ",
            CsGameData.Instance.AccomplishmentList.Where(CsAccomplishmentManager.Instance.IsWaiting).Select(goal => goal.AccomplishmentId)
        );
        known["letters"] = string.Join(" ", hero.MailList.Select(mail => mail.Id).Order());
        known["story"] = $"{CsMainQuestManager.Instance.MainQuest?.GetMainQuestNo()} {CsMainQuestManager.Instance.MainQuestState}";
        known["favours"] = string.Join(
            " ",
            CsSubQuestManager.Instance.GetAcceptionSubQuestList().Select(quest => quest.SubQuest.QuestId).Order()
        );
        foreach (var (name, value) in KnownOfOthers()) known[name] = value;
        // The client drinks potions automatically.
        known["bag"] = string.Join(
            ", ",
            hero.InventorySlotList.Where(slot =>
                    slot.EnType != EnInventoryObjectType.Item || slot.InventoryObjectItem!.Item.ItemType.EnItemType != EnItemType.HpPotion
                )
            .OrderBy(slot => slot.Index)
            .Select(slot =>
                slot.EnType == EnInventoryObjectType.Item
                    ? $"{slot.Index}: {slot.InventoryObjectItem!.Count} of {slot.InventoryObjectItem.Item.ItemId}"
                    : $"{slot.Index}: {slot.EnType}"
            )
    );
        return known;
    }

    static string State() =>
        $"{(CsIngameData.Instance.ActiveScene ? "in" : "not in")} {CsIngameData.Instance.Scene?.Node.Name}, hero {CsGameData.Instance.MyHeroTransform?.Find<CsMyPlayer>()?.State}, shown {string.Join(" ", Scenes.FindNode("PanelMenuTop")?.Children.SelectMany(child => child.Children).Where(child => child.ActiveInTree).Select(child => child.Name) ?? [])}";

    static bool HasLeft() => Scenes.Find("Intro") != null || CsIngameData.Instance.Scene == null && Scenes.Find("MainUI") == null;

    static bool IsFree() => CsIngameData.Instance.ActiveScene
        && new[] { "MenuList/ButtonMenuTop0", "GuildButtonList/ButtonMenu" }.Any(way =>
            Scenes.FindNode("PanelMenuTop/" + way) is { } button && Ui.CanBePressed(button)
        );
}
