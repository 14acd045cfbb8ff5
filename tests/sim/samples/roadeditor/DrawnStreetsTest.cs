using System.Numerics;
using Streethaul.Content;
using Streethaul.Content.Samples;
using Streethaul.Engine;
using Streethaul.Sim.Roads;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>
/// Streets that are drawn between other roads: a crossroad 40 m west of the middle, a roundabout 60 m east of it, whose arms face each
/// other, and a road in the north that leads east.
/// </summary>
public sealed class DrawnStreetsTest : EditorTest
{
    readonly LinesTool tool;

    public DrawnStreetsTest()
    {
        Add(RoadSegmentType.DefaultCrossRoad, At(-40, 0));
        Add(RoadSegmentType.Roundabout, At(60, 0));
        Add(RoadSegmentType.StraightRoad, At(0, 80), yaw: 90, new() { ["crossroadWidth"] = 50f });
        editor.ApplyChanges();
        tool = editor.Tools.OfType<LinesTool>().Single();
        editor.Choose(tool);
    }

    /// <summary>The clicks miss the ends and the middles of the roads by up to two metres.</summary>
    /// <param name="points">Metres east and north of the middle.</param>
    /// <param name="junctions">How many crossroads are built.</param>
    /// <param name="openEnds">How many open ends there are then; before, there are 8.</param>
    [Theory]
    [InlineData("on from an arm", "-41,13 -45,45", 0, 8)]
    [InlineData("on from an arm in a bend", "-39,-11 -70,-30", 0, 8)]
    [InlineData("from arm to arm", "-41,-13 61,-23", 0, 6)]
    [InlineData("from an arm to a road", "59,25 20,79", 1, 7)]
    [InlineData("from an arm to a road, near its end", "-41,13 -44,79", 1, 7)]
    [InlineData("across the lanes between two far arms, and a road", "0,-40 0,20 0,120", 2, 10)]
    [InlineData("from a road back to it", "-20,80 20,81", 2, 8)]
    public void A_drawn_street_is_joined_to_the_roads_where_it_begins_ends_and_crosses(
        string way,
        string points,
        int junctions,
        int openEnds)
    {
        Assert.Equal(8, TownEnds.FindOpen(editor.Network.Roads).Length);
        Draw(points);
        editor.Choose(editor.Tools[0]); // this builds the street too
        editor.ApplyChanges();
        editor.Choose(tool);
        Assert.Equal(1 + junctions, editor.Network.Pieces.Count(static piece => piece.IsCrossRoad));
        Assert.Equal(openEnds, TownEnds.FindOpen(editor.Network.Roads).Length);
        var now = EditorSession.Of(host).Network!;
        Assert.Equal([], DrivenTown.FindMistakes(now).Select(mistake => $"{way}: {mistake.Advice}"));

        Press("Build");
        Assert.Equal(now, EditorSession.Of(host).Network);
        editor.Undo();
        Assert.Single(LinesPart.Of(editor.Network));
        Assert.Equal(3, editor.Network.Pieces.Length);
    }

    /// <summary>Nothing changes, and the user can drag the line's points to a better place.</summary>
    [Theory]
    [InlineData("The new street lies on Crossroad 1", "-60,-20 -20,20")]
    [InlineData("too short", "0,-60 3,-60")]
    [InlineData("different numbers of lanes", "-40,12 -40,50", "Main road")]
    public void A_street_on_which_cars_could_not_drive_is_refused(string why, string points, string kind = "Street")
    {
        Press(kind);
        Draw(points);
        var before = EditorSession.Of(host).Network;
        editor.Try(() => Press("Build"));
        Assert.StartsWith("Not built: ", editor.News);
        Assert.Contains(why, editor.News);
        Assert.NotEmpty(editor.Mistakes);
        Assert.Equal(before, EditorSession.Of(host).Network);
        Assert.Single(LinesPart.Of(editor.Network));
        Assert.Equal([], host.LogLines.Errors);
    }

