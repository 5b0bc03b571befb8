using System.Globalization;
using System.Text.RegularExpressions;
using Mrvn;
using Tests.Ingame;

namespace Tests.Evenings;

/// <summary>
/// Notes how long each text that comes up by itself can be seen, not counting the time during which something covers it, and whether there
/// was time for a player who reads one after another.
/// </summary>
sealed partial class Reading(Func<SceneClient> player)
{
    /// <summary>Whatever comes up in these is a text of its own. The player looks at the first ones first.</summary>
    static readonly string[] s_places = ["PanelToast", "Canvas/Popup", "PanelToast/TextList", "Canvas2/PopupList"];

    /// <summary>These are always there, and their texts change.</summary>
    static readonly string[] s_speakers =
    [
        "Canvas2/PanelDialog/Frame/TextNpcDialog", "Canvas2/PanelDialog/Frame/TextHeroDialog", "PanelQuest/ImageDungeonNpcDialog",
        "PanelAccessTime/FrameAccessTime", "PanelFishing/PopupFishingParty",
    ];

    /// <summary>Mostly a picture or a number. A glance is enough, and nothing else has to wait for it.</summary>
    static readonly string[] s_glimpses = ["PopupDropObject", "BattleChangeToast"];

    /// <param name="Text">Without its numbers, which may be counting.</param>
    /// <param name="Rank">The lowest is read first.</param>
    sealed record Notice(string Kind, string Text, int Rank, int Level)
    {
        const float Tolerance = .05f;
        static readonly float s_noticing = ReadingTime.Of([]);

        public float Needed { get; } = ReadingTime.Of([Text]);
        public float Seen { get; set; }

        /// <summary>Seconds that the player has looked at it and at nothing else. By then he has already noticed it.</summary>
        public float Read { get; set; }

        public float Last { get; set; }
        public string Cover { get; set; } = "";
        public bool IsPutAway { get; set; }

        public bool IsSeen => IsPutAway || Seen > Needed - Tolerance;
        public bool IsRead => IsPutAway || s_glimpses.Contains(Kind) || Read > Needed - s_noticing / 2 - Tolerance;
    }

    readonly Dictionary<Node, Notice> _up = [];
    readonly List<Notice> _gone = [];
    float _now, _acted = -9;
    bool _isDark;

    /// <summary>There is something in view that the player hasn't finished reading, or he can't see yet what he would press.</summary>
    public bool IsBusy => _isDark || _up.Values.Any(notice => notice.Last == _now && !notice.IsSeen);

    /// <summary>The player does something, which may put away what is in view.</summary>
    public void Act() => _acted = _now;

    public void Look(float seconds, int level)
    {
        _now += seconds;
        _isDark = CsPanelFade.IsDark;
        if (Input.WasPressed || Input.WasHit(Key.Escape))
            Act();
        Lazy<Node[]> drawn = new(() =>
            [.. Scenes.GetNode("MainUI").FindAll<Widget>(hidden: false).Select(widget => widget.Node).Distinct().Where(IsVisible)]);
        foreach (var (node, rank) in Notices())
        {
            Node[] labels = [.. LabelsOf(node).Where(IsVisible)];
            var text = string.Join(" / ", labels.Select(WordsOf).Where(words => words != ""));
            if (!text.Any(char.IsLetter))
                continue;
            if (_up.TryGetValue(node, out var notice) && notice.Text != text && Forget(node, notice) || notice == null)
                _up[node] = notice = TakeUp(node, text) ?? new(KindOf(node), text, rank, level) { Last = _now };
            if (labels.Select(label => CoverOf(label, drawn.Value)).FirstOrDefault(cover => cover != null) is { } cover)
                notice.Cover = cover;
            else
                (notice.Seen, notice.Last) = (notice.Seen + seconds, _now);
        }
        if (_up.Values.Where(notice => notice.Last == _now && !notice.IsRead).MinBy(notice => notice.Rank) is { } first)
            first.Read += seconds;
        foreach (var (node, notice) in _up.ToArray())
            if (node == null || _now - notice.Last > 20)
                Forget(node!, notice);
    }

    static string KindOf(Node node) => node.Name.Replace("(Clone)", "");

