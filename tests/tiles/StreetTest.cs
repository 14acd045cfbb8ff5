/*
 * Checks how streets are made from map lines: cutting and joining them at junctions, removing
 * copies, and laying names on the asphalt. Town runs the street steps on lines given as plain
 * coordinates, and NamesIn adds named lines to such a tile and runs the step for names. The tests
 * on text then show those names through either of two displays and turn a truck above them. The
 * last test reads a line straight from map data.
 */
using System.Diagnostics;
using System.Numerics;
using System.Text.Json;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Features;
using Streethaul.Geometry;
using Streethaul.Tiles;
using Streethaul.Visual;
using Xunit;

namespace Streethaul.Tests.Tiles;

public class StreetTest
{
    /// <summary>Runs the steps for streets on lines, each given as x, z, x, z ...</summary>
    static Tile Town(params float[][] streets)
    {
        var tile = new Tile(1, 1, Vector3.Zero);
        tile.AddFinalFeatures(Line.RawSlot, streets.Select(Street).ToList());
        // The order matters. Lines are split from the raw slot into the finalized one, so the
        // second snapshot can be taken only after that. Each step is finalized before the next
        // begins, and roads are created last, when the junctions are known.
        IProcessing[] steps =
        [
            new TileNeighborSnapshotProcessing(Line.RawSlot), new TileSplitLines(Line.RawSlot, Line.FinalizedSlot),
            new TileNeighborSnapshotProcessing(Line.FinalizedSlot), new TileJunctions(Line.FinalizedSlot), new TileRoadCreation(),
        ];
        foreach (var step in steps)
        {
            step.ProcessTile(tile, new TileConfiguration());
            step.FinalizeProcessing(tile);
        }
        return tile;
    }

    /// <summary>
    /// A street given by just two points gets further ones here, so the steps receive lines of at
    /// least three.
    /// </summary>
    static Line Street(float[] coordinates) => new(
        Smoothing.EnsureMinimumThreePoints([.. coordinates.Chunk(2).Select(c => new Vector3(c[0], 0, c[1]))]), null, Vector3.Zero);

    [Fact]
    public void Crossing_streets_are_cut_and_joined_and_traffic_reaches_the_middle()
    {
        using var host = new Host();
        var tile = Town([-100, 0, 100, 0], [0, -100, 0, 100]);
        var junction = Assert.Single(tile.GetFeatures<EasyJunction>(EasyJunction.Slot)!);
        Assert.Equal((JunctionType.CrossJunction, 4), (junction.junctionType, tile.GetFeatures<Road>(Road.Slot)!.Count));
        // A road may run towards the junction at (0, 0) or away from it, so the nearer of its two
        // ends is the one checked.
        foreach (var road in tile.GetFeatures<Road>(Road.Slot)!)
        {
            var first = road.roadWaypointPoints![0];
            var last = road.roadWaypointPoints[^1];
            Assert.Equal(0, MathF.Min(first.Length(), last.Length()), 0.01f);
            // The drawn street ends where the junction's own patch begins.
            Assert.Equal(6, MathF.Min(road.splinePoints[0].Length(), road.splinePoints[^3].Length()), 0.01f);
        }
    }

    /// <summary>With z = 0 the streets lie on a border of the grid in which neighbours are searched.</summary>
    [Theory, InlineData(0), InlineData(100)]
    public void A_street_that_ends_three_metres_before_another_is_connected_to_it(float z)
    {
        using var host = new Host();
        // The side street ends at z - 3 and touches nothing. A T-junction can arise only if the
        // gap is bridged and the long street is joined at x = 20, away from its own points at
        // either end.
        var tile = Town([-100, z, 100, z], [20, z - 60, 20, z - 3]);
        Assert.Equal(JunctionType.T_Junction, Assert.Single(tile.GetFeatures<EasyJunction>(EasyJunction.Slot)!).junctionType);
    }

    /// <summary>
    /// The side streets leave on opposite sides. With 10 metres between them they merge into one
    /// crossing with four arms, and with 30 each keeps its own T-junction.
    /// </summary>
    [Theory]
    [InlineData(10, 1, JunctionType.CrossJunction)]
    [InlineData(30, 2, JunctionType.T_Junction)]
    public void Two_side_streets_close_together_share_one_junction(float gap, int junctions, JunctionType type)
    {
        using var host = new Host();
        var tile = Town([-100, 0, 100, 0], [0, 0, 0, 100], [gap, 0, gap, -100]);
        var found = tile.GetFeatures<EasyJunction>(EasyJunction.Slot)!;
        Assert.Equal(junctions, found.Count);
        Assert.All(found, j => Assert.Equal(type, j.junctionType));
    }

    /// <summary>
    /// The long street ends at (0, 0), coming from the west. Short ones that turn off at a right
    /// angle or lead on at 45 degrees are kept. The one to (-20, 1) goes back beside the last 20
    /// metres, at most 1 metre away, and is removed as a copy.
    /// </summary>
    [Theory]
    [InlineData(2, 0, 20)]
    [InlineData(2, 12, 12)]
    [InlineData(1, -20, 1)]
    public void A_short_street_at_the_end_of_a_long_one_is_kept_unless_it_overlaps_it(int kept, float x, float z) =>
        Assert.Equal(kept, DuplicateStreets.Remove([Street([-200, 0, -20, 0, -10, 0, 0, 0]), Street([0, 0, x, z])]).Count);

