namespace Mrvn;

public partial class CsPanelToast
{
    const float c_flToClick = 1;

    /// <summary>When the player has last pressed something, and when somebody has last talked to him.</summary>
    float m_flPressed = float.MinValue, m_flTalk = float.MinValue;

    /// <summary>What is told now may be the answer. After the press that ends a talk, it's the quest's thanks.</summary>
    bool HasJustPressed =>
        (App.Input.IsKeyPressing ? Time.Now : m_flPressed) is var flPressed
        && Time.Now < flPressed + c_flToClick
        && flPressed > m_flTalk + c_flBetweenTexts;

    void WatchPlayer()
    {
        if (IsTalking)
            m_flTalk = Time.Now;
        if (Input.WasPressed && Ui.Hit(Input.Position) is var pressed && pressed != null)
            OnPressed(pressed);
    }

    void OnPressed(Node pressed) => m_flPressed = Time.Now;
}
