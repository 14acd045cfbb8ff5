using Streethaul.Sim.Roads;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content;

/// <summary>
/// What is painted on the streets of a town: dashes between lanes, stop lines,
/// crossings and parking places. All of it follows from the road network.
/// </summary>
static class RoadPaint
{
    const float Width = 0.14f, Dash = 3, DashDistance = 6, Bar = 0.5f, BarDistance = 1.12f, BarLength = 2, StopWidth = 0.4f;

    /// <summary>Metres before a crossing that stay free of dashes.</summary>
    const float Free = 3;

    /// <param name="free">Metres at either end.</param>
    public static void AddDashes(MeshBuilder m, IEnumerable<Path> paths, float free = Free)
    {
        foreach (var path in paths.Where(HasLineOnLeft))
            AddDashes(m, new RoadLine(path.WaypointPositions, -path.SourceTrafficNode!.LaneWidth / 2), free);
    }

    public static void AddDashes(MeshBuilder m, RoadLine line, float free = Free)
    {
        var count = (int)((line.Length - 2 * free + DashDistance - Dash) / DashDistance);
        var first = (line.Length - count * DashDistance + DashDistance - Dash) / 2;
        for (var i = 0; i < count; i++)
            for (var half = 0; half < 2; half++)
                AddLine(
                    m,
                    line.At(first + i * DashDistance + half * Dash / 2),
                    line.At(first + i * DashDistance + (half + 1) * Dash / 2),
                    Width);
    }

    /// <summary>A lane has another one on its left. Of the two lanes at the middle of a road one is chosen by its direction.</summary>
    static bool HasLineOnLeft(Path path)
    {
        if (path.EnterOfCrossroad || path.ConnectedTrafficNode is not { } end || path.SourceTrafficNode is not { } start || start == end)
            return false;
        if (start.TrafficNodeType == TrafficNodeType.Parking || end.TrafficNodeType == TrafficNodeType.Parking)
            return false;
        if (path.SourceLaneIndex > 0)
            return true;
        var way = path.EndPosition - path.StartPosition;
        return !start.IsOneWay && !end.IsOneWay && way.X + 0.01f * way.Z > 0;
    }

    public static void AddCrossing(MeshBuilder m, TrafficNode node)
    {
        if (HasCrossing(node, out var middle))
            AddCrossing(m, middle, node.Transform.Forward, node.CalculatedRouteWidth);
    }

    /// <param name="along">The direction of the road.</param>
    /// <param name="half">The road's half width.</param>
    public static void AddCrossing(MeshBuilder m, Vector3 middle, Vector3 along, float half)
    {
        var across = along.RightOnGround();
        var count = (int)((2 * half - 2 * Width - Bar) / BarDistance) + 1;
        for (var i = 0; i < count; i++)
        {
            var bar = middle + across * ((i - (count - 1) / 2f) * BarDistance);
            AddLine(m, bar - along * (BarLength / 2), bar + along * (BarLength / 2), Bar);
        }
    }

    /// <summary>Over the lanes that lead into a crossroad with lights.</summary>
    public static void AddStopLine(MeshBuilder m, TrafficNode node)
    {
        if (node.TrafficLightHandler?.HasLight() != true || !node.HasRightLanes)
            return;
        var place = node.Transform.Position + node.Transform.Forward * (StopWidth / 2);
        if (HasCrossing(node, out var crossing))
            place = crossing + node.Transform.Forward * (BarLength / 2 + 0.6f);
        var middle = node.IsOneWay ? node.CalculatedRouteWidth : 0;
        AddLine(
            m,
            place + node.Transform.Right * (middle - Width),
            place - node.Transform.Right * (node.CalculatedRouteWidth - Width),
            StopWidth);
    }

    /// <summary>In the middle of the road, between the two ends where people wait.</summary>
    static bool HasCrossing(TrafficNode node, out Vector3 middle)
    {
        middle = default;
        if (node.TrafficNodeCrosswalk is not { pedestrianNode1: { } a, pedestrianNode2: { } b } || !a.ConnectedTo(b) || !a.HasConnection(b))
            return false;
        var forward = node.Transform.Forward;
        middle = node.Transform.Position + forward * Vector3.Dot(a.Transform.Position - node.Transform.Position, forward);
        return true;
    }

    /// <summary>The two long sides of a parking place.</summary>
    public static void AddParkingPlace(MeshBuilder m, Transform place, Vector3 size)
    {
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            var middle = place.Position + place.Right * (side * size.X / 2);
            AddLine(m, middle - place.Forward * (size.Z / 2), middle + place.Forward * (size.Z / 2), Width);
        }
    }

    static void AddLine(MeshBuilder m, Vector3 from, Vector3 to, float width)
    {
        var side = (to - from).Normalized().RightOnGround() * (width / 2);
        m.Quad(Raised(from - side), Raised(to - side), Raised(to + side), Raised(from + side), Palette.White);

        static Vector3 Raised(Vector3 point) => point with { Y = point.Y + StreetPieces.CrossingHeight };
    }
}
