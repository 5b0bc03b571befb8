/*
 * Clicks through the screens on which a hero is selected, created, given a nation and shaped. The
 * panels share their state through Intro, which holds the list of heroes, the selected hero and
 * the new one, so the tests prepare it before Show and compare it with the texts and buttons
 * afterwards. The editor keeps its values in the customizing manager instead; Editor opens it and
 * records its camera events, and Menu selects a page.
 */
using Mrvn;

namespace Tests.Intro;

public class CharactersScreenTests : CharactersStage
{
    static CsCustomizingManager Manager => CsCustomizingManager.Instance;

    [Fact]
    public void Hero_creation_starts_with_the_first_job_and_describes_selected_skills()
    {
        var panel = View<CsPanelCharacterCreate>("GUI/Intro/CharacterCreate");
        panel.Show();
        var (name, jobs) = (panel.Get<References>()["TextName"]!.Get<Label>(), CsGameData.Instance.JobList);
        var skill = panel.Get<Toggle>("SkillIconList/Toggle1");
        // Toggles count from 0, so Toggle2 is the job with id 3. The skill icons begin with skill
        // 2, so Toggle1 stands for skill 3.
        panel.Get<Toggle>("CharacterToggle/Toggle2").Click();
        skill.Click();
        Assert.Equal(
            (3, CsGameData.Instance.JobSkillList.Find(s => s.JobId == 3 && s.SkillId == 3)!.Name),
            (Intro.m_nLobbyHeroJobIdTemp, name.Text)
        );
        panel.Get<Toggle>("CharacterToggle/Toggle1").Click();
        // Another job takes back the choice of a skill, and the text shows the job's name again.
        Assert.Equal((false, jobs[1].Name), (skill.On, name.Text));
        // Two clicks turn the skill on and off. Without a skill, the job's name must return.
        skill.Click();
        skill.Click();
        Assert.Equal(jobs[1].Name, name.Text);
        // Showing the panel again forgets the earlier choice and starts with the first job.
        panel.Show();
        Assert.Equal((1, jobs[0].Name, true), (Intro.m_nLobbyHeroJobIdTemp, name.Text, panel.Get<Toggle>("CharacterToggle/Toggle0").On));
    }

    CsLobbyHero Hero(string name, int job)
    {
        // The hero is also put into Intro's list, from which the slots are filled.
        var hero = new CsLobbyHero(job) { HeroId = Guid.NewGuid(), Name = name, Level = 7, NationId = 2, BattlePower = 12345 };
        Intro.m_csLobbyHeroList.Add(hero);
        return hero;
    }

    [Fact]
    public void The_last_hero_is_selected_and_empty_slots_offer_to_create_one()
    {
        Hero("Ayla", 3);
        // The second hero is selected and has no name, so one slot checks both the selection and
        // the replacement text.
        Intro.m_csLobbyHeroSelected = Hero("", 4);
        var panel = View<CsPanelCharacterSelect>("GUI/Intro/CharacterSelect");
        panel.Show();
        var slots = panel.Get<Node>("CharacterToggle");
        // Each of the four slots shows either a toggle with a hero or a button to create one.
        Assert.Equal([true, true, false, false], Enumerable.Range(0, 4).Select(i => slots.Get<Node>("Toggle" + i).Active));
        Assert.Equal([false, false, true, true], Enumerable.Range(0, 4).Select(i => slots.Get<Node>("Button" + i).Active));
        Assert.Equal(CsConfiguration.Instance.GetString("A01_TXT_00021"), slots.Get<Label>("Toggle1/Character/TextName").Text);
        Assert.True(slots.Get<Toggle>("Toggle1").On);
        slots.Get<Toggle>("Toggle0").Click();
        Assert.Equal("Ayla", Intro.m_csLobbyHeroSelected!.Name);
        Assert.Equal(12345.ToString("#,##0"), panel.Get<Label>("TexBattleValue").Text);

        // There is no response, but the player can try again after returning.
        Intro.m_csPanelCharacterSelect = panel;
        panel.Get<Button>("ButtonStart").Click();
        // Locked after the first click, so that a second one can't send another request while the
        // answer is awaited.
        Assert.False(panel.Get<Button>("ButtonStart").Interactable);
        panel.Show();
        Assert.True(panel.Get<Button>("ButtonStart").Interactable);
        // The server has refused to create the first hero.
        Intro.m_csLobbyHeroList.Clear();
        panel.Show();
        Assert.False(panel.Get<Button>("ButtonStart").Interactable);
    }

