/*
 * Crosses what is open (s_open) with what comes up (s_comes); a derived test runs one row through
 * Meet(string). For each cell, the other Meet waits for a clean world, begins the open thing,
 * records the screen in an Overlay, begins the second thing and asks the overlay for faults in
 * several window shapes. Then it finds the way back to the world by button or Escape. Faults are
 * gathered as text and asserted at the end of the row. The cells of a row share one client and one
 * hero, so each has to leave nothing behind for the next.
 */
using ClientCommon;
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Ingame;

/// <summary>
/// A table of what the player has open and what comes up by itself. Nothing that can be pressed lies under something else, the name of the
/// target can be read, nothing gets lost, and Escape leads back to the world.
/// </summary>
public abstract class BusyScreen : SceneTest
{
    const string Yes = "PanelModal/CommonModal/Buttons/Button1", Invitation = "PanelTimerModal/GuildModal",
        Result = "PanelDungeon/PopupResult", Fallen = "PopupRevive", Lesson = "PopupTutorial/ImageFrmTuto";

    /// <param name="Shown">How to recognise it on the screen.</param>
    /// <param name="Way">What leads out of it, if it isn't Escape.</param>
    protected sealed record Thing(string Shown, Action<BusyScreen> Begin, string? Way = null)
    {
        /// <summary>The player is in the middle of it, so no question may come up.</summary>
        public bool IsUndisturbed { get; init; }
    }

    /// <summary>
    /// Runs begin on the client through Me.Do. Things that need the server or the test's own
    /// helpers are built with the constructor instead.
    /// </summary>
    static Thing Open(string shown, Action begin, string? way = null) => new(shown, test => test.Me.Do(begin), way);
    static Thing Page(EnMainMenu menu, string shown) => Open(shown, () => Hub.OnEventPopupOpen(menu, EnSubMenu.Default, null));
    /// <summary>
    /// The client hears the event as if the server had sent it. The event is built when the cell
    /// begins, because it may need the hero's id or a new Guid.
    /// </summary>
    static Thing News(string shown, Func<BusyScreen, SEBServerEventBody> news, string? way = null) =>
        new(shown, test => test.Me.Hear(news(test)), way);

    /// <summary>
    /// Stands above both tables because static fields are initialised in the order of the text;
    /// further down, the tables would hold null. Both share this one value, and Meet compares with
    /// it to allow a fall more time.
    /// </summary>
    static readonly Thing s_fall = new(Fallen, test => test.Fall(), Fallen + "/ImageBackGround/ReviveList/ButtonSaftyRevive")
    {
        IsUndisturbed = true,
    };

    /// <summary>
    /// The keys are also used by the theories and by s_different. Renaming one only here makes its
    /// row fail on lookup and its exceptions lose their effect. The path of "nothing" belongs to
    /// the ordinary screen, so waiting for it ends at once.
    /// </summary>
    static readonly Dictionary<string, Thing> s_open = new()
    {
        ["nothing"] = Open("PanelMenuTop", () => { }),
        ["the chat"] = Open("PopupChat/ImageBackGround", () => Scenes.GetNode("PopupMiniChat").Get<Button>().Click()),
        ["a small card"] = Open("PanelAttainment/Attainment", () => CsUIManager.Instance.Get<CsPanelAttainment>()!.OpenPanelAttainment()),
        ["a menu"] = Page(EnMainMenu.Character, "CharacterInfo"),
        ["a page beside the menus"] = Page(EnMainMenu.Support, "PopupSupport"),
        ["a window"] = Open("PopupHeroAttrPotion", () => Hub.OnEventOpenPopupHeroPotionAttr()),
        ["the grid of all menus"] = new("PopupMainMenu", test => test.Press(Key.Escape)),
        ["a talk"] = Open("PanelDialog/Frame", () => Hub.OnEventNpcTalk(new(Ids.Npc.Marn, "Marn", "Sit down, this takes a while.", [])))
            with
        { IsUndisturbed = true },
        ["a question"] = Open(Yes, () => Hub.OnEventConfirm("Sell it?", "Yes", null, "No", null, true)),
        ["a lesson"] = Open(Lesson, () => Hub.OnEventReferenceTutorial(EnTutorialType.Attainment), Yes),
        ["a result"] = new(Result, test => test.Win(), Result + "/ButtonExit") { IsUndisturbed = true },
        ["the ways back to life"] = s_fall,
    };

