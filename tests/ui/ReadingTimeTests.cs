/*
 * Measures how long messages stay on screen and how they give way to each other: short texts, the
 * level-up toast, place names and the words of NPCs. The tests raise events on the hub, let the
 * app run with Steps and read the scene. A step counts as a tenth of a second, and Until turns
 * steps into seconds, so the ranges in the asserts are seconds. The last test needs no steps: it
 * compares texts from the game data with the configured display times.
 */
using Mrvn;

namespace Tests.Views;

/// <summary>Nothing that comes up by itself goes away before the player has had the time to read it.</summary>
public sealed class ReadingTimeTests : UiTest
{
    static string[] Texts => [.. Scenes.GetNode("PanelToast/TextList").Children.Select(text => text.Get<Label>("Text").Text)];
    static bool IsDark { set => Scenes.GetNode("MainUI").Get("Canvas3/PanelLoading").Active = value; }

    /// <summary>Seconds until something has happened.</summary>
    float Until(Func<bool> happened)
    {
        // The result is 0 if it has happened already. After 200 steps, which is twenty seconds,
        // the wait fails, so a message that never comes can't hang the test.
        var steps = 0;
        for (; !App.Do(happened); steps++)
        {
            Assert.True(steps < 200);
            Steps(1);
        }
        return steps / 10f;
    }

    /// <summary>
    /// All texts go out within one App.Do, with no step between them, so they compete for room from
    /// the start.
    /// </summary>
    void Tell(params string[] texts) => App.Do(() => Array.ForEach(texts, text => Hub.OnEventToastMessage(EnToastType.Normal, text)));

    [Fact]
    public void A_text_waits_until_a_new_level_has_been_read_unless_it_is_an_answer()
    {
        App.Do(Hub.OnEventMyHeroLevelUp);
        Tell("+300 gold");
        Until(() => Scenes.FindNode("LevelUpToast") != null);
        Assert.InRange(Until(() => Texts.Length > 0), 1.3f, 2);
        Until(() => Texts.Length == 0);

        App.Do(Hub.OnEventMyHeroLevelUp);
        Until(() => Scenes.FindNode("LevelUpToast") != null);
        // The tap just before the text is what makes it an answer. The same toast is up as in the
        // first half, but now two steps must be enough.
        Tap(Scenes.GetNode("PanelConsumItemMenu/ButtonBattle"));
        Tell("You're in perfect health.");
        Assert.InRange(Until(() => Texts.Length > 0), 0, .2f);
    }

    [Fact]
    public void A_key_is_answered_at_once()
    {
        App.Do(() =>
        {
            (Hero.MaxHp, Hero.Hp) = (1000, 1000);
            Hub.OnEventMyHeroLevelUp();
        });
        Until(() => Scenes.FindNode("LevelUpToast") != null);
        App.Input.KeyDown(Key.Q);
        Steps(3);
        Assert.Equal(["You're in perfect health."], App.Do(() => Texts));
    }

    /// <summary>Three have room. In a crowd that never ends, they push each other out as they come.</summary>
    [Theory, InlineData(5, true), InlineData(30, false)]
    public void A_text_pushes_out_only_what_has_been_read(int count, bool isAllRead)
    {
        string[] texts = [.. Enumerable.Range(1, count).Select(number => $"Achievement: number {number}")];
        Tell(texts);
        // Counts the steps in which each text was seen; 15 of them are a second and a half. Thirty
        // texts would need 30 * 15 = 450, but three at a time over 150 steps, the last one empty,
        // give at most 447, so some text must be cut short.
        Dictionary<string, int> seen = [];
        for (var i = 0; i < 150; i++)
        {
            Steps(1);
            foreach (var text in Texts)
                seen[text] = seen.GetValueOrDefault(text) + 1;
        }
        // The keys come in the order in which they were added, so this also shows that no text was
        // skipped or overtaken.
        Assert.Equal(texts, seen.Keys);
        Assert.Equal(isAllRead, seen.Values.Min() >= 15);
        Assert.Empty(Texts);
    }

