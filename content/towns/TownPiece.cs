using Streethaul.Sim.Roads;

namespace Streethaul.Content;

/// <summary>A piece of road in a town, and its ends by the side on which they lie.</summary>
public sealed class TownPiece(RoadSegmentCreator creator)
{
    public RoadSegmentCreator Creator => creator;

    public TrafficNode North => Towards(Vector3.UnitZ);
    public TrafficNode East => Towards(Vector3.UnitX);
    public TrafficNode South => Towards(-Vector3.UnitZ);
    public TrafficNode West => Towards(-Vector3.UnitX);

    TrafficNode Towards(Vector3 side) => creator.createdTrafficNodes.MaxBy(node => Vector3.Dot(node.Transform.Position, side))!;
}