    /// <summary>The street ends at an arm, so that nothing is selected any more when its last point is taken back.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_single_point_that_is_left_after_undo_is_no_street(bool drawsAnother)
    {
        Draw("0,-60 61,-23");
        editor.Undo();
        Assert.Single(LinesPart.Of(editor.Network).Single().Points);
        if (drawsAnother)
            Draw("-100,-60 -100,-120");
        editor.Choose(editor.Tools[0]);
        editor.ApplyChanges();
        Assert.Empty(editor.Mistakes);
        Assert.Empty(LinesPart.Of(editor.Network));
        Assert.Equal(drawsAnother ? 4 : 3, editor.Network.Pieces.Length);
    }

    /// <summary>The editor used to compare only the first mistakes. When one of these was gone, the next one seemed to be new.</summary>
    [Fact]
    public void A_tangle_of_roads_has_no_new_mistakes_when_one_of_them_is_removed()
    {
        editor.StartOver();
        for (var i = 0; i < 7; i++)
            Add(RoadSegmentType.DefaultCrossRoad, At(i * 6, i * 6));
        editor.ApplyChanges();
        Assert.True(DrivenTown.FindMistakes(EditorSession.Of(host).Network!).Length > DrivenTown.MostMistakes);
        editor.Network.Remove(editor.Network.Pieces[3]);
        editor.MarkChanged<PiecesPart>();
        editor.RequireDrivableRoads();
        Assert.True(editor.ApplyChanges(), editor.News);
    }

    [Theory]
    [InlineData("-40,12 -40,-60")]
    [InlineData("0,-60 60,-60 5,-62")]
    public void A_click_that_would_bend_a_street_too_sharply_adds_no_point(string points)
    {
        Draw(points);
        Assert.Contains("can't turn that sharply", editor.News);
        Assert.Equal(points.Split(' ').Length - 1, LinesPart.Of(editor.Network).Single().Points.Count);
    }

    /// <summary>The bus drives to and fro on the northern road.</summary>
    [Fact]
    public void A_bus_route_leads_over_the_junction_that_is_built_in_its_road()
    {
        editor.Choose(editor.Tools.OfType<RoutesTool>().Single());
        Click(At(0, 78.2f));
        Press("Close the round");
        var length = LengthOfRoute();
        editor.Choose(tool);
        Draw("59,25 20,79");
        Press("Build");
        Assert.Empty(RouteGaps.FindGaps(RoutesPart.Of(editor.Network).Single()));
        Assert.Equal(length, LengthOfRoute(), 1f);
        Assert.Contains("Route 1 leads over", editor.News);
        Assert.Empty(DrivenTown.FindMistakes(EditorSession.Of(host).Network!));
    }

    /// <summary>In the usual loop, a bus swung out over the pavement and knocked the traffic lights over.</summary>
    [Fact]
    public void There_is_a_wider_loop_where_a_bus_turns_round()
    {
        editor.Choose(editor.Tools.OfType<RoutesTool>().Single());
        Click(At(0, 78.2f));
        Press("Close the round");
        EditorSession.Of(host).IsDriving = true;
        host.Load("Editor", RoadEditorScene.Fill);
        float[] loops =
        [
            .. host.FindAll<RoadParent>().SelectMany(TownPieces.PathsOf).Where(Town.IsOfDeadEnd)
                .Where(static path => path.ConnectedTrafficNode == path.SourceTrafficNode)
                .Select(static path => path.GetPathLength())
                .Order(),
        ];
        Assert.Equal(8, loops.Length);
        Assert.InRange(loops[^2] / loops[^3], 1.5f, 2.5f);
    }

    float LengthOfRoute() => RoutesPart.Of(editor.Network).Single().Routes.Sum(static lane => lane.GetPathLength());

    static Vector3 At(float east, float north) => RoadEditorScene.Middle + new Vector3(east, 0, north);

    void Draw(string points)
    {
        foreach (var point in points.Split(' ').Select(static point => point.Split(',').Select(float.Parse).ToArray()))
        {
            PointerPlace at = new(At(point[0], point[1]), 1, Adds: false);
            editor.Tool.Hover(at);
            editor.Tool.Draw();
            editor.Tool.Click(at);
            editor.ApplyChanges();
        }
    }
}
