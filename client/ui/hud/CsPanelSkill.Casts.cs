using ClientCommon;

namespace Mrvn;

// Class skills: taps, confirmations, cooldowns and the steps of chain skills.
public partial class CsPanelSkill
{
    static bool IsSpecial(CsHeroSkill skill) => skill.JobSkill!.SkillId == Config.SpecialSkillId;

    static bool IsChain(CsHeroSkill skill) => skill.FormType == (int)EnFormType.Chain;

    void OnClickSkill(CsHeroSkill? csHeroSkill)
    {
        if (csHeroSkill is not { RemainCoolTime: 0 } || (csHeroSkill.IsClicked && !Release(csHeroSkill)))
            return;
        if (!ToIngame.OnEventUseSkill(csHeroSkill) || (IsSpecial(csHeroSkill) && MyHero.Lak < Config.SpecialSkillMaxLak))
            return;
        MarkSkillClicked(csHeroSkill);
        if (IsSpecial(csHeroSkill))
            Get<Button>("ButtonSkill1").Interactable = false;
    }

    /// <summary>A second tap cancels the first. A chain skill waits for its confirmation, but not forever.</summary>
    bool Release(CsHeroSkill csHeroSkill)
    {
        if (!IsChain(csHeroSkill))
            csHeroSkill.IsClicked = false;
        else if (IsSkillClickStuck(csHeroSkill))
        {
            RecoverStuckSkill(csHeroSkill);
            return true;
        }
        return false;
    }

    /// <summary>Called by automatic battle; has the same effect as a tap.</summary>
    void OnEventUseAutoSkill(int nSkillId)
    {
        if (MyHero.GetHeroSkill(nSkillId) is { } skill)
            MarkSkillClicked(skill);
    }

    void OnEventConfirmUseSkill(bool bReturn, int nSkillId)
    {
        if (MyHero.GetHeroSkill(nSkillId) is not { } skill)
            return;
        if (!bReturn)
        {
            skill.Reset();
            Draw(GetSlot(skill), 0, 0);
        }
        else if (IsChain(skill))
            BeginNextStep(skill);
        else
        {
            m_bStopUseChainSkillProgress |= m_bIsUseChainSkillProgressRoutine;
            skill.StartUseSkill(false);
            CsSkillRests.Begin(skill);
            Rest(GetSlot(skill), skill, DisplaySkillCoolTimeProgress);
        }
        NoteCoolTime(skill);
        if (IsSpecial(skill))
            UpdateLak();
    }

    /// <summary>After a delay the next step can be tapped. After the last one, the chain starts over.</summary>
    void BeginNextStep(CsHeroSkill skill)
    {
        if (skill.ChainSkillSelectedIndex + 1 >= skill.JobSkill!.JobChainSkillList.Count)
        {
            skill.Reset();
            return;
        }
        skill.ChainSkillSelectedIndex++;
        skill.StartUseSkill(true);
        m_bIsUseChainSkillProgressRoutine = true;
        Run(UseChainSkillProgressRoutine(skill));
    }

    /// <summary>A new cooldown replaces the previous one in this slot, which may belong to another hero's skill.</summary>
    void Rest<T>(Node? slot, T skill, Action<T> display) where T : ICoolingSkill
    {
        if (slot == null)
            return;
        m_dicRest.GetValueOrDefault(slot)?.Stop();
        m_dicRest[slot] = Run(UseSkillProgressRoutine(skill, display));
    }

    /// <summary>The hero has arrived: continue the cooldowns from before he left.</summary>
    void RestOn()
    {
        foreach (var skill in Skills)
        {
            skill.RemainCoolTime = CsSkillRests.LeftOf(skill);
            Rest(GetSlot(skill), skill, DisplaySkillCoolTimeProgress);
        }
        foreach (var skill in Data.JobCommonSkillList)
        {
            skill.Reset();
            skill.RemainCoolTime = CsSkillRests.LeftOf(skill);
            Rest(TryGetSlot(skill, out var slot) ? slot : null, skill, DisplaySkillCoolTimeProgress);
        }
    }

    static IEnumerator<Wait> UseSkillProgressRoutine<T>(T skill, Action<T> display) where T : ICoolingSkill
    {
        display(skill);
        while (skill.RemainCoolTime > 0)
        {
            yield return Wait.Frame;
            skill.RemainCoolTime -= Time.Delta;
            display(skill);
        }
        skill.Reset();
        display(skill);
    }

    IEnumerator<Wait> UseChainSkillProgressRoutine(CsHeroSkill skill)
    {
        while (skill.RemainCoolTime > 0)
        {
            yield return Wait.Frame;
            skill.RemainCoolTime -= Time.Delta;
            if (m_bStopUseChainSkillProgress)
                break;
        }
        if (m_bStopUseChainSkillProgress)
        {
            skill.Reset();
            DisplaySkillCoolTimeProgress(skill);
        }
        else
            (skill.RemainCoolTime, skill.IsClicked) = (0, false);
        m_bIsUseChainSkillProgressRoutine = m_bStopUseChainSkillProgress = false;
    }

    void DisplaySkillCoolTimeProgress(CsHeroSkill skill)
    {
        var slot = GetSlot(skill);
        if (HasOwnSkills || !slot.Active) // otherwise it shows a monster's skill
            Draw(slot, IsChain(skill) ? skill.ChainSkillCoolTimeProgress : skill.CoolTimeProgress, skill.RemainCoolTime);
        if (IsSpecial(skill) && skill.RemainCoolTime == 0)
            UpdateLak();
    }

    // The special skill charges during fights

    bool m_bSpendsLak;

    /// <summary>Spending may also end without an answer, and full lak brings no more news.</summary>
    void WatchLak()
    {
        if (m_bSpendsLak == Data.MyHeroInfo is { IsSpendingLak: true })
            return;
        m_bSpendsLak = !m_bSpendsLak;
        UpdateLak();
    }

    [Hears("EventLakAcquisition")]
    void UpdateLak()
    {
        var button = Get<Node>("ButtonSkill1");
        var (lak, bReady) = (button.Get<Image>("ImageLak"), MyHero.Lak >= Config.SpecialSkillMaxLak);
        (lak.Fill, lak.Enabled) = ((float)MyHero.Lak / Config.SpecialSkillMaxLak, !bReady); // the veil would make a ready button look faded
        button.Get<Image>("ImageCoolTime").Fill = bReady ? 0 : 1;
        button.Get<Button>().Interactable = bReady && !button.Get("ImageLock").Active;
    }

    void OnEventEvtSkillCastResult(SEBSkillCastResultEventBody csEvt)
    {
        if (csEvt.heroId != MyHero.HeroId)
            return;
        if (csEvt.skillId == Config.SpecialSkillId)
            MyHero.IsSpendingLak = false;
        if (!csEvt.isSucceeded)
            return;
        MyHero.Lak = csEvt.lak;
        UpdateLak();
    }
}
