namespace Mrvn;

// The normal attack. Tapping its button toggles semi-automatic battle, in which the icon pulses. Its key attacks for as long as it is held.
public partial class CsPanelSkill
{
    const float NormalAttackHighlightSpeed = 6;
    const float NormalAttackHighlightScale = 1.06f;
    static readonly Color NormalAttackHighlightColor = new(1, 0.92f, 0.72f);

    CsHeroSkill? m_csHeroSkill;
    bool m_bStrikesByKey;
    Image? m_imageNormalAttackIcon;
    bool m_bNormalAttackHighlight;
    Color? m_colorNormalAttackIcon;
    float m_flNormalAttackIconScale = 1;
    float m_flNormalAttackHighlightTime;

    /// <summary>The main quest has transformed the hero into a monster.</summary>
    bool m_bMonsterTransformation;

    static EnBattleMode BattleMode => CsIngameData.Instance.AutoBattleMode;

    void BindNormalAttackButton(CsHeroSkill csHeroSkill)
    {
        m_csHeroSkill = csHeroSkill;
        if (Find<Button>(c_strButtonSkill + "0") is { } button)
            button.Clicked.Set(OnClickNormalAttackButton);
    }

    void OnClickNormalAttackButton()
    {
        var strActive = m_buttonSkiil0 == null ? "nullBtn" : m_buttonSkiil0.Node.ActiveInTree.ToString();
        Log.Info(
            $"##@@ OnClickNormalAttackButton mode={BattleMode} hasHeroSkill={m_csHeroSkill != null} monsterTransform={m_bMonsterTransformation} btnActive={strActive}"
        );
        UI.PlayButtonSound();
        m_bStrikesByKey = m_buttonSkiil0 != null && m_buttonSkiil0.Find<Shortcut>() is { IsPressing: true };
        if (
            m_bStrikesByKey
            || CsConfiguration.Instance.GetSettingKey(EnPlayerPrefsKey.AutoNormalAttack) == 0
            || !CanToggleSemiAutoBattle()
            || BattleMode == EnBattleMode.Auto
        )
            OnClickSkill(m_csHeroSkill);
        else
            SetBattleMode(BattleMode == EnBattleMode.Manual ? EnBattleMode.None : EnBattleMode.Manual);
    }

    void StrikeOnByKey()
    {
        m_bStrikesByKey &=
            m_buttonSkiil0 != null && Input.IsHeld(m_buttonSkiil0.Get<Shortcut>().Key) && Ui.CanBePressed(m_buttonSkiil0.Node);
        if (m_bStrikesByKey && !IsBusyOtherwise)
            OnClickSkill(m_csHeroSkill);
    }

    /// <summary>
    /// While holding the key, the player has chosen another skill or steers away from the enemy. The attack continues afterwards.
    /// </summary>
    bool IsBusyOtherwise =>
        Data.MyHeroTransform != null
        && Data.MyHeroTransform.Find<CsMyPlayer>() is { } hero
        && (hero.SkillStatus.IsOtherSkillNext(m_csHeroSkill?.JobSkill) || hero.IsSteeredAway);

    /// <summary>During a lesson a tap is a single attack, so that the hero doesn't run off to fight.</summary>
    bool CanToggleSemiAutoBattle() =>
        m_csHeroSkill != null
        && !m_bMonsterTransformation
        && m_buttonSkiil0 != null
        && m_buttonSkiil0.Node.ActiveInTree
        && !ToIngame.IsTutorialShowing;

    static void SetBattleMode(EnBattleMode enBattleMode)
    {
        ToIngame.OnEventAutoBattleStart(enBattleMode);
        Hub.OnEventChangeAutoBattleMode(CsIngameData.Instance.AutoBattleMode); // a hero who has just fallen won't fight
    }

    static void StopManualAutoAttack()
    {
        if (BattleMode == EnBattleMode.Manual)
            SetBattleMode(EnBattleMode.None);
    }

    void OnEventPlayerPrefsKeySet(EnPlayerPrefsKey enPlayerPrefsKey, int nValue)
    {
        if (enPlayerPrefsKey == EnPlayerPrefsKey.AutoNormalAttack && nValue == 0)
            StopManualAutoAttack();
    }

    void OnEventChangeAutoBattleMode(EnBattleMode enBattleMode) => UpdateNormalAttackHighlight(enBattleMode == EnBattleMode.Manual);

    // Pulsing icon

    bool GetNormalAttackIcon(out Image icon)
    {
        if (m_imageNormalAttackIcon == null)
            m_imageNormalAttackIcon = Find<Image>("ButtonSkill0/ImageIcon");
        icon = m_imageNormalAttackIcon!;
        return icon != null;
    }

    void UpdateNormalAttackHighlight(bool bActive)
    {
        if (bActive == m_bNormalAttackHighlight || !GetNormalAttackIcon(out var icon))
            return;
        m_bNormalAttackHighlight = bActive;
        if (bActive)
            (m_flNormalAttackHighlightTime, m_colorNormalAttackIcon, m_flNormalAttackIconScale) = (0, icon.Color, icon.Rect.Scale);
        else
            (icon.Color, icon.Rect.Scale) = (m_colorNormalAttackIcon, m_flNormalAttackIconScale);
    }

    void UpdateNormalAttackHighlightPulse()
    {
        if (!m_bNormalAttackHighlight || !GetNormalAttackIcon(out var icon))
            return;
        m_flNormalAttackHighlightTime += Time.RealDelta;
        var p = Math.Clamp(0.5f + 0.5f * MathF.Sin(NormalAttackHighlightSpeed * m_flNormalAttackHighlightTime), 0, 1);
        icon.Rect.Scale = m_flNormalAttackIconScale * (1 + p * (NormalAttackHighlightScale - 1));
        icon.Color = Mix(m_colorNormalAttackIcon ?? Color.White, NormalAttackHighlightColor, p);
    }

    static Color Mix(Color a, Color b, float p) =>
        new(a.R + (b.R - a.R) * p, a.G + (b.G - a.G) * p, a.B + (b.B - a.B) * p, a.A + (b.A - a.A) * p);
}
