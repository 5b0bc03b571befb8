namespace Mrvn;

// The normal attack. Tapping its button begins semi-automatic battle, in which the icon pulses, or ends it. Its key attacks for as long as
// it is held.
public partial class CsPanelSkill
{
    const float NormalAttackHighlightSpeed = 6;
    const float NormalAttackHighlightScale = 1.06f;
    static readonly Color NormalAttackHighlightColor = new(1, 0.92f, 0.72f);

    /// <summary>A player who taps again this soon wants to strike, not to switch the fight on and off.</summary>
    const float c_flHammering = 0.5f;

    CsHeroSkill? m_csHeroSkill;
    bool m_bStrikesByKey;
    float m_flTapped = -c_flHammering;
    Image? m_imageNormalAttackIcon;
    bool m_bNormalAttackHighlight;
    Color? m_colorNormalAttackIcon;
    float m_flNormalAttackIconScale = 1;
    float m_flNormalAttackHighlightTime;

    /// <summary>The main quest has transformed the hero into a monster.</summary>
    bool m_bMonsterTransformation;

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
            $"##@@ OnClickNormalAttackButton mode={CsMyPlayer.FightMode} hasHeroSkill={m_csHeroSkill != null} monsterTransform={m_bMonsterTransformation} btnActive={strActive}"
        );
        UI.PlayButtonSound();
        m_bStrikesByKey |= IsPressedByKey; // also if the player clicks on an enemy while he holds the key
        var bSwitches = !m_bStrikesByKey && Time.Now - m_flTapped >= c_flHammering && CanToggleSemiAutoBattle()
            && CsConfiguration.Instance.GetSettingKey(EnPlayerPrefsKey.AutoNormalAttack) != 0;
        if (!m_bStrikesByKey)
            m_flTapped = Time.Now;
        switch (CsMyPlayer.FightMode)
        {
            case EnBattleMode.None when bSwitches: CsMyPlayer.Begin(CsFight.AgainstEverybody); break;
            case EnBattleMode.Manual when bSwitches: CsMyPlayer.Begin(CsFight.None); break;
            default: Strike(); break;
        }
    }

    void OnEventStrikeTarget()
    {
        if (m_buttonSkiil0 == null || !m_buttonSkiil0.Node.ActiveInTree)
            return;
        if (CsMyPlayer.FightMode == EnBattleMode.None)
            m_buttonSkiil0.Click();
        else
            Strike();
    }

    void StrikeOnByKey()
    {
        m_bStrikesByKey &=
            m_buttonSkiil0 != null && Input.IsHeld(m_buttonSkiil0.Get<Shortcut>().Key) && Ui.CanBePressed(m_buttonSkiil0.Node);
        if (m_bStrikesByKey && Data.MyHeroTransform != null)
            (m_strikeAsMonster ?? Strike)();
    }

    bool IsPressedByKey => m_buttonSkiil0 != null && m_buttonSkiil0.Find<Shortcut>() is { IsPressing: true };

    /// <summary>A skill that the player has already chosen comes first, then the attack goes on.</summary>
    void Strike()
    {
        if (!CsMyPlayer.Is(hero => hero.SkillStatus.IsOtherSkillNext(m_csHeroSkill?.JobSkill)))
            OnClickSkill(m_csHeroSkill);
    }

    /// <summary>During a lesson a tap is a single attack, so that the hero doesn't run off to fight.</summary>
    bool CanToggleSemiAutoBattle() =>
        m_csHeroSkill != null
        && !m_bMonsterTransformation
        && m_buttonSkiil0 != null
        && m_buttonSkiil0.Node.ActiveInTree
        && !ToIngame.IsTutorialShowing;

    static void StopManualAutoAttack()
    {
        if (CsMyPlayer.FightMode == EnBattleMode.Manual)
            CsMyPlayer.Begin(CsFight.None);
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