    /// <summary>
    /// Several entries are recognised by the same button of the common modal. Where the open thing
    /// uses that button too, only a changed question text tells them apart, so their texts have to
    /// differ from "Sell it?".
    /// </summary>
    static readonly Dictionary<string, Thing> s_comes = new()
    {
        ["a text"] = News("TextList/NormalToast(Clone)", _ => new SEBPresentReplyReceivedEventBody { senderName = "Bo" }),
        ["the name of a place"] = Open(
            "AreaToast", () => Hub.OnEventToastChangeArea(EnToastType.ChangeAreaContinent, "Brookhollow", "Aldermark", true)),
        ["a change of power"] = Open("PanelToast/BattleChangeToast", () => Hub.OnEventToastChangeBattlePower(7)),
        ["another player's question"] = News(Invitation, _ => new SEBGuildInvitationArrivedEventBody
        {
            invitation = new() { id = Guid.NewGuid(), guildName = "Lanterns", inviterName = "Wilhelma" },
        }, Invitation + "/Buttons/Button2"),
        ["a party's call"] = News(Yes, _ => new SEBPartyCallEventBody { continentId = 1, nationId = 1 }),
        ["a message"] = News(Yes, test => new SEBGuildAppointedEventBody { appointeeId = test.Me.HeroId, appointerName = "Bo" }),
        ["a find"] = new(Yes, test => test.FindPoorBox()),
        ["something to wear"] = Open("PopupQuickUse", () => Hub.OnEventHeroObjectGot([.. MyHero.HeroMainGearList])),
        ["a new level"] = new("PanelToast/LevelUpToast", test => test.Grow()),
        ["news"] = News("PanelToast/SystemToast", _ => new SEBNoticeEventBody { content = "The giants are back in Candle Bay." }),
        ["a war"] = new("PopupNationWarAttend", test => test.BeginWar()),
        ["a fall"] = s_fall,
        ["a lost connection"] = new(Yes, test => test.Me.Pull(), Yes),
    };

    /// <summary>Cells that are meant to be different, and why.</summary>
    static readonly (string Open, string Comes, string Why)[] s_different =
    [
        ("a question", "a fall", "It was asked by a page, which closes."),
        ("a question", "a lost connection", "The game can't go on without an answer to that."),
        ("a result", "a fall", "Nothing can harm the hero any more."),
        ("the ways back to life", "a fall", "He has fallen already."),
        ("the ways back to life", "a find", "Whoever has fallen doesn't search."),
        ("a lesson", "a war", "The invitation is over the lesson until it has been answered."),
        ("a window", "a war", "The invitation lies below the window until that is closed."),
        ("the chat", "another player's question", "It is over the chat until it has been answered."),
        ("a window", "another player's question", "The same."),
        ("the grid of all menus", "another player's question", "The same."),
    ];

    /// <summary>
    /// The zoom also decides which windows count while the chat is open: Look then leaves out those
    /// whose zoom isn't 1. Another zoomed window would be left out in the same way.
    /// </summary>
    static readonly (string Name, Vector2 Pixels, float Zoom)[] s_windows =
        [("16:9", new(1280, 720), 1), ("21:9", new(1720, 720), 1), ("4:3", new(1024, 768), 1), ("small", new(1024, 720), 1.25f)];

    static CsGameEventUIToUI Hub => CsGameEventUIToUI.Instance;
    static CsMyHeroInfo MyHero => CsGameData.Instance.MyHeroInfo!;

    SceneClient Me { get; set; } = null!;
    /// <summary>
    /// The server's hero, looked up at each use. What the client knows about him is in MyHero.
    /// </summary>
    Hero Hero => Game.People.Hero(Me.HeroId)!;

    protected override Game Open() => new(Setup with { Wild = new() { Herds = [] }, Champions = Champions.All });

