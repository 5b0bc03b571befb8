/*
 * Checks what a player sees in the world: the light and mood of an area, guiding and self-moving
 * effects, staged scenes, cutscenes, turning heads and opening roofs. A test starts a client with
 * Play, often placing the hero through the equip callback, then causes a change and polls with
 * Until, because the changes take several frames. Scene objects are read and changed inside
 * client.Do. The scene tests end by checking that the client has collected no errors, while two
 * theories at the end check plain calculations by numbers.
 */
using ClientCommon;
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Ingame;

/// <summary>Visual effects in the places a hero visits.</summary>
public sealed class LooksRoadTests : SceneTest
{
    [Fact]
    public void The_light_changes_in_the_forest_and_returns_to_normal_outside()
    {
        var client = Play("Ayla", equip: hero =>
            (hero.Sheet.ContinentId, hero.Sheet.Position) = (Ids.Continent.GilderWood, new PDVector3(-34, .7f, -28))
        );
        var outside = Light(client);
        client.Walk(new(-34, .7f, -46));
        Until(() => Light(client) == (.85f, 70f, "Grove"));
        client.Do(() => CsIngameData.Instance.InGameCamera!.ChangeTexture(true));
        // The amount has to reach 1 as well, since the mood's name alone doesn't tell whether the
        // fade is complete.
        Until(() => Light(client).Mood == "BlackWhite" && client.Do(() => Air.Main!.MoodAmount) == 1);
        client.Do(() => CsIngameData.Instance.InGameCamera!.ChangeTexture(false)); // revived on the spot
        Until(() => Light(client).Mood == "Grove" && client.Do(() => Air.Main!.MoodAmount) == 1);
        // A second area lies on top of the first. Leaving it has to bring back the values of the
        // grove, in which the hero still stands, and not those of the open land.
        Overlap(true);
        Until(() => Light(client) == (.7f, 48f, "Dream"));
        Overlap(false);
        Until(() => Light(client) == (.85f, 70f, "Grove"));
        client.Walk(new(-34, .7f, -28));
        // Keeps the lowest sun seen during the whole way out. The grove has .85, so a lower value
        // would mean that the light dips on its way back to normal.
        var darkest = 1f;
        Until(() =>
        {
            darkest = Math.Min(darkest, Light(client).Sun);
            // The mood keeps the name Grove while its amount fades to 0, so the name is replaced
            // in the expected value and the amount is checked by itself.
            return Light(client) == outside with { Mood = "Grove" } && client.Do(() => Air.Main!.MoodAmount) == 0;
        });
        Assert.Equal(.85f, darkest, .001f);
        client.Do(() => Air.Main!.Hour = 23);
        Assert.NotEqual(outside.Fog, Light(client).Fog); // each night has its own light again
        Assert.Empty(client.Errors);

        void Overlap(bool enter) => client.Do(() =>
        {
            // Enters and leaves the area by a direct call, so the hero needn't walk and remains in
            // the grove.
            var lights = Scenes.FindFirst<CsSceneLightAreaManager>()!;
            lights.SetPlay(lights.Node.Get<CsSceneLightArea>("MushroomRing"), enter);
        });
    }

    [Fact]
    public void A_guiding_light_runs_ahead_and_small_objects_move_by_themselves()
    {
        var client = Play("Ayla");
        var goal = client.Position + new Vector3(0, 0, 14);
        client.Walk(goal);
        var (guide, many, area, blur) = client.Do(() =>
        {
            var (scene, hero) = (CsIngameData.Instance.Scene!.Node, CsGameData.Instance.MyHeroTransform!);
            var guide = CsNavigator.Create(scene);
            guide.Play(hero, hero.Get<Agent>(), goal);
            var many = new Node("Many", scene);
            // Stands there, inactive, before the component is added, so that it is already present
            // when the component starts.
            _ = new Node("OriginEffect", many) { Active = false };
            many.Add<CsEffectMultiObject>();
            var area = new Node("Area", scene);
            area.Add<Projector>();
            area.Add<CsSkillAreaDrawer>().StartSizeUpRadius(4, 0.5f, 1);
            return (guide, many, area, scene.Add<CsInGameCameraBlur>());
        });
        // The blur has to be caught early: after the 60 steps further down it must be 0 again, and
        // its component disabled.
        Steps(3);
        Assert.True(client.Do(() => Air.Main!.Blur) > 0);
        Until(() => client.Do(() => Vector3.Distance(guide.Node.Position, goal)) < 2);
        client.Do(guide.Stop);
        Until(() => client.Do(() => many.Children.Length) == 6);
        Steps(60);
        // Everything is read in a single Do, so the values belong to the same moment. Size 4 is
        // the radius given to StartSizeUpRadius.
        Assert.Equal(
            (false, 6, 4f, 180f, 0f, false),
            client.Do(() =>
                (
                    guide.Activity,
                    many.Children.Length,
                    area.Get<Projector>().Size,
                    area.Get<Projector>().Angle,
                    Air.Main!.Blur,
                    blur.Enabled
                )
            )
        );
        Assert.Empty(client.Errors);
    }

    [Fact]
    public void A_staged_scene_shakes_the_camera_and_ends_near_the_hero()
    {
        var client = Play("Ayla");
        var (camera, show) = client.Do(() =>
        {
            var node = new Node("Timeline", CsIngameData.Instance.Scene!.Node);
            var show = node.Add<Timeline>();
            (show.Film, CsIngameData.Instance.InGameCamera!.Zoom) = (Assets.Get<Film>("Film/Knock"), 1.2f);
            node.Add<CsMainQuestDungeonTimeline>();
            show.Play();
            return (CsIngameData.Instance.InGameCamera!, show);
        });
        // The zoom was set to 1.2 before the show. Up to this time it must be untouched, and
        // afterwards it has to come to within .01 of 1.
        Until(() => client.Do(() => show.Time) > 6.9f);
        Assert.Equal(1.2f, client.Do(() => camera.Zoom));
        Until(() => client.Do(() => Math.Abs(camera.Zoom - 1)) < .01f);
        Assert.Empty(client.Errors);
    }

