/*
 * Builds two crossing roads, links their segments by hand and packs them into an asset. The source
 * segments are then recycled, and two unpacked copies must give the same text from Describe as the
 * originals did.
 */
using System.Numerics;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Roads.Runtime;
using Xunit;

namespace Streethaul.Tests.Sim;

public class RoadNetworkAssetTest
{
    [Fact]
    public void Saved_roads_are_restored_even_if_the_originals_are_gone()
    {
        var roads = RawRoadBuild.Run(new RawRoadSettings { ObjectPoolSize = 0 }, Cross());
        // The first node of segment 0 is overwritten in each pass, so it ends up linked to the
        // last segment, while the first nodes of the others all point back to it.
        for (var i = 1; i < roads.Count; i++)
        {
            roads[0].Nodes[0].ConnectedExternalNode = roads[i].Nodes[0];
            roads[i].Nodes[0].ConnectedExternalNode = roads[0].Nodes[0];
        }
        // Taken as text before recycling, since the segments themselves can't be relied on for the
        // comparison afterwards.
        var before = Describe(roads);
        var asset = new RoadNetworkAsset();

        asset.Pack(roads);
        var spare = new RuntimeGenerationPool(0, 0, 0, 0);
        foreach (var segment in roads)
            spare.RecycleSegment(segment, onlyInternalObjects: false);

        List<RuntimeSegmentCustom> first = asset.Unpack(), second = asset.Unpack();
        Assert.Equal(before, Describe(first));
        Assert.Equal(before, Describe(second));
        // The copies may not share nodes, and a node's owner must be in the list it was unpacked
        // with.
        Assert.Empty(first.SelectMany(segment => segment.Nodes).Intersect(second.SelectMany(segment => segment.Nodes)));
        Assert.All(first.SelectMany(segment => segment.Nodes), node => Assert.Contains(node.Owner!, first));
    }

    static List<RoadSceneUtils.RawPathData> Cross() =>
    [
        new([new(100, 0, 0), new(100, 0, 100), new(100, 0, 200)]),
        new([new(0, 0, 100), new(100, 0, 100), new(200, 0, 100)]),
    ];

    /// <summary>Positions and links of all nodes and paths, one a line.</summary>
    static string Describe(List<RuntimeSegmentCustom> roads) => string.Join(
        '\n',
        roads.SelectMany(segment =>
            segment.Nodes.Select(node => $"{node.Position} {node.Rotation} {node.LaneCountData} {node.PathCount} "
                + $"→ {node.ConnectedExternalNode?.Position} {node.CrosswalkNodeLeft?.Position} {node.CrosswalkNodeRight?.Position}")
            .Concat(segment.PedestrianNodes.Select(node =>
                $"{node.Position} {node.LightIndex} {node.Width} ← {node.Previous?.Position} → {node.Next?.Position}"))
            .Concat(segment.AllPaths.Select(path => $"{path.ConnectedNodeIndex} {path.SpeedLimit} {string.Join(' ', path.Waypoints)}"))));
}
