using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Ingame;

/// <summary>What the player does by hand: the button beside the attack, the gauge, and what people say.</summary>
public sealed class InteractionRoadTests : SceneTest
{
    const string Button = "PanelSkill/ButtonNpcInteraction", Gauge = "PanelInteraction/InteractionSlider";

    static void Hit(SceneClient client, Key key)
    {
        client.App.Input.KeyDown(key);
        client.App.Input.KeyUp(key);
    }

    string Icon(SceneClient client) => client.Do(() => CsOffers.Instance.Offer?.Icon ?? "");

    [Fact]
    public void A_herb_is_picked_by_hand_beside_the_attack()
    {
        var client = Play("Ayla", equip: hero => hero.State<MainQuests.Story>().No = 3);
        var herb = client.Do(() => CsGameData.Instance.MainQuestList.Find(quest => quest.MainQuestNo == 3)!.TargetPosition);
        client.Walk(herb);
        Until(() => client.Shown(Button), 60);
        Until(() => client.Do(() => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>().IsStateIdle));
        Assert.True(client.Shown("PanelSkill/ButtonSkill0"));
        Hit(client, Key.E);
        Until(() => client.Shown(Gauge));
        Assert.False(client.Shown(Button));
        Assert.Equal("Picking", client.Do(() => Scenes.GetNode(Gauge).Get<Label>("TextState").Text));
        Until(() => client.Do(() => CsMainQuestManager.Instance.ProgressCount) == 1);
        Until(() => !client.Shown(Gauge));
        Assert.False(client.Errors.Any(), string.Join("\n", client.Errors));
    }
}
