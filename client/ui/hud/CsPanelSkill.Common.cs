/*
 * Runs the slots of the common skills and of the rank skill, from the tap to the end of the
 * cooldown. A tap goes to ToIngame and marks the skill as clicked if it is accepted; the cooldown
 * starts only with the confirming event, and a refusal there frees the slot again. Common skills
 * count down through Rest, shared with the class skills. The rank skill has its own routine, which
 * only draws the remaining time kept by MyHero.
 */
namespace Mrvn;

// Skills shared by all classes, and the skill that comes with the hero's rank.
public partial class CsPanelSkill
{
    /// <summary>
    /// These ids also serve as indexes into s_astrCommonSlot, so the two must change together.
    /// </summary>
    const int c_nRecoverySkillId = 1, c_nTamingSkillId = 2;

    /// <summary>The rank skill has been tapped and is still cooling down.</summary>
    bool m_bIsClickedRankActiveSkill;

    static CsRankActiveSkill? RankActiveSkill => Data.GetRankActiveSkill(MyHero.SelectedRankActiveSkillId);

    /// <summary>
    /// A skill missing from the data counts as not opened.
    /// </summary>
    static bool IsCommonSkillOpened(CsJobCommonSkill? skill) => skill != null && !IsLocked(skill.OpenRequiredMainQuestNo);

    void InitializeCommonSkillUI()
    {
        // Both slots are hidden first and InitializeCommonSkill shows them again, so a skill that
        // is not in the list leaves no empty button behind.
        foreach (var nSkillId in (ReadOnlySpan<int>)[c_nRecoverySkillId, c_nTamingSkillId])
            if (Find<Node>(s_astrCommonSlot[nSkillId]) is { } hidden)
                hidden.Active = false;
        foreach (var skill in Data.JobCommonSkillList)
            if (TryGetSlot(skill, out var button))
                InitializeCommonSkill(button, skill);
        DisplayCommonSkill();
    }

    void InitializeCommonSkill(Node trButton, CsJobCommonSkill skill)
    {
        var bOpened = IsCommonSkillOpened(skill);
        trButton.Get("ImageLock").Active = !bOpened;
        trButton.Get("ImageCoolTime").Active = true;
        Tip.On(trButton).Text = skill.Name;
        Draw(trButton, 0, 0);
        var button = trButton.Get<Button>();
        button.Clicked.Set(() => OnClickSkill(skill));
        button.Interactable = bOpened;
        trButton.Active = HasOwnSkills;
    }

    void DisplayCommonSkill()
    {
        if (Data.GetJobCommonSkill(c_nTamingSkillId) is { } skill && TryGetSlot(skill, out var button))
            button.Get<Button>().Interactable = IsCommonSkillOpened(skill);
    }

    void OnEventSelectMonsterInfo(long lMonsterId, int nHpLineCount)
    {
        // The monster may already be gone when the event arrives, so the result is checked before
        // the buttons are refreshed.
        m_iMonsterObjectInfo = Data.ListMonsterObjectInfo.Find(info => info.GetInstanceId() == lMonsterId);
        if (EngineObject.Exists(m_iMonsterObjectInfo))
            DisplayCommonSkill();
    }

    void OnEventSelectMonsterInfoStop()
    {
        m_iMonsterObjectInfo = null;
        DisplayCommonSkill();
    }

    void OnClickSkill(CsJobCommonSkill skill)
    {
        // IsClicked blocks further taps between the accepted tap and its confirmation, when no
        // cooldown is running yet.
        if (skill.RemainCoolTime != 0 || skill.IsClicked)
            return;
        if (GetRefusal(skill.SkillId) is { } strKey)
            Hub.OnEventToastMessage(EnToastType.Error, Text(strKey));
        else if (ToIngame.OnEventUseCommonSkill(skill))
            (skill.IsClicked, m_flOtherSkillClicked) = (true, Time.Now);
    }

    static bool HasLeftStunnedMonster => CsIngameData.Instance.TameMonster is var monster && monster != null && monster.IsLeftAlone;

    /// <summary>
    /// Returns the text key of the reason why the skill can't be used now, or null if it may be.
    /// Taming is refused while the MonsterTame popup exists, unless a stunned monster has been left
    /// alone. Recovery is refused only in a dungeon that doesn't allow help; outside dungeons Now
    /// is null and the pattern doesn't match.
    /// </summary>
    string? GetRefusal(int nSkillId) => nSkillId switch
    {
        c_nTamingSkillId when m_trPopup.Find("MonsterTame") != null && !HasLeftStunnedMonster => "A95_TXT_02001",
        c_nRecoverySkillId when CsDungeonKind.Now is { AllowsHelp: false } => "A31_TXT_02005",
        _ => null,
    };