    void Begin()
    {
        Me = Play("Ayla", equip: hero =>
        {
            (hero.Sheet.Level, hero.State<MainQuests.Story>().No) = (25, 30);
            // "Something to wear" offers the hero's list of main gear, which needs at least one
            // piece.
            Game.The<MainGears>().Give(hero, 1101, owned: true, 0);
        });
        Me.Do(() => CsCommandEventManager.Instance.SendPartyCreate());
        Settle(60);
    }

    /// <summary>A row of the table: everything comes up while one thing is open. Reports all faults together.</summary>
    protected void Meet(string open)
    {
        Begin();
        List<string> faults = [];
        // Both looks in a cell may find the same fault, which Distinct reports once. A fault seen
        // in two windows stays twice, because its text ends with the window, such as "(16:9)" and
        // "(21:9)".
        foreach (var (name, comes) in s_comes)
            if (!Array.Exists(s_different, cell => (cell.Open, cell.Comes) == (open, name)))
                faults.AddRange(Meet(s_open[open], comes, $"{open}, {name}").Distinct().Select(fault => $"{open} × {name}: {fault}"));
        Assert.True(faults.Count == 0, string.Join("\n", faults));
        Assert.Empty(Me.Errors);
    }

    /// <summary>
    /// Plays one cell and returns its faults, or an empty list. The name is used only for the
    /// pictures.
    /// </summary>
    List<string> Meet(Thing open, Thing comes, string name)
    {
        List<string> faults = [];
        Rest();
        open.Begin(this);
        Until(() => Me.Shown(open.Shown));
        Steps(20);
        // The target has to be visible before the overlay is made, or its name wouldn't be part of
        // the state that is compared.
        Me.Do(ShowTarget);
        // Taken before the second thing begins, for everything later is judged against these two.
        // The question is null if none is open.
        var (before, question) = (Me.Do(() => new Overlay(Me)), Question);
        comes.Begin(this);
        var isSeen = false;
        for (var i = 0; i < 2; i++)
        {
            // Waits up to 60 frames for the thing to appear, or 300 for a fall, and stops as soon
            // as it has been seen. If it hasn't, the looks still take place, because it may be
            // waiting its turn.
            if (i == 0) Watch(comes == s_fall ? 300 : 60, untilSeen: true);
            // The first look comes 10 frames later, while things may still be moving, and the
            // second after another 30. Look itself also spends one frame on each window. Only the
            // second look takes pictures.
            Watch(10 + 20 * i);
            faults.AddRange(Look(before, i == 1 ? name : null));
            isSeen |= IsThere();
            // This is a fault only while the open thing is still shown and the new text is a real
            // question. A plain message passes because IsAsked is false, and a lost connection
            // because Question leaves it out.
            if (open.IsUndisturbed && Me.Shown(open.Shown) && Question != question && IsAsked)
                faults.Add($"'{question}' becomes '{Question}'");
        }
        // Allows twelve attempts, i from 0 to 11. After that the cell ends early, without the
        // check for things that got lost.
        for (var i = 0; !IsBack(); i++)
        {
            if (i == 12) return [.. faults, "there is no way back"];
            // What came up is tried before what was open, since it usually has to go first. A
            // button counts only if its thing is shown and nothing keeps it from being pressed;
            // otherwise Escape is used.
            if (Array.Find([comes, open], thing => thing.Way != null && Me.Shown(thing.Shown) && IsInReach(thing.Way)) is { } thing)
                Me.Tap(thing.Way!);
            else
                Press(Key.Escape);
            // Watches instead of merely stepping, because something held back may appear only now
            // that the way is free, and that counts as seen.
            Watch(15 + 2 * Burst);
            Until(() => Me.Stands, 60);
        }
        // A last chance of up to 400 frames for something that waited until the world was free. If
        // it has been seen already, no frame is spent here.
        Watch(400, untilSeen: true);
        if (!isSeen) faults.Add("it has got lost");
        return faults;

        void Watch(int frames, bool untilSeen = false)
        {
            for (var i = 0; i < frames && !(untilSeen && isSeen); i++)
            {
                Steps(1);
                isSeen |= IsThere();
            }
        }

        // If both things are recognised by the same path, being shown proves nothing and the
        // question must have changed. With "Sell it?" open, a message counts only once its own
        // text is there.
        bool IsThere() => Me.Shown(comes.Shown) && (comes.Shown != open.Shown || Question != question) && !IsWayOut();

        // A lesson asks whether it may end, with the same button.
        bool IsWayOut() => Question == Me.Do(() => CsConfiguration.Instance.GetString("A69_TXT_00001"));

        // A free world is enough for things that Escape closes. A thing with a way of its own must
        // also have disappeared, since it may leave the menu button within reach.
        bool IsBack() => Me.Do(IsFree) && !(comes.Way != null && Me.Shown(comes.Shown));
    }