    [Fact]
    public void On_the_way_to_another_place_the_time_to_read_stands_still()
    {
        Tell("+300 gold");
        Steps(5);
        App.Do(() => IsDark = true);
        // Six seconds are longer than a text stays. If its time ran on in the dark, it would be
        // gone afterwards and the wait below would be 0.
        Steps(60);
        App.Do(() => IsDark = false);
        Assert.InRange(Until(() => Texts.Length == 0), 2.3f, 2.8f);
    }

    [Theory, InlineData(false), InlineData(true)]
    public void The_name_of_a_place_comes_back_after_a_talk_unless_the_hero_has_gone_on(bool goesOn)
    {
        App.Do(() => Hub.OnEventToastChangeArea(EnToastType.ChangeAreaContinent, "Lakewatch", "Aldermark", true));
        Until(IsNamed);
        App.Do(() => Hub.OnEventNpcTalk(new(SampleWorld.Ids.Npc.Marn, "Marn", "Halt! Who goes there?", [])));
        Steps(20);
        Assert.False(App.Do(IsNamed));
        App.Do(() =>
        {
            if (goesOn) Hero.LocationId++;
            CsGameEventToUI.Instance.OnEventPlaceLeft(); // also ends the talk
            Hub.OnEventVisibleMainUI(true);
        });
        Steps(5);
        Assert.Equal(!goesOn, App.Do(IsNamed));
        Steps(60);
        Assert.False(App.Do(IsNamed));

        static bool IsNamed() => Scenes.FindNode("Popup/AreaToast") != null;
    }

    [Fact]
    public void Whoever_speaks_to_the_hero_is_heard_before_the_next_one()
    {
        const string first = "Stay by the lanterns! I'm right behind you.", next = "They've smelt the flour.";
        App.Do(() => Hub.OnEventNpcGuide(first, "frm_guide_npc01"));
        Steps(10);
        App.Do(() => Hub.OnEventNpcGuide(next, "frm_guide_npc01"));
        // One second has passed already, so the first words stay for about three in all. With
        // nobody waiting behind them, the next ones stay for about eight.
        Assert.InRange(Until(() => Words() == next), 1.7f, 2.3f);
        Assert.InRange(Until(() => Words() == null), 7.5f, 8.5f);

        static string? Words() => Scenes.FindNode("ImageDungeonNpcDialog/TextDialog")?.Get<Label>().Text;
    }

    /// <summary>A place's name fades in and out, and can't be read meanwhile.</summary>
    [Fact]
    public void What_is_announced_is_short_enough_for_its_time()
    {
        const float fades = 1.1f;
        App.Do(() =>
        {
            float news = CsGameConfig.Instance.ContentOpenToastDisplayDuration;
            var place = CsGameConfig.Instance.LocationAreaToastDisplayDuration - fades;
            (string?, string?, float)[] told =
            [
                .. Data.MenuContentList.Where(content => content.IsDisplay).Select(content => (content.Name, content.Description, news)),
                .. CsDungeonKind.All.Where(kind => kind.Exists).Select(kind => (kind.Area.Kind, kind.Area.Name, place)),
                .. Data.MainQuestDungeonList.Select(dungeon => (dungeon.Name, dungeon.Description, place)),
                .. Data.StoryDungeonList.Select(dungeon => (dungeon.Name, dungeon.SubName, place)),
            ];
            // Both texts of an announcement are up together, so their reading time is taken
            // together, and a missing one counts as empty. The message lists all that are too
            // long, not just the first.
            var tooLong = told.Where(text => ReadingTime.Of([text.Item1 ?? "", text.Item2 ?? ""]) > text.Item3).ToArray();
            Assert.True(tooLong.Length == 0, string.Join("\n", tooLong));
        });
    }

    static CsGameData Data => CsGameData.Instance;
}
