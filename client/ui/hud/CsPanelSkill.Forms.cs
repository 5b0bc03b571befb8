namespace Mrvn;

// Decides which buttons to show: the hero's own skills, or those of his mount or transformation. Only the current form is remembered, so
// that the right buttons return however it ends.
public partial class CsPanelSkill
{
    const int c_nSecondMonsterSlot = 3;

    /// <summary>The monster the hero has been transformed into.</summary>
    CsMonsterInfo? m_csMonsterInfo;

    /// <summary>False for forms without any skills.</summary>
    bool m_bSkillPanelVisible = true;

    /// <summary>The hero is riding a tamed monster, which attacks instead of him.</summary>
    bool m_bTamed;

    /// <summary>The attack of the monster that the hero rides or has turned into; null if he strikes himself.</summary>
    Action? m_strikeAsMonster;

    /// <summary>The hero is neither transformed nor on a cart.</summary>
    bool HasOwnSkills => !m_bIsTransform && !IsRidingCart;

    void DisplaySkillButtons()
    {
        m_bIsTransform = m_csMonsterInfo != null || m_bTamed || !m_bSkillPanelVisible;
        m_bMonsterTransformation = m_csMonsterInfo != null;
        var bOwn = HasOwnSkills;
        if (!bOwn)
            StopManualAutoAttack();
        BindSkillButtons();
        CheckSkillOpen();
        foreach (var skill in Skills)
        {
            DisplaySkill(skill);
            GetSlot(skill).Active = bOwn;
        }
        foreach (var skill in Data.JobCommonSkillList)
            if (TryGetSlot(skill, out var button))
                button.Active = bOwn;
        SwitchRankActiveSkill(bOwn);
        DisplayCartButtons();
        m_strikeAsMonster = null;
        if (m_csMonsterInfo != null)
            DisplayMonsterSkills(m_csMonsterInfo);
        else if (m_bTamed)
            DisplayMonsterAttack(() => ToIngame.OnEventTameMonsterUseSkill());
    }

    void OnEventHeroJobChange() => DisplaySkillButtons();

    /// <summary>The quests also turn heroes into monsters that can't attack. In dungeons all of them strike.</summary>
    void DisplayMonsterSkills(CsMonsterInfo csMonsterInfo)
    {
        var skills = csMonsterInfo.MonsterOwnSkillList;
        if (skills.Count > 0 && (csMonsterInfo.AttackEnabled || UI.DungeonInNow != EnDungeon.None))
            DisplayMonsterAttack(() => UseMonsterSkill(skills[0].SkillId));
        if (skills.Count > 1)
            DisplayMonsterSkill(c_nSecondMonsterSlot, "GUI/Skills/ico_skill_monster01", () => UseMonsterSkill(skills[1].SkillId));
    }

    void DisplayMonsterAttack(Action strike)
    {
        m_strikeAsMonster = strike;
        DisplayMonsterSkill(0, "GUI/Skills/ico_monster_attack", () =>
        {
            m_bStrikesByKey = IsPressedByKey;
            strike();
        });
    }

    static void UseMonsterSkill(int nSkillId)
    {
        if (Data.GetMonsterSkill(nSkillId) is { } skill)
            ToIngame.OnEventUseTransformationMonsterSkillCast(skill);
    }

    /// <summary>Works even if the hero's own skill in this slot is still locked.</summary>
    void DisplayMonsterSkill(int nSlot, string strIcon, Action use)
    {
        var button = Get<Node>(s_astrSlot[nSlot]);
        SetLocked(button, false);
        Draw(button, 0, 0);
        UI.SetImage(button.Get("ImageIcon"), strIcon);
        Tip.On(button).Text = Text("UI_KEYS_STRIKE");
        button.Get<Button>().Clicked.Set(UI.PlayButtonSound, use);
        button.Active = true;
    }

    void DisplaySkillPanelTransformationMonster(CsMonsterInfo? csMonsterInfo)
    {
        if (csMonsterInfo == m_csMonsterInfo)
            return;
        m_csMonsterInfo = csMonsterInfo;
        DisplaySkillButtons();
    }

    // Main quest

    [Hears("EventAccepted")]
    void OnEventMainQuestAccepted(int nTransformationMonsterId)
    {
        CheckCarts();
        if (Data.GetMonsterInfo(nTransformationMonsterId) is { } monster)
            DisplaySkillPanelTransformationMonster(monster);
    }

    [Hears("EventMainQuestMonsterTransformationCanceled", "EventMainQuestMonsterTransformationFinished", "EventHeroDead")]
    void EndMonsterTransformation() => DisplaySkillPanelTransformationMonster(null);

    void EndQuestButtons()
    {
        m_csMonsterInfo = null;
        DisplaySkillButtons();
    }

    void RestoreSkillButtons()
    {
        (m_csMonsterInfo, m_bSkillPanelVisible, m_bTamed) = (null, true, false);
        DisplaySkillButtons();
    }

    // Dungeons

    void OnEventWarMemoryTransformationObjectInteractionFinished(int nObjectId)
    {
        if (Dungeons.WarMemoryWave?.GetTransformationObject(nObjectId)?.TransformationMonster is { } monster)
            DisplaySkillPanelTransformationMonster(monster);
    }

    [Hears(
        "EventWarMemoryMonsterTransformationCancel",
        "EventWarMemoryMonsterTransformationFinished",
        "EventWarMemoryAbandon",
        "EventWarMemoryBanished",
        "EventWarMemoryExit"
    )]
    void OnWarMemoryShapeEnded() => DisplaySkillPanelTransformationMonster(null);

    void OnEventRuinsReclaimMonsterTransformationStart() => DisplaySkillPanelRuinsReclaim(false);

    [Hears(
        "EventRuinsReclaimMonsterTransformationFinished",
        "EventRuinsReclaimMonsterTransformationCancelObjectInteractionFinished",
        "EventRuinsReclaimWaveCompleted",
        "EventRuinsReclaimAbandon", "EventRuinsReclaimBanished", "EventRuinsReclaimExit")]
    void OnRuinsReclaimShapeEnded() => DisplaySkillPanelRuinsReclaim(true);

    void DisplaySkillPanelRuinsReclaim(bool bVisible)
    {
        if (bVisible == m_bSkillPanelVisible)
            return;
        m_bSkillPanelVisible = bVisible;
        DisplaySkillButtons();
    }

    // Tamed monsters

    [Hears("EventTameButton")]
    void UpdateSkillButtonMonsterMount(bool bHide)
    {
        m_bTamed = bHide;
        DisplaySkillButtons();
    }

    [Hears("EventStoryDungeonExit", "EventStoryDungeonBanished", "EventStoryDungeonAbandon")]
    void OnStoryDungeonLeft() => UpdateSkillButtonMonsterMount(false);
}
