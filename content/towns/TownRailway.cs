using Streethaul.Sim.Roads;

namespace Streethaul.Content;

/// <summary>Builds a single track round a town, on which trains drive clockwise. There is a platform beside its western stretch.</summary>
sealed class TownRailway
{
    const float Radius = 45, Spacing = 3;
    const float SpeedLimit = 50; // km/h
    const float PlatformFrom = 1.9f, PlatformWidth = 3.2f;

    const float PlatformAhead = 6; // metres of the platform beyond the front of the standing train
    const float PlatformSpare = 8; // metres by which the platform is longer than the train

    readonly RoadParent roads;
    readonly Vector3[] corners;

    /// <summary>
    /// One node on each side of the track, beginning with the west. The first is at the platform, and the others are in the middle of their
    /// side.
    /// </summary>
    public TrafficNode[] Nodes { get; }

    /// <param name="platform">Distance in metres from the south-west corner to the place where the front of a train stops.</param>
    public TownRailway(RoadParent roads, Vector3 southWest, Vector3 northEast, float platform)
    {
        this.roads = roads;
        corners = [southWest, southWest with { Z = northEast.Z }, northEast, northEast with { Z = southWest.Z }];
        var segment = roads.Object.Scene.Create("Railway", roads.Object);
        Nodes = [.. Enumerable.Range(0, 4)
            .Select(side => AddNode(segment, side, side == 0 ? platform : Vector3.Distance(corners[side], corners[(side + 1) % 4]) / 2))];
        Nodes[0].TrafficNodeType = TrafficNodeType.TrafficPublicStop;
        var crossroad = segment.Add<TrafficLightCrossroad>(c => c.HasLights = false);
        foreach (var node in Nodes)
            node.TrafficLightCrossroad = crossroad;
        crossroad.Initialize([.. Nodes]);
        for (var side = 0; side < 4; side++)
            AddRails(side);
        foreach (var node in Nodes)
            node.Bake();
    }

    Vector3 Along(int side) => (corners[(side + 1) % 4] - corners[side]).Normalized();

    TrafficNode AddNode(SceneObject segment, int side, float distance) =>
        LoosePaths.AddNode(segment, corners[side] + Along(side) * distance, Along(side));

    /// <summary>Lays rails from the node of a side, round its corner, to the node of the next side.</summary>
    void AddRails(int side)
    {
        var from = Nodes[side];
        var to = Nodes[(side + 1) % 4];
        var corner = corners[(side + 1) % 4];
        var into = Along(side);
        var onwards = Along((side + 1) % 4);
        var start = corner - into * Radius;
        var end = corner + onwards * Radius;
        List<Vector3> line = [from.Transform.Position];
        AddStraight(line, start);
        var centre = start + onwards * Radius;
        var steps = (int)(Radius * MathF.PI / 2 / Spacing);
        for (var i = 1; i <= steps; i++)
        {
            var (sin, cos) = MathF.SinCos(i / (float)steps * MathF.PI / 2);
            line.Add(centre - onwards * (Radius * cos) + into * (Radius * sin));
        }
        line[^1] = end;
        AddStraight(line, to.Transform.Position);
        LoosePaths.AddRails(from, to, line, SpeedLimit);
    }

    static void AddStraight(List<Vector3> line, Vector3 end)
    {
        var start = line[^1];
        var steps = (int)MathF.Ceiling(Vector3.Distance(start, end) / 20);
        for (var i = 1; i <= steps; i++)
            line.Add(Vector3.Lerp(start, end, i / (float)steps));
    }

    /// <summary>People wait here for the train, beside its middle.</summary>
    public Vector3 WaitingPlace => OnPlatform(PlatformFrom + 1, -LineTrain.Train.ToMiddle);

    Vector3 OnPlatform(float right, float along)
    {
        var node = Nodes[0].Transform;
        return node.Position - node.Right * right - node.Forward * along;
    }

    /// <param name="street">Position from which a footpath leads to the platform.</param>
    public void Draw(SceneObject parent, Vector3 street)
    {
        var m = new MeshBuilder();
        foreach (var node in Nodes)
            TrackShape.Add(m, node.GetAnyPath(external: false)!.WaypointPositions);
        var near = OnPlatform(PlatformFrom, PlatformAhead - PlatformSpare - LineTrain.Train.WholeLength);
        var far = OnPlatform(PlatformFrom + PlatformWidth, PlatformAhead);
        m.Box(Vector3.Min(near, far), Vector3.Max(near, far) + new Vector3(0, 0.12f, 0), Color.Hex("b9b3a8"), 0.03f);
        AddFootway(m, street, WaitingPlace);
        var track = parent.Scene.Create("Track", parent);
        track.Add<MeshRenderer>(r =>
        {
            r.Mesh = m.ToMesh("Track");
            r.Material = CityMaterials.Plain;
        });
        Props.BusStop.Place(parent.Scene, OnPlatform(PlatformFrom + PlatformWidth + 1, -LineTrain.Train.ToMiddle), yaw: 270)
            .Transform.SetParent(parent.Transform);
    }

    public static void AddFootway(MeshBuilder m, Vector3 from, Vector3 to)
    {
        var side = (to - from).RightOnGround().Normalized() + new Vector3(0, 0.03f, 0);
        var left = side with { X = -side.X, Z = -side.Z };
        var right = side;
        m.Quad(from + left, to + left, to + right, from + right, Color.Hex("c9bfae"));
    }
}
