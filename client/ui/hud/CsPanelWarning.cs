/*
 * Once a second, decides whether the glowing image is shown: only while the hero lives, no dialog
 * frame is open and his health is low enough.
 */
namespace Mrvn;

/// <summary>Makes the edges of the screen glow while the hero is close to death.</summary>
public class CsPanelWarning : CsUIView
{
    const float c_flWhole = 10_000;

    Node m_trImageWarning;
    Node? m_trPanelDialogFrame;
    float m_flTime;

    protected override void Created()
    {
        m_trImageWarning = Get<Node>("Image");
        Node.Add<CanvasGroup>().TakesInput = false;
        m_trPanelDialogFrame = Node.Parent!.Find("PanelDialog/Frame");
    }

    protected override void Update()
    {
        if (Time.Now <= m_flTime + 1)
            return;
        UpdateWarning();
        m_flTime = Time.Now;
    }

    void UpdateWarning() => m_trImageWarning.Active = !CsIngameData.Instance.MyHeroDead && !IsTalking && IsWeak;

    bool IsTalking => m_trPanelDialogFrame != null && m_trPanelDialogFrame.Active;

    /// <summary>
    /// The rate counts in ten-thousandths: at 3000, a hero with 300 of 1000 HP is weak. Without a
    /// hero, or with a MaxHp of 0, nothing is divided and the answer is no.
    /// </summary>
    static bool IsWeak =>
        CsGameData.Instance.MyHeroInfo is { MaxHp: > 0 } hero
        && (float)hero.Hp / hero.MaxHp <= CsGameConfig.Instance.DeadWarningDisplayHpRate / c_flWhole;
}
