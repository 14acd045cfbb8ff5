namespace Streethaul.Sim.Roads;

/// <summary>Sets the places along a road at which cars may be spawned.</summary>
public static class SpawnPoints
{
    public static void ClearPathInnerSpawnNodes(this RoadSegmentCreator creator)
    {
        creator.generateSpawnNodes = false;
        creator.IterateAllTrafficNodesPath(path => path.IterateWaypoints(waypoint => waypoint.SpawnNode = false));
    }

    public static void GeneratePathInnerSpawnNodes(this RoadSegmentCreator creator) =>
        creator.GeneratePathInnerSpawnNodes(creator.roadSegmentCreatorConfig.MinSpawnNodeOffset);

    /// <summary>Only pieces with two nodes get spawn points. Others lose theirs.</summary>
    public static void GeneratePathInnerSpawnNodes(this RoadSegmentCreator creator, float minSpawnNodeOffset)
    {
        creator.ClearPathInnerSpawnNodes();
        if (creator.TrafficNodeCount != 2)
            return;
        creator.generateSpawnNodes = true;
        creator.IterateAllTrafficNodesPath(path => PathCurves.SetInnerSpawnNodes(path, minSpawnNodeOffset));
    }
}
