namespace Mrvn;

/// <summary>
/// The attribute totals and the battle power, recalculated from everything the hero owns or has achieved. Code that changes one of their
/// sources must call for an update afterwards.
/// </summary>
public partial class CsMyHeroInfo
{
    const int kRateWhole = 10000;
    const float kOwnElementBonus = .8f;

    /// <summary>The hero's own health while it has that of a monster; otherwise 0.</summary>
    int m_nOwnMaxHp;

    public long BattlePower => m_lBattlePower;

    /// <summary>The hero has turned into a monster, whose health doesn't count as the hero's strength.</summary>
    public void TurnIntoMonster(int nMaxHp, int nHp)
    {
        if (m_nOwnMaxHp == 0)
            m_nOwnMaxHp = MaxHp;
        (MaxHp, Hp) = (nMaxHp, nHp);
    }

    public void TurnBack(int nMaxHp, int nHp)
    {
        (m_nOwnMaxHp, MaxHp, Hp) = (0, nMaxHp, nHp);
        UpdateBattlePower(false);
    }

    public void AddAttrValue(int nAttrId, long lValue) => m_dicAttrValue[nAttrId] = m_dicAttrValue.GetValueOrDefault(nAttrId) + lValue;

    /// <summary>The battle power of the attribute totals.</summary>
    public long GetBattlePower() =>
        CsGameData.Instance.AttrList.Sum(attr => m_dicAttrValue.GetValueOrDefault(attr.AttrId) * attr.BattlePowerFactor);

    /// <param name="bIsIntro">Suppresses the notifications of the change.</param>
    public void UpdateBattlePower(bool bIsIntro)
    {
        m_dicAttrValue.Clear();
        AddGear();
        AddMountsAndWings();
        AddRankAndNation();
        AddCollections();
        AddJobLevel();
        var lElementPower = GetElementPower();
        AddAttack();
        AddCreatures();
        AddGrowth();
        m_dicAttrValue[(int)EnAttr.MaxHp] = m_nOwnMaxHp > 0 ? m_nOwnMaxHp : MaxHp;
        SetBattlePower(lElementPower + GetSkillPower() + GetBattlePower(), bIsIntro);
    }

    void SetBattlePower(long lBattlePower, bool bIsIntro)
    {
        var lOld = m_lBattlePower;
        m_lBattlePower = lBattlePower;
        if (lBattlePower == lOld)
            return;
        if (!bIsIntro)
            CsGameEventUIToUI.Instance.OnEventToastChangeBattlePower(lOld);
        CsAccomplishmentManager.Instance.MaxBattlePower = Math.Max(CsAccomplishmentManager.Instance.MaxBattlePower, lBattlePower);
    }

    /// <summary>Only skills unlocked by the main quest count.</summary>
    long GetSkillPower() => m_listCsHeroSkill.Where(skill => skill.IsOpen).Sum(skill => skill.JobSkillLevel?.BattlePower ?? 0);

    /// <summary>The values of the level itself, raised by the percentages collected so far.</summary>
    void AddJobLevel()
    {
        if (JobLevel is not { } level)
            return;
        Add(EnAttr.PhysicalOffense, level.PhysicalOffense, EnAttr.OffenseAddPer);
        Add(EnAttr.MagicalOffense, level.MagicalOffense, EnAttr.OffenseAddPer);
        Add(EnAttr.PhysicalDefense, level.PhysicalDefense, EnAttr.PhysicalDefenseAddPer);
        Add(EnAttr.MagicalDefense, level.MagicalDefense, EnAttr.MagicalDefenseAddPer);

        void Add(EnAttr enAttr, int nValue, EnAttr enPercentage) =>
            AddAttrValue(
                (int)enAttr,
                m_dicAttrValue.TryGetValue((int)enPercentage, out var lRate) ? (int)(((float)lRate / kRateWhole + 1) * nValue) : nValue
            );
    }

    /// <summary>The attribute that belongs to the job's element.</summary>
    public EnAttr OwnElement => (EnElemental?)Job?.Elemental?.ElementalId switch
    {
        EnElemental.Fire => EnAttr.EnchantFire,
        EnElemental.Electric => EnAttr.EnchantElectric,
        EnElemental.Light => EnAttr.EnchantLight,
        EnElemental.Dark => EnAttr.EnchantDark,
        _ => default,
    };

    /// <summary>The enchantment of the job's own element counts a second time, in part.</summary>
    long GetElementPower() =>
        (long)(
            m_dicAttrValue.GetValueOrDefault((int)OwnElement)
            * kOwnElementBonus
            * (CsGameData.Instance.GetAttr((int)OwnElement)?.BattlePowerFactor ?? 0)
        );

    /// <summary>Plain attack counts as the job's type of offense.</summary>
    void AddAttack()
    {
        if (m_dicAttrValue.TryGetValue((int)EnAttr.Attack, out var lAttack))
            AddAttrValue((int)(Job?.OffenseType == EnOffenseType.Physical ? EnAttr.PhysicalOffense : EnAttr.MagicalOffense), lAttack);
    }
}
