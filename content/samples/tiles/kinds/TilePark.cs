using Streethaul.Sim.Roads;
using Streethaul.Sim.Samples.Demos;

namespace Streethaul.Content.Samples;

/// <summary>
/// A park of two cells, without roads. Its gates lie on the pavements of the neighbouring avenues, and are joined to them.
/// </summary>
static class TilePark
{
    /// <summary>Distance in metres from the middle of the park to the middle of the pavement beyond its edge.</summary>
    public const float ToPavement = 2 * TileKind.Half - 2 * TownPieces.LaneWidth - 1.25f;
    const float PathWidth = 2.4f, Ring = 6;

    static readonly Vector3[] gates =
    [
        new(-TileKind.Half, 0, -ToPavement), new(TileKind.Half, 0, -ToPavement),
        new(TileKind.Half, 0, ToPavement), new(-TileKind.Half, 0, ToPavement)
    ];

    /// <summary>Adds a ring of walkways, and one from each of its corners to a gate.</summary>
    public static void Lay(RoadSegmentCreator park)
    {
        park.trafficLightCrossroad!.HasLights = false;
        PedestrianNode[] corners = [.. gates.Select(gate => Add(gate with { Z = MathF.Sign(gate.Z) * Ring }))];
        for (var i = 0; i < gates.Length; i++)
        {
            var exit = Add(gates[i]);
            exit.leftHorizontal = exit.rightHorizontal = true;
            exit.Object.Add<NodeCaster>();
            corners[i].AddConnection(exit);
            corners[i].AddConnection(corners[(i + 1) % gates.Length]);
        }
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            var seat = Add(new(0, 0, side * (Ring - 1.8f)));
            seat.ChangeNodeType(PedestrianNodeType.Sit);
            seat.Transform.Rotation = Rotations.Yaw(side < 0 ? 0 : 180);
            TownBench.SetUp(seat);
            seat.AddConnection(corners[side < 0 ? 0 : 2]);
        }

        PedestrianNode Add(Vector3 place) =>
            PedestrianNodeUtils.InstantiateTemplate(park.Object.Scene, PedestrianNodeUtils.NodeTemplate, place, park.CornerNodes);
    }

    /// <summary>Draws paved paths and benches, with flower beds in the middle.</summary>
    public static void Draw(MeshBuilder paths, MeshBuilder things)
    {
        const float half = PathWidth / 2, width = TileKind.Half;
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            StreetPieces.Flat(
                paths,
                -width - half,
                width + half,
                side * Ring - half,
                side * Ring + half,
                StreetPieces.PavementHeight,
                StreetPieces.Slabs);
            StreetPieces.Flat(
                paths,
                side * width - half,
                side * width + half,
                -ToPavement,
                ToPavement,
                StreetPieces.PavementHeight,
                StreetPieces.Slabs);
            things.Add(PavementProps.Bench, new(0, 0, side * (Ring - 1.8f)), side < 0 ? 0 : 180);
            things.Add(PavementProps.Planter, new(side * 3, 0, 0), 0);
        }
        for (var i = 0; i < 5; i++)
            things.Add(PavementProps.FlowerBed, new(-4 + i * 2, 0, MathF.Abs(i - 2) - 1), i * 40);
    }
}
