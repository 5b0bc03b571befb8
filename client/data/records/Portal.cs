/*
 * Gives a portal row its position and its exit position as vectors.
 */
using System.Numerics;
using WebCommon;

namespace Mrvn;

[Row<WPDPortal>]
public partial class CsPortal
{
    readonly Vector3 m_vtPosition;
    readonly Vector3 m_vtExitPosition;
}
