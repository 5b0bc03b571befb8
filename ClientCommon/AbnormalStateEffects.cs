/*
 * Holds two data records, the second a short form that names an effect by instance id and gives
 * its remaining shield.
 */
namespace ClientCommon;

public partial class PDAbnormalStateEffect : PDPacketData
{
    public long instanceId;
    public int abnormalStateId, sourceJobId, level;
    public float remainingTime;
    public int damageAbsorbShieldRemainingAbsorbAmount;
}

public partial class PDAbnormalStateEffectDamageAbsorbShield : PDPacketData
{
    public long abnormalStateEffectInstanceId;
    public int remainingAbsorbShieldAmount;
}
