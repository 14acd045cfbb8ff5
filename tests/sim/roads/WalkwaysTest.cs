using System.Numerics;
using Streethaul.Content;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Sim.Roads.Runtime;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>
/// Two of three streets leave a junction side by side, so the pavement between them begins only some way behind it, and their crosswalks
/// overlap.
/// </summary>
public class WalkwaysTest
{
    static readonly Vector3 junction = new(500, 0, 500);

    /// <summary>Both walkways between the two streets used to break off, and people turned to and fro there.</summary>
    [Theory]
    [InlineData(12)]
    [InlineData(20)]
    [InlineData(40)]
    [InlineData(60)]
    public void People_can_go_round_the_end_of_the_pavement_between_two_streets(float degrees)
    {
        var nodes = Fork(degrees).SelectMany(static road => road.PedestrianNodes).ToList();
        Assert.All(nodes, static node => Assert.True(node.CrosswalkNode || node is { Previous: not null, Next: not null }));
        Assert.Contains(nodes, static node => node.Previous is { } other && other.Owner != node.Owner);
    }

    /// <summary>The walkway round one of the outer corners used to lead to the inner end of a crosswalk, and was cut by the cars.</summary>
    [Theory]
    [InlineData(12)]
    [InlineData(20)]
    [InlineData(40)]
    [InlineData(60)]
    public void People_can_go_round_both_outer_corners(float degrees)
    {
        var stem = Fork(degrees).Single(static road => road.LightCrossroad).Nodes.MinBy(static node => node.Position.X)!;
        CheckCorner(stem.CrosswalkNodeRight!, static node => node.Next);
        CheckCorner(stem.CrosswalkNodeLeft!, static node => node.Previous);
    }

    /// <summary>Two corners of a junction used to lead to the same crosswalk there.</summary>
    [Fact]
    public void No_walkway_at_a_doubled_street_leads_to_a_removed_node()
    {
        var end = junction + 10 * Vector3.UnitX;
        List<Vector3> doubled = [junction, end];
        var roads = StreetRoads.Build(new TrafficStreets(
            [[junction - 100 * Vector3.UnitX, junction], doubled, doubled, [end, end + 100 * Vector3.UnitZ]]));
        var nodes = roads.SelectMany(static road => road.PedestrianNodes).ToList();
        Assert.All(nodes, node => Assert.True(node.Next is null || nodes.Contains(node.Next)));
    }

    static void CheckCorner(PedestrianNodeData start, Func<PedestrianNodeData, PedestrianNodeData?> neighbour)
    {
        var end = start;
        while (neighbour(end) is { } next)
            end = next;
        Assert.True(end.CrosswalkNode);
        Assert.NotEqual(start.ConnectedNodeIndex, end.ConnectedNodeIndex);
    }

    static List<RuntimeSegmentCustom> Fork(float degrees)
    {
        var north = Vector3.Transform(Vector3.UnitX, Rotations.Yaw(degrees / 2));
        var south = Vector3.Transform(Vector3.UnitX, Rotations.Yaw(-degrees / 2));
        return StreetRoads.Build(new TrafficStreets(
        [
            [junction - 100 * Vector3.UnitX, junction],
            [junction, junction + 100 * north],
            [junction, junction + 100 * south],
        ]));
    }
}
