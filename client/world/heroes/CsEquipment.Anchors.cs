using System.Text;

namespace Mrvn;

// Weapons can use attachment bones that aren't part of the hand. These bones get a follower, which keeps them at the hand when a hero has
// longer or thicker arms.
public partial class CsEquipment
{
    /// <summary>Bones that support the body: moving them would move the whole hero.</summary>
    static readonly string[] s_arrTorsoBoneKeys = ["Pelvis", "Spine", "Neck", "Head", "Clavicle", "Thigh", "Calf", "Foot", "Toe"];

    readonly List<CsWeaponAttachFollower> m_listWeaponAttachFollower = [];

    /// <summary>Finds the first node with this name, parents before their children.</summary>
    public static Node? FindChildByName(string strName, Node trStart)
    {
        if (trStart.Name == strName)
            return trStart;
        Node? found = null;
        foreach (var child in trStart.Children)
            if (found == null)
                found = FindChildByName(strName, child);
        return found;
    }

    Node? Bone(string strName)
    {
        var bone = FindChildByName("Bip001" + strName, Node);
        return bone == null ? FindChildByName("Bip01" + strName, Node) : bone;
    }

    /// <summary>Called when the hero's body has been resized.</summary>
    public void RefreshWeaponAttachFollowers()
    {
        foreach (var follower in m_listWeaponAttachFollower)
            if (follower != null)
                follower.RefreshBodySize();
    }

    void FindWeaponAttachFollowers()
    {
        foreach (var follower in m_listWeaponAttachFollower)
            if (follower != null)
                follower.MarkStale();
        if (m_goWeapon != null && m_goWeapon.Children.Length > 0)
            AddFollowers(m_goWeapon, Bone(""), Bone(" L Hand"), Bone(" R Hand"));
        EndCollection();
    }

    // A weapon's attachment bones are the nodes in its template that are named after one of the hero's bones.
    void AddFollowers(Node trPiece, Node? root, Node? handL, Node? handR)
    {
        if (root == null)
            return;
        foreach (var child in trPiece.Children)
        {
            var bone = FindChildByName(child.Name, root);
            var anchor = IsUnder(bone, handL) || IsUnder(bone, handR) ? null : AnchorOf(bone, root);
            if (anchor != null && IsSafe(anchor, handL, handR))
                Follow(anchor, NearestHand(anchor, handL, handR));
            AddFollowers(child, root, handL, handR);
        }
    }

    static bool IsUnder(Node? node, Node? parent)
    {
        for (; node != null && parent != null; node = node.Parent)
            if (node == parent)
                return true;
        return false;
    }

    /// <summary>The ancestor of a bone directly below the root; null for the root itself.</summary>
    static Node? AnchorOf(Node? bone, Node root)
    {
        if (bone == root)
            return null;
        while (bone != null && bone.Parent != root)
            bone = bone.Parent;
        return bone;
    }

    static bool IsSafe(Node anchor, Node? handL, Node? handR)
    {
        var strReason = Array.Exists(s_arrTorsoBoneKeys, anchor.Name.Contains) ? "躯干主链骨不能作为挂点"
            : IsUnder(handL, anchor) || IsUnder(handR, anchor) ? "子树包含手骨，是身体主干"
            : null;
        if (strReason != null)
            Log.Warning($"拒绝武器挂点 {anchor.Name} : {strReason}");
        return strReason == null;
    }

    static Node? NearestHand(Node anchor, Node? handL, Node? handR)
    {
        if (handL == null || handR == null)
            return handL == null ? handR : handL;
        return Vector3.DistanceSquared(handL.Position, anchor.Position) <= Vector3.DistanceSquared(handR.Position, anchor.Position)
            ? handL
            : handR;
    }

    void Follow(Node anchor, Node? hand)
    {
        var follower = anchor.Find<CsWeaponAttachFollower>();
        if (follower == null)
        {
            follower = anchor.Add<CsWeaponAttachFollower>();
            m_listWeaponAttachFollower.Add(follower);
        }
        if (follower.IsStale)
            follower.Configure(hand);
    }

    void EndCollection()
    {
        m_listWeaponAttachFollower.RemoveAll(follower => follower == null);
        var trace = new StringBuilder();
        foreach (var follower in Enumerable.Reverse(m_listWeaponAttachFollower))
            if (follower.IsStale)
                follower.Deactivate();
            else
                trace.Append(
                    $" [{follower.Node.Name} -> {(follower.HandBone == null ? "null" : follower.HandBone.Name)}]{(follower.IsCompensating ? "" : "(默认体型,未启用)")}"
                );
        if (trace.Length > 0)
            Log.Info($"WeaponAttachFollow ({(m_goWeapon == null ? "" : m_goWeapon.Name)}) :{trace}");
    }
}
