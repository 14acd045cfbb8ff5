using Streethaul.Sim.Roads;

namespace Streethaul.Content;

/// <summary>Puts a bench for two at a pedestrian node. People on it look in the node's direction.</summary>
static class TownBench
{
    public static void SetUp(PedestrianNode node)
    {
        node.Capacity = 2;
        node.HasMovementRandomOffset = false; // with an offset, people would head for places behind the bench
        var seats = node.Get<PedestrianNodeSeatSettings>()!;
        seats.SeatOffset = 0.6f;
        seats.SeatHeight = node.Transform.Position.Y; // height of the feet, in metres
    }

    public static void Put(PedestrianNode node, SceneObject root)
    {
        var forward = node.Transform.Forward;
        var bench = Props.Bench.Place(root.Scene, node.Transform.Position, Rotations.Degrees(MathF.Atan2(forward.X, forward.Z)));
        bench.Transform.SetParent(root.Transform);
    }
}
