/*
 * Binds an NPC row to its continent, its position and its transmission exits, whose list starts
 * empty and is filled after construction.
 */
using System.Numerics;
using WebCommon;

namespace Mrvn;

/// <summary>
/// Numbered from 1, so 0 is no valid type.
/// </summary>
public enum EnNpcType { Normal = 1, ContinentTransmission, NationTransmission, UndergroundMaze }

[Row<WPDNpc>]
public partial class CsNpcInfo
{
    readonly CsContinent m_csContinent;
    readonly Vector3 m_vtPosition;
    [From("type"), As("NpcType")] readonly int m_nType;
    readonly List<CsContinentTransmissionExit> m_listCsContinentTransmissionExit = [];

    /// <summary>
    /// Null when the NPC has no exit with that number.
    /// </summary>
    public CsContinentTransmissionExit? GetContinentTransmissionExit(int nExitNo) =>
        m_listCsContinentTransmissionExit.Find(nExitNo, exit => exit.ExitNo);

    /// <summary>
    /// 0 when the row has no continent.
    /// </summary>
    public int ContinentId => m_csContinent?.ContinentId ?? 0;
}
