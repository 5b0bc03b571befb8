using ClientCommon;

namespace Mrvn;

// Spacing during a fight: monsters chasing the hero spread out around him.
public partial class CsMonster
{
    const float c_flHeroRadius = 0.4f;

    /// <summary>The rate at which overlaps are resolved, per second.</summary>
    const float c_flPartRate = 8;

    /// <summary>The same for catching up with what others report.</summary>
    const float c_flGlideRate = 4;

    // Only the owner's client decides where a monster stands; the others follow its reports.
    void KeepRoom()
    {
        if (
            m_enOwnerType != EnOwnership.Target
            || !IsPlayerOwner()
            || m_bDead
            || m_bReturnMode
            || m_navMeshAgent == null
            || !m_navMeshAgent.OnMesh
        )
            return;
        var vtWay = WayOutOf(MyHero!.Position, c_flHeroRadius);
        foreach (var other in CsGameData.Instance.ListMonsterObjectInfo)
            if (other is CsMonster { m_bDead: false } monster && monster != this)
                vtWay += WayOutOf(monster.Node.Position, monster.Radius);
        Shift(vtWay * Math.Min(1, c_flPartRate * Time.Delta));
    }

    void Shift(Vector3 vtWay)
    {
        if (vtWay.Near(default))
            return;
        Navigation.Raycast(Node.Position, Node.Position + vtWay, out var vtEnd);
        Node.Position = vtEnd;
    }

    /// <summary>
    /// While a monster strikes or is held, its owner's client may still push it aside. The others can't let it walk meanwhile, so it glides.
    /// </summary>
    void FollowPushes()
    {
        if (
            m_enOwnerType == EnOwnership.None
            || m_enMonsterInstanceType == MonsterInstanceType.OsirisMonster // it knows its own way
            || IsPlayerOwner()
            || m_bDead
            || m_bReturnMode
            || !(m_bAttack || IsHeld || m_enState == EnState.Attack)
            || m_navMeshAgent == null
            || !m_navMeshAgent.OnMesh
        )
            return;
        Shift((m_vtMovePos - Node.Position) with { Y = 0 } * Math.Min(1, c_flGlideRate * Time.Delta));
    }

    Vector3 WayOutOf(Vector3 vtOther, float flRadius)
    {
        var vtWay = (Node.Position - vtOther) with { Y = 0 };
        var flOverlap = Radius + flRadius - vtWay.Length();
        return flOverlap <= 0 ? default : (vtWay.Length() > 0.01f ? Vector3.Normalize(vtWay) : -Node.Forward) * flOverlap;
    }
}
