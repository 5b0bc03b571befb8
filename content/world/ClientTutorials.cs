using WebCommon;

namespace SampleWorld;

sealed partial class WorldBuilder
{
    // The kinds of lessons, numbered as in the client.
    const int FirstStart = 1, Attainment = 2, Driving = 3, Enchanting = 4, Dialog = 6, Interaction = 7;

    // Where the arrow is, as seen from its target. It points the other way.
    const float Right = 90, Left = -90, Above = 180;

    // How much larger the light is around a control that shows its key on the rim.
    const int KeyRoom = 24;

    /// <summary>The client's lessons. The positions are those of the text, measured from the centre of a page of 1280 x 720. The texts leave the hero in view.</summary>
    [Feature]
    void ClientTutorials()
    {
        _data.clientTutorialSteps +=
        [
            Step(FirstStart, 1, "Canvas/PanelJoystick/Joystick", "circle", Right, -250, -70, KeyRoom),
            Step(FirstStart, 2, "Canvas/PanelSkill/ButtonSkill0", "circle", Left, 230, 20, KeyRoom),
            Step(FirstStart, 3, "Canvas/PanelQuest/QuestPartyPanel/Quest/Scroll View/Viewport/Content/MainQuest", "frame", Right, 20, 150),
            Step(Attainment, 1, "Canvas/PanelMenuTop/MenuList/ButtonMenuTop5", "frame", Left, 60, 200),
            Step(Attainment, 2, "Canvas/PanelAttainment/Attainment/ButtonCheck", "frame", Right, 280, -20),
            Step(Driving, 1, "Canvas/PanelSkill/ButtonCartAccelerate", "circle", Above, 230, -130, KeyRoom),
            Step(Enchanting, 1, "Canvas2/MainPopupSubMenu/SubMenu2/MainGearEnchant/ImageBack/ButtonEnchant", "frame", Left, -110, -190),
            Step(Dialog, 1, "Canvas/PanelSkill/ButtonNpcInteraction", "circle", Left, 230, 20, KeyRoom),
            Step(Interaction, 1, "Canvas/PanelSkill/ButtonNpcInteraction", "circle", Left, 230, 20, KeyRoom),
        ];
        // The potion comes right before the first fight. Today's missions are two taps away, where nobody would look for them.
        _data.menuContentTutorialSteps +=
        [
            Opened(Flask, 1, "Canvas/PanelConsumItemMenu/ButtonList/ButtonPotion", "circle", Left, 230, 70, KeyRoom),
            Opened(TodayMissions, 1, "Canvas/PanelMenuTop/MenuList/ButtonMenuTop0", "circle", Left, 60, 200),
            Opened(
                TodayMissions,
                2,
                "Canvas/Popup/PopupMainMenu/ImageDim/ImageBackground/List/ButtonList5/Button23",
                "frame",
                Right,
                20,
                -110
            ),
        ];
    }

    const int TodayMissions = 191, Flask = 3001;

    static WPDClientTutorialStep Step(
        int lesson,
        int step,
        string target,
        string light,
        float arrow,
        float x,
        float y,
        int room = 0
    ) => new()
    {
        tutorialId = lesson,
        step = step,
        textKey = $"LESSON_{lesson}_{step}",
        textXPosition = x,
        textYPosition = y,
        targetTransformPath = target,
        effectName = light,
        effectWidth = room,
        effectHeight = room,
        arrowYRotation = arrow,
    };

    /// <summary>A lesson that starts when a page becomes available to the hero.</summary>
    static WPDMenuContentTutorialStep Opened(
        int content,
        int step,
        string target,
        string light,
        float arrow,
        float x,
        float y,
        int room = 0
    ) => new()
    {
        contentId = content,
        step = step,
        textKey = $"LESSON_PAGE_{content}_{step}",
        textXPosition = x,
        textYPosition = y,
        targetTransformPath = target,
        effectName = light,
        effectWidth = room,
        effectHeight = room,
        arrowZRotation = arrow,
    };
}
