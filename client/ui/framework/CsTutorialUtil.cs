/*
 * Turns the path in a tutorial step into a node of the loaded scenes. FindTarget splits at the
 * colon: with a view name, FindUnderUiRoots gathers candidate roots in order of preference and
 * walks the rest of the path below them. A plain path is tried in the canvases, then with the
 * scenes' own lookup, and last as a path ending in a walk of the whole tree. Names lose their
 * "(Clone)" ending before the looser comparisons, so instantiated copies match too. No result is
 * kept, so each call searches the current state of the UI.
 */
namespace Mrvn;

/// <summary>
/// Finds the control a tutorial step points at. The step gives a path in the scene ("Canvas2/PanelMain/BtnMenu" or just the end of it), or
/// a view and a path inside it ("PopupQuest:Frame/BtnOk"). "Slot*[2]" is the third of the children Slot0, Slot1 and so on.
/// </summary>
public static partial class CsTutorialUtil
{
    const char c_chView = ':';

    /// <summary>
    /// Searched in this order, so a path that exists in two canvases gives the node in the earlier
    /// one.
    /// </summary>
    static readonly string[] s_astrCanvases = ["Canvas1", "Canvas2", "Canvas3"];

    public static Node? FindTarget(string? strPath) => FindTarget(strPath, out _);

    /// <summary>Also reports whether the path names a view.</summary>
    public static Node? FindTarget(string? strPath, out bool bIsView)
    {
        bIsView = false;
        if (string.IsNullOrEmpty(strPath))
            return null;
        var nView = strPath.IndexOf(c_chView);
        // A colon at index 0 names no view, so ":Frame" is searched as a plain path.
        bIsView = nView > 0;
        if (bIsView)
            return FindUnderUiRoots(strPath[..nView].Trim(), strPath[(nView + 1)..].Trim());
        foreach (var strCanvas in s_astrCanvases)
            if (FindInCanvas(strCanvas, strPath) is var found && found != null)
                return found;
        // The suffix search comes last because it may visit the whole tree and, unlike the steps
        // before it, also accepts a path that starts in the middle of the hierarchy.
        return Scenes.FindNode(strPath) ?? FindByPathSuffix(strPath);
    }

    /// <summary>The root node of a view.</summary>
    public static Node? FindUiRoot(string? strView) => string.IsNullOrEmpty(strView) ? null : FindUnderUiRoots(strView, "");

    /// <summary>
    /// The path is first taken as relative to the canvas, then without the canvas name:
    /// "Canvas2/PanelMain/BtnMenu" is looked up in Canvas2 as "PanelMain/BtnMenu".
    /// </summary>
    static Node? FindInCanvas(string strCanvas, string strPath) => Scenes.FindNode(strCanvas) is not { } canvas ? null
        : canvas.Find(strPath)
            ?? (strPath.StartsWith(strCanvas + "/", StringComparison.Ordinal) ? canvas.Find(strPath[(strCanvas.Length + 1)..]) : null);

    /// <summary>
    /// Tries the roots known to the UI manager before walking the scenes. A hidden match under the
    /// first roots also ends the search, so the scene walk runs only if they gave nothing at all.
    /// </summary>
    static Node? FindUnderUiRoots(string strView, string strSubPath)
    {
        var listRoots = CollectUiRoots(strView);
        var found = FindUnderRoots(listRoots, strView, strSubPath);
        if (found != null)
            return found;
        CollectSceneRoots(listRoots, strView);
        return FindUnderRoots(listRoots, strView, strSubPath);
    }

    // Open views first, starting with those whose class has this name.
    static List<Node> CollectUiRoots(string strView)
    {
        // The order of the list is the order of preference, since FindUnderRoots returns the first
        // visible match. The second GetViews call repeats the open views, but AddRoot keeps them
        // at their earlier place.
        var listRoots = new List<Node>();
        AddViewRoots(listRoots, CsUIManager.Instance.GetViews(strView, bOnlyOpen: true), strView);
        AddViewRoots(listRoots, CsUIManager.Instance.GetViews(strView), strView);
        AddRoot(listRoots, Scenes.FindNode(strView));
        return listRoots;
    }

    static void AddViewRoots(List<Node> listRoots, List<CsUIView> listViews, string strView)
    {
        foreach (var view in listViews)
            if (CsUIView.NameEquals(view.ViewName, strView))
                AddRoot(listRoots, view.Node);
        foreach (var view in listViews)
            AddRoot(listRoots, view.Node);
    }

    static void AddRoot(List<Node> listRoots, Node? node)
    {
        if (node != null && !listRoots.Contains(node))
            listRoots.Add(node);
    }

    static void CollectSceneRoots(List<Node> listRoots, string strView)
    {
        foreach (var scene in Scenes.All)
            foreach (var top in scene.Nodes)
                CollectRootsByName(listRoots, top, BaseName(strView));
    }

    /// <summary>
    /// Adds a parent before its descendants, so the outermost node with the name is tried first.
    /// </summary>
    static void CollectRootsByName(List<Node> listRoots, Node node, string strBaseName)
    {
        if (node.ActiveInTree && IsSame(BaseName(node.Name), strBaseName))
            AddRoot(listRoots, node);
        foreach (var child in node.Children)
            CollectRootsByName(listRoots, child, strBaseName);
    }

