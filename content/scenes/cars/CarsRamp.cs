using Streethaul.Sim.Roads;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content;

/// <summary>A street that climbs over a low hump, so that one can see how cars of each kind take a slope.</summary>
static class CarsRamp
{
    const float Height = 0.6f, Slope = 15, HalfTop = 5;

    /// <summary>Metres from the middle of the street: all of its width, so that nobody who makes way drives off it.</summary>
    const float HalfWidth = 6;

    /// <summary>Of a painted edge, in metres. The hump is so low that one would overlook it.</summary>
    const float Edge = 0.4f;

    /// <summary>Metres by which the ends lie in the ground. The edge of a plate would stop cars that slide on their bellies.</summary>
    const float Sunk = 0.05f;

    static readonly Color asphalt = Color.Hex("6d717a"), kerb = Color.Hex("c9c2b5"), edge = Color.Hex("e0b02c"), wall = Color.Hex("8f8a80");

    /// <summary>Lifts the lanes between two ends of a finished town that face each other from south to north.</summary>
    public static void Add(Town town, TrafficNode south, TrafficNode north)
    {
        var middle = (south.Transform.Position + north.Transform.Position) / 2;
        Vector3[] line =
        [
            middle - new Vector3(0, 0, HalfTop + Slope), middle + new Vector3(0, Height, -HalfTop),
            middle + new Vector3(0, Height, HalfTop), middle + new Vector3(0, 0, HalfTop + Slope),
        ];
        foreach (var path in town.Roads.Object.GetInChildren<Path>())
            if (path.SourceTrafficNode == south && path.ConnectedTrafficNode == north)
                Lift(path, line);
            else if (path.SourceTrafficNode == north && path.ConnectedTrafficNode == south)
                Lift(path, [.. line.Reverse()]);
        town.Roads.BakePathData();
        line[0].Y = line[^1].Y = -Sunk;
        AddGround(town.Root, line);
    }

    static void Lift(Path path, Vector3[] line)
    {
        path.PathCurveType = PathCurveType.StraightLine;
        while (path.Nodes.Count > 2)
            path.RemoveNodeAt(1, autoRecreatePath: false);
        foreach (var corner in line)
            path.InsertNode(path.Nodes.Count - 1).Position = corner with { X = path.StartPosition.X };
        path.CreatePath(createNewWaypoints: true);
    }

    /// <summary>A hump that no road leads over yet, from south to north.</summary>
    public static void AddAlone(SceneObject root, Vector3 middle)
    {
        AddGround(root,
        [
            middle - new Vector3(0, Sunk, HalfTop + Slope), middle + new Vector3(0, Height, -HalfTop),
            middle + new Vector3(0, Height, HalfTop), middle + new Vector3(0, -Sunk, HalfTop + Slope),
        ]);
    }

    /// <summary>Wheels roll on it like on any ground.</summary>
    static void AddGround(SceneObject root, Vector3[] line)
    {
        (float From, float To, Color Color)[] bands =
        [
            (-HalfWidth, -StreetPieces.HalfAsphalt, kerb), (-StreetPieces.HalfAsphalt, -StreetPieces.HalfAsphalt + Edge, edge),
            (-StreetPieces.HalfAsphalt + Edge, StreetPieces.HalfAsphalt - Edge, asphalt),
            (StreetPieces.HalfAsphalt - Edge, StreetPieces.HalfAsphalt, edge), (StreetPieces.HalfAsphalt, HalfWidth, kerb),
        ];
        var m = new MeshBuilder();
        for (var i = 1; i < line.Length; i++)
        {
            var from = line[i - 1];
            var to = line[i];
            foreach (var band in bands)
                m.Quad(from + X(band.From), to + X(band.From), to + X(band.To), from + X(band.To), band.Color);
        }
        m.Polygon([.. line.Reverse().Select(corner => corner + X(-HalfWidth))], wall);
        m.Polygon([.. line.Select(corner => corner + X(HalfWidth))], wall);
        var ramp = root.Scene.Create("Ramp", root);
        ramp.Layer = Layers.Ground;
        var mesh = m.ToMesh("Ramp");
        ramp.Add<MeshRenderer>(r =>
        {
            r.Mesh = mesh;
            r.Material = CityMaterials.Plain;
        });
        ramp.Add<MeshCollider>(c => c.Mesh = mesh);

        static Vector3 X(float x) => new(x, 0, 0);
    }
}
