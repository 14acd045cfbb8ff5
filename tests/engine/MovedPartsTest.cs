/*
 * Checks that moving a parent reaches everything below it. One test changes a random tree of
 * transforms and compares versions and world matrices with its own calculation; the other moves a
 * parent and reads the placements of its child's renderers from the pictures taken.
 */
using System.Numerics;
using Streethaul.Engine;
using Xunit;

namespace Streethaul.Tests;

public class MovedPartsTest
{
    [Fact]
    public void The_version_of_a_transform_changes_with_every_move_of_its_parents()
    {
        using var host = new Host();
        var random = new Random(5);
        var scene = host.Load("Test", static _ => { });
        var parts = new List<Transform> { scene.Create("root").Transform };
        var seen = new Dictionary<Transform, (int Version, Matrix4x4 Place)>();
        for (var step = 0; step < 20_000; step++)
        {
            var part = parts[random.Next(parts.Count)];
            // Case 4 can only be drawn while there are fewer than 40 parts, which limits the size
            // of the tree.
            switch (random.Next(parts.Count < 40 ? 5 : 4))
            {
                case 0:
                    part.LocalPosition += Vector3.UnitX;
                    break;
                case 1:
                    part.LocalRotation *= Rotations.Yaw(10);
                    break;
                // A part must not be hung below itself or its own descendants: the walks up the
                // parents in PlaceOf and IsWithin would never end. If the guard fails, the step
                // does nothing.
                case 2 when parts[random.Next(parts.Count)] is var carrier && !IsWithin(carrier, part):
                    part.SetParent(carrier, keepWorld: random.Next(2) == 0);
                    break;
                case 3:
                    var version = part.Version;
                    var place = PlaceOf(part);
                    // World is read only half the time, so that versions are tested both with and
                    // without a preceding read.
                    if (random.Next(2) == 0)
                        Assert.Equal(place, part.World);
                    // An unchanged version promises an unchanged place. The reverse is not
                    // required: a version may change although the place is the same.
                    if (seen.TryGetValue(part, out var last) && last.Version == version)
                        Assert.Equal(last.Place, place);
                    seen[part] = (version, place);
                    break;
                case 4:
                    parts.Add(scene.Create("part", part.Object).Transform);
                    break;
            }
        }
    }

    /// <summary>The test calculates the position itself, because the transforms' cached values may be wrong.</summary>
    static Matrix4x4 PlaceOf(Transform part)
    {
        var place = Matrix4x4.CreateFromQuaternion(part.LocalRotation) with { Translation = part.LocalPosition };
        return part.Parent is { } carrier ? place * PlaceOf(carrier) : place;
    }

    /// <summary>
    /// A transform counts as being within itself.
    /// </summary>
    static bool IsWithin(Transform? inner, Transform outer)
    {
        for (; inner is not null; inner = inner.Parent)
            if (inner == outer)
                return true;
        return false;
    }

    [Fact]
    public void All_renderers_of_an_object_move_with_its_parent()
    {
        using var host = new Host();
        SceneObject truck = null!, load = null!;
        host.Load("Test", scene =>
        {
            truck = scene.Create("truck");
            load = scene.Create("load", truck);
            for (var i = 0; i < 3; i++)
                load.Add<MeshRenderer>(r =>
                {
                    r.Mesh = new Mesh { Positions = [Vector3.Zero, Vector3.UnitX, Vector3.UnitZ], Triangles = [0, 1, 2] };
                    r.Material = new Material(Shaders.Unlit);
                });
        });
        var taker = new PictureTaker();
        for (var metres = 1; metres < 5; metres++)
        {
            truck.Transform.Position = new Vector3(metres, 0, 0);
            // The second change in the same frame must arrive as well: for metres = 3 the
            // renderers belong at (3, 1, 0).
            truck.Transform.Position += Vector3.UnitY;
            host.Step(0.01f);
            // One renderer goes before the third picture, so the remaining two must still follow
            // the truck.
            if (metres == 3)
                load.Components[1].DestroyNow();
            var placed = taker.Take(host).Objects.Data.ToArray();
            Assert.Equal(metres < 3 ? 3 : 2, placed.Length);
            Assert.All(placed, one => Assert.Equal((metres, 1), (one.X.W, one.Y.W)));
        }
    }
}
