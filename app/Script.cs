using System.Diagnostics;
using System.Globalization;
using ClientCommon;
using Mrvn;

namespace Morvane;

/// <summary>
/// Plays like a person, to reach any screen for a picture. Commands are separated by ";". <c>play Ayla</c> goes from the start into the
/// world, with the hero who was played last, or with a new one of that name. <c>click NAME</c> waits until that node can be clicked and
/// clicks it; a name may be a path such as <c>PanelModal/Button1</c>. <c>see NAME</c> waits until it is shown, <c>gone NAME</c> until it is
/// not. <c>point 640,300</c> clicks a point of the window, counted from its upper left; <c>drag 640,300 500,300</c> drags from one point to
/// another. <c>type TEXT</c> types into the field that was clicked, <c>key Enter</c> presses a key, <c>hold W 60</c> holds it for that many
/// frames. <c>talk</c> waits for somebody to speak and agrees to everything. <c>walk 12,-30</c> sends the hero to a point of the map (x and
/// z). <c>view 160,1.2</c> looks at the hero from another side (in degrees, 0 is from behind); the second number is the zoom, and a third
/// one sets the height. <c>face 630</c> puts a monster of that number in front of the hero, as his target; it is only for show, as the
/// server knows nothing of it. <c>enter SoulCoveter</c> goes into a dungeon, <c>enter EliteDungeon 2</c> into its second stage, and waits
/// until the hero can act there; <c>leave</c> takes him out again. <c>travel Candle Bay</c> lets him walk to another land.
/// <c>page Character-Inventory</c> opens a menu at one of its tabs, <c>tour FOLDER</c> saves a picture of every page that the hero may
/// open; without a folder, it only opens them. <c>wait 60</c> lets frames pass, <c>shot FILE</c> saves a picture in between. <c>count</c>
/// prints what is in memory.
/// </summary>
sealed class Script(App app, GameWindow window)
{
    /// <summary>
    /// A command gives up after this many frames and this many seconds. Both must have passed, because on a fast machine frames run ahead
    /// of the server's clock.
    /// </summary>
    const int Patience = 3600, Seconds = 40;

    /// <summary>False if a command gave up. The rest of the script is then skipped.</summary>
    public bool Run(string script)
    {
        try { return script.Split(';', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries).All(Do); }
        catch (FormatException e)
        {
            Console.Error.WriteLine(e.Message);
            return false;
        }
    }

    /// <summary>
    /// Prints when something was reached, and how long the game's own thread has worked until then, which excludes waits and other
    /// programs.
    /// </summary>
    public static void Tell(string what)
    {
        using var own = Process.GetCurrentProcess();
        var (passed, worked) = ((DateTime.Now - own.StartTime).TotalSeconds, own.Threads[0].TotalProcessorTime.TotalSeconds);
        Console.WriteLine(
            string.Create(CultureInfo.InvariantCulture, $"{passed:0.00} s, {worked:0.00} s of work, {own.WorkingSet64 >> 20} MB: {what}")
        );
    }

    bool Do(string command)
    {
        var (verb, what) = command.IndexOf(' ') is > 0 and var at ? (command[..at], command[(at + 1)..].Trim()) : (command, "");
        var done = verb switch
        {
            "play" => Play(what),
            "click" => Until(() => CanBeClicked(what)) && Act(() => app.Input.Tap(Scenes.GetNode(what))),
            "point" => Act(() => Point(Numbers(what))),
            "drag" => Drag(what.Split(' ').Select(Numbers).ToArray()),
            "hold" => Hold(what.Split(' ')),
            "see" => Until(() => Scenes.FindNode(what) is not null),
            "gone" => Until(() => Scenes.FindNode(what) is null),
            "type" => Act(() => app.Input.Type(what)),
            "key" => Act(() => Hit(Named<Key>(what))),
            "talk" => Talk(),
            "tour" => Tour(what),
            "page" => Page(what),
            "walk" => Act(() => Walk(Numbers(what))),
            "enter" => Act(() => Enter(what.Split(' '))) && Until(IsInDungeon),
            "leave" => Act(() => CsDungeonKind.Of(CsUIData.Instance.DungeonInNow)?.Leave()) && Until(IsOnLand),
            "travel" => Travel(what),
            "face" => Act(() => Face(int.Parse(what, CultureInfo.InvariantCulture))),
            "view" => Act(() => View(what.Split(',').Select(Number).ToArray())),
            "wait" => Wait(int.Parse(what, CultureInfo.InvariantCulture)),
            "shot" => Save(what),
            "count" => Count(),
            _ => throw new FormatException($"unknown command \"{command}\""),
        };
        if (done && verb == "see") Tell(command);
        if (!done) Console.Error.WriteLine($"\"{command}\" gave up waiting{Above(what)}");
        return done;
    }

