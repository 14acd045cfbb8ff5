namespace Streethaul.Sim.Roads;

public static partial class RoadUtils
{
    /// <summary>
    /// Removes control nodes at which a path hardly bends. Both ends stay, and so do bends of at least the angle. At least one node stays
    /// on each stretch of the given distance. The path has to be created again afterwards.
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
