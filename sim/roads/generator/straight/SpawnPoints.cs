namespace Streethaul.Sim.Roads;

/// <summary>Places along a road at which cars may appear.</summary>
public static class SpawnPoints
{
    public static void ClearPathInnerSpawnNodes(this RoadSegmentCreator creator)
    {
        creator.generateSpawnNodes = false;
        creator.IterateAllTrafficNodesPath(path => path.IterateWaypoints(waypoint => waypoint.SpawnNode = false));
    }

    public static void GeneratePathInnerSpawnNodes(this RoadSegmentCreator creator) =>
        creator.GeneratePathInnerSpawnNodes(creator.roadSegmentCreatorConfig.MinSpawnNodeOffset);

    /// <summary>For pieces of two nodes; others lose their spawn points.</summary>
    public static void GeneratePathInnerSpawnNodes(this RoadSegmentCreator creator, float minSpawnNodeOffset)
    {
        creator.ClearPathInnerSpawnNodes();
        if (creator.TrafficNodeCount != 2)
            return;
        creator.generateSpawnNodes = true;
        creator.IterateAllTrafficNodesPath(path => PathConnections.SetInnerSpawnNodes(path, minSpawnNodeOffset));
    }
}
