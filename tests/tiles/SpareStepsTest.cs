/*
 * Tests single tile steps, and the geometry of a road, on small hand-made shapes. Run fills a
 * fresh tile with the features a step reads, processes and finalizes it, and returns it so that a
 * test can look at the slots. Square and Street supply the shapes, whose round coordinates let the
 * expected results be worked out by hand.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Features;
using Streethaul.Geometry;
using Streethaul.Tiles;
using Xunit;

namespace Streethaul.Tests.Tiles;

/// <summary>Steps that a routine can use, but that no routine of the game uses.</summary>
public sealed class SpareStepsTest : IDisposable
{
    readonly Host host = new();

    public void Dispose() => host.Dispose();

    /// <summary>
    /// The features must be on the tile before ProcessTile. The tile's third argument is left at
    /// its default.
    /// </summary>
    static Tile Run(TileStep step, Action<Tile> fill)
    {
        var tile = new Tile(1, 1, default);
        fill(tile);
        step.ProcessTile(tile, new TileConfiguration());
        step.FinalizeProcessing(tile);
        return tile;
    }

    /// <summary>
    /// The corners go round clockwise seen from above, with x to the east and z to the north, and
    /// the first one is not repeated at the end.
    /// </summary>
    static Vector3[] Square(float x, float z, float half) =>
        [new(x - half, 0, z - half), new(x - half, 0, z + half), new(x + half, 0, z + half), new(x + half, 0, z - half)];

    /// <summary>
    /// A street of 40 metres going north, with a point in the middle. It therefore has two pieces,
    /// 0 and 1, which the indices in the road test refer to.
    /// </summary>
    static Line Street(float x) => new([new(x, 0, -20), new(x, 0, 0), new(x, 0, 20)], null, default);

    [Fact]
    public void Walls_are_built_straight_round_everything_beside_the_route()
    {
        var tile = Run(
            new TileAddBoundaryWithConvexHullProcessing(),
            t =>
                t.AddFinalFeatures(
                    HighlightPolygon.BoundaryDefininingPolygonsSlot,
                    [new HighlightPolygon(Square(0, 0, 10)), new HighlightPolygon(Square(100, 0, 10))]));
        // The squares reach from x = -10 to 110 and from z = -10 to 10, so the hull round both is
        // 120 by 20. Their inner corners lie on its long sides and must not split those walls.
        Assert.Equal(
            [20, 20, 120, 120],
            tile.GetFeatures<RouteBoundaryLine>(RouteBoundaryLine.Slot)!.Select(wall => wall.lineLength).Order());
    }

    [Theory]
    [InlineData(0, 1)]
    [InlineData(500, 2)]
    public void Lines_in_the_water_are_left_out(float lake, int left)
    {
        // The lake at 0 covers z from -15 to 15, while the street through it runs from -20 to 20.
        // A street is thus left out even though both its ends are on land. No river is added, so
        // that slot stays without features.
        var step = new TileFilterLines(Line.RawSlot, [LakePolygon.Slot, RiverPolygon.Slot], Line.FinalizedSlot);
        var tile = Run(step, t =>
        {
            t.AddFinalFeatures(Line.RawSlot, [Street(0), Street(60)]);
            t.AddFinalFeatures(LakePolygon.Slot, [new LakePolygon(new MapArea(Square(lake, 0, 15), [], default), 0, SoftBorder.Default)]);
        });
        Assert.Equal(left, tile.GetFeatures<Line>(Line.FinalizedSlot)!.Count);
    }

    [Fact]
    public void Roads_are_renumbered_and_listed_once()
    {
        // Both roads start with the number 7. The step's result is read from the slot that held
        // its input, so exactly two entries mean that the roads were not added a second time.
        var tile = Run(new TileRoadsAddProcessing(), t => t.AddFinalFeatures(Road.Slot, [new Road(Street(0), 7), new Road(Street(60), 7)]));
        Assert.Equal([0, 1], tile.GetFeatures<Road>(Road.Slot)!.Select(road => road.appearanceIndex));
    }

    [Fact]
    public void The_directions_along_a_road_and_across_it_are_found()
    {
        var road = new Road(Street(0), 7);
        // Half of piece 0 is z = -10, and 15 metres further is z = 5 on piece 1. The side point is
        // half the width of 7 away, at x = 3.5.
        Assert.Equal((new(3.5f, 0, 5), 1), road.GetRoadRightSidePointFromPoint(0, 0.5f, 15, forward: true));
        // A quarter of piece 1 is z = 5, and 20 metres back is z = -15 on piece 0. Left is still
        // seen in the road's own direction, so x is negative although the search goes backwards.
        Assert.Equal((new(-3.5f, 0, -15), 0), road.GetRoadLeftSidePointFromPoint(1, 0.25f, 20, forward: false));
        // From z = 10 another 15 metres would be z = 25, beyond the road's end at 20, which is
        // reported by the index -1.
        Assert.Equal(-1, road.GetRoadRightSidePointFromPoint(1, 0.5f, 15, forward: true).Index);
        Assert.Equal(new(3.5f, 0, 5), road.GetMirrorPointOnRightSide(new(-3.5f, 0, 5), 1));
        Assert.Equal((true, new(0, 0, 8), 1), road.EdgeIntersectsAnyRoadMiddle(new Edge(new(-9, 0, 8), new(9, 0, 8))));
        // 25 metres from the start at z = -20 is z = 5. The split point ends the first part and is
        // not repeated in the second. Counted backwards from z = 20, the same distance gives z =
        // -5.
        var (before, after) = road.SplitRoadOnDistance(25, includeSplitPoint: true);
        Assert.Equal([new(0, 0, -20), new(0, 0, 0), new(0, 0, 5)], before);
        Assert.Equal([new(0, 0, 20)], after);
        Assert.Equal(new(0, 0, -5), road.SplitRoadOnDistanceBackwards(25, includeSplitPoint: true).Before[^1]);
    }

    [Fact]
    public void Streets_that_reach_into_a_jobs_outline_are_collected()
    {
        var tile = Run(new TileAddWithinBoundsFeature<Line>(Line.WithinBoundsSlot, Line.RawSlot), t =>
        {
            t.AddFinalFeatures(Line.RawSlot, [Street(0), Street(60)]);
            // The outline covers z from 5 to 25, so only the northern 15 metres of the second
            // street are inside. Its start at z = -20 is not, yet the street is collected whole.
            t.AddFinalFeatures(HighlightPolygon.ImportantAreaSlot, [new HighlightPolygon(Square(60, 15, 10))]);
        });
        Assert.Equal(60, Assert.Single(tile.GetFeatures<Line>(Line.WithinBoundsSlot)!).startPoint.X);
    }

    /// <summary>The motorways' signs stand far apart. The second motorway crosses where the first would have its northern signs.</summary>
    [Fact]
    public void No_sign_of_a_motorway_stands_on_another_that_crosses_it()
    {
        const float width = 14, crossing = 118;
        // The 21 points are 20 metres apart and run from -195 to 205 along the direction that the
        // function gives.
        Motorway CreateMotorway(Func<float, Vector3> at) =>
            new(new Line([.. Enumerable.Range(-10, 21).Select(i => at(i * 20 + 5))], null, default), width);
        var step = new TileRoadSpawnPoints();
        int CountSigns(params Motorway[] motorways)
        {
            var tile = new Tile(1, 1, default);
            tile.AddFinalFeatures(Motorway.Slot, motorways);
            // Chances of 1 are meant to keep luck out of the count.
            step.ProcessTile(tile, new TileConfiguration
            {
                motorwaySpawnClass = [SpawnClass.RoadSign],
                motorwaySpawnChances = [1],
                motorwaySpawnRotations = [0],
                motorwayBarrierSpawnChances = [1],
            });
            step.FinalizeProcessing(tile);
            var signs = tile.GetFeatures<PolygonalSpawnPositionFeature>(PolygonalSpawnPositionFeature.UnresolvedRoadSideSlot)!;
            // Counts the signs beside the first motorway at z between 111 and 125, the strip that
            // the second one covers when it is present.
            return signs.Count(sign => MathF.Abs(sign.position.X) < 15 && MathF.Abs(sign.position.Z - crossing) < width / 2);
        }
        // The two signs found without a crossing prove that the strip is a place for signs, so the
        // 0 below is due to the second motorway.
        Assert.Equal(2, CountSigns(CreateMotorway(z => new(0, 0, z))));
        Assert.Equal(0, CountSigns(CreateMotorway(z => new(0, 0, z)), CreateMotorway(x => new(x, 0, crossing))));
    }

    [Fact]
    public void The_ground_logs_on_request_how_it_was_cut()
    {
        using var step = new TileGroundMeshing { loggingStatus = true };
        var tile = Run(step, t =>
        {
            var (x, z) = (t.SceneTileCenter.X, t.SceneTileCenter.Z);
            // The lake is 200 metres wide and lies round the tile's middle, so it cuts one hole in
            // the ground and leaves it in a single piece.
            t.AddFinalFeatures(LakePolygon.Slot, [new LakePolygon(new MapArea(Square(x, z, 100), [], default), 0, SoftBorder.Default)]);
        });
        Assert.Single(tile.GetFeatures<GroundPolygon>(GroundPolygon.Slot)!);
        var told = host.LogLines.Of(LogLevel.Info);
        Assert.Contains(told, line => line.Contains("outer 0 points=") && line.EndsWith("repeated points=0."));
        Assert.Contains(told, line => line.Contains("ground polygon 0 holes=1 "));
    }
}
