using Streethaul.Sim.Roads;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content;

/// <summary>A street that climbs over a low hump, to watch how cars of each kind take a slope.</summary>
static class CarsRamp
{
    const float Height = 0.6f, Slope = 15, HalfTop = 5;

    /// <summary>Half the hump's width, in metres. It spans the whole street, so that cars that swerve don't drive off its side.</summary>
    const float HalfWidth = 6;

    /// <summary>Width of the painted edges, in metres. Without them the low hump would be overlooked.</summary>
    const float Edge = 0.4f;

    /// <summary>Metres by which the hump's ends lie below the ground. A raised edge would stop cars that slide without wheels.</summary>
    const float EndDepth = 0.05f;

    static readonly Color asphalt = Color.Hex("6d717a"), kerb = Color.Hex("c9c2b5"), edge = Color.Hex("e0b02c"), wall = Color.Hex("8f8a80");

    /// <summary>Raises the lanes between two nodes of a finished town that face each other from south to north.</summary>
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
                RaiseLane(path, line);
            else if (path.SourceTrafficNode == north && path.ConnectedTrafficNode == south)
                RaiseLane(path, [.. line.Reverse()]);
        town.Roads.BakePathData();
        line[0].Y = line[^1].Y = -EndDepth;
        AddGround(town.Root, line);
    }

    static void RaiseLane(Path path, Vector3[] line)
    {
        path.PathCurveType = PathCurveType.StraightLine;
        while (path.Nodes.Count > 2)
            path.RemoveNodeAt(1, autoRecreatePath: false);
        foreach (var corner in line)
            path.InsertNode(path.Nodes.Count - 1).Position = corner with { X = path.StartPosition.X };
        path.CreatePath(createNewWaypoints: true);
    }

    /// <summary>Adds the hump itself, with a collider on which wheels roll.</summary>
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