    /// <summary>In windows of all shapes. In the smallest one, nothing else fits beside the chat.</summary>
    List<string> Look(Overlay before, string? picture = null)
    {
        List<string> faults = [];
        foreach (var (window, pixels, zoom) in s_windows.Where(window => window.Zoom == 1 || !Me.Shown("PopupChat")))
        {
            // The overlay is asked one step later, when the interface has had a frame to take on
            // the new shape. The last shape stays set for the steps that follow.
            Me.Do(() => (Me.App.Screen.Pixels, Me.App.Screen.Zoom) = (pixels, zoom));
            Steps(1);
            faults.AddRange(Me.Do(() => before.Faults().Select(fault => $"{fault} ({window})").ToArray()));
            // The colon can't be part of a file name everywhere, so the names end in "16-9"
            // instead of "16:9".
            if (picture != null) Views.UiTest.Picture(Me.App, $"{picture}, {window.Replace(':', '-')}");
        }
        return faults;
    }

    /// <summary>Another player's question stays open while the player leafs through all pages.</summary>
    protected void Leaf()
    {
        Begin();
        // Begun once and never answered, so the same invitation has to outlast each page. The
        // assertion in the loop notices if a page closes it.
        s_comes["another player's question"].Begin(this);
        List<string> faults = [];
        foreach (var (name, page) in Me.Do(MenuButtons.Pages))
        {
            Me.Do(page);
            Steps(5);
            Assert.True(Me.Shown(Invitation));
            var before = Me.Do(() =>
            {
                // The page is recorded without the invitation, which would otherwise count as part
                // of it and cover nothing. Hiding and showing happen in one Me.Do, along with the
                // recording.
                var questions = Scenes.GetNode("PanelTimerModal");
                questions.Active = false;
                var overlay = new Overlay(Me);
                questions.Active = true;
                return overlay;
            });
            Steps(9); // it slides in again
            faults.AddRange(Look(before, name).Distinct().Select(fault => $"{name}: {fault}"));
            // Closes the page before the next one opens, so that pages don't pile up.
            Me.Do(() => Hub.OnEventCloseAllPopup());
        }
        Assert.True(faults.Count == 0, string.Join("\n", faults));
    }

    /// <summary>Waits until nothing is left of the last cell.</summary>
    void Rest() => Until(() =>
    {
        // Escape is pressed on each try as long as there is something to close. After that the
        // war, the texts and the other toasts have to end by themselves; whatever remained would
        // be taken for part of the next cell.
        if (Me.Do(() => CsPanelModal.IsAsking || EscapeKey.HasWork)) Press(Key.Escape);
        return Me.Do(() => IsFree() && !CsNationWarManager.Instance.IsNaionWar()
            && Scenes.GetNode("PanelToast/TextList").Children.Length == 0
            && Scenes.GetNode("PanelToast").Children.Length == 1 && Scenes.FindNode("PopupQuickUse") == null);
    }, 90, LongFrame);

    bool IsInReach(string path) => Me.Do(() => Scenes.FindNode(path) is { } node && Ui.CanBePressed(node));

    /// <summary>A message may come at any time; the player reads it and goes on.</summary>
    bool IsAsked => Me.Do(() => Scenes.FindNode("PanelModal") is { } panel && panel.Get<CsPanelModal>().IsQuestion);

