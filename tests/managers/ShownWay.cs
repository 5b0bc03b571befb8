using Mrvn;

namespace Tests.Managers;

/// <summary>
/// Some quests and one dungeon only show the way. The player then holds the joystick's ring until the hero is there, and presses the button
/// to talk or to use something.
/// </summary>
static class ShownWay
{
    const string Button = "PanelSkill/ButtonNpcInteraction";
    const float Near = 1.5f;

    /// <summary>To be called again and again.</summary>
    public static void Walk()
    {
        var data = CsGameData.Instance;
        if (data.MyHeroTransform == null)
            return;
        var hero = data.MyHeroTransform.Get<CsMyPlayer>();
        var isShown = hero is { Dead: false, AutoPlay: CsPlayThemeQuest { Walks: false } or CsPlayThemeDungeonDragonNest }
            && !CsPanelToast.IsTalking;
        data.JoystickDown = isShown && Scenes.FindFirst<CsWayPointObject>() is { WayPointType: not EnWayPointType.None } way
            && Vector3.Distance(hero.Node.Position, way.WayPointPos) > ReachOf(way, data.JoystickDown);
        if (isShown && !data.JoystickDown && hero.IsStateIdle && Scenes.FindNode(Button) is { ActiveInTree: true } button)
            App.Current.Input.Tap(button);
    }

    /// <summary>Into the middle of a hunt, which may then lead him anywhere inside the ring.</summary>
    static float ReachOf(CsWayPointObject way, bool isWalking) => way.WayPointType != EnWayPointType.Battle ? Near
        : isWalking ? way.Radius / 2 : way.Radius;
}
