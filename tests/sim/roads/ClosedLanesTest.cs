using System.Numerics;
using Streethaul.Content;
using Streethaul.Driving;
using Streethaul.Entities;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Roads.Runtime;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>Lanes that overlap others are closed to cars, and every other lane can still be reached.</summary>
public sealed class ClosedLanesTest : IDisposable
{
    /// <summary>
    /// Points on the ground, in metres. The second street begins at the same junction as the first, and overlaps it for half its length.
    /// </summary>
    static readonly (int X, int Z)[][] sharedAsphalt =
    [
        [(0, 0), (200, 0)],
        [(0, 0), (8, 4), (120, 4), (150, 40), (150, 100)],
        [(150, 100), (250, 100)],
        [(250, 100), (250, 200)],
        [(250, 200), (150, 200)],
        [(150, 200), (150, 100)],
        [(0, 0), (0, -100)],
        [(0, -100), (200, -100)],
        [(200, -100), (200, 0)],
        [(200, 0), (300, 0)],
        [(300, 0), (300, -100)],
        [(300, -100), (200, -100)],
    ];

    readonly TrafficWorld traffic = new();

    PathGraphSystem.Singleton Graph => traffic.Graph;

    public void Dispose() => traffic.Dispose();

    [Fact]
    public void Cars_of_overlapping_streets_do_not_meet()
    {
        Add(sharedAsphalt);
        int[] open = [.. OpenStreets()];
        Assert.Equal(2 * sharedAsphalt.Length - 1, open.Length);
        Assert.All(open, lane => Assert.All(open, other => Assert.True(lane == other || Distance(lane, other) > 2)));
        Assert.All(open, from => Assert.Empty(open.Except(ReachableFrom(from))));
    }

    /// <summary>
    /// Three streets cross an avenue of two roads that lie 20 m apart. One of these streets has to stay open between the two roads.
    /// </summary>
    [Fact]
    public void No_car_waits_between_close_junctions_if_it_can_drive_round_them()
    {
        int[] across = [0, 100, 120, 220], along = [0, 100, 200];
        Add(
        [
            .. from z in along from x in across.Zip(across[1..]) select ((int, int)[])[(x.First, z), (x.Second, z)],
            .. from x in across from z in along.Zip(along[1..]) select ((int, int)[])[(x, z.First), (x, z.Second)],
        ]);
        Assert.Equal(2, Lanes().Count(lane => IsBetweenRoads(Graph.GetStartPosition(lane)) && IsBetweenRoads(Graph.GetEndPosition(lane))));
        int[] open = [.. OpenStreets()];
        Assert.Equal(2 * (6 + 8), open.Length);
        Assert.All(open, from => Assert.Empty(open.Except(ReachableFrom(from))));

        static bool IsBetweenRoads(Vector3 place) => place.X is > 604 and < 616;
    }

    /// <summary>If the lanes crossed, cars that wait at the end of one street would stand on a lane of the other.</summary>
    [Theory, InlineData(24), InlineData(36)]
    public void Lanes_of_streets_that_part_at_a_narrow_angle_do_not_cross(int degrees)
    {
        var (x, z) = MathF.SinCos(Engine.Rotations.Radians(degrees));
        Add([[(0, 0), (0, 150)], [(0, 0), ((int)(150 * x), (int)(150 * z))], [(0, 0), (0, -150)]]);
        int[] streets = [.. OpenStreets()];
        Assert.Equal(6, streets.Length);
        Assert.All(streets, lane => Assert.All(streets, other => Assert.True(lane == other || Distance(lane, other) > 2)));
    }

    /// <summary>
    /// A street begins on the west side of its junction, and turns back east at once. Cars used to turn on the spot there, although another
    /// street leads to the same place.
    /// </summary>
    [Theory, InlineData(true), InlineData(false)]
    public void Cars_take_a_street_that_turns_back_at_a_junction_only_if_there_is_no_other(bool hasOther)
    {
        (int, int)[][] streets =
        [
            [(0, 0), (-6, 0), (-7, 2), (-5, 4), (20, 30), (150, 30), (150, 0)],
            [(0, 0), (0, -100), (-100, -100), (-100, 100), (0, 100), (0, 0)],
            [(150, 0), (250, 0), (250, -100), (150, -100), (150, 0)],
        ];
        var onIt = new Vector3(580, 0, 530);
        Add(hasOther ? [.. streets, [(0, 0), (150, 0)]] : streets);
        int[] open = [.. OpenStreets()];
        Assert.Equal(hasOther ? 0 : 2, open.Count(lane => Vector3.Distance(Graph.GetClosestPoint(lane, onIt), onIt) < 3));
        Assert.All(open, from => Assert.Empty(open.Except(ReachableFrom(from))));
    }

    float Distance(int lane, int other) =>
        Enumerable.Range(0, (int)Graph.GetPathData(lane).PathLength).Select(metres => Graph.GetPositionOnRoad(lane, metres))
            .Min(place => Vector3.Distance(place, Graph.GetClosestPoint(other, place)));

    /// <summary>The paths that are open to cars.</summary>
    IEnumerable<int> Lanes() =>
        Enumerable.Range(0, Graph.allPaths.Count).Where(lane => !IsClosed(traffic.NodesOfPaths.TryToGetSourceNode(lane)));

    IEnumerable<int> OpenStreets() => Lanes().Where(lane => Graph.GetPathData(lane).PathLength > 50);

    bool IsClosed(Entity lane) => traffic.Entities.Read<TrafficNodeSettingsComponent>(lane).IsClosed;

    HashSet<int> ReachableFrom(int from)
    {
        HashSet<int> reached = [from];
        var next = new Stack<int>([from]);
        while (next.TryPop(out var path))
            foreach (var connected in Graph.GetConnectedPaths(path))
                if (!IsClosed(traffic.NodesOfPaths.TryToGetConnectedNode(connected)) && reached.Add(connected))
                    next.Push(connected);
        return reached;
    }

    void Add((int X, int Z)[][] streets)
    {
        var openEnds = new OpenRoadEnds();
        var batch = new RoadBatch(StreetRoads.Build(new TrafficStreets([.. streets.Select(LineOf)])));
        new RoadPreparation(openEnds).Prepare(batch);
        new RuntimeRoads(traffic.Entities, Graph, traffic.NodesOfPaths, pathHashMap: null, openEnds).Add(batch);
    }

    static List<Vector3> LineOf((int X, int Z)[] street) => [.. street.Select(point => new Vector3(500 + point.X, 0, 500 + point.Z))];
}