    /// <summary>A hidden control is used only if no visible one is found.</summary>
    static Node? FindUnderRoots(List<Node> listRoots, string strView, string strSubPath)
    {
        Node? hidden = null;
        foreach (var root in listRoots)
        {
            // Closed views are in the list too, but an inactive root is skipped along with all
            // that is under it.
            if (root == null || !root.ActiveInTree)
                continue;
            var found = strSubPath is "" or "." or "/" ? root : FindChildByPath(root, StripRootPrefix(root, strView, strSubPath));
            if (found != null && found.ActiveInTree)
                return found;
            // Keeps the first hidden match while later roots are still checked for a visible one.
            if (hidden == null)
                hidden = found;
        }
        return hidden;
    }

    // The path may start with the name of its own view.
    static string StripRootPrefix(Node root, string strView, string strSubPath)
    {
        // A single segment is kept as it is, even if it equals the view's name.
        // "PopupQuest:CsPopupQuest/Frame/BtnOk" becomes "Frame/BtnOk".
        var nSlash = strSubPath.IndexOf('/');
        if (nSlash <= 0)
            return strSubPath;
        var strFirst = BaseName(strSubPath[..nSlash]);
        return IsSame(strFirst, BaseName(root.Name)) || IsSame(strFirst, BaseName(strView)) ? strSubPath[(nSlash + 1)..] : strSubPath;
    }

    /// <summary>
    /// Tries the exact path, then goes down one segment at a time with the looser matching of
    /// FindChild. It doesn't go back: if a later segment is missing under the chosen child, the
    /// result is null even if a sibling has it.
    /// </summary>
    static Node? FindChildByPath(Node root, string strPath)
    {
        if (strPath == "")
            return null;
        if (root.Find(strPath) is { } found)
            return found;
        var at = root;
        foreach (var strSegment in strPath.Split('/', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries))
            if (strSegment != ".")
            {
                var next = FindChild(at, strSegment);
                if (next == null)
                    return null;
                at = next;
            }
        return at;
    }

    /// <summary>
    /// The index counts matching children in sibling order, not the number in their names:
    /// "Slot*[2]" gives the third match even if it is called Slot7. An index past the end gives
    /// null.
    /// </summary>
    static Node? FindChild(Node parent, string strSegment) =>
        TryReadIndexed(strSegment, out var strPrefix, out var nIndex)
            ? parent.Children.Where(child => IsNumbered(NormalizeName(child.Name), strPrefix)).ElementAtOrDefault(nIndex)
            : parent.Find(strSegment)
                ?? parent.Children.FirstOrDefault(child => IsSame(NormalizeName(child.Name), NormalizeName(strSegment)));

    /// <summary>Splits "Slot*[2]" into prefix and index.</summary>
    static bool TryReadIndexed(string strSegment, out string strPrefix, out int nIndex)
    {
        // For "Slot*[2]" the star is at 4, the bracket at 5 and the closing one at 7, the last
        // character, so "2" is parsed. Without a complete index the result is false and the
        // segment is used as a plain name.
        var nStar = strSegment.IndexOf('*');
        var nOpen = nStar < 0 ? -1 : strSegment.IndexOf('[', nStar);
        (strPrefix, nIndex) = (nStar < 0 ? "" : strSegment[..nStar], -1);
        return nOpen > 0 && strSegment.IndexOf(']', nOpen) == strSegment.Length - 1
            && int.TryParse(strSegment.AsSpan(nOpen + 1, strSegment.Length - nOpen - 2), out nIndex) && nIndex >= 0;
    }

    /// <summary>
    /// An empty prefix, as in "*[1]", accepts any child. Otherwise only digits may follow it, so
    /// neither "Slot" nor "SlotFrame" counts.
    /// </summary>
    static bool IsNumbered(string strName, string strPrefix) =>
        strPrefix == "" || strName.StartsWith(strPrefix, StringComparison.OrdinalIgnoreCase) && IsAllDigits(strName[strPrefix.Length..]);

    static Node? FindByPathSuffix(string strPath)
    {
        var astrSegments = strPath.Split('/').Select(NormalizeName).ToArray();
        var listNames = new List<string>();
        foreach (var scene in Scenes.All)
            foreach (var top in scene.Nodes)
                if (SearchPathSuffix(top, listNames, astrSegments) is var found && found != null)
                    return found;
        return null;
    }

    /// <summary>
    /// Holds in listNames the names from the top node down to this one. A call that finds nothing
    /// must remove its own name again, or the siblings would be compared with a wrong path.
    /// </summary>
    static Node? SearchPathSuffix(Node node, List<string> listNames, string[] astrSegments)
    {
        listNames.Add(NormalizeName(node.Name));
        // Only active nodes match, and unlike in the view search, upper and lower case must agree.
        if (
            node.ActiveInTree
            && listNames.Count >= astrSegments.Length
            && listNames.TakeLast(astrSegments.Length).SequenceEqual(astrSegments)
        )
            return node;
        foreach (var child in node.Children)
            if (SearchPathSuffix(child, listNames, astrSegments) is var found && found != null)
                return found;
        listNames.RemoveAt(listNames.Count - 1);
        return null;
    }

    static string NormalizeName(string strName) =>
        strName.IndexOf("(Clone)", StringComparison.Ordinal) is >= 0 and var nClone ? strName[..nClone].Trim() : strName;

    /// <summary>CsPopupQuest and PopupQuest name the same view.</summary>
    static string BaseName(string strName)
    {
        // The capital after "Cs" is required, so a name such as "Csv" stays whole.
        strName = NormalizeName(strName);
        return strName.Length > 2 && strName.StartsWith("Cs", StringComparison.Ordinal) && char.IsUpper(strName[2])
            ? strName[2..]
            : strName;
    }

    static bool IsAllDigits(string strText) => strText != "" && strText.All(char.IsAsciiDigit);

    static bool IsSame(string strA, string strB) => strA.Equals(strB, StringComparison.OrdinalIgnoreCase);
}
