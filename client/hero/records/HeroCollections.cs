/*
 * Holds what the hero has collected, namely potion attributes, titles, costumes and constellation
 * progress, as records built from server packets. The short constructors fill a packet and pass it
 * on to the packet constructor, so both routes set up a record alike, and Init adds what takes
 * more than a copy. A constellation owns its steps. Each step pairs its cycle and entry numbers
 * with the matching game data, and GoOn moves that pair forward through the setters.
 */
using ClientCommon;

namespace Mrvn;

[Packet<PDHeroPotionAttr>]
public partial class CsHeroPotionAttr
{
    readonly CsPotionAttr m_csPotionAttr;
    int m_nCount;

    public CsHeroPotionAttr(int nPotionAttrId, int nCount) : this(new PDHeroPotionAttr { potionAttrId = nPotionAttrId, count = nCount }) { }
}

[Packet<PDHeroTitle>]
public partial class CsHeroTitle
{
    readonly CsTitle m_csTitle;
    [As(null)] float m_flRemainingTime;

    /// <summary>
    /// Seconds left become a moment on the Time.Real clock, so nothing has to count down: 3600
    /// received at 100 is stored as 3700. Zero or less is stored as 0 for a permanent title, so
    /// test for 0 before comparing with the clock.
    /// </summary>
    partial void Init(PDHeroTitle packet) => m_flRemainingTime = packet.remainingTime > 0 ? Time.Real + packet.remainingTime : 0;

    public CsHeroTitle(int nTitleId, float flRemainingTime)
        : this(new PDHeroTitle { titleId = nTitleId, remainingTime = flRemainingTime }) { }

    /// <summary>When the title expires, or 0 if it is permanent.</summary>
    public float RemainingTime => m_flRemainingTime;
}

[Packet<PDHeroCostume>]
public partial class CsHeroCostume
{
    readonly CsCostume m_csCostume;
    [From("costumeEffectId"), As(null)] int m_nEffectId;
    [As(null)] CsCostumeEffect m_csCostumeEffect;
    [Deadline] float m_flRemainingTime;
    int m_nEnchantLevel;
    int m_nLuckyValue;

    public CsHeroCostume(int nCostumeId, float flRemainingTime)
        : this(new PDHeroCostume { costumeId = nCostumeId, remainingTime = flRemainingTime }) { }

    /// <summary>
    /// Gives 0 when the costume isn't in the game data.
    /// </summary>
    public int HeroCostumeId => m_csCostume?.CostumeId ?? 0;
    public CsCostumeEffect CostumeEffect => m_csCostumeEffect;

    public int EffectId
    {
        get => m_nEffectId;
        // Number and record change together. The ! only silences the compiler: if the lookup finds
        // no effect, CostumeEffect is null in spite of its type.
        set => (m_nEffectId, m_csCostumeEffect) = (value, CsGameData.Instance.GetCostumeEffect(value)!);
    }
}

[Packet<PDHeroConstellation>]
public partial class CsHeroConstellation
{
    readonly int m_nId;
    [From("id")] readonly CsConstellation m_csConstellation;
    [As("HeroConstellationStepList")] readonly List<CsHeroConstellationStep> m_listCsHeroConstellationStep = [];

    /// <summary>
    /// A step needs the constellation's id for its own lookups, so the id is handed down here. A
    /// packet without steps gives an empty list.
    /// </summary>
    partial void Init(PDHeroConstellation packet) =>
        m_listCsHeroConstellationStep.AddRange((packet.steps ?? []).Select(step => new CsHeroConstellationStep(packet.id, step)));

    public CsHeroConstellationStep? GetHeroConstellationStep(int nStep) => m_listCsHeroConstellationStep.Find(nStep, step => step.Step);
}

/// <summary>The hero's progress in a step of a constellation: the cycle, and the entry within the cycle.</summary>
[Properties]
public partial class CsHeroConstellationStep
{
    readonly int m_nStep;
    int m_nCycle;
    int m_nEntryNo;
    int m_nFailPoint;
    bool m_bActivated;
    readonly CsConstellation? m_csConstellation;
    readonly CsConstellationStep? m_csConstellationStep;
    [As(null)] CsConstellationCycle? m_csConstellationCycle;
    [As(null)] CsConstellationEntry? m_csConstellationEntry;

    public CsHeroConstellationStep(int nConstellationId, PDHeroConstellationStep step)
    {
        (m_nStep, m_nFailPoint, m_bActivated) = (step.step, step.failPoint, step.activated);
        m_csConstellation = CsGameData.Instance.GetConstellation(nConstellationId);
        m_csConstellationStep = m_csConstellation?.GetConstellationStep(step.step);
        // Each lookup needs the one before it: constellation, step, cycle, entry. In another order
        // a setter would search in a null parent and leave its record null.
        Cycle = step.cycle;
        EntryNo = step.entryNo;
    }

    public CsHeroConstellationStep(int nConstellationId, int nStep)
        : this(nConstellationId, new PDHeroConstellationStep { step = nStep, cycle = 1, entryNo = 1 }) { }

    public CsConstellationCycle? ConstellationCycle => m_csConstellationCycle;
    public CsConstellationEntry? ConstellationEntry => m_csConstellationEntry;

    /// <summary>
    /// An unfinished cycle doesn't count, so FullCycle falls back on this one. In cycle 2 at entry
    /// 1, LastEntry is the highest entry of cycle 1; at entry 4 it is entry 3 of cycle 2.
    /// </summary>
    CsConstellationCycle? CycleBefore => m_csConstellationStep?.GetConstellationCycle(m_nCycle - 1);

    /// <summary>The last completed cycle. Only this one counts.</summary>
    public CsConstellationCycle? FullCycle => m_bActivated ? m_csConstellationCycle : CycleBefore;

    /// <summary>The last activated entry. Only this one counts.</summary>
    public CsConstellationEntry? LastEntry => m_bActivated ? m_csConstellationEntry
        : m_nEntryNo > 1 ? m_csConstellationCycle?.GetConstellationEntry(m_nEntryNo - 1)
        : CycleBefore?.ConstellationEntryList.MaxBy(entry => entry.EntryNo);

    /// <summary>Whether the next entry completes the cycle.</summary>
    public bool IsLastEntry => m_csConstellationCycle?.GetConstellationEntry(m_nEntryNo + 1) == null;

    /// <summary>Called after an activation: moves on to the next entry or cycle. After the last one, the step is complete.</summary>
    public void GoOn()
    {
        // With two cycles of 10 entries, entry 3 goes to 4, and entry 10 of cycle 1 goes to cycle
        // 2, entry 1. After entry 10 of cycle 2 the numbers stay and m_bActivated is set, which
        // makes FullCycle and LastEntry take the current position instead of the one before.
        if (!IsLastEntry)
            EntryNo++;
        else if (m_csConstellationStep?.GetConstellationCycle(m_nCycle + 1) != null)
            (Cycle, EntryNo) = (m_nCycle + 1, 1);
        else
            m_bActivated = true;
    }

    /// <summary>Set this before <see cref="EntryNo"/>, which is looked up in the current cycle.</summary>
    public int Cycle
    {
        get => m_nCycle;
        // The entry record still belongs to the old cycle after this, so assign EntryNo again even
        // if its number stays the same.
        set => (m_nCycle, m_csConstellationCycle) = (value, m_csConstellationStep?.GetConstellationCycle(value));
    }

    public int EntryNo
    {
        get => m_nEntryNo;
        set => (m_nEntryNo, m_csConstellationEntry) = (value, m_csConstellationCycle?.GetConstellationEntry(value));
    }
}
