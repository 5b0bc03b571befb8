using Mrvn;

namespace Tests.Events;

public class HubTests : ClientTest
{
    [Fact]
    public void A_question_gets_the_last_answer_and_without_anybody_there_none()
    {
        var world = CsGameEventToIngame.Instance;
        Assert.False(world.OnEventReturnScrollUseStart());
        world.EventReturnScrollUseStart += () => false;
        world.EventReturnScrollUseStart += () => true;
        Assert.True(world.OnEventReturnScrollUseStart());
        Assert.Null(CsGameEventToUI.Instance.OnEventCreateNpcHUD(1));
        Assert.Equal(Guid.Empty, CsGameEventUIToUI.Instance.OnEventGetSelectedCreature());
    }

    [Fact]
    public void Tutorials_overlap()
    {
        var world = CsGameEventToIngame.Instance;
        world.PushTutorialShowing(false);
        world.PushTutorialShowing(true);
        world.PushTutorialShowing(true);
        world.PushTutorialShowing(false);
        Assert.True(world.IsTutorialShowing);
        world.PushTutorialShowing(false);
        Assert.False(world.IsTutorialShowing);
    }
}
