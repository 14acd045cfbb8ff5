using System.Numerics;
using Streethaul.Engine;
using Streethaul.Sim.Roads;
using Xunit;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Tests.Sim;

/// <summary>The lanes of a node that somebody placed in a scene. It stands away from the origin and looks east.</summary>
public class AuthoredLanesTest
{
    static readonly Vector3 place = new(100, 0, 50);

    readonly Host host = new();
    readonly Scene scene;

    public AuthoredLanesTest() => scene = host.Load("Lanes", _ => { });

    /// <summary>Places are metres to the right of someone who looks out of the segment. Those who come in keep to their right, at negative places.</summary>
    [Theory]
    [InlineData(false, false, 2, 2, 2, new[] { -3f, -7 }, new[] { 3f, 7 })]
    [InlineData(false, false, 1, 3, 0, new[] { -6f }, new[] { -2f, 2, 6 })]
    [InlineData(true, false, 3, 3, 1, new[] { 4f, 0, -4 }, new float[0])]
    [InlineData(true, true, 3, 3, 1, new float[0], new[] { -4f, 0, 4 })]
    [InlineData(true, true, 1, 2, 1, new float[0], new[] { -2f, 2 })]
    public void Lanes_lie_side_by_side_from_the_middle_outwards(bool isOneWay, bool isEnd, int inner, int external, float divider, float[] innerLanes, float[] externalLanes)
    {
        var node = Node(node =>
        {
            node.IsOneWay = isOneWay;
            node.IsEndOfOneWay = isEnd;
            node.LaneCountType = inner == external ? LaneCountType.Same : LaneCountType.Custom;
            node.LaneCount = inner;
            node.ExternalLaneCount = external;
            node.LaneWidth = 4;
            node.DividerWidth = divider;
        });

        Assert.Equal(innerLanes, Offsets(external: false));
        Assert.Equal(externalLanes, Offsets(external: true));
        Assert.All(innerLanes.Concat(externalLanes), offset => Assert.InRange(MathF.Abs(offset) + 2, 0, node.CalculatedRouteWidth));

        float[] Offsets(bool external) => [.. Enumerable.Range(0, node.GetLaneCount(external))
            .Select(lane => MathF.Round(Vector3.Dot(node.GetLanePosition(lane, external) - place, node.Transform.Right), 3))];
    }

    [Fact]
    public void A_lane_without_paths_at_the_end_goes_with_its_last_path()
    {
        var node = Node(_ => { });
        var (near, far) = (Lane("near"), Lane("far"));

        Assert.True(node.AddPath(far, laneIndex: 3));
        Assert.False(node.AddPath(far, laneIndex: 3));
        Assert.True(node.AddPath(near, laneIndex: 0));
        Assert.Equal([1, 0, 0, 1], node.Lanes.Select(lane => lane.paths.Count));

        Assert.True(node.TryToRemovePath(far));
        Assert.Equal(3, node.Lanes.Count);
        Assert.True(node.TryToRemovePath(near));
        Assert.Empty(node.Lanes);
        Assert.False(node.TryToRemovePath(near));
    }

    [Fact]
    public void Nobody_drives_against_a_one_way_road()
    {
        var node = Node(node => node.IsOneWay = true);

        Assert.False(node.AddPath(Lane("wrong"), laneIndex: 0, isExternalLane: true));
        Assert.True(node.AddPath(Lane("right"), laneIndex: 0));
        Assert.Contains("'ExternalLane' type path 'wrong'", Assert.Single(host.LogLines.Errors));
    }

    Path Lane(string name) => scene.Create(name).Add<Path>();

    TrafficNode Node(Action<TrafficNode> setUp)
    {
        SceneObject o = scene.Create("Node");
        o.Transform.Place(place, Rotations.Look(Vector3.UnitX));
        return o.Add(setUp);
    }
}