    /// <summary>The map has separate lines for names, which lie slightly beside the streets.</summary>
    [Fact]
    public void A_name_lies_in_the_middle_of_its_street_and_along_it_but_never_on_the_lawn()
    {
        using var host = new Host();
        // The middle of the first name's line is (0, 2) and must move to (0, 0). The line also
        // climbs 2 metres in 100, so an alignment of exactly 1 along x shows that the street's
        // direction is used. The second name is 20 metres away and must be missing.
        var name = Assert.Single(NamesIn([-100, 0, 100, 0], Named("Main Street", [-50, 1, 50, 3]), Named("Left out", [-50, 20, 50, 20])));
        Assert.Equal(("Main Street", 0), (name.streetName, MathF.Round(name.featureCenter.Length(), 1)));
        Assert.Equal(1, MathF.Abs(name.streetNameHorizontalAlignment.X), 0.00001f);
    }

    [Theory, InlineData(100, 0), InlineData(0, 100), InlineData(-80, 30), InlineData(-80, 30, true)]
    public void A_name_stays_where_it_is_while_the_truck_sways_and_lies_in_its_lane_ahead_of_it(
        float x,
        float z,
        bool isOnPreparedRoute = false)
    {
        using var host = new Host();
        var scene = host.Load("Street", _ => { });
        var truck = scene.Create("Truck").Transform;
        var pool = new MyTextMeshPool(CityRecords.Look.proceduralTextMeshObjectTemplate, scene.Create("Names").Transform, 1, 1);
        var names = NamesIn([-x, -z, x, z], Named("Main Street", [-x, -z, x, z]));
        var update = isOnPreparedRoute ? ShowOnPreparedRoute(names, pool, truck) : ShowInFreeCity(names, pool, truck);
        foreach (var heading in (float[])[0, 180, 45, 135, 225, 315])
        {
            // A set keeps equal rotations once, so one entry at the end means that the text did
            // not turn at all between the three sways.
            var readings = new HashSet<Quaternion>();
            foreach (var sway in (float[])[0.5f, -0.5f, 0.5f])
            {
                // Atan2(x, z) is the street's own direction, with 0 along z, so heading is the
                // truck's angle to the street. For x = 100 and z = 0 it gives 90 degrees.
                truck.Rotation = Rotations.Yaw(Rotations.Degrees(MathF.Atan2(x, z)) + heading + sway);
                update();
                var text = Assert.Single(host.FindAll<WorldText>()).Transform;
                readings.Add(text.Rotation);
                // A text is written below its upper side, so it lies to the right of the street's middle.
                if (heading is 0 or 180)
                    Assert.Equal(-1, Vector3.Dot(text.Up, truck.Right), 0.001f);
            }
            Assert.Single(readings);
        }
    }

    /// <summary>Returns what the city does in each frame.</summary>
    static Action ShowInFreeCity(List<RoadName> names, MyTextMeshPool pool, Transform truck)
    {
        var shown = new RoadNamesProximityVisualization(1000, 1, pool);
        shown.SetCenterTransform(truck);
        shown.Add("0/0", names);
        return shown.Update;
    }

    static Action ShowOnPreparedRoute(List<RoadName> names, MyTextMeshPool pool, Transform truck)
    {
        var shown = new FullMapRoadNamesVisualization(1, pool, truck);
        shown.Add("0/0", names);
        // All names must be placed before TurnToReader is handed back, as the caller expects to
        // find the text after its first update.
        Assert.True(shown.ForwardAll(out _, new Stopwatch()));
        return shown.TurnToReader;
    }

    /// <summary>The names on the asphalt of a street.</summary>
    static List<RoadName> NamesIn(float[] street, params List<Road> names)
    {
        var tile = Town(street);
        // Names are added after the town is built, in a slot of their own, so they take no part in
        // splitting or junctions and do not become streets.
        tile.AddFinalFeatures(Road.WithNameSlot, names);
        var step = new TileRoadNames();
        step.ProcessTile(tile, new TileConfiguration());
        step.FinalizeProcessing(tile);
        return tile.GetFeatures<RoadName>(RoadName.Slot)!;
    }

    static Road Named(string name, float[] coordinates)
    {
        var line = Street(coordinates);
        line.name = name;
        line.CalculateSpline();
        return new Road(line, RoadConstants.roadWidth);
    }

    [Fact]
    public void Streets_with_large_ids_or_single_points_from_other_map_services_are_kept()
    {
        using var host = new Host();
        // The id is the largest unsigned 64-bit number, which does not fit into a signed one. The
        // second line has a single point and yields no street, but it must not cost the first one.
        using var document = JsonDocument.Parse("""
            {"geometry":{"type":"MultiLineString","coordinates":[[[71,1],[71.001,1]],[[71,1]]]},
             "properties":{"id":18446744073709551615,"lyr":"transportation","class":"primary"}}
            """);
        var lines = new LineMapping(Line.RawSlot).CollectFeatures([document.RootElement], new Tile(1, 1, Vector3.Zero));
        // Coordinates have the longitude first, so the line spans 0.001 degrees of longitude at
        // latitude 1, which is about 111 metres.
        Assert.Equal(111, ((Line)Assert.Single(lines)).distance, 1f);
    }
}
