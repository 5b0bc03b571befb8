/*
 * Checks the 3D heroes of the intro: how they are created, shaped, coloured, lit, filmed and
 * turned. The tests of the editor call NewHero, which gives a fresh preview body to the shared
 * customizing manager; later changes go through the manager and are read from that body. The tests
 * of the stage call Models first and then select through Intro. Because the manager is a
 * singleton, a body must be handed over by InitCustom before values are changed.
 */
using Mrvn;

namespace Tests.Intro;

public class CharactersModelTests : CharactersStage
{
    static CsCustomizingManager Manager => CsCustomizingManager.Instance;

    /// <summary>
    /// The cast turns the number into the job's name, which is part of the prefab's name. The last
    /// argument of InitCustom is false, so the hair stays visible; the helmet test passes true.
    /// </summary>
    static Node NewHero(int job)
    {
        var body = Assets.Get<Template>($"Prefab/Select/Custom{(EnJob)job}").Create().Get("Character");
        Manager.InitCustom(job, body, false);
        return body;
    }

    /// <summary>
    /// Finds the child whose outfit part begins with "hair" and returns its name, which is the
    /// style counted from 1. Single also fails if an old hair was left beside the new one.
    /// </summary>
    static string HairOf(Node body) => body.Children.Single(part => part.Find<Outfit>()?.Part.StartsWith("hair") == true).Name;

    [Fact]
    public void Each_base_job_gets_two_hidden_models()
    {
        var models = Models();
        // The order counts too: Character1, CustomCharacter1, Character2 and so on, eight models
        // in all.
        Assert.Equal(
            Enumerable.Range(1, 4).SelectMany(job => new[] { $"Character{job}", $"CustomCharacter{job}" }),
            models.Children.Select(model => model.Name));
        Assert.DoesNotContain(models.Children, model => model.Active);
    }

    [Fact]
    public void Models_are_created_once_the_jobs_are_loaded()
    {
        // The first value is the live list and the second a copy, needed to refill the list after
        // it has been cleared.
        var (data, jobs) = (CsGameData.Instance.JobList, CsGameData.Instance.JobList.ToArray());
        data.Clear();
        Scenes.Add("IntroCharacter");
        Until(() => Scenes.FindNode("CharacterList") != null);
        App.Do(Intro.CreateCharacterModel);
        // Ten frames without jobs must neither finish the loading nor break it, so that it can go
        // on once the jobs are there.
        for (var i = 0; i < 10; i++) App.Step();
        Assert.False(Intro.m_bIsEndLoading);
        data.AddRange(jobs);
        Until(() => Intro.m_bIsEndLoading);
        Assert.Equal(8, Scenes.GetNode("CharacterList").Children.Length);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(2)]
    public void The_created_hero_has_the_hair_of_the_preview(int style)
    {
        var body = NewHero(3);
        // The manager counts styles from 0 and the models from 1, so style 0 must show the hair
        // named "1".
        Manager.ChangeCustomFreeSet(EnCustomFreeSet.Hair, 3, style, true);
        var shown = HairOf(body);
        // The choice goes into a lobby hero and comes back as equipment on the same body. The
        // comparison below checks two things at once: the preview had the right hair, and dressing
        // the hero kept it.
        var hero = Manager.SaveObject(new CsLobbyHero(3));
        body.Get<CsEquipment>().MidChangeEquipments(new(hero), false);
        Assert.Equal(($"{style + 1}", shown), (shown, HairOf(body)));
    }

    [Fact]
    public void The_hero_has_the_colour_of_the_button()
    {
        var figure = NewHero(2).Get<Figure>();
        // Kept for the end, where colour 0 must bring back exactly this value.
        var own = figure.Palette[(int)EnCustomColor.Skin];
        foreach (var part in Enum.GetValues<EnCustomColor>())
        {
            Manager.ChangeCustomColor(part, 5);
            // Skin has a list of its own, and the other parts share the face list. Buttons hold 0
            // to 255 and the palette 0 to 1, hence the division.
            var button = (part == EnCustomColor.Skin ? Manager.listSkinColor : Manager.listFaceColor)[5];
            Assert.Equal(new Vector3(button.R, button.G, button.B) / 255, figure.Palette[(int)part]);
        }
        Manager.ChangeCustomColor(EnCustomColor.Skin, 0); // white: as it was
        Assert.Equal(own, figure.Palette[(int)EnCustomColor.Skin]);
    }

