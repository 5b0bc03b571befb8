namespace Mrvn;

// How other code finds objects in the world: each object registers itself when it starts and unregisters when it ends.

/// <summary>A hero other than the player's own.</summary>
public interface IHeroObjectInfo
{
    Guid GetHeroId();
    CsHeroBase GetHeroBase();
    Node GetTransform();
}

public interface IMonsterObjectInfo
{
    long GetInstanceId();
    CsMonsterInfo GetMonsterInfo();
    Node GetTransform();
    int GetMaxHp();
    int GetHp();
    int GetMaxMentalStrength();
    int GetMentalStrength();
}

public interface INpcObjectInfo
{
    long GetInstanceId();
    CsNpcInfo GetNpcInfo();
    Node GetTransform();
}

public interface ICartObjectInfo
{
    long GetInstanceId();
    CsCartObject GetCartObject();
    Node GetTransform();
}