    /// <summary>
    /// The last three numbers are where the hero starts, and he must be within 6 of that place when
    /// the scene is over. Quest 10 is recognised by the hero's flight, quest 15 by a main camera
    /// other than the game's own.
    /// </summary>
    [Theory]
    [InlineData(10, Ids.Continent.Brookhollow, 44, 3.5f, 44)] // the eagle carries the hero over the village
    [InlineData(15, Ids.Continent.Cinder, 48, 1.3f, -44)] // the gate is shown
    public void A_story_cutscene_returns_the_screen_to_the_player(int quest, int continent, float x, float y, float z)
    {
        var client = Play("Ayla", equip: hero =>
        {
            (hero.Sheet.Level, hero.Sheet.ContinentId, hero.Sheet.Position) = (12, continent, new PDVector3(x, y, z));
            (hero.State<MainQuests.Story>().No, hero.State<MainQuests.Story>().Progress) = (quest, 1);
        });
        // Auto-play is started before the quest is completed, because the end of the test checks
        // that it goes on with the next quest.
        client.Do(() => CsMainQuestManager.Instance.StartAutoPlay());
        client.Do(() => CsMainQuestManager.Instance.SendMainQuestComplete());
        Until(() => client.Do(() => CsIngameData.Instance.Directing));
        var seen = Until(() =>
            client.Do(() =>
                quest == 10 ? My(client).IsTransformationStateFlight() : Camera.Main != CsIngameData.Instance.InGameCamera!.Camera
            )
        );
        // The flight or the other camera has to appear soon after the directing begins, not just
        // at some time.
        Assert.InRange(seen, 0, 5);
        // All three are needed together: the directing could be over while the hero still flies or
        // another camera is still the main one.
        Until(
            () =>
                client.Do(() =>
                    !CsIngameData.Instance.Directing
                    && My(client).IsTransformationStateNone()
                    && Camera.Main == CsIngameData.Instance.InGameCamera!.Camera
                ),
            40
        );
        Assert.InRange(Vector3.Distance(client.Position, new(x, y, z)), 0, 6);
        Until(() =>
            client.Do(() =>
                CsMainQuestManager.Instance.MainQuest!.GetMainQuestNo() == quest + 1 && My(client).AutoPlay is CsPlayThemeQuestMain
            )
        );
        Assert.Empty(client.Errors);
    }

    /// <summary>
    /// Also called from within other Do calls, so Do must be able to run nested.
    /// </summary>
    static CsMyPlayer My(SceneClient client) => client.Do(() => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>());

    [Fact]
    public void Heads_turn_to_the_hero_and_roofs_open_above_him()
    {
        var client = Play("Ayla", equip: hero =>
            (hero.Sheet.ContinentId, hero.Sheet.Position) = (Ids.Continent.Brookhollow, new PDVector3(2, 1.2f, -8))
        );
        var marn = client.Children("Npc").Single(npc => npc.Name == $"{Ids.Npc.Marn}");
        // A gaze of 0 means that the head looks straight ahead. When the hero has gone, it has to
        // return to exactly that.
        Until(() => client.Do(() => marn.Get<Figure>().Gaze.X != 0));
        var roof = client.Do(() =>
        {
            var tent = new Node("Tent", CsIngameData.Instance.Scene!.Node)
            {
                Position = CsGameData.Instance.MyHeroTransform!.Position,
                Layer = App.Current.Layer("3D_G"),
            };
            tent.Add<Figure>().Location = "models/tent";
            tent.Add<SphereCollider>().Radius = 2;
            return tent.Add<CsClipObject>();
        });
        // The roof must first be seen to react. Otherwise the check after the walk would also pass
        // for a roof that never did anything.
        Until(() => client.Do(() => roof.isEnable));
        client.Walk(client.Position + new Vector3(0, 0, -12));
        Until(() => client.Do(() => !roof.isEnable && marn.Get<Figure>().Gaze == default));
        Assert.Empty(client.Errors);
    }

    /// <summary>
    /// Up to 60 the head turns .7 of the angle, alike to both sides: 20 gives 14 and -60 gives -42.
    /// Larger angles depart from that: 105 gives 75 instead of 73.5, and 115 gives 80 instead of
    /// 80.5.
    /// </summary>
    [Theory]
    [InlineData(20, 14)]
    [InlineData(-60, -42)]
    [InlineData(105, 75)]
    [InlineData(115, 80)]
    public void A_head_turns_only_part_of_the_angle(float wanted, float turned) =>
        Assert.Equal(turned, CsHeadLookPlayer.Bend(wanted), .01f);

    /// <summary>
    /// The day runs from 0 to 1, and both ends give the same blue of 0, so midnight shows no jump.
    /// </summary>
    [Theory]
    [InlineData(0, 0)]
    [InlineData(.25f, .56f)]
    [InlineData(.6f, 1)]
    [InlineData(1, 0)]
    public void Clouds_are_coloured_by_the_time_of_day(float day, float blue) => Assert.Equal(blue, cloudCycle.cloudSlider(day).Z, .01f);

    /// <summary>
    /// Reads the three values in one Do, so they belong to the same frame. The tests compare them
    /// exactly, which means that they wait until a fade has fully arrived.
    /// </summary>
    static (float Sun, float Fog, string Mood) Light(SceneClient client) =>
        client.Do(() => (Sun.Main!.Intensity, Air.Main!.FogEnd, Air.Main!.Mood));
}
