/*
 * Checks what the walkway tool of the road editor does to pedestrian nodes, by pressing its
 * buttons, clicking and dragging beside one straight road. The constructor adds the road, applies
 * the change so that its nodes exist, and only then chooses the tool. The tests look nodes up
 * again after an edit instead of keeping them, because applying a change to the road replaces its
 * nodes.
 */
using System.Numerics;
using Streethaul.Content.Samples;
using Streethaul.Engine;
using Streethaul.Sim.Roads;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>Walkways that an author adds by hand beside the roads.</summary>
public sealed class WalkwaysToolTest : EditorTest
{
    static readonly Vector3 middle = RoadEditorScene.Middle;

    readonly WalkwaysTool tool;
    readonly RoadSegmentCreator road;

    public WalkwaysToolTest()
    {
        tool = editor.Tools.OfType<WalkwaysTool>().Single();
        road = Add(RoadSegmentType.StraightRoad, middle);
        editor.ApplyChanges();
        editor.Choose(tool);
    }

    [Fact]
    public void A_node_that_is_put_on_a_walkway_splits_it_and_a_new_walkway_leads_on_from_there()
    {
        var ends = EndsOnTheRight();
        Press("Join to the last");
        Press("New node");
        // Aims 0.3 beside the halfway point, so the split must also work when a click is not
        // exactly on the walkway.
        Click(Between(ends, 0.5f) + new Vector3(0.3f, 0, 0));
        Click(middle + new Vector3(30, 0, 3));
        Assert.True(tool.Deselect());

        var laid = AddedNodes();
        Assert.Equal(2, laid.Length);
        Assert.False(EndsOnTheRight()[0].ConnectedTo(EndsOnTheRight()[1]));
        Assert.All([.. EndsOnTheRight(), laid[1]], other => Assert.True(laid[0].HasDoubleConnection(other)));

        Vector3 offset = new(0, 0, 10);
        Drag(laid[1].Transform.Position, offset);
        Assert.Equal(middle + new Vector3(30, 0, 13), AddedNodes()[1].Transform.Position);
        // One drag and two new nodes take three undos, after which the two ends are connected
        // directly again.
        editor.Undo();
        editor.Undo();
        editor.Undo();
        Assert.Empty(AddedNodes());
        Assert.True(EndsOnTheRight()[0].ConnectedTo(EndsOnTheRight()[1]));
        Assert.Equal([], host.LogLines.Errors);
    }

    /// <summary>The road creates these nodes anew when it changes, so the author's changes have to be applied each time.</summary>
    [Fact]
    public void The_width_of_a_node_stays_when_the_road_is_moved_until_it_is_reset()
    {
        Click(EndsOnTheRight()[0].Transform.Position);
        ToolSettings settings = tool.Settings.Single(settings => settings.Target is PedestrianNode);
        ((PedestrianNode)settings.Target).MaxPathWidth = 2;
        settings.Changed();
        editor.ApplyChanges();
        road.ChangeCreatorPosition(new(20, 0, 0));
        // The road was moved by code and not through a tool, so its pieces are marked as changed
        // before they are applied.
        editor.MarkChanged<PiecesPart>();
        editor.ApplyChanges();
        Assert.Equal(2, EndsOnTheRight()[0].MaxPathWidth);
        Assert.Contains(EndsOnTheRight()[0], editor.Network.Walkways.CustomPathPedestrianNodes);

        Press("Usual for all");
        Assert.Equal(Content.TownPieces.WalkwayWidth, EndsOnTheRight()[0].MaxPathWidth);
        Assert.Empty(editor.Network.Walkways.CustomPathPedestrianNodes);
        Assert.DoesNotContain("walkways", EditorSession.Of(host).Network!);
    }

    /// <summary>
    /// Sorted by the number in the name, so index 0 is the node that split the walkway and index 1
    /// the one laid after it.
    /// </summary>
    PedestrianNode[] AddedNodes() => [.. editor.Network.Walkways.CreatedPedestrianNodes.OrderBy(WalkwayNames.NumberOf)];

    PedestrianNode[] EndsOnTheRight()
    {
        var now = editor.Network.Pieces.Single();
        return [Content.TownPieces.EndOnRight(now, 0), Content.TownPieces.EndOnRight(now, 1)];
    }

    static Vector3 Between(PedestrianNode[] nodes, float along) =>
        Vector3.Lerp(nodes[0].Transform.Position, nodes[1].Transform.Position, along);
}