    // On the first start, an account and a hero are created.
    bool Play(string name)
    {
        const string film = "see Trailer/ButtonSkip; click Trailer/ButtonSkip",
            title = "see Lobby/ButtonLoginServer",
            world = "see Canvas/PanelQuest",
            yes = "click PanelModal/CommonModal/Buttons/Button1";
        return Run(
            app.Do(() => Settings.Has(CsConfiguration.Instance.PlayerPrefsKeyFirstConnect))
                ? $"{film}; {title}; click ButtonTouch; {world}"
            : $"{film}; click ButtonAllSelect; click ButtonNext; {title}; click ButtonLoginServer; click ButtonGuest; {yes}; "
            + "click ButtonTouch; click ServerListContent/1; click ButtonTouch; click CharacterCreate/ButtonNext; "
            + "click CharacterCustomizing/PopupCustomizing/ButtonNext; click ButtonNation1; click ButtonCreateCharacter; "
            + $"click Tutorial/ButtonSkip; click TextGridInput/InputField; type {name}; click PopupCheck/ButtonOk; {yes}; {world}"
        ) && Until(CanAct) && Until(HasLearned);
    }

    /// <summary>A new hero's first lesson would close the pages that are opened next.</summary>
    static bool HasLearned()
    {
        if (!CsGameData.Instance.MyHeroInfo!.IsCreateEnter)
            return true;
        var lesson = Scenes.FindFirst<CsPopupTutorial>();
        if (lesson == null)
            return false;
        lesson.CloseTutorial();
        return true;
    }

    // A node that is covered can't be clicked yet.
    static bool CanBeClicked(string name) => Scenes.FindNode(name) is { IsUi: true } node && Ui.CanBePressed(node);

    string Above(string name) =>
        app.Do(() => Scenes.FindNode(name) is { IsUi: true } node && Ui.Hit(InputFeed.Middle(node)) is { } top ? $"; {top} covers it" : "");

    void Hit(Key key)
    {
        app.Input.KeyDown(key);
        app.Input.KeyUp(key);
    }

    bool Hold(string[] keyAndFrames)
    {
        var key = Named<Key>(keyAndFrames[0]);
        app.Input.KeyDown(key);
        Wait(int.Parse(keyAndFrames[1], CultureInfo.InvariantCulture));
        return Act(() => app.Input.KeyUp(key));
    }

    bool Tour(string folder)
    {
        if (folder != "") Directory.CreateDirectory(folder);
        foreach (var (page, open) in app.Do(MenuButtons.Pages))
        {
            app.Do(open);
            Wait(70);
            if (folder != "") Save(Path.Combine(folder, page + ".png"));
            app.Do(() => Hub.OnEventCloseAllPopup());
            Wait(20);
        }
        return true;
    }

    bool Page(string name)
    {
        var pages = app.Do(MenuButtons.Pages);
        return Act(
            pages.FirstOrDefault(page => page.Name == name).Open
                ?? throw new FormatException(
                    $"no page {name} that the hero may open; there are {string.Join(", ", pages.Select(page => page.Name))}"
                )
        );
    }

    static CsGameEventUIToUI Hub => CsGameEventUIToUI.Instance;

    bool Talk() => Until(() => CanBeClicked("Frame/ButtonNext") || CanBeClicked("Frame/ButtonAccept")) && Until(() =>
    {
        var button = Array.Find(["Frame/ButtonAccept", "Frame/ButtonSkip", "Frame/ButtonNext"], CanBeClicked);
        if (button != null) app.Input.Tap(Scenes.GetNode(button));
        return Scenes.FindNode("Frame/TextNpcDialog") is null;
    });

    void Point(Vector2 at) => app.Input.Tap(at.X, app.Screen.Pixels.Y - at.Y);

    bool Drag(Vector2[] way)
    {
        const int steps = 12;
        var height = app.Screen.Pixels.Y;
        Act(() => app.Input.Press(way[0].X, height - way[0].Y));
        for (var i = 1; i <= steps; i++)
        {
            var at = Vector2.Lerp(way[0], way[1], i / (float)steps);
            Act(() => app.Input.Move(at.X, height - at.Y));
        }
        return Act(() => app.Input.Release(way[1].X, height - way[1].Y));
    }

    static T Named<T>(string name)
        where T : struct, Enum =>
        Enum.TryParse<T>(name, ignoreCase: true, out var found) ? found : throw new FormatException($"there is no {typeof(T).Name} {name}");

