/*
 * Keeps what temporary effects do to each attribute: a factor that starts at 1 and a flat bonus
 * that starts at 0. Server messages add or remove entries in m_dicAbnormalState, and Reckon then
 * rebuilds both tables from the entries left, through SetAbnormalState. Dungeon factors live in a
 * table of their own, so a rebuild doesn't touch them; GetBuffDebuffAttrFactor multiplies the two.
 * Init must run before any change, because changes apply only to attributes that the resets have
 * entered.
 */
using ClientCommon;
using EnAbnormalState = Mrvn.CsMoveUnit.EnAbnormalState;

namespace Mrvn;

/// <summary>
/// Temporary effects on the hero's attributes: a factor and a bonus for each. Most come from the server; those of a dungeon, such as
/// purchased buffs, are set by the dungeon's manager and end with it.
/// </summary>
[Properties]
public partial class CsBuffDebuffManager : CsManager
{
    /// <summary>
    /// Effect values count in ten-thousandths: 1500 changes a factor by 0.15.
    /// </summary>
    const float c_flWhole = 10000;

    /// <summary>Attributes that only this abnormal state changes. Our own game data doesn't define them.</summary>
    const int c_nFirstPlateletAttr = 6, c_nSecondPlateletAttr = 8;

    int m_nMoneyBuffId = -1;
    readonly Dictionary<CsAttr, float> m_dicBuffDebuffAttrFactor = [];
    readonly Dictionary<CsAttr, int> m_dicBuffDebuffAttrValue = [];
    readonly Dictionary<CsAttr, float> m_dicDungeonBuffDebuffAttrFactor = [];
    /// <summary>
    /// Keyed by effect instance, so the same state can be active twice. The sorting gives Reckon a
    /// fixed order, which matters because of the cut-off at 0: from 1, first -1.2 and then +0.5
    /// gives 0.5, the other way round 0.3.
    /// </summary>
    readonly SortedDictionary<long, CsAbnormalStateLevel> m_dicAbnormalState = [];

    public static CsBuffDebuffManager Instance => CsSingleton<CsBuffDebuffManager>.GetInstance();

    public CsBuffDebuffManager() => CsGameEventToUI.Instance.EventHeroDead += OnEventHeroDead;

    public override void Login(HeroLoginResponseBody login) => Init();

    public void Init()
    {
        Subscribe();
        ResetAttrs();
        ResetDungeonBuffDebuffAttrFactor();
    }

    public void ResetAttrs()
    {
        m_dicBuffDebuffAttrFactor.Clear();
        m_dicBuffDebuffAttrValue.Clear();
        foreach (var attr in CsGameData.Instance.AttrList)
            (m_dicBuffDebuffAttrFactor[attr], m_dicBuffDebuffAttrValue[attr]) = (1, 0);
    }

    /// <summary>
    /// Changes add up instead of multiplying: two of 1500 turn 1 into 1.3, not 1.3225. A change
    /// made directly, not through an abnormal state, is lost at the next ResetAttrs.
    /// </summary>
    public void AddBuffDebuffAttrFactor(CsAttr? csAttr, float flValue) => Change(m_dicBuffDebuffAttrFactor, csAttr, flValue / c_flWhole);
    public void RemoveBuffDebuffAttrFactor(CsAttr? csAttr, float flValue) =>
        Change(m_dicBuffDebuffAttrFactor, csAttr, -flValue / c_flWhole);

    public void AddBuffDebuffAttrValue(CsAttr? csAttr, int nValue)
    {
        // An unknown or null attribute is ignored. The sum is cut off at 0, so adding and removing
        // don't always cancel out: 100 - 150 + 150 ends at 150.
        if (csAttr != null && m_dicBuffDebuffAttrValue.TryGetValue(csAttr, out var nNow))
            m_dicBuffDebuffAttrValue[csAttr] = Math.Max(0, nNow + nValue);
    }

    public void RemoveBuffDebuffAttrValue(CsAttr? csAttr, int nValue) => AddBuffDebuffAttrValue(csAttr, -nValue);

    /// <summary>Includes the dungeon's factor.</summary>
    public float GetBuffDebuffAttrFactor(CsAttr csAttr) =>
        m_dicBuffDebuffAttrFactor.GetValueOrDefault(csAttr, 1) * m_dicDungeonBuffDebuffAttrFactor.GetValueOrDefault(csAttr, 1);

    public int GetBuffDebuffAttrValue(CsAttr csAttr) => m_dicBuffDebuffAttrValue.GetValueOrDefault(csAttr);

    /// <summary>A factor never drops below 0.</summary>
    static void Change(Dictionary<CsAttr, float> dicFactor, CsAttr? csAttr, float flChange)
    {
        if (csAttr != null && dicFactor.TryGetValue(csAttr, out var flNow))
            dicFactor[csAttr] = Math.Max(0, flNow + flChange);
    }

    // In a dungeon

    public void SetMoneyBuff(int nBuffId)
    {
        // An unknown id leaves the current buff and its factors as they are.
        if (CsGameData.Instance.GetMoneyBuff(nBuffId) is not { } buff)
            return;
        m_nMoneyBuffId = nBuffId;
        // Replaces the previous buff. A factor of 1.1 means 10 % more.
        ResetDungeonBuffDebuffAttrFactor();
        // The table already holds 1 for each attribute, so only the difference is added: 1.1 adds
        // 0.1.
        foreach (var attr in buff.MoneyBuffAttrList)
            AddDungeonBuffDebuffAttrFactor(attr.Attr, attr.AttrFactor - 1);
    }

