/*
 * Checks what the server grants once the story is over, using a hero whom Prepare places at the
 * last main quest. One test turns the quest in through the client; the others set IsCompleted
 * before the login, as for a hero who finished earlier. Return gives the test a new client, which
 * replaces the old one in me.
 */
using ClientCommon;
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Ingame;

/// <summary>What follows the last quest of the story: a title, a coat, and lamps that need oil.</summary>
public sealed class StoryEndTests : SceneTest
{
    /// <summary>
    /// The order matters: the mail test compares attachments with SequenceEqual, so the costume
    /// must come before the title.
    /// </summary>
    static readonly int[] s_keepsakes = [CostumeFacts.CostumeItem + CostumeFacts.FiveLands, TitleFacts.TitleItem + TitleFacts.Keeper];

    /// <summary>Next to Marn at the maximum level, with the last quest ready to be turned in.</summary>
    protected override void Prepare(Hero hero)
    {
        (hero.Sheet.Level, hero.Sheet.ContinentId, hero.Sheet.Position) = (30, Ids.Continent.Brookhollow, new(-1.8f, 1.18f, -8));
        (hero.State<MainQuests.Story>().No, hero.State<MainQuests.Story>().Progress) = (Data.mainQuests[^1].mainQuestNo, 1);
    }

    [Fact]
    public void Completing_the_last_quest_gives_a_title_and_a_coat()
    {
        var me = Play("Ayla");
        Steps(60);
        me.Do(() => CsMainQuestManager.Instance.SendMainQuestComplete());
        Until(() => me.Do(() => CsMainQuestManager.Instance.MainQuestState == EnMainQuestState.Completed));
        Steps(60);
        Assert.All(s_keepsakes, item => Assert.Equal(1, me.Do(() => me.Hero.GetItemCount(item))));
        Assert.Empty(me.Errors);
    }

    [Fact]
    public void Earlier_finishers_get_the_title_and_coat_by_mail_once()
    {
        var me = Play("Ayla", equip: hero => hero.State<MainQuests.Story>().IsCompleted = true);
        // The first pass checks the mail after the first login, the second after Return. A second
        // grant would make two matching mails, and Single would fail.
        for (var visit = 0; visit < 2; visit++, me = Return(me))
            Assert.Single(me.Do(() => me.Hero.MailList.Where(IsOfKeepsakes).ToArray()));

        static bool IsOfKeepsakes(CsMail mail) => mail.MailAttachmentList.Select(gift => gift.Item.ItemId).SequenceEqual(s_keepsakes);
    }

    [Fact]
    public void Each_day_another_lamp_needs_oil()
    {
        var me = Play("Ayla", equip: hero => hero.State<MainQuests.Story>().IsCompleted = true);
        // Reads the client's accepted quests afresh at each call and keeps the ids that LampFacts
        // counts as turns.
        int[] Lamps() =>
            me.Do(() =>
                CsSubQuestManager
                    .Instance.GetAcceptionSubQuestList()
                    .Select(held => held.SubQuest.QuestId)
                    .Where(LampFacts.IsTurn)
                    .ToArray()
            );
        var today = Assert.Single(Lamps());
        Clock.Pass(TimeSpan.FromDays(1).TotalSeconds);
        Steps(10);
        Assert.Equal([today], Lamps()); // that lamp is still waiting
        // The status is changed on the server only. The next day then brings another lamp, which
        // the client that comes back with Return must hold as its only one.
        Game.Run(() => Game.People.Hero(me.HeroId)!.State<SubQuests.Book>().Quests[today].status = 1);
        Clock.Pass(TimeSpan.FromDays(1).TotalSeconds);
        me = Return(me);
        Assert.NotEqual(today, Assert.Single(Lamps()));
    }
}
