/*
 * Connects the page's buttons and slider to the Meadow node: its music, its hero's wave and its
 * hour. The music button plays "title" only while "village" is playing; silence or another clip
 * leads to "village".
 */
namespace Morvane;

/// <summary>The page of the meadow.</summary>
public sealed class Welcome : Component
{
    protected override void Started()
    {
        var meadow = Scenes.GetNode("Meadow");
        var music = meadow.Get<SoundSource>();
        Get<Button>("Card/ButtonWave").Clicked.Set(Click, () => meadow.Get<Animator>("Hero").Trigger("wave"));
        Get<Button>("Card/ButtonMusic")
            .Clicked.Set(Click, () =>
                music.Change(music.IsPlaying && music.Clip?.Name == "village" ? Assets.Get<Sound>("title") : Assets.Get<Sound>("village"))
            );
        Get<Slider>("Card/SliderHour").Changed.Add(hour => meadow.Get<Air>("Air").Hour = hour);

        void Click() => music.PlayOnce(Assets.Find<Sound>("click"));
    }
}