    /// <summary>The one about a lost connection doesn't count: it may interrupt everything.</summary>
    string? Question => Me.Do(() =>
        Scenes.FindNode("PanelModal") is { } panel && !panel.Get<CsPanelModal>().IsAwaited
            ? panel.Get<Label>("CommonModal/TextMessage").Text
            : null
    );

    /// <summary>
    /// The first button of the top menu serves as a probe: if it can be pressed, nothing lies over
    /// the world's own controls. Has to run on the client, through Me.Do.
    /// </summary>
    static bool IsFree() =>
        CsIngameData.Instance.ActiveScene && !EscapeKey.HasWork && Scenes.FindNode("PanelMenuTop/MenuList/ButtonMenuTop0") is { } button
            && Ui.CanBePressed(button);

    /// <summary>
    /// Fills in the target's panel by hand, so no monster has to be near. Does nothing if the panel
    /// is missing or a lesson is running.
    /// </summary>
    static void ShowTarget()
    {
        if (Scenes.FindNode("PanelTargetGUI") is not { } panel || CsGameEventToIngame.Instance.IsTutorialShowing) return;
        panel.Get("ImageMonsterTargetGUI").Active = true;
        panel.Get<Label>("ImageMonsterTargetGUI/TextLevelName").Text = "Lv. 20  Moss Hulk";
    }

    /// <summary>
    /// Both halves come without a step between them. The caller has to step afterwards to see what
    /// the key did.
    /// </summary>
    void Press(Key key)
    {
        Me.App.Input.KeyDown(key);
        Me.App.Input.KeyUp(key);
    }

    // What really happens on the server

    void Grow() => Game.Run(() => Game.The<Growth>().GainInBattle(Hero, Numbers.NextLevelExp(Hero.Sheet.Level)));

    /// <summary>
    /// The server's own hero falls too, not just the client's picture of him. His health is gone
    /// before the hit is told, and the hit comes before the fall it explains.
    /// </summary>
    void Fall() => Game.Run(() =>
    {
        Hero.Sheet.Hp = 0;
        var by = new PDMonsterAttacker();
        Game.Tell([Hero], new SEBHeroHitEventBody { heroId = Hero.Id, hitResult = new() { attacker = by } });
        Game.The<Battle>().TellFall(Hero.Place!, Hero.Id, by);
    });

    void BeginWar()
    {
        // .05 minutes are 3 seconds, so the war begins while Meet is still watching. Its end is
        // set 20 after its start because Rest waits until it is over.
        NationWars.Schedule(Data.nationWar, Clock.GetUtcNow(), minutes: .05);
        Data.nationWar.endTime = Data.nationWar.startTime + 20;
    }

    void FindPoorBox()
    {
        Me.Do(() =>
        {
            // The client is given the quest and starts it before it hears that a box was picked,
            // so the event meets a quest in progress.
            CsMysteryBoxQuestManager.Instance.Init(new(), 1, MyHero.CurrentDateTime);
            CsMysteryBoxQuestManager.Instance.StartAutoPlay();
        });
        Me.Hear(new SEBMysteryBoxPickCompletedEventBody { pickCount = 1, pickedBoxGrade = 2 });
    }

    void Win()
    {
        // Win runs once for each cell of its row. The records of earlier runs are cleared so that
        // they don't count against the next one.
        Game.Run(Hero.State<Runs.Records>().Kinds.Clear);
        Me.Do(() => CsDungeonKind.Of(EnDungeon.GoldDungeon)!.Cards.First(card => card.Lock == null).Enter(1));
        Until(() => Me.Stands && Hero.Place is { IsContinent: false });
        Until(() =>
        {
            // Auto play is only asked to lead on when no monster can be hurt at the moment.
            // Otherwise those present are killed at once, and the next try looks again until the
            // result is shown.
            if (!Hero.Place!.Monsters.Values.Any(monster => monster.CanBeHurtBy(Hero)))
                Me.Do(() => CsDungeonManager.Instance.StartAutoPlay());
            KillAll(Hero);
            return Me.Shown(Result);
        }, seconds: 120);
    }
}