    [Fact]
    public void Reset_restores_shapes_colours_and_hair()
    {
        var body = NewHero(2);
        // Moves every set away from its first preset, so that Reset has something to undo. The
        // check below proves that shapes really changed.
        foreach (var kind in Enum.GetValues<EnCustomFreeSet>()) Manager.ChangeCustomFreeSet(kind, 2, 2, true);
        Manager.ChangeCustomColor(EnCustomColor.Eyes, 3);
        Assert.Equal(
            (0, 40),
            (Manager.TempCustom.CustomFace[EnCustomFace.JawHeight], Manager.TempCustom.GetCustomBody(EnCustomBody.LegsLength))
        );
        Manager.Reset();
        Assert.All(Manager.TempCustom.CustomFace.Values.Concat(Manager.TempCustom.CustomBody.Values), value => Assert.Equal(100, value));
        // Shapes return to 100, but colours have no common default: the eyes of job 2 go back to
        // 30, while the editor test for job 1 gets 4.
        Assert.Equal((30, "1"), (Manager.TempCustom.GetCustomColor(EnCustomColor.Eyes), HairOf(body)));
    }

    [Fact]
    public void The_camera_zooms_in_and_returns()
    {
        var stand = Assets.Get<Template>("Prefab/Select/CustomGaia").Create();
        // Lets the camera and the other components run once before their starting values are read.
        App.Step();
        var (camera, head) = (stand.Get<CsRotateCamera>("IntroCamera/CharacterCamera"), stand.Get<CsHeadLookPlayer>("Character"));
        var (far, place) = (camera.Distance, camera.Node.Position);
        camera.ZoomCamera();
        Assert.Equal(1.5f, camera.Distance, .001f);
        // The camera comes closer by just the difference in distance, so it moves in a straight
        // line towards its target.
        Assert.Equal(far - 1.5f, Vector3.Distance(place, camera.Node.Position), .001f);
        camera.ResetCamera();
        Assert.True(Vector3.Distance(place, camera.Node.Position) < .001f);
        head.ChangeState(EnCustomState.Normal, new(1, 1, 3), new(1, 1, 0));
        // In the normal state the camera takes the first of the two given points, and the collider
        // is wider than when zoomed in.
        Assert.Equal((.75f, new Vector3(1, 1, 3)), (head.Get<CapsuleCollider>().Radius, camera.Node.Position));
        head.ChangeState(EnCustomState.Zoom, new(1, 1, 3), new(1, 1, 0));
        Assert.Equal(.5f, head.Get<CapsuleCollider>().Radius);
    }

    /// <summary>
    /// The first row asks for a preset that job 3 lacks, the second for a job outside the four base
    /// jobs.
    /// </summary>
    [Theory]
    [InlineData(3, 5)]
    [InlineData(7, 1)]
    public void A_missing_preset_changes_nothing(int job, int preset)
    {
        NewHero(3);
        // Differs from the neutral 100, so a preset or a reset applied by mistake would be
        // noticed.
        Manager.ChangeCustomBody(EnCustomBody.HeadSize, 130);
        Manager.ChangeCustomFreeSet(EnCustomFreeSet.Body, job, preset, true);
        Assert.Equal(130, Manager.TempCustom.GetCustomBody(EnCustomBody.HeadSize));
    }

    /// <summary>
    /// Measured from the neutral 100, the value 150 is half a step up: the chest grows by 0.125,
    /// the head by only 0.1. The value 50 is half a step down and takes 0.15 from the waist.
    /// </summary>
    [Theory]
    [InlineData(1, EnCustomBody.ChestSize, 150, "Bip001 Spine1", 1.125)]
    [InlineData(4, EnCustomBody.WaistWidth, 50, "Bip001 Spine", .85)]
    [InlineData(4, EnCustomBody.HeadSize, 150, "Bip001 Head", 1.1)]
    public void Each_jobs_body_scales_by_its_own_factors(int job, EnCustomBody value, int amount, string bone, double size)
    {
        var body = NewHero(job);
        Manager.ChangeCustomBody(value, amount);
        var figure = body.Get<Figure>();
        // Sizes are stored by the bone's index in the rig, so the name is translated first. Only
        // the width is compared.
        Assert.Equal(size, figure.Look!.Size[figure.Model!.Rig.FindFull(bone)].X, 4);
    }

