/*
 * Checks how walkways between pedestrian nodes are linked, baked and repaired, using nodes created
 * in a freshly loaded scene with a seeded host. A connection is stored on the node it starts from,
 * so each test first makes links in one direction or in both, then calls the methods that bake,
 * complete or remove them, and reads both ends. Node places the nodes along one line in Z, so its
 * argument is their spacing in metres.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Sim.Roads;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>Connections between pedestrian nodes that were placed in a scene.</summary>
public class AuthoredWalkwaysTest
{
    readonly Host host = new() { Random = new SeededRandom(1), IsRepeatable = true };
    readonly Scene scene;

    public AuthoredWalkwaysTest() => scene = host.Load("Walkways", _ => { });

    [Fact]
    public void A_walkway_leads_both_ways_unless_it_is_marked_one_way()
    {
        var a = Node(0);
        var b = Node(25);
        var c = Node(60);
        foreach (var node in (PedestrianNode[])[a, b, c])
            node.GenerateId();
        a.AddConnection(b);
        b.AddNode(c);
        // AddNode links b to c only, so the pair is partial until the link is marked one-way
        // below.
        Assert.True(b.PartialConnectedTo(c));
        b.Bake();
        Assert.Single(host.LogLines.Of(LogLevel.Warning), line => line.Contains("partially connected"));

        b.AddConnectionData(c)!.Oneway = true;
        Assert.False(b.PartialConnectedTo(c));

        // The 25 m from a to b hold two full steps of 10 m, hence two sub-nodes.
        a.BakeConnections(subNodeDistance: 10);
        Assert.Equal(2, a.TryToGetConnectionData(b)!.SubNodeCount);

        b.Object.DestroyNow();
        Assert.Empty(a.DefaultConnectedPedestrianNodes);
    }

    [Fact]
    public void Nodes_are_connected_along_their_axes()
    {
        var a = Node(0);
        var b = Node(10);
        var c = Node(20);
        // Both nodes of a pair need the flag on the sides that face each other, so b gets both
        // flags.
        a.rightVertical = b.leftVertical = b.rightVertical = c.leftVertical = true;
        var roads = scene.Create("Roads").Add<RoadParent>();
        foreach (var node in (PedestrianNode[])[a, b, c])
            node.Transform.SetParent(roads.Transform);
        var street = scene.Create(TrafficNodeTemplate.Default).Get<TrafficNode>()!;
        street.Transform.Position = c.Transform.Position;

        roads.ConnectPedestrianNodes();
        foreach (var node in (PedestrianNode[])[a, c])
            node.AttachToTrafficNode();

        Assert.Equal([b], a.AutoConnectedPedestrianNodes);
        Assert.Equal([a, c], b.AutoConnectedPedestrianNodes);
        Assert.Null(a.ConnectedTrafficNode);
        Assert.Same(street, c.ConnectedTrafficNode);
    }

    [Fact]
    public void Connections_in_one_direction_only_are_completed_or_removed()
    {
        var roads = scene.Create("Roads").Add<RoadParent>();
        var a = Node(0);
        var b = Node(25);
        var c = Node(60);
        foreach (var node in (PedestrianNode[])[a, b, c])
            node.GenerateId();
        a.AddNode(b);
        c.AddAutoNode(b);
        // The nodes that hold a one-sided link are listed, not b, to which both links lead.
        Assert.Equal([a, c], roads.GetPartialNodes());
        roads.ReconnectPartial();
        Assert.True(a.HasDoubleConnection(b) && b.HasDoubleConnection(c));
        Assert.Empty(roads.GetPartialNodes());

        // This leaves only the link from b back to a, which DisconnectPartial then has to drop.
        a.TryToRemoveNode(b);
        roads.DisconnectPartial();
        Assert.False(b.ConnectedTo(a));
        a.ConnectOrDisconnect(b);
        Assert.True(a.HasDoubleConnection(b));
        a.ConnectOrDisconnect(b);
        Assert.False(a.ConnectedTo(b) || b.ConnectedTo(a));
    }

    PedestrianNode Node(float distance) =>
        PedestrianNodeUtils.InstantiateTemplate(scene, PedestrianNodeUtils.NodeTemplate, new Vector3(100, 0, 100 + distance));
}
