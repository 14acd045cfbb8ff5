using Streethaul.Sim.Roads;

namespace Streethaul.Content;

/// <summary>A piece of road in a town. Roads can be joined to its ends, which are named after the side on which they lie.</summary>
public sealed class TownPiece(RoadSegmentCreator creator)
{
    public RoadSegmentCreator Creator => creator;

    public TrafficNode North => Towards(Vector3.UnitZ);
    public TrafficNode East => Towards(Vector3.UnitX);
    public TrafficNode South => Towards(-Vector3.UnitZ);
    public TrafficNode West => Towards(-Vector3.UnitX);

    /// <summary>The node at which buses stop. Only pieces from <see cref="Town.BusStop"/> have one.</summary>
    public TrafficNode Stop =>
        creator.Parking.lineDatas
            .SelectMany(static line => line.LineData)
            .FirstOrDefault(static node => node.TrafficNodeType == TrafficNodeType.TrafficPublicStop)
        ?? throw new InvalidOperationException($"{creator.Object.Name} has no bus stop");

    /// <summary>Distance in metres between the two ends that are farthest apart.</summary>
    public float Length => LengthOf(creator);

    internal static float LengthOf(RoadSegmentCreator creator) =>
        creator.createdTrafficNodes
            .SelectMany(_ => creator.createdTrafficNodes, static (a, b) => Vector3.Distance(a.Transform.Position, b.Transform.Position))
            .DefaultIfEmpty()
            .Max();

    TrafficNode Towards(Vector3 side) => creator.createdTrafficNodes.MaxBy(node => Vector3.Dot(node.Transform.Position, side))!;
}
