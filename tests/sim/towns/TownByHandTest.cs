/*
 * Makes mistakes on purpose while laying out a town by code, and checks that the exception names
 * them; two more tests check the room left for benches and for cars at a dead end. Begin gives
 * each test an unfinished town with a roundabout at (0, 0). Pieces are added to it, and Finish
 * then connects and checks them, so many mistakes come to light only there.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Sim.Roads;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>Mistakes in the code of a town are explained to its author.</summary>
public class TownByHandTest
{
    /// <summary>
    /// The key is a part of the expected message, and the action makes the mistake that leads to
    /// it. To cover another mistake, add an entry; the theory takes its cases from the keys.
    /// </summary>
    static readonly Dictionary<string, Action<Town>> mistakes = new()
    {
        ["The town is finished"] = town =>
        {
            // A bench is added after Finish, when nothing may be added any more.
            town.Finish();
            town.Bench(20, 40);
        },
        ["has to be finished first"] = town => town.Transit.BusLine(1, town.BusStop(80, 0, yaw: 90).Stop),
        ["are there already"] = town =>
        {
            // The stop is valid and the town finished. Only the line comes too late, after
            // TownCity.Add.
            var stop = town.BusStop(80, 0, yaw: 90).Stop;
            town.Finish();
            TownCity.Add(town, Content.TownScene.AddCamera(town.Root.Scene));
            town.Transit.BusLine(1, stop);
        },
        ["lies on Roundabout at (0, 0) (48 m long)"] = town =>
        {
            // The stop lies too close to the roundabout. BusStop itself accepts it, and Finish
            // reports it.
            town.BusStop(40, 0, yaw: 90);
            town.Finish();
        },
        ["leads past the next end"] = town =>
        {
            // The stop is 3 m off the axis of the roundabout's eastern arm, so no straight road
            // can join the two.
            town.BusStop(80, 3, yaw: 90);
            town.Finish();
        },
    };

    public static TheoryData<string> Answers => [.. mistakes.Keys];

    [Theory, MemberData(nameof(Answers))]
    public void A_mistake_is_reported_at_once(string answer)
    {
        using var host = new Host();
        // The message is checked as well, since another mistake would throw the same type of
        // exception.
        var error = Assert.Throws<InvalidOperationException>(() => mistakes[answer](Begin(host)));
        Assert.Contains(answer, error.Message);
    }

    [Fact]
    public void All_mistakes_are_reported_together_in_the_metres_of_the_town()
    {
        using var host = new Host();
        var town = Begin(host);
        // Both stops are too near a junction: one 40 m from the roundabout, the other 20 m from
        // the crossroad at (0, 200). Finish has to go on after the first so that one exception
        // names both.
        town.BusStop(40, 0, yaw: 90);
        town.Crossroad(0, 200);
        town.BusStop(0, 180, yaw: 0);
        var error = Assert.Throws<InvalidOperationException>(() => town.Finish());
        Assert.Contains("(40, 0)", error.Message);
        Assert.Contains("(0, 180)", error.Message);
    }

    [Fact]
    public void Houses_leave_room_for_a_bench_and_the_walkway_to_it()
    {
        using var host = new Host();
        var town = Begin(host);
        town.Crossroad(0, 150);
        town.Bench(-18, 80);
        town.Finish();

        BoxCollider[] houses = [.. host.FindAll<BoxCollider>().Where(box => box.Object.Name == TownHouses.Name)];
        Assert.NotEmpty(houses);
        // Checks a point per metre from the bench at x = -18 to x = -1, just short of the street
        // at x = 0. Each is raised by 1 m to lie within the height of a house.
        for (var x = -18; x < 0; x++)
            Assert.DoesNotContain(houses, house => IsInside(house, town.At(x, 80) + Vector3.UnitY));
    }

    /// <summary>Cars on neighbouring lanes used to collide at the first bend.</summary>
    [Fact]
    public void Cars_that_turn_round_side_by_side_at_an_open_end_have_room()
    {
        const int lanes = 3;
        using var host = new Host();
        Begin(host).DeadEnd(100, 0, yaw: 90, lanes);
        // The lane count tells the new end from the nodes of the roundabout.
        var end = host.FindAll<TrafficNode>().Single(node => node.LaneCount == lanes);
        Vector3[][] loops = [.. end.Lanes.Select(lane => lane.paths.Single().WaypointPositionArray)];
        Assert.Equal(lanes, loops.Length);
        // Measures the points of one loop against the pieces of the next one outside it. Comparing
        // points with points would overstate the gap where waypoints are far apart.
        for (var lane = 1; lane < lanes; lane++)
            Assert.True(loops[lane - 1].Min(point => DistanceTo(loops[lane], point)) > 2.9f, $"Lane {lane} is too near the one inside it.");

        // The pairs are (end, start), because the line without its first point comes first in the
        // Zip.
        static float DistanceTo(Vector3[] line, Vector3 point) => line.Skip(1).Zip(line).Min(piece =>
        {
            var segment = piece.First - piece.Second;
            // Where the foot of the perpendicular lies, from 0 at the start to 1 at the end. For a
            // piece from (0, 0) to (10, 0) and the point (12, 1) it is 1.2; clamped to 1, it gives
            // the distance to the end, about 2.24.
            var share = Vector3.Dot(point - piece.Second, segment) / segment.LengthSquared();
            return Vector3.Distance(point, piece.Second + segment * Math.Clamp(share, 0, 1));
        });
    }

    /// <summary>
    /// The town is left unfinished, so that the caller can still add to it.
    /// </summary>
    static Town Begin(Host host)
    {
        Town town = null!;
        host.Load("Town", scene => town = new Town(scene));
        town.Roundabout(0, 0);
        return town;
    }

    /// <summary>
    /// The point is brought into the box's own axes, so turned houses are judged correctly too.
    /// </summary>
    static bool IsInside(BoxCollider box, Vector3 point) => new Bounds(box.Center, box.Size).Contains(box.Transform.ToLocal(point));
}
