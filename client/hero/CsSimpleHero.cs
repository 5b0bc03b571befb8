/*
 * Hands the packet's identity and level to CsHeroBase, with 0 for its last three arguments, and
 * keeps three more values read-only.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>Another hero in brief.</summary>
[Properties]
public partial class CsSimpleHero(PDSimpleHero packet)
    : CsHeroBase(packet.id, packet.name, packet.nationId, packet.jobId, packet.level, 0, 0, 0)
{
    readonly long m_lBattlePower = packet.battlePower;
    readonly int m_nVipLevel = packet.vipLevel;
    readonly int m_nNoblesseId = packet.noblesseId;
}
