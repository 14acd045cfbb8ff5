namespace Streethaul.Sim.Roads.Runtime;

/// <summary>
/// Joins the ends of road pieces that are added at different times. Of the open ends in its cell that belong to other pieces and don't look
/// in the same direction, a new end gets the nearest one as its partner. An end has one partner at most.
/// </summary>
sealed class OpenRoadEnds
{
    const float CellSize = 2; // metres

    /// <summary>Moves ends on the border of two cells into the same cell, despite rounding errors.</summary>
    const float Margin = 0.001f;

    /// <summary>
    /// Cosine of the smallest angle between partners. Streets that enter a junction side by side have a smaller angle and stay apart.
    /// </summary>
    const float MaxDirectionCosine = 0.8f;

    readonly Dictionary<int, List<TrafficNodeData>> cells = [];

    public void Add(TrafficNodeData node)
    {
        var cell = GetNodeHash(node.Position);
        if (!cells.TryGetValue(cell, out var ends))
            cells.Add(cell, ends = []);
        var partner = ends.Where(end => Fit(end, node)).MinBy(end => Vector3.DistanceSquared(end.Position, node.Position));
        if (partner is null)
        {
            ends.Add(node);
            return;
        }
        partner.ConnectedExternalNode = node;
        node.ConnectedExternalNode = partner;
        Forget(partner);
    }

    /// <summary>The partner can then be joined with another end.</summary>
    public void Remove(TrafficNodeData node)
    {
        if (node.ConnectedExternalNode is not { } partner)
        {
            Forget(node);
            return;
        }
        node.ConnectedExternalNode = null;
        partner.ConnectedExternalNode = null;
        var cell = GetNodeHash(partner.Position);
        if (!cells.TryGetValue(cell, out var ends))
            cells.Add(cell, ends = []);
        ends.Add(partner);
    }

    static bool Fit(TrafficNodeData a, TrafficNodeData b) => a.Owner != b.Owner && Vector3.Dot(a.Forward, b.Forward) < MaxDirectionCosine;

    void Forget(TrafficNodeData node)
    {
        var cell = GetNodeHash(node.Position);
        if (cells.TryGetValue(cell, out var ends) && ends.Remove(node) && ends.Count == 0)
            cells.Remove(cell);
    }

    static int GetNodeHash(Vector3 position) =>
        HashMapHelper.GetHashMapPosition(new Vector3(position.X + Margin, 0, position.Z + Margin), CellSize);
}