    /// <summary>A banner that was covered or replaced before it could be read may come up again.</summary>
    Notice? TakeUp(Node node, string text)
    {
        const float soon = 60;
        var before = _gone.FindLast(notice => (notice.Kind, notice.Text) == (KindOf(node), text));
        if (node.Parent!.Name == "TextList" || before == null || before.IsSeen || _now - before.Last > soon)
            return null;
        _gone.Remove(before);
        before.Last = _now;
        return before;
    }

    bool Forget(Node node, Notice notice)
    {
        notice.IsPutAway = _now - _acted < 1 || MathF.Abs(_acted - notice.Last) < 1;
        _gone.Add(notice);
        return _up.Remove(node);
    }

    /// <summary>What the player has opened himself doesn't count.</summary>
    static IEnumerable<(Node, int Rank)> Notices() =>
        s_places.SelectMany((place, rank) => (Scenes.FindNode(place)?.Children ?? []).Select(node => (node, rank)))
            .Concat(s_speakers.Select(speaker => (node: Scenes.FindNode(speaker)!, rank: s_places.Length - 1)))
            .Where(notice => notice.node != null && notice.node.ActiveInTree && notice.node.Name != "TextList")
            .Where(notice => notice.node.Find<EscapeKey>() == null);

    /// <summary>Without those of its buttons and items.</summary>
    static IEnumerable<Node> LabelsOf(Node notice) =>
        notice.FindAll<Label>(hidden: false).Select(label => label.Node).Where(label => !IsOnControl(label, notice));

    static bool IsOnControl(Node? node, Node notice) =>
        node != null && node != notice && (node.Find<Control>() != null || node.Name == "ItemSlot" || IsOnControl(node.Parent, notice));

    static string WordsOf(Node node)
    {
        var label = node.Get<Label>();
        var text = label.Whole is { } whole && whole.StartsWith(label.Text, StringComparison.Ordinal) ? whole : label.Text;
        return Number().Replace(Markup().Replace(text, ""), "#").Trim();
    }

    [GeneratedRegex("<[^>]*>")]
    private static partial Regex Markup();

    [GeneratedRegex(@"\d[\d,.:]*")]
    private static partial Regex Number();

    bool IsVisible(Node node)
    {
        const float legible = .4f;
        return player().Pages.Theme.IsSeen(node) && AlphaOf(node) > legible;
    }

    static float AlphaOf(Node? node) => node is not { IsUi: true } ? 1 : node.Rect.Alpha * AlphaOf(node.Parent);

    /// <summary>The panel that lies over the middle of a text.</summary>
    static string? CoverOf(Node label, Node[] drawn)
    {
        var middle = InputFeed.Middle(label);
        var cover = drawn.Skip(Array.IndexOf(drawn, label) + 1)
            .FirstOrDefault(other => other.Find<Label>() == null && PanelOf(other) != PanelOf(label) && other.Rect.Contains(middle));
        return cover == null ? null : PanelOf(cover).Name;
    }

    static Node PanelOf(Node node) => node.Parent?.Parent?.Parent == null ? node : PanelOf(node.Parent);

    /// <summary>
    /// How often each text went too soon, and how often it went unread because there was too much to read at once. What people say in talks
    /// is only listed if it did.
    /// </summary>
    public IEnumerable<string> Report()
    {
        yield return $"The player had {_now / 60:0.0} minutes to read.";
        yield return "too short  unread  of  shortest  needs  level  covered by      text";
        foreach (
            var same in _gone.GroupBy(notice => (notice.Kind, notice.Text))
                .Where(same => !same.Key.Kind.StartsWith("Text", StringComparison.Ordinal) || !same.All(notice => notice.IsSeen))
                .OrderBy(same => same.All(notice => notice.IsSeen))
                .ThenBy(same => same.All(notice => notice.IsRead))
                .ThenBy(same => same.Key.Kind)
        )
        {
            var shortest = same.MinBy(notice => notice.IsPutAway ? notice.Needed : notice.Seen)!;
            yield return string.Create(
                CultureInfo.InvariantCulture,
                $"{same.Count(notice => !notice.IsSeen),9}  {same.Count(notice => !notice.IsRead),6}  {same.Count(),2}  "
                    + $"{shortest.Seen,8:0.0}  {shortest.Needed,5:0.0}  {shortest.Level,5}  {shortest.Cover,-14}  "
                    + $"{same.Key.Kind}: {same.Key.Text}"
            );
        }
    }
}
