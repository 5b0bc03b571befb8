/*
 * Keeps one piece of sub gear with its level, quality, attributes and filled sockets, and the
 * battle power that they add up to. Setting Level looks up the data for that level and its name,
 * and setting Quality rebuilds the attribute list, so a change of both has to set Level first.
 * Battle power is kept as three running totals, for attributes, soulstones and runes. The methods
 * that change a socket adjust the matching total themselves, so the socket lists shouldn't be
 * changed around them.
 */
using ClientCommon;

namespace Mrvn;

public enum EnNextStep { MaxLevel, Quality, Level, Grade }

/// <summary>One of the hero's pieces of sub gear: there is one of each kind, with runes and soulstones in its sockets.</summary>
[Packet<PDFullHeroSubGear>]
public partial class CsHeroSubGear : CsHeroObject
{
    readonly CsSubGear m_csSubGear;
    int m_nLevel;
    int m_nQuality;
    bool m_bEquipped;
    /// <summary>
    /// The three totals are cached and only summed by BattlePower. Code that changes attributes,
    /// soulstones or runes has to update the matching one, or BattlePower goes stale.
    /// </summary>
    [As(null)] long m_nAttributesBattlePower;
    [As(null)] long m_nSoulstoneBattlePower;
    [As(null)] long m_nRuneBattlePower;
    [As(null)] CsSubGearLevel? m_csSubGearLevel;
    [As(null)] CsSubGearName? m_csSubGearName;
    [From("equippedRuneSockets"), As("RuneSocketList")] readonly List<CsHeroSubGearRuneSocket> m_listCsHeroSubGearRuneSocket;
    [From("equippedSoulstoneSockets"), As("SoulstoneSocketList")]
    readonly List<CsHeroSubGearSoulstoneSocket> m_listCsHeroSubGearSoulstoneSocket;
    [As("AttrValueList")] readonly List<CsAttrValue> m_listCsAttrValue = [];

    partial void Init(PDFullHeroSubGear packet)
    {
        // Level goes first: the setter of Quality rebuilds the attributes from both numbers and
        // needs the new level.
        Level = packet.level;
        Quality = packet.quality;
        // Full sums are taken only here; afterwards the add, remove and replace methods adjust the
        // totals by the difference.
        m_nRuneBattlePower = m_listCsHeroSubGearRuneSocket.Sum(socket => socket.BattlePowerValue);
        m_nSoulstoneBattlePower = m_listCsHeroSubGearSoulstoneSocket.Sum(socket => socket.BattlePowerValue);
    }

    public CsHeroSubGear(
        int nSubGearId,
        int nLevel,
        int nQuality,
        PDHeroSubGearRuneSocket[] runeSockets,
        PDHeroSubGearSoulstoneSocket[] soulstoneSockets
    )
        : this(new PDFullHeroSubGear
        {
            subGearId = nSubGearId,
            level = nLevel,
            quality = nQuality,
            equippedRuneSockets = runeSockets,
            equippedSoulstoneSockets = soulstoneSockets,
        })
    {
    }

    public override EnHeroObjectType HeroObjectType => EnHeroObjectType.SubGear;
    public CsSubGearLevel? SubGearLevel => m_csSubGearLevel;
    public long BattlePower => m_nAttributesBattlePower + m_nSoulstoneBattlePower + m_nRuneBattlePower;
    /// <summary>
    /// Wraps the name in a rich text colour tag. The colour and the name come out empty if there is
    /// no name for the current grade.
    /// </summary>
    public string Name => $"<color={m_csSubGearName?.SubGearGrade?.ColorCode}>{m_csSubGearName?.Name}</color>";
    /// <summary>
    /// Built from the id and the grade, not the level: id 3 at grade 2 gives "sub_3_2", so levels
    /// of the same grade share an image.
    /// </summary>
    public string Image => $"sub_{m_csSubGear?.SubGearId}_{m_csSubGearLevel?.SubGearGrade?.Grade}";

    /// <summary>The attributes are only updated when <see cref="Quality"/> is set.</summary>
    public int Level
    {
        get => m_nLevel;
        set
        {
            m_nLevel = value;
            m_csSubGearLevel = m_csSubGear?.GetSubGearLevel(value);
            // The name depends on the grade that the level belongs to. A grade can only be found
            // if m_csSubGear exists, which is why the "!" holds.
            m_csSubGearName = m_csSubGearLevel?.SubGearGrade is { } grade ? m_csSubGear!.GetSubGearName(grade.Grade) : null;
        }
    }

    public int Quality
    {
        get => m_nQuality;
        set
        {
            m_nQuality = value;
            UpdateAttributeValueList();
        }
    }

    public EnNextStep NextStep
    {
        get
        {
            // Quality is used up before the level rises. If quality 3 exists for this level, a
            // piece at quality 2 gets Quality. Otherwise the next level decides: none gives
            // MaxLevel, one of another grade gives Grade, one of the same grade gives Level.
            if (m_csSubGearLevel?.GetSubGearLevelQuality(m_nQuality + 1) != null)
                return EnNextStep.Quality;
            if (m_csSubGear?.GetSubGearLevel(m_nLevel + 1) is not { } next)
                return EnNextStep.MaxLevel;
            return next.SubGearGrade?.Grade != m_csSubGearLevel?.SubGearGrade?.Grade ? EnNextStep.Grade : EnNextStep.Level;
        }
    }

