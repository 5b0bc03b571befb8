namespace Tools;

/// <summary>Words for the program's <c>--do</c> that lead from its start into the world.</summary>
static class Ways
{
    public const string Title = "see Lobby/ButtonLoginServer", World = "see Canvas/PanelQuest";
    const string Confirm = "click PanelModal/CommonModal/Buttons/Button1";

    /// <summary>Whoever plays for the first time makes an account and a hero.</summary>
    public static string First(string name) =>
        $"see Trailer/ButtonSkip; click Trailer/ButtonSkip; click ButtonAllSelect; click ButtonNext; {Title}; click ButtonLoginServer; click ButtonGuest; {Confirm}; click ButtonTouch; "
        + "click ServerListContent/1; click ButtonTouch; click CharacterCreate/ButtonNext; click CharacterCustomizing/PopupCustomizing/ButtonNext; click ButtonNation1; click ButtonCreateCharacter; "
        + $"click Tutorial/ButtonSkip; click TextGridInput/InputField; type {name}; click PopupCheck/ButtonOk; {Confirm}; {World}; wait 60";

    public const string Again = $"see Trailer/ButtonSkip; click Trailer/ButtonSkip; {Title}; click ButtonTouch; {World}";
}
