namespace Streethaul.Sim.Roads.Runtime;

/// <summary>
/// Joins road pieces that come at different times: of the ends that lie in one cell and have no partner yet, a new one
/// takes the nearest that belongs to another piece and doesn't look the same way. An end has one partner at most.
/// </summary>
sealed class OpenRoadEnds
{
    const float CellSize = 2; // metres

    /// <summary>Keeps ends that lie on the border of two cells from being parted by rounding.</summary>
    const float Margin = 0.001f;

    /// <summary>
    /// Cosine of the angle between two ends. Those of streets that enter a crossroad side by side look more alike, and must not be joined.
    /// </summary>
    const float MostAlike = 0.8f;

    readonly Dictionary<int, List<TrafficNodeData>> cells = [];

    public void Add(TrafficNodeData node)
    {
        int cell = GetNodeHash(node.Position);
        if (!cells.TryGetValue(cell, out var ends))
            cells.Add(cell, ends = []);
        TrafficNodeData? partner = ends.Where(end => Fit(end, node)).MinBy(end => Vector3.DistanceSquared(end.Position, node.Position));
        if (partner is null)
        {
            ends.Add(node);
            return;
        }
        partner.ConnectedExternalNode = node;
        node.ConnectedExternalNode = partner;
        Forget(partner);
    }

    /// <summary>The partner is open again.</summary>
    public void Remove(TrafficNodeData node)
    {
        if (node.ConnectedExternalNode is not { } partner)
        {
            Forget(node);
            return;
        }
        node.ConnectedExternalNode = null;
        partner.ConnectedExternalNode = null;
        int cell = GetNodeHash(partner.Position);
        if (!cells.TryGetValue(cell, out var ends))
            cells.Add(cell, ends = []);
        ends.Add(partner);
    }

    static bool Fit(TrafficNodeData a, TrafficNodeData b) => a.Owner != b.Owner && Vector3.Dot(a.Forward, b.Forward) < MostAlike;

    void Forget(TrafficNodeData node)
    {
        int cell = GetNodeHash(node.Position);
        if (cells.TryGetValue(cell, out var ends) && ends.Remove(node) && ends.Count == 0)
            cells.Remove(cell);
    }

    static int GetNodeHash(Vector3 position) =>
        HashMapHelper.GetHashMapPosition(new Vector3(position.X + Margin, 0, position.Z + Margin), CellSize);
}
