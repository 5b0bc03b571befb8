/*
 * Plays a whole biography through the client's own buttons and checks the biography data. The
 * first test uses an item, opens the page that this unlocks, starts the story and then calls
 * PlayUntil for one stage after another, with Return between stages so that progress has to
 * survive a new client. It shares the client Me, which must be replaced by the result of Return
 * before the next step. The second test only reads the data tables.
 */
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Managers;

/// <summary>An item unlocks a biography, which can be read once it has been played to the end.</summary>
public sealed class BiographyTests : QuestRoad
{
    const string Line = "PanelBiography/ImageBackground/", Page = "PopupBiography/FrameInfo/";

    static CsBiographyManager Lives => CsBiographyManager.Instance;
    static CsHeroBiographyQuest? Quest(int life) => Lives.GetHeroBiographyQuest(life);

    /// <summary>
    /// Condition and health are checked together: done is only evaluated while IsUnhurt() holds, so
    /// a stage can't pass with a hurt hero.
    /// </summary>
    void PlayUntil(int life, Func<bool> done) =>
        Play($"Biography{life}", EnQuestType.Biography, () => IsUnhurt() && done(), seconds: 900, param: life);

    [Fact]
    public void A_biography_is_played_quest_by_quest()
    {
        Begin(bag: (SampleWorld.BiographyFacts.Lantern, 2));
        Use(SampleWorld.BiographyFacts.Lantern);
        Until(() => Me.Shown(Line + "ButtonOpen"));
        Tap(Line + "ButtonOpen");
        Until(() => Me.Shown(Page + "ButtonStart"));
        Steps(60);
        Views.UiTest.Picture(Me.App, "life");
        Tap(Page + "ButtonStart");
        Until(() => Ask(() =>
        {
            AutoPlayTests.AnswerTalks(); // he walks to whoever gives the first quest
            return Quest(1) != null;
        }), 120);
        Assert.Equal(
            EnQuestRole.Gives,
            Ask(() => CsQuestKinds.Instance.Get(EnQuestType.Biography).RoleOf(Quest(1)!.BiographyQuest!.TargetNpc.NpcId))
        ); // she has a story to tell
        PlayUntil(1, () => Quest(1)?.QuestNo == 2); // told by Maud; the next quest starts automatically
        Me = Return(Me);
        PlayUntil(1, () => Quest(1)!.QuestNo == 3 && Quest(1)!.ProgressCount >= 1);
        Me = Return(Me);
        PlayUntil(1, () => Quest(1)!.QuestNo == 4 && Quest(1)!.ProgressCount >= 2);
        Me = Return(Me);
        PlayUntil(1, () => Quest(1) is { QuestNo: 4, Completed: true });
        Steps(10);
        // Once the last quest is completed, automatic play has to be off and the board entry gone,
        // although the reward is still unclaimed.
        Assert.False(Ask(() => Lives.Auto) || IsOnBoard("Biography1"));

        Tap(Line + "ButtonComplete");
        Until(() => Ask(() => Lives.GetHeroBiography(1)!.Completed));
        Steps(2);
        // Two lanterns were given and one was used to unlock the biography, so one is left; the
        // three pouches are the reward.
        Assert.Equal(
            (3, 1, false),
            (
                Me.Hero.GetItemCount(Ids.Item.GoldPouch),
                Me.Hero.GetItemCount(SampleWorld.BiographyFacts.Lantern),
                Me.Shown(Line + "ButtonComplete")
            )
        );
        AssertNoErrors();
    }

    [Fact]
    public void Whoever_the_hero_is_sent_to_has_something_to_tell() => Assert.All(
        Data.biographyQuests.Where(quest => quest.type == SampleWorld.BiographyFacts.Talk),
        quest =>
        {
            // First throws if there is no following quest, so a biography can't end with a quest
            // of this type. For quest 1, the target must either complete quest 1 or start quest 2.
            var next = Data.biographyQuests.First(next => (next.biographyId, next.questNo) == (quest.biographyId, quest.questNo + 1));
            Assert.Contains(quest.targetNpcId, new[] { quest.completionNpcId, next.startNpcId });
        }
    );
}
