/*
 * Turns road pieces into scene objects under one root, which the caller keeps to hide or destroy
 * them together. Both public methods first derive a road surface from the waypoints of all lanes.
 * ShowStreets then paints the pieces of all files as one mesh, while ShowHouses builds along the
 * pieces of a single file and keeps its open ends free. Both need at least one piece.
 */
using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Content;

/// <summary>Draws roads that were created at run time, and the houses and furniture along them.</summary>
static class QuarterDrawing
{
    // Beyond the end of a street, where the street of another file may continue, this area in metres stays free of houses.
    const float FreeLength = 30;
    const float FreeHalfWidth = 11;

    /// <summary>Draws the streets of all files together, so that there is no kerb where streets of two files meet.</summary>
    public static SceneObject ShowStreets(SceneObject parent, IReadOnlyCollection<RuntimeSegmentCustom> pieces)
    {
        var root = parent.Scene.Create("Streets", parent);
        var surface = SurfaceOf(pieces);
        var streets = new MeshBuilder();
        RoadShape.Add(streets, surface);
        foreach (var piece in pieces)
            if (piece.StraightRoad)
                AddDashes(streets, piece);
            else
                AddCrossings(streets, piece);
        TownGround.Show(root, "Surface", streets, CityMaterials.Street);
        TownGround.AddForecourts(root, surface, []);
        return root;
    }

    public static SceneObject ShowHouses(SceneObject parent, IReadOnlyCollection<RuntimeSegmentCustom> pieces)
    {
        var root = parent.Scene.Create("Quarter", parent);
        var surface = SurfaceOf(pieces);
        TrafficNodeData[] ends = [.. pieces.SelectMany(piece => piece.Nodes)];
        // An end is open if no other piece of the same file meets it. A street of another file
        // isn't known here, so its side is kept free too.
        var openEnds = ends.Where(end => !ends.Any(other => Meet(end, other)));
        var houses = new TownHouses(root, surface, openEnds.Select(AreaBeyond), walkways: []);
        // The houses come before the furniture, which is given their doors.
        houses.Add(surface);
        TownFurniture.Add(
            root,
            surface,
            [.. ends.Select(end => end.Position)],
            houses.Doors,
            pieces.SelectMany(piece => piece.AllPaths).Select(path => path.Waypoints));
        return root;
    }

    /// <summary>
    /// The lane width of the first node counts for all pieces. An empty collection makes First
    /// throw.
    /// </summary>
    static RoadSurface SurfaceOf(IReadOnlyCollection<RuntimeSegmentCustom> pieces) =>
        new(pieces.SelectMany(piece => piece.AllPaths).Select(path => path.Waypoints), pieces.First().Nodes[0].LaneWidth);

    static void AddDashes(MeshBuilder m, RuntimeSegmentCustom road)
    {
        // One line for each road, half a lane beside the path that its first node names.
        var start = road.Nodes[0];
        RoadPaint.AddDashes(m, new DrawnRoadLine(road.AllPaths[start.MinLocalPathIndex].Waypoints, -start.LaneWidth / 2));
    }

    static void AddCrossings(MeshBuilder m, RuntimeSegmentCustom junction)
    {
        // An arm without both crosswalk nodes gets no crossing.
        foreach (var node in junction.Nodes)
            if (node is { CrosswalkNodeLeft: { } left, CrosswalkNodeRight: { } right })
                RoadPaint.AddCrosswalk(m, (left.Position + right.Position) / 2, node.Forward, node.CalculatedRouteWidth);
    }

    /// <summary>
    /// Comparing the owners keeps an end from meeting itself.
    /// </summary>
    static bool Meet(TrafficNodeData a, TrafficNodeData b) => a.Owner != b.Owner && Vector3.Distance(a.Position, b.Position) < 1;

    static (Vector2 Least, Vector2 Most) AreaBeyond(TrafficNodeData end)
    {
        var near = end.Position;
        var far = end.Position + end.Forward * FreeLength;
        // Right may point to the negative side, and without Abs the corners would swap. An end at
        // x 100, z 50 that faces +x gives x 100 to 130 and z 39 to 61. For a slanting street the
        // rectangle is wider than the street's own strip.
        var side = Vector3.Abs(end.Right) * FreeHalfWidth;
        var min = Vector3.Min(near, far) - side;
        var max = Vector3.Max(near, far) + side;
        return (new(min.X, min.Z), new(max.X, max.Z));
    }
}