    static float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);

    static Vector2 Numbers(string pair) => pair.Split(',').Select(Number).ToArray() is [var x, var y]
        ? new(x, y) : throw new FormatException($"two numbers are needed, not \"{pair}\"");

    static void Walk(Vector2 place)
    {
        var (x, z) = (place.X, place.Y);
        var ground = Navigation.Nearest(new(x, 0, z), 50, out var near) ? near : new(x, 0, z);
        CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>().MoveToPos(ground, .3f, false);
    }

    static void Enter(string[] dungeonAndStage)
    {
        var kind = CsDungeonKind.Of(Named<EnDungeon>(dungeonAndStage[0]))?.Cards.LastOrDefault(card => card.Lock is null)
            ?? throw new FormatException($"no dungeon {dungeonAndStage[0]} that the hero may enter");
        var stage = dungeonAndStage.Length > 1 ? int.Parse(dungeonAndStage[1], CultureInfo.InvariantCulture) : kind.DefaultStage;
        if (kind.IsForSeveral) kind.Search(false, stage);
        else kind.Enter(stage);
    }

    static bool IsInDungeon() => CsUIData.Instance.DungeonInNow != EnDungeon.None && CanAct();

    static bool IsOnLand() => CsUIData.Instance.DungeonInNow == EnDungeon.None && CanAct();

    static bool CanAct() =>
        CsIngameData.Instance is { ActiveScene: true, Directing: false } && !CsPanelFade.IsDark;

    // The hero walks, and finds his way through the portals.
    bool Travel(string name)
    {
        var (data, hero) = (app.Do(() => CsGameData.Instance), app.Do(() => CsGameData.Instance.MyHeroInfo!));
        var land = data.ContinentList.Find(land => land.Name == name) ?? throw new FormatException($"there is no land {name}");
        var gate = data.GetPortalList(land.ContinentId)[0];
        return Act(() =>
                CsGameEventToIngame.Instance.OnEventMapMove(land.ContinentId, hero.InitEntranceLocationParam, gate.ExitPosition, 0)
            )
            && Until(() => hero.LocationId == land.LocationId && IsOnLand());
    }

    static void Face(int id)
    {
        var hero = CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>();
        var info = CsGameData.Instance.GetMonsterInfo(id) ?? throw new FormatException($"there is no monster {id}");
        var (at, yaw) = (hero.Node.Position + hero.Node.Forward * (info.AttackStopRange + 1), hero.Node.Angles.Y + 180);
        if (Navigation.Nearest(at, 5, out var ground)) at = ground;
        var node = Assets.Get<Template>("Prefab/MonsterObject/" + info.MonsterCharacter.TemplateName).Create(at: at);
        _ = (node.Add<Agent>(), node.Add<CapsuleCollider>(), node.Add<SoundSource>());
        (node.Find<CsMonster>() ?? node.Add<CsMonster>()).Init(
            info,
            -id,
            MonsterInstanceType.ContinentMonster,
            info.MaxHp,
            info.MaxHp,
            0,
            0,
            at,
            yaw,
            at,
            yaw,
            default, CsMonster.EnOwnership.None, false, default, "", 0, true);
        hero.SelectTargetEnemy(node, true);
        var camera = CsIngameData.Instance.InGameCamera!;
        camera.FirstEnter = false;
        camera.ResetCamera();
    }

    static void View(float[] from)
    {
        var camera = CsIngameData.Instance.InGameCamera!;
        if (camera.FirstEnter) camera.FirstEnter = false;
        var yaw = float.DegreesToRadians(CsGameData.Instance.MyHeroTransform!.Angles.Y + from[0]);
        camera.CameraSetValue(from.Length > 2 ? from[2] : .3f, yaw, from.Length > 1 ? from[1] : 1.05f, camera.HeightPlayerCenter);
    }

    bool Act(Action action)
    {
        app.Do(action);
        return Wait(2);
    }

    bool Wait(int frames)
    {
        Blindly(() => { for (var i = 0; i < frames && !app.WantsToEnd; i++) window.Frame(); return true; });
        return !app.WantsToEnd;
    }

    // Leaves out the world, which takes most of the time to draw, because nobody sees these frames.
    bool Blindly(Func<bool> wait)
    {
        var world = window.World;
        window.World = null;
        try { return wait(); }
        finally { window.World = world; }
    }

    bool Until(Func<bool> happened) => Blindly(() =>
    {
        var began = Stopwatch.GetTimestamp();
        for (var i = 0; !app.WantsToEnd && (i < Patience || Stopwatch.GetElapsedTime(began).TotalSeconds < Seconds); i++)
            if (app.Do(happened)) return true;
            else window.Frame();
        return false;
    });

    // Draws the world for a second first, so that everything in view is there.
    bool Count()
    {
        var began = Stopwatch.GetTimestamp();
        for (var i = 0; i < 3 || Stopwatch.GetElapsedTime(began).TotalSeconds < 1; i++) window.Frame();
        Tell("count");
        foreach (var line in window.Overlay.Lines) Console.WriteLine("  " + line());
        return true;
    }

    bool Save(string file)
    {
        // Models and shadows need a few frames.
        for (var i = 0; i < 3; i++) window.Frame();
        window.SavePng(file);
        return true;
    }
}
