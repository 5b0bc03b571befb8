/*
 * Fills in the references, tuning values and texts that the demo's components hold as fields, all
 * in one pass of Created. It looks the components up below its own node, links them to each other,
 * then gives the world its meshes and materials, the three HUD parts their widgets and the guide
 * its strings. Last, it sets the player and the target on the ground, which needs the world's
 * seed. Node paths are plain strings, so a node renamed in the scene must be renamed here too.
 */
namespace Morvane.Demo;

/// <summary>
/// Wires up the scene: which components know each other, and what grows in the land. It is at the top of the scene, so it is created before
/// everything else.
/// </summary>
public sealed class DemoScene : Component
{
    protected override void Created()
    {
        // A missing component stops the start here, with its type in the message, instead of
        // leaving a null field that fails later in some other class.
        T One<T>() where T : class => Node.FindBelow<T>() ?? throw new InvalidOperationException($"the scene has no {typeof(T).Name}");
        var (boot, world, nav, player) = (One<DemoBootstrap>(), One<DemoWorld>(), One<DemoNavStreamer>(), One<DemoPlayerController>());
        // There are two HUDs, and the field names don't tell them apart: boot.m_hud receives the
        // debug HUD, while guide.m_hud receives the guide HUD.
        var (dialog, guide, hud, debug, target) = (
            One<DemoDialogPresenter>(),
            One<DemoGuideDirector>(),
            One<DemoGuideHud>(),
            One<DemoDebugHud>(),
            One<DemoWorldTarget>()
        );
        (boot.m_world, boot.m_nav, boot.m_player, boot.m_dialog, boot.m_guide, boot.m_hud) = (world, nav, player, dialog, guide, debug);
        (player.m_visual, player.m_camera) = (player.Get<Node>("Visual"), One<Camera>());
        (guide.m_world, guide.m_nav, guide.m_player, guide.m_dialog, guide.m_hud, guide.m_target, guide.m_focusTarget) = (
            world,
            nav,
            player,
            dialog,
            hud,
            target,
            target.Node
        );
        (debug.m_world, debug.m_nav, debug.m_player, debug.m_bootstrap, debug.m_guide) = (world, nav, player, boot, guide);
        (hud.m_director, hud.m_bootstrap) = (guide, boot);
        Sow(world);
        (nav.m_voxelSize, nav.m_tileSize) = (.5f, 64);
        Fill(hud);
        Fill(dialog);
        Fill(debug);
        Write(guide, One<DemoTexts>());
        // The flames are collected once, so a child added below "Flames" later is not in the list.
        var fire = One<DemoCampfire>();
        (fire.m_light, fire.m_flames) = (fire.Find<Projector>("Glow"), [.. fire.Get<Node>("Flames").Children]);
        var visual = One<DemoTravelerVisual>();
        // SetMotion turns the shins by 0 to -.72 about this axis. About -X that equals 0 to +.72
        // about +X, so the knees bend the opposite way from the default axis.
        visual.m_kneeAxis = -Vector3.UnitX;
        player.m_cameraHeight = -.9f;
        var start = player.Node.Position;
        // Only Y changes; X and Z stay as placed in the scene. While no chunk is loaded, HeightAt
        // answers from the land function, so this doesn't have to wait for sampling.
        player.Node.Position = start with { Y = world.HeightAt(start) };
        target.Node.Position = target.Node.Position with { Y = world.HeightAt(target.Node.Position) };
    }

    /// <summary>
    /// EnsureAssets in the world fills only what is still null, so whatever is set here before it
    /// runs is kept. The pine has no such substitute: without a mesh and a material its layer is
    /// left out.
    /// </summary>
    void Sow(DemoWorld world)
    {
        world.LoadRadius = 3;
        world.VegetationMesh = Plant("models/field-meadow");
        world.RockMesh = Plant("models/rock-b");
        world.PineMesh = Plant("models/tree-pine");
        // Rocks and pines share one material object, so a change made through either reaches both.
        // The grass gets its own copy because its tint differs.
        DemoMaterial own = new("MorvaneDemo/VegetationCPU"), grass = own.Copy();
        grass.Set("_Tint", new Vector4(.60f, .74f, .34f, 1));
        (world.VegetationCpuMaterial, world.RockCpuMaterial, world.PineMaterials) = (grass, own, [own]);
    }

