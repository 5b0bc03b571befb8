namespace Engine;

/// <summary>Finds nodes by key: the first node of this name anywhere below, hidden or not.</summary>
public sealed class References : Widget
{
    public Node? this[string key] => Search(Node, key);

    static Node? Search(Node from, string key)
    {
        foreach (var child in from.Children)
            if (child.Name == key) return child;
            else if (Search(child, key) is { } found) return found;
        return null;
    }
}
