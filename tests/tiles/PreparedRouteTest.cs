/*
 * Checks how tile steps turn a prescribed route and its outline into marked polygons, walls,
 * props, roads and lines. Each test that uses a tile writes its route or outline into the shared
 * route data, adds any features the step reads, and lets Run process the tile and return what the
 * step left in a slot. Distances are metres from the tile's middle, so the expected lengths follow
 * from clipping at plus or minus Half. The outline checks for surrounding tiles and for broken
 * polygons call their methods directly, without a tile step.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Features;
using Streethaul.Tiles;
using Xunit;

namespace Streethaul.Tests.Tiles;

public sealed class PreparedRouteTest : IDisposable
{
    const float Half = MappingConstants.HalfTileSize;

    readonly Host host = MapGame.Start(_ => null);
    readonly Tile tile;
    /// <summary>
    /// This object is static and outlives a test, whereas host and tile are new for each one. A
    /// test must therefore set or clear each route its step reads, or it would see the points of an
    /// earlier test.
    /// </summary>
    readonly RouteCoordinateData data = TileRoutineData.RouteCoordinateData;

    public PreparedRouteTest()
    {
        tile = TileBuild.CreateTile(11442, 5472);
        data.referencePoint = TileData.ReferencePoint;
    }

    public void Dispose() => host.Dispose();

    /// <summary>Points are metres east and north of the tile's middle.</summary>
    static Vector2d[] Route(params (float X, float Z)[] places) =>
        Array.ConvertAll(places, p => TileData.Origin.ToCoordinate(new Vector3(p.X, 0, p.Z)));

    /// <summary>
    /// The slot is read after FinalizeProcessing, so results that a step publishes only at that
    /// point are included. Repeated calls work on the same tile, which lets one step prepare the
    /// input of the next.
    /// </summary>
    List<T> Run<T>(TileStep step, FeatureSlot slot) where T : Feature
    {
        step.ProcessTile(tile, new TileConfiguration());
        step.FinalizeProcessing(tile);
        return tile.GetFeatures<T>(slot)!;
    }

    [Fact]
    public void A_route_that_leaves_the_tile_and_returns_is_marked_in_two_pieces()
    {
        data.spawnToPickupRoute = Route((0, 0), (Half + 500, 0), (Half + 500, 300), (100, 300));
        data.pickupToDestinationRoute = null;
        var marked = Run<HighlightPolygon>(new TileAddFeatureHighlightPolygonsProcessing(), HighlightPolygon.Slot);
        Assert.Equal(2, marked.Count);
        // The route is inside the tile from x = 0 to Half, and again from x = Half back to 100 at
        // z = 300. The pieces are thus Half and Half - 100 long, and each polygon is 100 metres
        // longer than its piece and 87 wide.
        foreach (var (polygon, length) in marked.Zip([Half, Half - 100]))
            Assert.Equal((length + 100, 87f), (polygon.polygonEdges[1].magnitude, polygon.polygonEdges[0].magnitude), (a, b) =>
                MathF.Abs(a.Item1 - b.Item1) < 2 && MathF.Abs(a.Item2 - b.Item2) < 2);
    }

    [Fact]
    public void A_street_that_cuts_off_a_corner_of_the_tile_is_marked_there()
    {
        // No point of this route lies in the tile. Its first piece follows x + z = 2 * Half - 20
        // and is inside only between (Half - 20, Half) and (Half, Half - 20), which is 20 *
        // sqrt(2), or about 28.3 metres.
        data.spawnToPickupRoute = Route((Half - 60, Half + 40), (Half + 40, Half - 60), (Half + 90, Half - 60));
        data.pickupToDestinationRoute = null;
        var marked = Run<HighlightPolygon>(new TileAddFeatureHighlightPolygonsProcessing(), HighlightPolygon.Slot);
        Assert.Equal(20 * MathF.Sqrt(2) + 100, Assert.Single(marked).polygonEdges[1].magnitude, 2f);
    }

    [Fact]
    public void Walls_are_placed_where_the_outline_crosses_the_tile()
    {
        data.routeBoundary = Route((0, 0), (500, 0), (500, Half + 400), (0, Half + 400));
        var walls = Run<RouteBoundaryLine>(new TileCreateBlockades(), RouteBoundaryLine.Slot);
        // The outline is closed from its last point to its first. The edge on z = 0 fits whole
        // with 500 metres, the two edges going north are cut at Half, and the one at Half + 400 is
        // outside.
        Assert.Equal([500, Half, Half], walls.Select(w => w.lineLength), (a, b) => MathF.Abs(a - b) < 2);
        // This outline runs 10 metres outside the tile on all four sides, so none of its edges
        // enters the tile.
        data.routeBoundary = Route((-Half - 10, -Half - 10), (Half + 10, -Half - 10), (Half + 10, Half + 10), (-Half - 10, Half + 10));
        Assert.Equal(3, Run<RouteBoundaryLine>(new TileCreateBlockades(), RouteBoundaryLine.Slot).Count);
    }

    /// <summary>
    /// Corners are given in half tiles. The square reaches the middle of each neighbour, which
    /// gives 3 x 3 tiles. The triangle's long side follows x + z = 2.02 and so passes the corner
    /// (1, 1) by a sliver, which adds the diagonal neighbour to the middle, eastern and northern
    /// tiles.
    /// </summary>
    [Theory]
    [InlineData(9, -2f, -2f, 2f, -2f, 2f, 2f, -2f, 2f)]
    [InlineData(4, -0.9f, 2.92f, 2.5f, -0.48f, -0.9f, -0.9f)]
    public void All_tiles_inside_or_touching_the_outline_are_found(int tiles, params float[] halves)
    {
        var outline = Route([.. halves.Chunk(2).Select(p => (p[0] * Half, p[1] * Half))]);
        Assert.Equal(tiles, Streethaul.Shell.RouteTiles.Around(outline).Length);
    }

    /// <summary>
    /// An empty fault stands for a valid outline. Edge 3 of the third case joins the last point to
    /// the first, both at (0, 0), so it has no length. In the fourth case edges 0 and 2 cross at
    /// (4.5, 4.5).
    /// </summary>
    [Theory]
    [InlineData("", 0, 0, 9, 0, 9, 9)]
    [InlineData("fewer than 3 points (2)", 0, 0, 9, 0)]
    [InlineData("degenerate (near zero-length) edge at index 3", 0, 0, 9, 0, 9, 9, 0, 0)]
    [InlineData("boundary self-intersects between edge 0 and edge 2 - points are not consecutive", 0, 0, 9, 9, 9, 0, 0, 9)]
    public void A_broken_outline_is_rejected_with_the_reason(string fault, params int[] xz)
    {
        var outline = new HighlightPolygon([.. xz.Chunk(2).Select(p => new Vector3(p[0], 0, p[1]))]);
        Assert.Equal(fault == "", TileCreateVisualizationBounds.ValidatePolygon(outline, out var error));
        Assert.Equal(fault, error);
    }

    [Fact]
    public void Things_beside_the_route_belong_to_its_nearest_piece_within_reach()
    {
        PolygonalSpawnPositionFeature At(float x, float z) =>
            new(new(x, 0, z), Quaternion.Identity, SpawnClass.Sidelamp, [], Vector3.Zero, 0);
        data.spawnToPickupRoute = Route((0, 0), (200, 0), (200, 200));
        data.pickupToDestinationRoute = null;
        tile.AddFinalFeatures(PolygonalSpawnPositionFeature.ResolvedRoadSideSlot, [At(50, 5), At(205, 100), At(100, 25), At(150, -10)]);
        var pieces = Run<RouteSegmentRoadSideFeature>(
            new TileRouteSegmentRoadSideProps(PolygonalSpawnPositionFeature.ResolvedRoadSideSlot, 20),
            RouteSegmentRoadSideFeature.Slot);
        // Props at (50, 5) and (150, -10) are 5 and 10 metres from piece 0, and (205, 100) is 5
        // from piece 1. The one at (100, 25) is beyond the reach of 20 and belongs to none.
        Assert.Equal([(0, 2), (1, 1)], pieces.Select(p => (p.segmentIndex, p.props.Count)));
    }

    [Fact]
    public void The_route_and_streets_that_cross_it_are_built_and_all_others_stay_lines()
    {
        Line At(params (float X, float Z)[] places) => new([.. places.Select(p => new Vector3(p.X, 0, p.Z))], null, default);
        data.spawnToPickupRoute = Route((0, 0), (200, 0), (400, 0), (400, 300));
        data.pickupToDestinationRoute = null;
        // Only across cuts the route. The street along runs 2 metres beside it and near begins 10
        // metres from its start, and both are expected neither among the roads nor among the
        // remaining lines.
        Line across = At((300, -90), (300, 0), (300, 90)), along = At((180, 2), (250, 2), (390, 2)), far = At((0, 500), (300, 500)),
            near = At((0, 10), (0, 200));
        tile.AddFinalFeatures(Line.RawSlot, [across, along, far, near]);
        var roads = Run<Road>(new TileAssessRoadsBasedOnRouteProcessing(), Road.Slot);
        // The two straight pieces of 200 metres count as one road of 400, and the corner at (400,
        // 0) starts the next.
        Assert.Equal([400f, 300, 180], roads.Select(road => road.distance), (a, b) => MathF.Abs(a - b) < 1);
        Assert.Equal([far], tile.GetFeatures<Line>(Line.FinalizedSlot)!);
    }

    [Fact]
    public void Side_streets_that_meet_the_route_at_a_steep_angle_are_connected_as_lines()
    {
        Line At(params (float X, float Z)[] places) => new([.. places.Select(p => new Vector3(p.X, 0, p.Z))], null, default);
        data.spawnToPickupRoute = Route((0, 0), (400, 0), (400, 300));
        data.pickupToDestinationRoute = null;
        // The result is ignored here: this run is for the polygons it leaves on the tile. They are
        // 87 metres wide, so the street covered, 20 metres beside the second piece, lies within
        // one.
        Run<HighlightPolygon>(new TileAddFeatureHighlightPolygonsProcessing(), HighlightPolygon.Slot);
        Line steep = At((200, -90), (200, 90)), slanting = At((60, -90), (240, 90)), covered = At((380, 20), (380, 100));
        tile.AddFinalFeatures(Line.HighlightSlot, [steep, slanting, covered]);
        var lines = Run<Line>(new TileRouteLineCrossMatchPreprocessing(), Line.FinalizedSlot);
        Assert.Same(steep, lines[0]);
        // The street slanting meets the route at 45 degrees and would be about 255 metres long, so
        // its absence shows that it was not connected.
        Assert.Equal([180f, 400, 300], lines.Select(line => line.distance), (a, b) => MathF.Abs(a - b) < 1);
    }
}
