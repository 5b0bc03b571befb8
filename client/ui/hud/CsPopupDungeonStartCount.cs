/*
 * Counts down to the moment set by DisplayStartCount, changes the picture when another whole
 * second has passed, and destroys its node afterwards.
 */
namespace Mrvn;

/// <summary>Shows the countdown to the start in large numbers.</summary>
public class CsPopupDungeonStartCount : HudPanel
{
    const int c_nGo = 0;

    float m_flLimitTime;
    int m_nShown = int.MaxValue;

    public void DisplayStartCount(float flLimitTime) => m_flLimitTime = Time.Real + flLimitTime;

    protected override void Update()
    {
        // Floor turns -0.2 into -1, so the panel goes as soon as the time is up. A plain cast
        // would give 0 and keep "go" for another second.
        var nLeft = (int)MathF.Floor(m_flLimitTime - Time.Real);
        if (nLeft < c_nGo)
            Node.Destroy();
        else if (nLeft != m_nShown)
            Show(m_nShown = nLeft);
    }

    void Show(int nLeft)
    {
        var image = Get<Node>("ImageBackground/ImageCount");
        image.Active = false; // restarts the animation for each number
        UI.SetImage(image, "GUI/PopupDungeon/ico_count_" + (nLeft > c_nGo ? nLeft : "go"));
        image.Active = true;
    }
}