    public void UpdateAttributeValueList()
    {
        // Clears and refills the same list, so code that holds it sees the new values. Attributes
        // without an entry for this level and quality are left out, and an entry without value
        // info counts as 0.
        m_listCsAttrValue.Clear();
        foreach (var attr in m_csSubGear?.SubGearAttrList ?? [])
            if (attr.GetSubGearAttrValue(m_nLevel, m_nQuality) is { } value)
                m_listCsAttrValue.Add(new(attr.Attr, value.AttrValueInfo?.Value ?? 0));
        m_nAttributesBattlePower = m_listCsAttrValue.Sum(value => value.BattlePowerValue);
    }

    public CsHeroSubGearSoulstoneSocket? GetHeroSubGearSoulstoneSocket(int nIndex) =>
        m_listCsHeroSubGearSoulstoneSocket.Find(nIndex, socket => socket.Index);
    public CsHeroSubGearRuneSocket? GetHeroSubGearRuneSocket(int nIndex) =>
        m_listCsHeroSubGearRuneSocket.Find(nIndex, socket => socket.Index);

    public void AddSoulstoneSocket(int nIndex, int nItemId)
    {
        // A filled socket is left as it is, so neither the list nor the total changes; use
        // ReplaceSoulstone for that.
        if (GetHeroSubGearSoulstoneSocket(nIndex) != null)
            return;
        m_listCsHeroSubGearSoulstoneSocket.Add(new(nIndex, nItemId));
        // Reads the entry just appended, so the total grows by exactly what this soulstone is
        // worth.
        m_nSoulstoneBattlePower += m_listCsHeroSubGearSoulstoneSocket[^1].BattlePowerValue;
    }

    public void AddRuneSocket(int nIndex, int nItemId)
    {
        m_listCsHeroSubGearRuneSocket.Add(new(nIndex, nItemId));
        m_nRuneBattlePower += m_listCsHeroSubGearRuneSocket[^1].BattlePowerValue;
    }

    public void RemoveSoulstoneSocket(int nIndex)
    {
        if (GetHeroSubGearSoulstoneSocket(nIndex) is not { } socket)
            return;
        m_listCsHeroSubGearSoulstoneSocket.Remove(socket);
        // The local variable still holds the removed socket, so its value can be taken off after
        // it has left the list.
        m_nSoulstoneBattlePower -= socket.BattlePowerValue;
    }

    public void RemoveRuneSocket(int nIndex)
    {
        // An index without a rune is ignored, which keeps the total from being lowered twice.
        if (GetHeroSubGearRuneSocket(nIndex) is not { } socket)
            return;
        m_listCsHeroSubGearRuneSocket.Remove(socket);
        m_nRuneBattlePower -= socket.BattlePowerValue;
    }

    /// <summary>Replaces the soulstone in a filled socket, for composing it in place.</summary>
    public void ReplaceSoulstone(int nIndex, CsItem csItem)
    {
        if (GetHeroSubGearSoulstoneSocket(nIndex) is not { } socket)
            return;
        // The old value has to be subtracted before the item changes, because BattlePowerValue is
        // worked out from the current item. With a total of 500, an old value of 120 and a new one
        // of 200, it goes to 380 and then 580.
        m_nSoulstoneBattlePower -= socket.BattlePowerValue;
        socket.Item = csItem;
        m_nSoulstoneBattlePower += socket.BattlePowerValue;
    }
}

[Packet<PDHeroSubGearRuneSocket>]
public partial class CsHeroSubGearRuneSocket
{
    readonly CsItem m_csItem;
    [As(null)] CsAttr? m_csAttr;

    /// <summary>
    /// The item's Value1 selects the attribute, and its LongValue1 selects the amount used in
    /// BattlePowerValue. Without an item both are null.
    /// </summary>
    partial void Init(PDHeroSubGearRuneSocket packet) => m_csAttr = m_csItem == null ? null : CsGameData.Instance.GetAttr(m_csItem.Value1);

    public CsHeroSubGearRuneSocket(int nIndex, int nItemId) : this(new PDHeroSubGearRuneSocket { index = nIndex, itemId = nItemId }) { }

    public long BattlePowerValue =>
        CsAttr.BattlePower(m_csAttr, m_csItem == null ? null : CsGameData.Instance.GetAttrValueInfo(m_csItem.LongValue1));
}

[Packet<PDHeroSubGearSoulstoneSocket>]
public partial class CsHeroSubGearSoulstoneSocket
{
    CsItem m_csItem;
    [As(null)] CsAttr? m_csAttr;

    partial void Init(PDHeroSubGearSoulstoneSocket packet) =>
        m_csAttr = m_csItem == null ? null : CsGameData.Instance.GetAttr(m_csItem.Value1);

    public CsHeroSubGearSoulstoneSocket(int nIndex, int nItemId)
        : this(new PDHeroSubGearSoulstoneSocket { index = nIndex, itemId = nItemId }) { }

    public long BattlePowerValue =>
        CsAttr.BattlePower(m_csAttr, m_csItem == null ? null : CsGameData.Instance.GetAttrValueInfo(m_csItem.LongValue1));
}