    public void AddDungeonBuffDebuffAttrFactor(CsAttr? csAttr, float flValue) => Change(m_dicDungeonBuffDebuffAttrFactor, csAttr, flValue);
    public void RemoveDungeonBuffDebuffAttrFactor(CsAttr? csAttr, float flValue) =>
        Change(m_dicDungeonBuffDebuffAttrFactor, csAttr, -flValue);

    public void ResetDungeonBuffDebuffAttrFactor()
    {
        foreach (var attr in CsGameData.Instance.AttrList)
            m_dicDungeonBuffDebuffAttrFactor[attr] = 1;
    }

    void OnEventHeroDead(string? strKiller)
    {
        // In a dungeon without buff boxes, the factors outlive the hero's death.
        if (CsDungeonKind.Now is { HasBuffBoxes: true })
            ResetDungeonBuffDebuffAttrFactor();
    }

    // Effects

    void OnEventEvtHeroAbnormalStateEffectStart(SEBHeroAbnormalStateEffectStartEventBody eventBody)
    {
        if (eventBody.heroId != MyHero.HeroId)
            return;
        // Removal comes first, so that an id listed as removed can't take the new effect with it.
        Forget(eventBody.removedAbnormalStateEffects);
        if (
            CsGameData
                .Instance.GetAbnormalState(eventBody.abnormalStateId)
                ?.GetAbnormalStateLevel(eventBody.sourceJobId, eventBody.level) is
            { } level
        )
            m_dicAbnormalState.TryAdd(eventBody.abnormalStateEffectInstanceId, level);
        Reckon();
    }

    /// <summary>A hit, a trap or a transformation may remove effects.</summary>
    public void Forget(long[]? alEffectInstanceId)
    {
        // Count runs Remove for every id; Any would stop at the first hit and leave the rest
        // active. A null list counts as empty, and nothing is recalculated if no id was known.
        if ((alEffectInstanceId ?? []).Count(m_dicAbnormalState.Remove) > 0)
            Reckon();
    }

    void OnEventEvtHeroAbnormalStateEffectFinished(SEBHeroAbnormalStateEffectFinishedEventBody eventBody)
    {
        if (eventBody.heroId == MyHero.HeroId && m_dicAbnormalState.Remove(eventBody.abnormalStateEffectInstanceId))
            Reckon();
    }

    /// <summary>
    /// Recalculates everything from the remaining effects, so that factors that were cut off at 0 are restored correctly.
    /// </summary>
    void Reckon()
    {
        ResetAttrs();
        foreach (var level in m_dicAbnormalState.Values)
            SetAbnormalState(level);
    }

    /// <summary>
    /// Adds onto the current tables and so expects a reset before it, as in Reckon. States without
    /// a case here change no attribute.
    /// </summary>
    public void SetAbnormalState(CsAbnormalStateLevel csAbnormalStateLevel)
    {
        var (nValue1, nValue2) = (csAbnormalStateLevel.Value1, csAbnormalStateLevel.Value2);
        switch ((EnAbnormalState)csAbnormalStateLevel.AbnormalStateId)
        {
            case EnAbnormalState.DecreaseAttack: Weaken(EnAttr.PhysicalOffense, EnAttr.MagicalOffense); break;
            case EnAbnormalState.DecreaseDefense: Weaken(EnAttr.PhysicalDefense, EnAttr.MagicalDefense); break;
            // Both values are factors here, one for each attribute. Where GetAttr gives null,
            // Change skips it.
            case EnAbnormalState.CommonPlatelet:
                AddBuffDebuffAttrFactor(CsGameData.Instance.GetAttr(c_nFirstPlateletAttr), nValue1);
                AddBuffDebuffAttrFactor(CsGameData.Instance.GetAttr(c_nSecondPlateletAttr), nValue2);
                break;
            // The range follows the numeric order of EnAbnormalState, so a member added inside it
            // would be treated the same way.
            case >= EnAbnormalState.IncreasePDam and <= EnAbnormalState.IncreasePDamCritical: Strengthen(EnAttr.PhysicalOffense); break;
            case >= EnAbnormalState.IncreaseMDamDef and <= EnAbnormalState.IncreaseMDamDefElementDam:
                Strengthen(EnAttr.MagicalOffense, EnAttr.MagicalDefense);
                break;
        }

        void Weaken(params EnAttr[] aenAttr) =>
            Array.ForEach(aenAttr, enAttr => RemoveBuffDebuffAttrFactor(CsGameData.Instance.GetAttr((int)enAttr), nValue1));

        // The first value raises the factor, the second the flat bonus: from a fresh reset, 2000
        // and 50 give a factor of 1.2 and a bonus of 50.
        void Strengthen(params EnAttr[] aenAttr) => Array.ForEach(aenAttr, enAttr =>
        {
            AddBuffDebuffAttrFactor(CsGameData.Instance.GetAttr((int)enAttr), nValue1);
            AddBuffDebuffAttrValue(CsGameData.Instance.GetAttr((int)enAttr), nValue2);
        });
    }
}
