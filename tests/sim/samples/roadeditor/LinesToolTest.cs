/*
 * Tests the tool that turns a drawn line into connected road pieces. xUnit creates the class anew
 * for each test, so the constructor has already clicked and built a large 8 when a test starts;
 * two tests throw it away with StartOver and draw their own line. The checks then look at the
 * geometry through AssertIsWhole, or load the result as a town and step the simulation. Points are
 * offsets in metres from RoadEditorScene.Middle, which At turns into world positions.
 */
using System.Numerics;
using Streethaul.Content.Samples;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Roads.Runtime;
using Streethaul.Sim.Traffic;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>Roads that are built from a drawn line in the shape of an 8.</summary>
public sealed class LinesToolTest : EditorTest
{
    /// <summary>Metres east and north of the 8's crossroad.</summary>
    static readonly Vector2[] eight =
        [new(0, 70), new(40, 35), new(0, 0), new(-40, -35), new(0, -70), new(40, -35), new(0, 0), new(-40, 35), new(0, 70)];

    readonly LinesTool tool;

    public LinesToolTest()
    {
        tool = editor.Tools.OfType<LinesTool>().Single();
        editor.Choose(tool);
        editor.Network.Config.DestroySourceAfterGeneration = false;
        // The line passes (0, 0) twice and ends where it began, so the build has to give a closed
        // loop with one crossing.
        foreach (var point in eight)
            Click(At(point));
        Press("Build");
    }

    /// <summary>
    /// Single throws unless exactly one piece has more than two traffic nodes, so each use also
    /// checks that the line made one crossing.
    /// </summary>
    RoadSegmentCreator Crossroad => editor.Network.Pieces.Single(piece => piece.TrafficNodeCount > 2);

    [Fact]
    public void Cars_drive_round_the_8_and_over_the_crossroad_in_its_middle()
    {
        Assert.Equal(4, Crossroad.TrafficNodeCount);
        AssertIsWhole();
        OpenTown(host);
        Assert.Empty(EditorSession.Of(host).Mistakes);

        var entities = DefaultWorldHolder.Of(host).Entities;
        var cars = entities.Query().All<TrafficTag, LocalTransform>();
        HashSet<Entity> across = [], north = [], south = [];
        // 4500 steps of 0.02 s make 90 simulated seconds.
        for (var frame = 0; frame < 50 * 90; frame++)
        {
            host.Step(0.02f);
            foreach (var car in cars.ToArray())
            {
                var z = entities.Read<LocalTransform>(car).Position.Z - RoadEditorScene.Middle.Z;
                (z > 20 ? north : z < -20 ? south : across).Add(car);
            }
        }
        // A car joins a set for each zone it is seen in. What remains was north, south and within
        // 20 m of the middle at some time, so it drove over the crossroad.
        across.IntersectWith(north);
        across.IntersectWith(south);
        Assert.InRange(across.Count, 4, 60);
        Assert.Equal([], host.LogLines.Errors);
    }

    /// <summary>The lanes of a small 8 meet at an angle, and each ends slightly beyond the start of the next.</summary>
    [Fact]
    public void Cars_can_drive_on_a_small_8()
    {
        editor.StartOver();
        Vector2[] points =
            [new(0, 0), new(18, 18), new(33, 0), new(15, -15), new(0, 0), new(-18, 18), new(-33, 0), new(-15, -15), new(0, 0)];
        foreach (var point in points)
            Click(At(point));
        Press("Build");
        AssertIsWhole();
        EditorSession.Of(host).IsDriving = true;
        host.Load("Editor", RoadEditorScene.Fill);
        Assert.Empty(EditorSession.Of(host).Mistakes);
    }

    [Fact]
    public void A_street_that_is_drawn_across_a_hump_follows_the_ground()
    {
        editor.StartOver();
        AddHump(editor.Network.Root.Scene);
        host.Step(0.02f);
        Click(At(new(15, 10)));
        Click(At(new(15, 80)));
        Press("Build");
        Assert.InRange(editor.Network.Paths.Max(path => path.WaypointPositions.Max(place => place.Y)), 0.55f, 0.65f);
        var built = EditorSession.Of(host).Network!;
        // Building again without an edit must give an equal network.
        Press("Build");
        Assert.Equal(built, EditorSession.Of(host).Network);
    }

    [Fact]
    public void Building_again_keeps_a_piece_that_was_moved_by_hand_and_connects_the_others_to_it()
    {
        var first = EditorSession.Of(host).Network!;
        Press("Build");
        Assert.Equal(first, EditorSession.Of(host).Network);

        var crossroad = Crossroad;
        var name = EditedNetwork.NameOf(crossroad);
        editor.Choose(editor.Tools.OfType<PiecesTool>().Single());
        Drag(crossroad.Transform.Position, new(5, 0, -5));
        // Taken after the move, so that the comparison below fails if building puts the crossroad
        // back on the drawn line.
        var arms = Arms();

        editor.Choose(tool);
        Drag(At(new(40, 35)), new(10, 0, 0));
        Press("Build");
        Assert.Equal(name, EditedNetwork.NameOf(Crossroad));
        Assert.Equal(arms, Arms());
        AssertIsWhole();
        // The corner was drawn 40 m east and dragged to 50, so a path beyond 46 m shows that the
        // road was rebuilt for the new corner.
        Assert.Contains(editor.Network.Paths, path => PathHelper.GetAttachPoint(path, At(new(50, 35))).X > At(new(46, 0)).X);
        Assert.Equal([], host.LogLines.Errors);
    }

    Vector3[] Arms() => [.. Crossroad.createdTrafficNodes.Select(node => node.Transform.Position)];

    void AssertIsWhole()
    {
        Assert.Empty(Content.TownEnds.FindOpen(editor.Network.Roads));
        Assert.Equal([], Content.TownOverlaps.Find(editor.Network.Roads));
        Assert.All(editor.Network.Pieces, piece => Assert.NotNull(piece.Get<RSSceneBinding>()?.SelectedSceneObject));
    }

    /// <summary>The height is slightly off the ground, as with a real click.</summary>
    static Vector3 At(Vector2 place) => RoadEditorScene.Middle + new Vector3(place.X, place.X * 0.00001f, place.Y);
}
