/*
 * Gathers a place's ids, the heroes, monsters, objects and carts in it, and a position with a
 * rotation into one record.
 */
namespace ClientCommon;

public partial class PDContinentEntranceInfo : PDPacketData
{
    /// <summary>
    /// Leaves the arrays null until they are set.
    /// </summary>
    public PDContinentEntranceInfo() { }

    public PDContinentEntranceInfo(Guid placeInstanceId, int continentId, int nationId, PDHero[] heroes,
        PDMonsterInstance[] monsters, PDContinentObjectInstance[] objectInsts, PDCartInstance[] cartInsts,
        PDVector3 position, float rotationY)
    {
        this.placeInstanceId = placeInstanceId;
        this.continentId = continentId;
        this.nationId = nationId;
        // The arrays are stored without copying, so a later change by the caller shows here too,
        // and null stays null.
        this.heroes = heroes;
        this.monsters = monsters;
        this.objectInsts = objectInsts;
        this.cartInsts = cartInsts;
        this.position = position;
        this.rotationY = rotationY;
    }

    public Guid placeInstanceId;
    public int continentId, nationId;
    public PDHero[] heroes;
    public PDMonsterInstance[] monsters;
    public PDContinentObjectInstance[] objectInsts;
    public PDCartInstance[] cartInsts;
    public PDVector3 position;
    public float rotationY;
}