    [Fact]
    public void A_world_may_have_classes_skills_and_nations_of_its_own()
    {
        var data = CsGameData.Instance;
        // Job 3 comes first after this. It then loses skill 5, which belongs to the last of the
        // four icons, so that icon has to disappear.
        data.JobList.RemoveRange(0, 2);
        data.JobSkillList.RemoveAll(skill => skill is { JobId: 3, SkillId: 5 });
        data.NationList.RemoveAt(0);
        // An id outside the usual row shows that the panel finds nations by id and not by
        // position.
        data.NationList.Add(new(new() { nationId = 9, nameKey = "Ninth", descriptionKey = "" }));
        var jobs = View<CsPanelCharacterCreate>("GUI/Intro/CharacterCreate");
        jobs.Show();
        Assert.Equal([true, true, true, false], jobs.Get<Node>("SkillIconList").Children.Select(skill => skill.Active));
        // The nation panel writes its choice into this new hero, so he must exist before it is
        // shown.
        Intro.m_csLobbyHeroNew = new(Intro.m_nLobbyHeroJobIdTemp);
        var nations = View<CsPanelCountrySelect>("GUI/Intro/CountrySelect");
        nations.Show(9);
        Assert.Equal("Ninth", nations.Get<Label>("TextCountrySelect").Text);
        nations.Get<Button>("ButtonCreateCharacter").Click();
        Assert.True(Intro.m_bIsProcess);
    }

    [Fact]
    public void A_hero_from_another_server_is_deselected()
    {
        Intro.m_csLobbyHeroSelected = Hero("Ayla", 3);
        // The selection is kept as long as its id is in the answer. The second answer has only a
        // new id, so nobody stays selected.
        Intro.TakeHeroes(new() { heroes = [new() { id = Intro.m_csLobbyHeroSelected.HeroId, name = "Ayla", jobId = 3 }] });
        Assert.Equal("Ayla", Intro.m_csLobbyHeroSelected?.Name);
        Intro.TakeHeroes(new() { heroes = [new() { id = Guid.NewGuid(), name = "Bo", jobId = 1 }] });
        Assert.Null(Intro.m_csLobbyHeroSelected);
    }

    /// <summary>
    /// 0 means that no nation is recommended. Then none is chosen, and the button for creating the
    /// hero stays hidden until the player picks one.
    /// </summary>
    [Theory]
    [InlineData(2, 2, true)]
    [InlineData(0, 0, false)]
    public void The_recommended_nation_is_preselected(int recommended, int chosen, bool canCreate)
    {
        Intro.m_csLobbyHeroNew = new(1);
        var panel = View<CsPanelCountrySelect>("GUI/Intro/CountrySelect");
        panel.Show(recommended);
        Assert.Equal((chosen, canCreate), (Intro.m_csLobbyHeroNew.NationId, panel.Get<Node>("ButtonCreateCharacter").Active));
        panel.Get<Button>("ButtonList/ButtonNation3").Click();
        Assert.Equal((3, true), (Intro.m_csLobbyHeroNew.NationId, panel.Get<Node>("ButtonCreateCharacter").Active));
        Assert.Equal(CsGameData.Instance.GetNation(3)!.Name, panel.Get<Label>("TextCountrySelect").Text);
        Assert.Equal(recommended == 2, panel.Get<Node>("ButtonList/ButtonNation2/ImageRecommend").Active);
    }

    (CsCustomizing Page, List<EnCustomState> Cameras) Editor(int job = 1)
    {
        Manager.SetCustomObject(job);
        var page = Assets.Get<Template>("GUI/Customizing/Customizing").Create(Intro.m_trCanvas).Get<CsCustomizing>();
        var cameras = new List<EnCustomState>();
        // Subscribed before SetDisplay, so that camera events raised while the editor opens are
        // recorded too.
        page.EventFaceCamera += cameras.Add;
        page.SetDisplay(job, true);
        return (page, cameras);
    }

    /// <summary>
    /// Sub menus count from 1, and 0 leaves the page that the main menu opens by itself.
    /// </summary>
    static void Menu(CsCustomizing page, int main, int sub = 0)
    {
        page.Get<Toggle>("CustomizingMainMenuList/ToggleMain" + main).Click();
        if (sub > 0) page.Get<Toggle>("CustomizingSubMenuList/ToggleSub" + sub).Click();
    }

