using Streethaul.Sim.Roads;

namespace Streethaul.Content;

/// <summary>A bench for two at a node of a walkway. People on it look along the node.</summary>
static class TownBench
{
    public static void SetUp(PedestrianNode node)
    {
        node.Capacity = 2;
        node.HasMovementRandomOffset = false; // nobody heads for a place behind it
        var seats = node.Get<PedestrianNodeSeatSettings>()!;
        seats.SeatOffset = 0.6f;
        seats.SeatHeight = node.Transform.Position.Y; // of the feet
    }

    public static void Put(PedestrianNode node, SceneObject root)
    {
        var forward = node.Transform.Forward;
        var bench = Props.Bench.Place(root.Scene, node.Transform.Position, Rotations.Degrees(MathF.Atan2(forward.X, forward.Z)));
        bench.Transform.SetParent(root.Transform);
    }
}
