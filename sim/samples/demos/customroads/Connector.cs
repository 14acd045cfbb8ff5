/*
 * Stores references to road creators, and neither links, checks nor updates them.
 */
using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Samples.Demos.CustomRoads;

/// <summary>Notes which pieces of road belong together.</summary>
public class Connector : SceneComponent
{
    /// <summary>
    /// Null until assigned, so readers of Current must handle that.
    /// </summary>
    public RoadSegmentCreator? current;
    public List<RoadSegmentCreator> connectedRoads = [];

    public RoadSegmentCreator? Current => current;
    public IReadOnlyList<RoadSegmentCreator> ConnectedRoads => connectedRoads;
}
