namespace Streethaul.Sim.Roads.Runtime;

/// <summary>A point of a line, and the index of the waypoint at or before it.</summary>
readonly record struct LinePoint(RoadLine Line, int Index, Vector3 Position);

/// <summary>Finds the points of all lines that lie in a cell. Those that were added last come first.</summary>
sealed class LinePointGrid
{
    const int None = -1;
    readonly Dictionary<int, int> heads = [];

    /// <param name="Next">Index of the next entry in the same cell; -1 for none.</param>
    public readonly record struct Entry(LinePoint Point, int Next);

    readonly List<Entry> entries = [];

    public void Add(int cellKey, LinePoint point)
    {
        entries.Add(new Entry(point, heads.GetValueOrDefault(cellKey, None)));
        heads[cellKey] = entries.Count - 1;
    }

    public Enumerator In(int cellKey) => new(entries, heads.GetValueOrDefault(cellKey, None));

    public struct Enumerator(List<Entry> entries, int next)
    {
        public LinePoint Current { get; private set; }
        public readonly Enumerator GetEnumerator() => this;

        public bool MoveNext()
        {
            if (next == None)
                return false;
            (Current, next) = entries[next];
            return true;
        }
    }
}