    [Fact]
    public void Long_legs_raise_the_hero_in_the_editor()
    {
        var body = NewHero(4);
        Manager.ChangeCustomBody(EnCustomBody.LegsLength, 150);
        // Rounded to four places, because the height is a sum of floats and would not match
        // exactly.
        Assert.Equal((-.22f, .1f), (MathF.Round(body.Position.Y, 4), body.Get<CsEquipment>().LegsLengthOffset));
    }

    [Fact]
    public void A_helmet_hides_the_hair()
    {
        var body = Assets.Get<Template>("Prefab/Select/CustomGaia").Create().Get("Character");
        Manager.InitCustom(1, body, true);
        // The hair is chosen after the helmet is on, and even then no hair part may be attached.
        Manager.ChangeCustomFreeSet(EnCustomFreeSet.Hair, 1, 2, true);
        Assert.DoesNotContain(body.Children, part => part.Find<Outfit>()?.Part.StartsWith("hair") == true);
    }

    [Fact]
    public void Selecting_a_job_turns_on_its_hero_and_its_light()
    {
        Models();
        // The argument is an index from 0, so 1 selects job 2. Assert.Single also fails if a
        // second light or model stays on.
        App.Do(() => Intro.SelectJob3D(1));
        var lights = Scenes.GetNode("LightList/Light").Children;
        Assert.Equal("Asura_LightSetting", Assert.Single(lights, light => light.Active).Name);
        Assert.Equal("Character2", Assert.Single(Scenes.GetNode("CharacterList").Children, model => model.Active).Name);
    }

    [Theory]
    [InlineData("CustomCharacter3", "Deva_LightSetting")]
    [InlineData("Somebody", null)]
    public void A_light_on_a_stage_turns_on_the_setting_of_its_job(string stage, string? expected)
    {
        Models();
        // The light finds its job in the name of the node above it. Adding the component leaves
        // the light off, and turning it on is what selects the setting; an unknown name selects
        // none.
        var light = new Node("Light", new Node(stage));
        light.Add<CsCharacterLight>();
        Assert.False(light.Active);
        light.Active = true;
        Assert.Equal(expected, Scenes.GetNode("LightList/Light").Children.SingleOrDefault(setting => setting.Active)?.Name);
    }

    [Fact]
    public void A_selected_hero_can_be_rotated_after_the_opening_animation()
    {
        Models();
        Intro.m_csLobbyHeroSelected = new(2);
        App.Do(() => Intro.SelectCharacter3D(0));
        var stage = Scenes.GetNode("CharacterList/Character2");
        var (timeline, collider) = (stage.Get<CsIntroCharacterTimeline>(), stage.Get<Collider>("Character"));
        // The collider is off while the opening animation plays, so the hero can't be turned yet.
        Assert.Equal((true, false), (timeline.IsPlaying, collider.Enabled));
        Until(() => !timeline.IsPlaying);
        App.Step();
        Assert.Equal((true, true), (collider.Enabled, timeline.GetCharacterBool("Select")));
        View<CsPanelCharacterSelect>("GUI/Intro/CharacterSelect");
        var (middle, yaw) = (App.Screen.Pixels / 2, stage.Get("Character").Angles.Y);
        App.Input.Press(middle.X, middle.Y);
        App.Step();
        // Pressing alone must not turn him; only the movement that follows does.
        Assert.Equal(yaw, stage.Get("Character").Angles.Y, 1f);
        App.Input.Move(middle.X + 200, middle.Y);
        App.Step(1 / 200f); // a fast screen must not slow him down
        // 200 pixels give 280 degrees, or 1.4 degrees per pixel, whatever the length of the frame.
        Assert.Equal(yaw + 280, stage.Get("Character").Angles.Y, 1f);
    }
}
