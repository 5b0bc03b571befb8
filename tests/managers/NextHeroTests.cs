/*
 * Checks that a running client forgets one hero when the player enters with another. ChooseAnother
 * creates Bo through a separate login and switches the same client over to him, so whatever is
 * left in its managers would show. The largest test lets the first hero do a lot in Live, takes a
 * picture of the client's state with Know, and compares it with that of a client newly started for
 * Bo. The others look for single leftovers: messages, whispers and an automatic walk.
 */
using System.Reflection;
using ClientCommon;
using Mrvn;
using SampleWorld;
using Server;
using Tests.Evenings;
using Tests.Events;
using Tests.Ingame;

namespace Tests.Managers;

/// <summary>The player returns to the intro and enters with another hero without restarting the program.</summary>
public sealed class NextHeroTests : SceneTest
{
    /// <summary>
    /// Fields that belong to the program and not to a hero; ValuesOf leaves them out of the
    /// comparison.
    /// </summary>
    static readonly string[] s_ofProgram = ["m_enIntroShortCutType", "m_vt2DeviceResolution"];

    protected override Game Open() => new(Setup with { Wild = new(), Luck = new() });

    /// <summary>
    /// The joined client serves only to create Bo and to supply his token and id. Afterwards me is
    /// still the same object, but its hero is Bo.
    /// </summary>
    void ChooseAnother(SceneClient me)
    {
        var bo = Join();
        bo.LogIn();
        bo.Create("Bo", Ids.Job.Witch);
        me.Change(bo.Token, bo.HeroId, () => Steps(1));
        Until(() => me.Stands);
        Steps(30);
    }

    /// <summary>The client must know the same as one that was started for the second hero alone.</summary>
    [Fact]
    public void Nothing_of_the_previous_hero_is_remembered()
    {
        // The level, money, story and mount are given beforehand because Live has to get through
        // housekeeping, a guild and a dungeon.
        var me = Play("Ayla", equip: hero =>
        {
            (hero.Sheet.Level, hero.Sheet.Gold, hero.Sheet.OwnDia, hero.State<MainQuests.Story>().No) = (30, 1_000_000, 1000, 30);
            Game.The<Mounts>().Give(hero, Ids.Mount.SnowStag);
        });
        Live(me);
        ChooseAnother(me);
        // Must be taken before the Return, which replaces the client under test. Both sides wait
        // 30 steps after entering, so that they are compared at a similar moment.
        var known = Know(me);
        me = Return(me);
        Steps(30);
        // Zip pairs the entries by position, which works because Know sorts the managers by name.
        // Each difference is reported with the manager's name in front.
        var left = known
            .Zip(Know(me))
            .SelectMany(pair => Memory.Differences(pair.First.Value, pair.Second.Value).Select(line => $"{pair.First.Key}.{line}"));
        Assert.False(left.Any(), string.Join("\n", left));
    }

    /// <summary>Whether the message is still unread, or waits for the answer to a question.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void Nobody_is_told_what_others_have_decided_about_the_previous_hero(bool isAsked)
    {
        var me = Play("Ayla");
        // With a question already open, the news of the appointment has to wait behind it. In both
        // cases a modal is on screen before the hero is changed.
        if (isAsked)
            me.Do(() => CsGameEventUIToUI.Instance.OnEventConfirm("Sell it?", "Yes", null, "No", null, true));
        me.Hear(new SEBGuildAppointedEventBody { appointeeId = me.HeroId, appointerName = "Cai" });
        Until(() => me.Shown("PanelModal/CommonModal"));
        ChooseAnother(me);
        Assert.False(me.Do(() => CsPanelModal.IsAsking));
    }

    [Fact]
    public void Another_account_does_not_see_the_whispers_of_the_previous_one()
    {
        var me = Play("Ayla");
        var cai = new PDSimpleHero { id = Guid.NewGuid(), name = "Cai" };
        me.Hear(new SEBChattingMessageReceivedEventBody { type = (int)EnChattingType.OneToOne, messages = ["Keep it secret."], sender = cai });
        // One whisper counts twice, since it is kept in the general list and in the list of
        // private messages.
        Assert.Equal(2, Known());
        // Makes the next login belong to another account; it has to be set before the change of
        // hero.
        me.Do(() => CsConfiguration.Instance.User = new(0, "", 0, 0) { UserId = "bo" });
        ChooseAnother(me);
        Assert.Equal(0, Known());

        int Known() => me.Do(() =>
            CsUIData.Instance.ChattingMessageList.Concat(CsUIData.Instance.OneToOneList).Count(message => message.Sender?.HeroId == cai.id)
        );
    }

    /// <summary>
    /// The first hero manages her belongings, founds a guild, plays the story automatically, and leaves in the middle of a dungeon.
    /// </summary>
    void Live(SceneClient me)
    {
        var house = new Household();
        // Goes on until the household has nothing more to do, at most 60 times, with 15 steps
        // after each task for the answers to arrive.
        for (var i = 0; i < 60 && me.Do(house.DoNext); i++)
            Steps(15);
        me.Do(() => CsGuildManager.Instance.SendGuildCreate("Beacon"));
        Steps(6);
        me.Do(() => CsMainQuestManager.Instance.StartAutoPlay());
        Steps(60);
        me.Do(() => CsDungeonKind.Of(EnDungeon.GoldDungeon)!.Cards.First(card => card.Lock == null).Enter(1));
        // The hero must stand in the new scene and the dungeon must be known before automatic play
        // can start there.
        Until(() => me.Stands && me.Do(() => CsDungeonKind.Now) != null);
        me.Do(() => CsDungeonManager.Instance.StartAutoPlay());
        Steps(90);
    }

    /// <summary>The state of all managers, and the plain values shared by the whole program.</summary>
    static KeyValuePair<string, Dictionary<string, string>>[] Know(SceneClient client) => client.Do(() => App.Singles.OfType<CsManager>()
        .Select(manager => KeyValuePair.Create(manager.GetType().Name, Memory.Of(manager)))
        .OrderBy(pair => pair.Key, StringComparer.Ordinal)
        .Append(KeyValuePair.Create(nameof(CsIngameData), ValuesOf(CsIngameData.Instance)))
        .Append(KeyValuePair.Create(nameof(CsUIData), ValuesOf(CsUIData.Instance)))
        .ToArray()
);

    /// <summary>
    /// Compares value types as text. References are left out, and so are floats.
    /// </summary>
    static Dictionary<string, string> ValuesOf(object shared) => shared.GetType().GetFields(BindingFlags.Instance | BindingFlags.NonPublic)
        .Where(field => field.FieldType.IsValueType && field.FieldType != typeof(float) && !s_ofProgram.Contains(field.Name))
        .ToDictionary(field => field.Name, field => field.GetValue(shared)!.ToString()!);

    [Fact]
    public void The_next_hero_does_not_continue_the_previous_heros_walk()
    {
        // The walk is still going on when the hero changes. The player object is looked up again
        // afterwards, so the check concerns Bo's.
        var me = Play("Ayla");
        me.Do(() =>
            CsGameEventToIngame.Instance.OnEventNpcAutoMove(me.Hero.Nation!.NationId, CsGameData.Instance.GetNpcInfo(Ids.Npc.Selma)!)
        );
        Steps(30);
        ChooseAnother(me);
        Assert.False(me.Do(() => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>().IsAutoPlaying));
    }
}
