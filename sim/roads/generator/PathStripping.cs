namespace Streethaul.Sim.Roads;

public static partial class RoadUtils
{
    /// <summary>
    /// Removes control nodes at which the path bends by less than <paramref name="maxStripAngle"/> degrees. Its ends stay, and also a node
    /// at least every <paramref name="minStripDistance"/> metres. Returns how many were removed. Create the path again afterwards.
    /// </summary>
    public static int StripPath(Path tempPath, float maxStripAngle, float minStripDistance, int iterations)
    {
        List<Vector3> kept = [.. tempPath.Nodes.Select(node => node.Position)];
        var removed = Strip(kept, new(maxStripAngle, minStripDistance), iterations);
        for (var i = 0; i < kept.Count; i++)
            while (tempPath.Nodes[i].Position != kept[i])
                tempPath.RemoveNodeAt(i, autoRecreatePath: false);
        // Removed nodes at the same place as the path's end.
        while (tempPath.Nodes.Count > kept.Count)
            tempPath.RemoveNodeAt(kept.Count - 1, autoRecreatePath: false);
        return removed;
    }
}
