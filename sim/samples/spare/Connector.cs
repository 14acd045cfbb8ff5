using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Samples.Demos.CustomRoads;

/// <summary>Lists the road pieces that are connected to <see cref="Current"/>.</summary>
public class Connector : SceneComponent
{
    public RoadSegmentCreator? current;
    public List<RoadSegmentCreator> connectedRoads = [];

    public RoadSegmentCreator? Current => current;
    public IReadOnlyList<RoadSegmentCreator> ConnectedRoads => connectedRoads;
}