    Engine.Art.Mesh Plant(string model) => App.Library.Model(model).Mesh;

    static void Fill(DemoGuideHud hud)
    {
        (hud.m_objectivePanel, hud.m_objective) = (hud.Get<Node>("Objective"), hud.Get<Label>("Objective/Text"));
        (hud.m_interactPrompt, hud.m_interactButton, hud.m_interactText) = (
            hud.Get<Node>("Prompt"),
            hud.Get<Button>("Prompt/ButtonInteract"),
            hud.Get<Label>("Prompt/ButtonInteract/Text")
        );
        hud.m_skipButton = hud.Get<Button>("ButtonSkipGuide");
        (hud.m_targetMarker, hud.m_targetDistance) = (hud.Get<Node>("Marker"), hud.Get<Label>("Marker/Distance"));
        (hud.m_completePanel, hud.m_completeTitle, hud.m_completeMessage) = (
            hud.Get<Node>("Complete"),
            hud.Get<Label>("Complete/Title"),
            hud.Get<Label>("Complete/Message")
        );
        (hud.m_restartButton, hud.m_returnButton) = (hud.Get<Button>("Complete/ButtonRestart"), hud.Get<Button>("Complete/ButtonReturn"));
    }

    /// <summary>
    /// The overloads of Fill are chosen by the component's type. Each resolves its paths from that
    /// component.
    /// </summary>
    static void Fill(DemoDialogPresenter dialog)
    {
        (dialog.m_panel, dialog.m_speaker, dialog.m_body) = (
            dialog.Get<Node>("Panel"),
            dialog.Get<Label>("Panel/Speaker"),
            dialog.Get<Label>("Panel/Body")
        );
        (dialog.m_next, dialog.m_skip, dialog.m_continueHint) = (
            dialog.Get<Button>("Panel/ButtonNext"),
            dialog.Get<Button>("Panel/ButtonSkip"),
            dialog.Get<Node>("Panel/Hint")
        );
    }

    static void Fill(DemoDebugHud debug)
    {
        (debug.m_status, debug.m_menu, debug.m_locked) = (
            debug.Get<Label>("Status/Text"),
            debug.Get<Node>("Menu"),
            debug.Get<Node>("Menu/Locked")
        );
        (debug.m_cruiseButton, debug.m_warpButton) = (debug.Get<Button>("Menu/ButtonCruise"), debug.Get<Button>("Menu/ButtonWarp"));
        (debug.m_restartButton, debug.m_returnButton, debug.m_quitButton) = (
            debug.Get<Button>("Menu/ButtonRestart"),
            debug.Get<Button>("Menu/ButtonReturn"),
            debug.Get<Button>("Menu/ButtonQuit")
        );
    }

    /// <summary>
    /// The strings are read once, so changing a label afterwards doesn't change what the guide
    /// says.
    /// </summary>
    static void Write(DemoGuideDirector guide, DemoTexts texts)
    {
        string Of(string name) => texts.Get<Label>(name).Text;
        (guide.m_waitingObjective, guide.m_moveObjective, guide.m_cameraObjective, guide.m_interactObjective) = (
            Of("Waiting"),
            Of("Move"),
            Of("Camera"),
            Of("Interact")
        );
        (guide.m_interactPrompt, guide.m_completeTitle, guide.m_completeMessage) = (
            Of("Prompt"),
            Of("CompleteTitle"),
            Of("CompleteMessage")
        );
        (guide.m_skipTitle, guide.m_skipMessage) = (Of("SkipTitle"), Of("SkipMessage"));
        // The lines keep the order of the children below "Opening", and each child must itself
        // carry a Label.
        guide.m_openingLines = [.. texts.Get<Node>("Opening").Children.Select(line => line.Get<Label>().Text)];
    }
}

/// <summary>The guide's texts, defined in the scene.</summary>
public sealed class DemoTexts : Component;
