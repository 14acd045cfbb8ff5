namespace Streethaul.Sim.Roads;

/// <summary>One piece of an authored road network: a junction or a part of a road, with its nodes and paths below it.</summary>
public sealed class RoadSegment : SceneComponent
{
    /// <summary>The tool that placed the piece, if there is one.</summary>
    public RoadSegmentPlacer? RoadSegmentPlacer { get; private set; }

    /// <summary>A short name, shown where there is no room for the full one.</summary>
    public string ShortTitleName { get; set; } = "RoadTitle";

    public void Initialize(RoadSegmentPlacer roadCreator) => RoadSegmentPlacer = roadCreator;

    public void ResetNodes()
    {
        foreach (var node in Object.GetInChildren<TrafficNode>())
            node.ResetNode();
    }

    /// <summary>
    /// Connects the piece's nodes with the neighbours that they face. If nodes were created or moved in the same frame, call
    /// <see cref="PhysicsWorld.Sync"/> first.
    /// </summary>
    public void ConnectNodes(TrafficNode.AutoConnectionSettings settings)
    {
        foreach (var node in Object.GetInChildren<TrafficNode>().ToArray())
        {
            node.CheckExternalConnection();
            node.ConnectSegments(settings);
        }
    }

    /// <summary>
    /// For a single piece: finds where its paths cross each other and those of its neighbours, and then completes all its parts.
    /// </summary>
    public void BakeData()
    {
        this.BakeCrossings();
        BakeParts();
    }

    internal void BakeParts()
    {
        foreach (var part in Object.GetInChildren<IBakeRoad>().ToArray())
            part.Bake();
    }
}
