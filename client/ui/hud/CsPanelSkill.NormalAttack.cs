namespace Mrvn;

// The normal attack. Tapping its button begins semi-automatic battle, in which the icon pulses, and ends it once there is nobody left to
// strike. Its key attacks for as long as it is held.
public partial class CsPanelSkill
{
    const float NormalAttackHighlightSpeed = 6;
    const float NormalAttackHighlightScale = 1.06f;
    static readonly Color NormalAttackHighlightColor = new(1, 0.92f, 0.72f);

    CsHeroSkill? m_csHeroSkill;
    bool m_bStrikesByKey;

    /// <summary>The direction in which the player steers; null if he doesn't.</summary>
    float? m_flWay;

    /// <summary>
    /// While holding the key, the player has turned away from the enemy, for example out of a red ring. The attack continues afterwards.
    /// Whoever was running before he pressed the key wants to fight.
    /// </summary>
    bool m_bTurnedAway;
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
        var bFightsOn = !m_bStrikesByKey && CanFightOn();
        switch (CsMyPlayer.FightMode)
        {
            case EnBattleMode.None when bFightsOn && !IsRefused: CsMyPlayer.Begin(CsFight.AgainstEverybody); break;
            case EnBattleMode.Manual when bFightsOn && !HasFoe && !IsRefused: CsMyPlayer.Begin(CsFight.None); break;
            default: Strike(); break; // who taps on and on wants one more blow each time
        }
    }

    bool CanFightOn() =>
        CsConfiguration.Instance.GetSettingKey(EnPlayerPrefsKey.AutoNormalAttack) != 0 && CanToggleSemiAutoBattle();

    /// <summary>
    /// The player has clicked on a skill. The hero uses it and then fights on, as after a click on the enemy himself. With keys, the player
    /// decides about each blow.
    /// </summary>
    void FightOnAfterSkill()
    {
        if (
            CsIngameData.Instance.Fight == CsFight.None
            && CanFightOn()
            && !Data.JoystickDragging // he would turn round as soon as the player stops steering
            && CsMyPlayer.Is(hero => hero.IsTargetEnemy && !hero.IsAutoPlaying)
        )
            CsMyPlayer.Begin(CsFight.AgainstThisOne);
    }

    static bool HasFoe => CsMyPlayer.Is(hero => hero.HasFoe);

    /// <summary>The player means a rival who can't be attacked, and is told why.</summary>
    static bool IsRefused => CsMyPlayer.Is(hero => hero.TellsWhyNot());

    void OnEventStrikeTarget()
    {
        if (m_buttonSkiil0 != null && m_buttonSkiil0.Node.ActiveInTree)
            m_buttonSkiil0.Click();
    }

    void StrikeOnByKey()
    {
        m_bStrikesByKey &=
            m_buttonSkiil0 != null && Input.IsHeld(m_buttonSkiil0.Get<Shortcut>().Key) && Ui.CanBePressedByKey(m_buttonSkiil0.Node);
        if (Data.MyHeroTransform == null || Data.MyHeroTransform.Find<CsMyPlayer>() is not { } hero)
            return;
        var flWay = Data.JoystickDragging ? Data.JoystickAngle : (float?)null;
        if (flWay != m_flWay)
            (m_flWay, m_bTurnedAway) = (flWay, hero.IsSteeredAway);
        m_bTurnedAway &= m_bStrikesByKey;
        if (m_bStrikesByKey && !m_bTurnedAway)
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
