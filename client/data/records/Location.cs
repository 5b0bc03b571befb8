/*
 * Ties a location row to its areas, whose list starts empty.
 */
using WebCommon;

namespace Mrvn;

[Row<WPDLocation>]
public partial class CsLocation
{
    readonly List<CsLocationArea> m_listCsLocationArea = [];
}

[Row<WPDLocationArea>] public partial class CsLocationArea;