    /// <summary>
    /// The names are in the order of the sliders on the page, so a swapped pair fails as well.
    /// </summary>
    [Theory]
    [InlineData(1, 0, "JawHeight JawWidth JawEndHeight FaceWidth")]
    [InlineData(1, 1, "EyebrowHeight EyebrowRotation")]
    [InlineData(1, 2, "EyesWidth")]
    [InlineData(1, 3, "NoseHeight NoseWidth")]
    [InlineData(1, 4, "MouthHeight MouthWidth")]
    [InlineData(2, 0, "HeadSize ArmsLength ArmsWidth ChestSize WaistWidth")]
    [InlineData(2, 1, "HipsSize PelvisWidth LegsLength LegsWidth")]
    public void Each_slider_and_its_arrows_change_only_their_own_value(int main, int sub, string values)
    {
        var (page, _) = Editor();
        Menu(page, main, sub);
        var rows = page.Get<Node>("CustomDisplay/SliderList").Children.Where(row => row.Active).ToArray();
        // Each slider is moved to 199 while the sequence is compared, and Changed tells which
        // value followed.
        Assert.Equal(values.Split(' '), rows.Select(row => Changed(() => row.Get<Slider>("Slider").Value = 199)));
        foreach (var row in rows)
        {
            // From 199 the first click gives 200, and the second must not go beyond this maximum.
            row.Get<Button>("ButtonRight").Click();
            row.Get<Button>("ButtonRight").Click();
            Assert.Equal("200", row.Get<Label>("TextControlValue").Text);
        }
    }

    /// <summary>
    /// Compares the values before and after as pairs of name and number. Single fails if nothing
    /// changed or if a second value changed too.
    /// </summary>
    static string Changed(Action change)
    {
        var before = Values();
        change();
        return Assert.Single(Values().Except(before)).Key;
    }

    /// <summary>
    /// Joins face and body values under their names. A name used in both would throw here.
    /// </summary>
    static Dictionary<string, int> Values() => Manager.TempCustom.CustomFace.ToDictionary(v => v.Key.ToString(), v => v.Value)
        .Concat(Manager.TempCustom.CustomBody.ToDictionary(v => v.Key.ToString(), v => v.Value)).ToDictionary();

    [Fact]
    public void The_camera_moves_to_the_part_being_edited()
    {
        var (page, cameras) = Editor();
        Menu(page, 1);
        Menu(page, 2);
        // The list is compared as a whole: opening the editor moved no camera, and each menu moved
        // it once.
        Assert.Equal([EnCustomState.Zoom, EnCustomState.Far], cameras);
        cameras.Clear();
        Menu(page, 3);
        // Only the last event counts here, since the page may move the camera more than once.
        Assert.Equal(EnCustomState.Normal, cameras[^1]);
        Menu(page, 3, 1);
        Assert.Equal(EnCustomState.Far, cameras[^1]);
        page.Get<Toggle>("CustomDisplay/ColorList/ColorGrid/ToggleColor7").Click();
        Assert.Equal(
            (7, "7"),
            (Manager.TempCustom.GetCustomColor(EnCustomColor.Eyes), page.Get<Label>("CustomDisplay/ColorList/TextColorIndex").Text)
        );
        page.Get<Button>("CustomDisplay/ColorList/ColorGrid/ButtonReset").Click();
        // The reset goes back to the default of job 1, which is colour 4 and not 0.
        Assert.Equal(4, Manager.TempCustom.GetCustomColor(EnCustomColor.Eyes));
    }

    [Fact]
    public void The_editor_starts_over_for_another_job()
    {
        var (page, _) = Editor();
        // Leaves the start page and opens a sub menu, so that the change of job has something to
        // undo.
        Menu(page, 2);
        page.SetDisplay(4, true);
        Assert.True(page.Get<Node>("CustomDisplay/PresetList").Active);
        Assert.False(page.Get<Node>("CustomizingSubMenuList").Active);
        // Presets count from 0 but pictures from 1: Preset1 of job 4 shows the hair 4_2.
        Assert.Equal(
            "ico_customizing_hair_4_2",
            page.Get<Image>("CustomDisplay/PresetList/TextHair/Scroll View/Viewport/Content/Preset1").Sprite!.Name
        );
    }
}
