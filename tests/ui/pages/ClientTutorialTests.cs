/*
 * Wears the prepared gear, starts the enchanting lesson by opening its page and presses the button
 * it points to, after which the lesson has to be gone and the gear enchanted once.
 */
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Views;

/// <summary>The lesson on enchanting explains the open page and highlights the button to press.</summary>
public sealed class ClientTutorialTests : PageTest
{
    protected override void Prepare(Hero hero)
    {
        hero.Sheet.Level = 20;
        hero.State<MainQuests.Story>().No = 20;
        Game.The<Inventory>().Give(hero, Ids.Item.WhetstoneShard, 5, owned: true, 0);
        Game.The<MainGears>().Give(hero, 1101, owned: true, 0);
    }

    [Fact]
    public void The_first_whetstone_starts_a_lesson()
    {
        // Steps follow each command so that its effect has reached the client before the next line
        // relies on it.
        Me.Do(() => CsCommandEventManager.Instance.SendMainGearEquip(CsGameData.Instance.MyHeroInfo!.HeroMainGearList[0].Id));
        Steps(6);
        // The key joins hero and lesson type, so the setting counts for this hero only.
        Me.Do(() => Settings.Set($"{Me.HeroId}{EnTutorialType.MainGearEnchant}", 1));
        Open(EnMainMenu.MainGear, EnSubMenu.MainGearEnchant);
        Steps(60);
        Assert.True(Me.Shown("PopupTutorial/ImageFrmTuto"));
        Picture("lesson-enchant");
        Tap("MainGearEnchant/ImageBack/ButtonEnchant");
        Steps(30);
        Assert.False(Me.Shown("PopupTutorial"));
        Assert.Equal(1, Me.Do(() => CsGameData.Instance.MyHeroInfo!.HeroMainGearList[0].EnchantLevel));
        Assert.Empty(Me.Errors);
    }
}
