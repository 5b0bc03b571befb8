/*
 * Checks the bonuses and rewards of the picture book, the explorer's steps and the biographies.
 * Prepare puts the hero at the end of these paths, with the pages in the bag and the biographies
 * finished but not yet rewarded. The tests then collect step by step, comparing the announced
 * amounts with what the hero gets.
 */
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Promises;

/// <summary>What the pages of the picture book, the explorer's steps and biographies bring.</summary>
public sealed class BookPromises : PromiseTable
{
    const string Explorer = "IllustBook/Display0/";

    protected override void Prepare(Hero hero)
    {
        (hero.Sheet.Level, hero.State<MainQuests.Story>().No) = (30, Data.mainQuests.Length);
        foreach (var page in Data.illustratedBooks)
            Game.The<Inventory>().Give(hero, IllustratedBookFacts.PageItem + page.illustratedBookId, 1, owned: true, 0);
        foreach (var life in Data.biographies)
        {
            // The number of chapters serves as the number of the last quest, which is marked
            // completed so that the reward can be claimed.
            var chapters = Data.biographyQuests.Count(quest => quest.biographyId == life.biographyId);
            hero.State<Biographies.Shelf>().Lives[life.biographyId] = new()
            {
                biographyId = life.biographyId,
                quest = new() { questNo = chapters, completed = true },
            };
        }
    }

    [Fact]
    public void Pages_and_steps_of_the_explorer()
    {
        Open(EnMainMenu.Achievement, EnSubMenu.IllustBook);
        foreach (var page in Data.illustratedBooks)
        {
            var item = IllustratedBookFacts.PageItem + page.illustratedBookId;
            // Taken from the client's game data before the item is used, as the expected gain.
            var bonuses = Me.Do(() => new Amounts(
                from attr in CsGameData.Instance.GetIllustratedBook(page.illustratedBookId)!.IllustratedBookAttrList
                select (attr.Attr.Name, (long)attr.AttrValue.Value)
            ));
            Strengthens($"page {page.illustratedBookId}", bonuses, () =>
            {
                Me.Do(() => CsCommandEventManager.Instance.SendItemUse(Me.Hero.GetInventorySlotByItemId(item)!.Index, 1));
                Settle(9);
            });
        }
        // Goes on as long as the next step can be activated, reading its two bonuses afresh since
        // they belong to that step.
        while (IsReady(Explorer + "ButtonActive"))
        {
            var bonuses = new Amounts();
            for (var i = 0; i < 2; i++)
                bonuses.And(Read($"{Explorer}TextAttrName{i}"), Number(Read($"{Explorer}TextAttrValue{i}")));
            Strengthens(Read(Explorer + "TextName"), bonuses, () => Tap(Explorer + "ButtonActive"));
        }
        // The rewards are arguments, so they are read before the button is tapped.
        Brings("explorer's reward", Shown(Explorer + "RewardGold") + Shown(Explorer + "RewardItem0"), () => Tap(Explorer + "ButtonReward"));
        AllKept();
    }

    [Fact]
    public void Biographies()
    {
        Open(EnMainMenu.Collection, EnSubMenu.Biography);
        for (var i = 0; i < Data.biographies.Length; i++)
        {
            // Rows are named by their position in the list, not by the biography's id.
            Tap($"PopupBiography/Scroll View/Viewport/Content/BiographyItem{i}");
            var reward = Shown("PopupBiography/FrameInfo/FrameReward");
            // An empty reward would leave Brings with nothing to compare, so it is ruled out
            // first.
            Assert.NotEmpty(reward);
            Brings($"biography {i}", reward, () => Tap("PopupBiography/FrameInfo/ButtonFinish"));
        }
        AllKept();
    }
}
