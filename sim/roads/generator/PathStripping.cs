namespace Streethaul.Sim.Roads;

public static partial class RoadUtils
{
    /// <summary>
    /// Removes control nodes at which a path hardly bends: all but the two ends, bends of at least the angle, and a node
    /// each time the distance has grown beyond the least one. The path must be built anew then.
    /// </summary>
    public static int StripPath(Path tempPath, float maxStripAngle, float minStripDistance, int iterations)
    {
        List<Vector3> kept = [.. tempPath.Nodes.Select(node => node.Position)];
        int removed = Strip(kept, new(maxStripAngle, minStripDistance), iterations);
        for (int i = 0; i < kept.Count; i++)
            while (tempPath.Nodes[i].Position != kept[i])
                tempPath.RemoveNodeAt(i, autoRecreatePath: false);
        return removed;
    }
}
