/*
 * Supplies spline tests with a host, a scene and ready-made content. AddStreet turns anchors into
 * a spline with its cache built, Piece and Strip make objects to lay on it, and Pave covers a
 * spline with such pieces, whose points WorldVertices reads back in world space. The instance owns
 * the host and ends it in Dispose, so its splines and objects are to be used before that.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Splines;

namespace Streethaul.Tests.Splines;

/// <summary>A host with splines like those of streets: static segments, with handles a third of the distance to their neighbours.</summary>
sealed class StreetSplines : IDisposable
{
    public readonly Host Host = new();
    public readonly Scene Scene;

    public StreetSplines() => Scene = Host.Load("Street", _ => { });

    public Spline AddStreet(params Vector3[] anchors) => AddStreet(Scene, anchors);

    public static Spline AddStreet(Scene scene, params Vector3[] anchors)
    {
        var spline = scene.Create("Spline").Add<Spline>();
        for (var i = 0; i < anchors.Length; i++)
        {
            var from = anchors[Math.Max(i - 1, 0)];
            var to = anchors[Math.Min(i + 1, anchors.Length - 1)];
            // At either end the anchor itself stands in for the missing neighbour. Anchors at z 0,
            // 60 and 100 give handles of 20, 20 and 13.3 m. A lone anchor has no direction, and
            // Normalize would make its handle NaN.
            var handle =
                Vector3.Normalize(to - from) * (i == 0 ? Vector3.Distance(to, anchors[i]) : Vector3.Distance(from, anchors[i])) / 3;
            spline.AddSegment(new Segment(spline, anchors[i], anchors[i] + handle, anchors[i] - handle, Space.World));
        }
        spline.RebuildCache();
        return spline;
    }

    /// <summary>A strip along z, 12 m long and 8 m wide, in slices of 2 m.</summary>
    public static Mesh Strip()
    {
        var mesh = new Mesh { Positions = new Vector3[14], Normals = new Vector3[14], Triangles = new int[36] };
        for (var i = 0; i < 14; i++)
        {
            // The whole-number division i / 2 puts two vertices in each row: z is -6 for 0 and 1,
            // and 6 for 12 and 13.
            mesh.Positions[i] = new Vector3(i % 2 == 0 ? -4 : 4, 0, i / 2 * 2 - 6);
            mesh.Normals[i] = Vector3.UnitY;
        }
        for (var slice = 0; slice < 6; slice++)
            ((int[])[2 * slice, 2 * slice + 2, 2 * slice + 1, 2 * slice + 1, 2 * slice + 2, 2 * slice + 3])
                .CopyTo(mesh.Triangles, slice * 6);
        mesh.RecalculateBounds();
        return mesh;
    }

    public SceneObject Piece(Mesh mesh)
    {
        var o = Scene.Create("Piece");
        o.Add<MeshRenderer>(r => r.Mesh = mesh);
        return o;
    }

    /// <summary>Places pieces end to end, and stretches the last one to the end of the spline.</summary>
    public SceneObject[] Pave(Spline spline, Mesh mesh)
    {
        var length = mesh.Bounds.Size.Z;
        var pieces = new List<SceneObject>();
        SplineObject? last = null;
        // z is the centre of a piece. With 12 m pieces on 100 m the centres run from 6 to 90, and
        // the last piece, which ends at 96, is stretched by 4. The mesh must have a length above
        // zero, or the loop would not end.
        for (var z = length / 2; z < spline.Length; z += length)
        {
            pieces.Add(Piece(mesh));
            last = spline.CreateDeformation(pieces[^1], new Vector3(0, 0, z), Quaternion.Identity);
        }
        if (last is not null)
            last.SnapSettings = new SnapSettings(SnapMode.SPLINE_POINT)
            {
                startSnapDistance = 0,
                endSnapDistance = length,
                snapTargetPoint = spline.Length
            };
        return [.. pieces];
    }

    public static Vector3[] WorldVertices(SceneObject piece) =>
        Array.ConvertAll(piece.Get<MeshRenderer>()!.Mesh!.Positions, piece.Transform.ToWorld);

    public void Dispose() => Host.Dispose();
}
