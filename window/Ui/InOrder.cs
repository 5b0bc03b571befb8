namespace Engine.Window;

/// <summary>The UI children of a node in the order of painting. Of name plates in the world, the nearer one lies in front.</summary>
readonly struct InOrder(Node node)
{
    public Enumerator GetEnumerator() => new(node);

    public struct Enumerator
    {
        readonly Node _node;
        readonly List<Node>? _plates;
        int _index = -1;

        public Enumerator(Node node)
        {
            _node = node;
            if (node.InnerCount < 2 || node.InnerAt(0).UiOrNull?.Plate is null) return;
            _plates = node.App.Rent();
            for (var i = 0; i < node.InnerCount; i++) Insert(_plates, node.InnerAt(i));
        }

        // Few plates change places from one frame to the next. Of two at the same distance, the later one stays in front.
        static void Insert(List<Node> plates, Node plate)
        {
            var at = plates.Count;
            while (at > 0 && DepthOf(plates[at - 1]) < DepthOf(plate)) at--;
            plates.Insert(at, plate);
        }

        static float DepthOf(Node node) => node.UiOrNull?.Depth ?? 0;

        public readonly Node Current => _plates is null ? _node.InnerAt(_index) : _plates[_index];

        public bool MoveNext()
        {
            while (++_index < (_plates?.Count ?? _node.InnerCount))
                if (Current.IsUi) return true;
            return false;
        }

        public readonly void Dispose()
        {
            if (_plates is not null) _node.App.Return(_plates);
        }
    }
}