    void OnEventConfirmUseCommonSkill(bool bReturn, int nSkillId)
    {
        if (Data.GetJobCommonSkill(nSkillId) is not { } skill)
            return;
        if (bReturn)
        {
            skill.StartUseSkill();
            // Recorded so that RestOn can continue the cooldown when the hero arrives again.
            // Without a slot, Rest returns at once and no countdown runs.
            CsSkillRests.Begin(skill);
            Rest(TryGetSlot(skill, out var slot) ? slot : null, skill, DisplaySkillCoolTimeProgress);
            return;
        }
        // Reset before drawing, so that the slot shows the state after the refusal.
        skill.Reset();
        DisplaySkillCoolTimeProgress(skill);
    }

    void DisplaySkillCoolTimeProgress(CsJobCommonSkill skill)
    {
        if (TryGetSlot(skill, out var button))
            Draw(button, skill.CoolTimeProgress, skill.RemainCoolTime);
    }

    // The rank skill. Its cooldown is an end time, so it continues without this panel.

    Node RankActiveSkillSlot => Get<Node>("ButtonRankActiveSkill");

    [Hears("EventRankActiveSkillSelect")]
    void SetRankActiveSkill()
    {
        if (RankActiveSkill is { } skill)
        {
            var button = RankActiveSkillSlot;
            // The handler captures this skill, so it has to be set again whenever another one is
            // selected.
            button.Get<Button>().Clicked.Set(() => OnClickRankActiveSkill(skill));
            UI.SetImage(button.Get("ImageIcon"), "GUI/PopupClass/" + skill.ImageName);
            Tip.On(button).Text = skill.Name;
            button.Get("ImageLock").Active = false;
            button.Get("ImageCoolTime").Active = true;
            Draw(button, 0, 0);
            // A cooldown may still be running from before this slot was set up; its display is
            // picked up here.
            if (MyHero.RankActiveSkillRemainingCoolTime > 0)
                Run(UseSkillProgressRoutine(skill));
        }
        SwitchRankActiveSkill(RankActiveSkill != null);
    }

    void SwitchRankActiveSkill(bool bOn) => RankActiveSkillSlot.Active = bOn && RankActiveSkill != null && HasOwnSkills;

    void OnClickRankActiveSkill(CsRankActiveSkill skill)
    {
        // If ToIngame turns the use down, the flag stays false and the player can tap again.
        if (MyHero.RankActiveSkillRemainingCoolTime <= 0 && !m_bIsClickedRankActiveSkill)
            (m_bIsClickedRankActiveSkill, m_flOtherSkillClicked) = (ToIngame.OnEventUseRankActiveSkill(skill), Time.Now);
    }

    void ResetRankActiveSkill() => m_bIsClickedRankActiveSkill = false;

    void OnEventConfirmUseRankActiveSkill(bool bReturn, int nSkillId)
    {
        if (!bReturn)
        {
            ResetRankActiveSkill();
            Draw(RankActiveSkillSlot, 0, 0);
        }
        else if (Data.GetRankActiveSkill(nSkillId) is { } skill)
        {
            // Must be set before the routine starts, which would otherwise find nothing left and
            // end at once.
            MyHero.RankActiveSkillRemainingCoolTime = skill.CoolTime;
            Run(UseSkillProgressRoutine(skill));
        }
    }

    IEnumerator<Wait> UseSkillProgressRoutine(CsRankActiveSkill skill)
    {
        DisplaySkillCoolTimeProgress(skill);
        // Unlike the routine for the other skills, this one subtracts nothing: it redraws each
        // frame until the time kept by MyHero has run out, then allows the next tap.
        while (MyHero.RankActiveSkillRemainingCoolTime > 0)
        {
            yield return Wait.Frame;
            DisplaySkillCoolTimeProgress(skill);
        }
        ResetRankActiveSkill();
        DisplaySkillCoolTimeProgress(skill);
    }

    void DisplaySkillCoolTimeProgress(CsRankActiveSkill skill)
    {
        // Held at zero so that the last drawing never gets a negative value. With 15 left of a
        // CoolTime of 60, Draw receives 0.25 and 15.
        var flRemaining = Math.Max(0, MyHero.RankActiveSkillRemainingCoolTime);
        Draw(RankActiveSkillSlot, flRemaining / skill.CoolTime, flRemaining);
    }
}
