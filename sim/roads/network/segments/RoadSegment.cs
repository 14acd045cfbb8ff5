namespace Streethaul.Sim.Roads;

/// <summary>One piece of an authored road network: a crossroad or a stretch of road, with its nodes and paths below it.</summary>
public sealed class RoadSegment : SceneComponent
{
    /// <summary>The tool that has put the piece down, if one has.</summary>
    public RoadSegmentPlacer? RoadSegmentPlacer { get; private set; }

    /// <summary>For lists without room for the whole name.</summary>
    public string ShortTitleName { get; set; } = "RoadTitle";

    public void Initialize(RoadSegmentPlacer roadCreator) => RoadSegmentPlacer = roadCreator;

    public void ResetNodes()
    {
        foreach (TrafficNode node in Object.GetInChildren<TrafficNode>())
            node.ResetNode();
    }

    /// <summary>
    /// Joins the piece to its neighbours. Call <see cref="PhysicsWorld.Sync"/> before, if nodes have been made or moved in the same frame.
    /// </summary>
    public void ConnectNodes(TrafficNode.AutoConnectionSettings settings)
    {
        foreach (TrafficNode node in Object.GetInChildren<TrafficNode>().ToArray())
        {
            node.CheckExternalConnection();
            node.ConnectSegments(settings);
        }
    }

    /// <summary>Finds where the paths of the piece cross, then lets each of its parts complete itself. For one that stands alone.</summary>
    public void BakeData()
    {
        this.BakeTrafficNodes();
        BakeParts();
    }

    internal void BakeParts()
    {
        foreach (IBakeRoad part in Object.GetInChildren<IBakeRoad>().ToArray())
            part.Bake();
    }
}
