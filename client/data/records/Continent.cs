/*
 * Declares the row classes for continents, their monsters, objects and exits, with the fields that
 * need a type or a start value of their own.
 */
using System.Numerics;
using WebCommon;

namespace Mrvn;

[Row<WPDContinent>]
public partial class CsContinent
{
    /// <summary>
    /// Starts empty; LoadLands adds the rows that carry this continent's id.
    /// </summary>
    readonly List<CsContinentObjectArrange> m_listCsContinentObjectArrange = [];
    readonly List<CsContinentMapMonster> m_listCsContinentMapMonster = [];
}

[Row<WPDContinentMapMonster>]
public partial class CsContinentMapMonster
{
    readonly CsMonsterInfo m_csMonsterInfo;
}

[Row<WPDContinentObject>] public partial class CsContinentObject;

[Row<WPDContinentObjectArrange>]
public partial class CsContinentObjectArrange
{
    readonly Vector3 m_vtPosition;
}

[Row<WPDContinentTransmissionExit>(Without = [nameof(WPDContinentTransmissionExit._name)])]
public partial class CsContinentTransmissionExit
{
    readonly CsContinent m_csContinent;
}
