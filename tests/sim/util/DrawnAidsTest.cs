/*
 * Loads small scenes whose components draw helper lines, takes a picture of each and compares the
 * box around its line vertices with an expected box. Each entry in the table pairs that box, in
 * world coordinates, with the action that builds the object. One host serves all entries, and the
 * name of an entry becomes the name of its scene and object. A second test counts lines from frame
 * to frame to check how long they last.
 */
using System.Numerics;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Sim;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Roads.Runtime;
using Streethaul.Sim.Samples.Demos;
using Streethaul.Sim.Vehicles;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>Lines that help an author to place things in a scene.</summary>
public class DrawnAidsTest
{
    /// <summary>The position of all objects. They face east.</summary>
    static readonly Vector3 place = new(100, 0, 50);

    static readonly Dictionary<string, (Bounds Drawn, Action<SceneObject> Build)> cases = new()
    {
        ["the doors of a vehicle"] = (new(place + new Vector3(0, 1, -2), new(1, 2, 1)), static o => o.Add<CarCapacityAuthoring>(c =>
        {
            c.showEntryPoint = true;
            c.EntryPointCubeSize = new(1, 2, 1);
            c.CreateEntry();
        })),
        ["the box of an obstacle"] = (new(place + new Vector3(3, 0, 0), new(6, 2, 4)), static o => o.Add<ObstacleAuthoring>(c =>
        {
            // The object is turned by 90 degrees, so its local Z runs along the world's X. The
            // centre 3 m ahead is expected at X + 3, and the size (4, 2, 6) becomes (6, 2, 4).
            c.center = new(0, 0, 3);
            c.size = new(4, 2, 6);
        })),
        ["a tile of two squares, and the ball at its right side"] =
            (Bounds.FromMinMax(place - new Vector3(20, 1, 10.5f), place + new Vector3(20, 1, 10)), static o => o.Add<RuntimeRoadTile>(c =>
            {
                // Two cells of 20 m make a tile 40 m long, which lies along X after the turn. The
                // right side then looks to -Z, and only there does the box reach 0.5 m past the
                // border.
                c.tileSettings = new TileSettings { tileSize = 20 };
                c.cellSize = new(1, 2);
                c.ConnectionFlags = ConnectDirection.Right;
            })),
        ["a place for a crossing"] = (new(place, new(20)), static o =>
            o.Add<ExternalCrossingCreator>(c => c.Crossings.Add(new() { Position = place }))),
        ["roads from a file"] = (new(place, new(0, 0, 30)), static o => o.Add<ManualTrafficGeneration>(c => c.savedRoads = new()
        {
            allRoads = [new() { roadX = [place.X, place.X], roadZ = [place.Z - 15, place.Z + 15] }],
        })),
        ["a square"] = (new(place + new Vector3(1, 0, 2), new(2, 0, 4)), static o => o.Add<Square>()),
    };

    sealed class Square : SceneComponent
    {
        /// <summary>
        /// The two sides are given in world coordinates, so the turn of the object has no effect
        /// here.
        /// </summary>
        protected override void EachFrame() => VectorExtensions.DebugDrawSquare(new(Side(0), Side(2)), Color.White);

        static VectorExtensions.Line Side(float x) => new(place + new Vector3(x, 0, 0), place + new Vector3(x, 0, 4));
    }

    [Fact]
    public void All_helper_lines_are_drawn_at_their_objects()
    {
        using var host = new Host();
        foreach (var (name, (expected, build)) in cases)
        {
            host.Load(name, scene =>
            {
                scene.Create("Eye").Add<Camera>();
                var o = scene.Create(name);
                o.Transform.Place(place, Rotations.Yaw(90));
                build(o);
            });
            // The components draw during the step, so drawing must be on before it.
            DebugDraw.IsOn = true;
            host.Step(0.02f);
            Vector3[] drawn = [.. new PictureTaker().Take(host).Lines.Select(static vertex => vertex.Position)];
            var box = Bounds.Around(drawn);
            // Comparing both corners checks place and size at once. The tolerance leaves room for
            // rounding in the turn.
            var off = Vector3.Distance(expected.Min, box.Min) + Vector3.Distance(expected.Max, box.Max);
            Assert.True(off < 0.01f, $"{name}: {box.Center} {box.Size}");
        }
    }

    [Fact]
    public void Lines_with_a_duration_stay_for_so_long()
    {
        using var host = new Host();
        host.Load("Street", scene => scene.Create("Eye").Add<Camera>());
        DebugDraw.IsOn = true;
        BoxCastExtension.DrawBox(place, Vector3.One, Quaternion.Identity, Color.White, duration: 0.1f);
        VectorExtensions.DebugDrawSquare(default, Color.White);
        List<int> shown = [];
        for (var frame = 0; frame < 8; frame++)
        {
            // Each line has two vertices. The first picture has 12 edges of the box and 4 of the
            // square, and the square, without a duration, is gone after one step.
            shown.Add(new PictureTaker().Take(host).Lines.Count / 2);
            host.Step(0.02f);
        }
        Assert.Equal([16, 12, 12, 12], shown[..4]);
        // Picture i is taken after i * 0.02 s, so picture 6 comes at 0.12 s, past the duration of
        // 0.1 s. Pictures 4 and 5 stay unchecked, as rounding could decide at the limit.
        Assert.Equal([0, 0], shown[6..]);
    }
}
