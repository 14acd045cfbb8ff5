using Streethaul.Sim.Roads;
using Streethaul.Sim.Samples.Demos;

namespace Streethaul.Content.Samples;

/// <summary>Closes the open ends of roads with a kerb and barriers, so that the player sees why no car drives there.</summary>
sealed class RoadClosures : SceneComponent
{
    const float BeforeEnd = 1.6f; // metres before the road's end that are closed, as some roads have a crosswalk and a stop line there
    const float BehindEnd = 1.9f; // metres behind it

    const float Tolerance = 0.1f, BarrierWidth = 2;

    static readonly Dictionary<float, Mesh> kerbs = [], barriers = [];

    readonly Dictionary<TrafficNode, SceneObject> closures = [];
    DeadEndRoads deadEnds = null!;

    protected override void Wake()
    {
        deadEnds = Get<DeadEndRoads>()!;
        deadEnds.Checked += CloseAndOpen;
    }

    void CloseAndOpen()
    {
        var manager = RuntimeRoadManager.Instance!;
        var ends = manager.Nodes.Where(node => manager.IsOpen(node) && IsAtEdge(node)).ToHashSet();
        foreach (var (node, closure) in closures.Where(closure => !ends.Contains(closure.Key)).ToArray())
        {
            closure.Destroy();
            closures.Remove(node);
        }
        foreach (var node in ends)
            if (!closures.ContainsKey(node))
                closures.Add(node, Close(node));
    }

    /// <summary>Parking places and crosswalks have nodes too, but within the tile.</summary>
    static bool IsAtEdge(TrafficNode node) => MathF.Abs(FromMiddle(node).Length() - TileKind.Half) < Tolerance;

    static Vector3 FromMiddle(TrafficNode node) => node.Transform.Position - node.TrafficLightCrossroad!.Transform.Position;

    SceneObject Close(TrafficNode node)
    {
        var closure = Object.Scene.Create("Closed road", Object);
        closure.Transform.Place(node.Transform.Position, Rotations.Look(FromMiddle(node)));
        var half = node.CalculatedRouteWidth;
        Show(kerbs, BuildKerb, CityMaterials.Street);
        Show(barriers, BuildBarriers, CityMaterials.Plain);
        return closure;

        void Show(Dictionary<float, Mesh> known, Func<float, Mesh> build, Material material)
        {
            if (!known.TryGetValue(half, out var mesh))
                known[half] = mesh = build(half);
            closure.Add<MeshRenderer>(r =>
            {
                r.Mesh = mesh;
                r.Material = material;
            });
        }
    }

    static Mesh BuildKerb(float half)
    {
        const float height = 0.05f; // above the road's paint
        var m = new MeshBuilder();
        StreetPieces.Flat(m, -half - RoadShape.PavementWidth, half + RoadShape.PavementWidth, 0, BehindEnd, height, StreetPieces.Slabs);
        StreetPieces.Flat(m, -half, half, -BeforeEnd, 0, height, StreetPieces.Slabs);
        return m.ToMesh("Closed road");
    }

    static Mesh BuildBarriers(float half)
    {
        var m = new MeshBuilder();
        var count = (int)(2 * half / BarrierWidth);
        for (var i = 0; i < count; i++)
            m.Add(PavementProps.Barrier, new((i - (count - 1) / 2f) * BarrierWidth, 0, -BeforeEnd / 2), 0);
        return m.ToMesh("Barriers");
    }
}
