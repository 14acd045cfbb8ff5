namespace Streethaul.Sim.Roads;

/// <summary>Creates the paths inside a piece automatically.</summary>
public static class AutoPaths
{
    /// <summary>
    /// A new piece of a known type uses a template, which defines the nodes that lie straight on, left and right of each node. Otherwise,
    /// the angles between the nodes decide which of them lie in these directions.
    /// </summary>
    public static void CreateAutoPaths(this RoadSegmentCreator creator, bool templateGeneration)
    {
        if (!templateGeneration)
            creator.Paths.pathCorner1Offset = Vector3.Zero;
        var pass = new AutoPathPass(creator, templateGeneration);
        foreach (var node in creator.createdTrafficNodes)
            if (node.HasRightLanes)
                pass.CreateLanes(node);
        if (templateGeneration && !creator.CheckMissing)
            return;
        creator.ReconnectMissingLanes();
        creator.ClearSelfIntersection();
    }

    public static void ClearAutoPaths(this RoadSegmentCreator creator) =>
        creator.IterateAllNodes(node => node.ClearPaths(external: false, allowClearArray: true));

    /// <summary>The callback may destroy paths.</summary>
    public static void IterateAllTrafficNodesPath(this RoadSegmentCreator creator, Action<Path> callback, bool includeExternal = false)
    {
        List<Path> paths = [];
        creator.IterateAllNodes(node => node.IterateAllPaths(paths.Add, includeExternal));
        paths.ForEach(callback);
    }
}
