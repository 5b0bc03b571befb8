using ClientCommon;
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Ingame;

/// <summary>What follows the last quest of the story: a cutscene for every player, a title and a coat, and lamps that need oil.</summary>
public sealed class StoryEndTests : SceneTest
{
    const string Film = "Canvas2/PopupList/FilmWords";

    static readonly int[] s_keepsakes = [CostumeFacts.CostumeItem + CostumeFacts.FiveLands, TitleFacts.TitleItem + TitleFacts.Keeper];

    readonly List<string> _toasts = [];

    /// <summary>Next to Marn at the maximum level, with the last quest ready to be turned in.</summary>
    protected override void Prepare(Hero hero)
    {
        (hero.Sheet.Level, hero.Sheet.ContinentId, hero.Sheet.Position) = (30, Ids.Continent.Brookhollow, new(-1.8f, 1.18f, -8));
        (hero.State<MainQuests.Story>().No, hero.State<MainQuests.Story>().Progress) = (Data.mainQuests[^1].mainQuestNo, 1);
    }

    static bool HasScreen(SceneClient me) =>
        me.Do(() =>
            Scenes.GetNode("MainUI/Canvas").Get<Canvas>() is { TakesInput: true, Rect.Alpha: 1 } && !CsIngameData.Instance.Directing
        );

    SceneClient End()
    {
        var me = Play("Ayla");
        Steps(60);
        me.Do(() =>
        {
            CsGameEventUIToUI.Instance.EventToastMessage += (_, text) => _toasts.Add(text);
            CsMainQuestManager.Instance.SendMainQuestComplete();
        });
        Until(() => me.Shown(Film));
        Assert.False(HasScreen(me));
        return me;
    }

    void AssertOver(SceneClient me)
    {
        Until(() => !me.Shown(Film) && HasScreen(me));
        Settle();
        me = Return(me);
        Steps(120);
        Assert.False(me.Shown(Film));
        Assert.Empty(me.Errors);
    }

    [Fact]
    public void Completing_the_last_quest_shows_the_ending()
    {
        var me = End();
        me.Do(() => CsGameEventUIToUI.Instance.OnEventToastSystem("News"));
        me.Do(() => CsGameEventUIToUI.Instance.OnEventMyHeroLevelUp());
        Until(() => !me.Do(() => CsPanelFade.IsDark));
        Steps(9);
        Assert.Equal((0, false), (me.Do(() => Scenes.GetNode("PanelToast/SystemToast").Rect.Alpha), me.Shown("PanelToast/LevelUpToast")));
        var lines = new HashSet<string>();
        Until(
            () => !me.Shown(Film) || !lines.Add(me.Do(() => Scenes.GetNode(Film + "/TextLine").Get<Label>().Text)) && !me.Shown(Film),
            90
        );
        Assert.Equal(10, lines.Count);
        Assert.All(s_keepsakes, item => Assert.Equal(1, me.Do(() => me.Hero.GetItemCount(item))));
        Assert.DoesNotContain(_toasts, text => text.StartsWith("+0"));
        AssertOver(me);
    }

    [Fact]
    public void An_interrupted_ending_is_shown_again_later_and_can_be_skipped()
    {
        var me = End();
        Reconnect(me);
        Until(() => !me.Do(() => CsIngameData.Instance.ActiveScene));
        Assert.False(me.Shown(Film));
        Until(() => me.Stands && me.Shown(Film));
        me = Return(me); // on another machine the server has to know it
        Until(() => me.Shown(Film));
        me.Do(() => App.Current.Input.Tap(Scenes.GetNode(Film + "/ButtonSkip")));
        AssertOver(me);
    }

    [Fact]
    public void Earlier_finishers_get_the_title_and_coat_by_mail_and_can_see_the_ending()
    {
        var me = Play("Ayla", equip: hero => hero.State<MainQuests.Story>().IsCompleted = true);
        Assert.Single(
            me.Do(() =>
                me
                    .Hero.MailList.Where(mail => mail.MailAttachmentList.Select(gift => gift.Item.ItemId).SequenceEqual(s_keepsakes))
                    .ToArray()
            )
        );
        Steps(60);
        me.Do(() => CsGameEventToUI.Instance.OnEventArrivalNpcByTouch(Ids.Npc.Marn));
        Until(() =>
            me.Shown("PanelDialog/Frame")
            && me.Do(() => Scenes.FindNode("PanelDialog/Frame/Button0") is { } again && Ui.CanBePressed(again))
        );
        me.Do(() => App.Current.Input.Tap(Scenes.GetNode("PanelDialog/Frame/Button0")));
        Until(() => me.Shown(Film));
        me = Return(me);
        Assert.Single(me.Do(() => me.Hero.MailList.Where(mail => mail.MailAttachmentList.Count == 2).ToArray()));
    }

    [Fact]
    public void Each_day_another_lamp_needs_oil()
    {
        var me = Play("Ayla", equip: hero => hero.State<MainQuests.Story>().IsCompleted = true);
        int[] Lamps() =>
            me.Do(() =>
                CsSubQuestManager
                    .Instance.GetAcceptionSubQuestList()
                    .Select(held => held.SubQuest.QuestId)
                    .Where(LampFacts.IsTurn)
                    .ToArray()
            );
        var today = Assert.Single(Lamps());
        // The quest list's "Go" button leads there.
        const string go = "InfoBack/ButtonAutoStart";
        me.Do(() => CsGameEventUIToUI.Instance.OnEventPopupOpen(EnMainMenu.QuestList, EnSubMenu.Receipt, null));
        Until(() => me.Do(() => Scenes.FindNode(go) is { } button && Ui.CanBePressed(button)));
        me.Tap(go);
        Until(() => me.Do(() => CsSubQuestManager.Instance.AutoHeroSubQuest?.SubQuest.QuestId == today) && !me.Shown(go));
        Clock.Pass(TimeSpan.FromDays(1).TotalSeconds);
        Steps(10);
        Assert.Equal([today], Lamps()); // that lamp is still waiting
        Game.Run(() => Game.People.Hero(me.HeroId)!.State<SubQuests.Book>().Quests[today].status = 1);
        Clock.Pass(TimeSpan.FromDays(1).TotalSeconds);
        me = Return(me);
        Assert.NotEqual(today, Assert.Single(Lamps()));
    }
}
