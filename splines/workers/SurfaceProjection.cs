using System.Numerics;

namespace Streethaul.Splines;

/// <summary>
/// Moves a bent mesh down to the surface below it. Each vertex keeps its height above the lowest one. A vertex without a surface below it
/// isn't moved.
/// </summary>
static class SurfaceProjection
{
    const float farthest = 10000;

    public static void Apply(SplineObject so, in DeformedObjectData o, Span<Vector3> vertices, float[] heights)
    {
        var physics = PhysicsWorld.Of(so.Host);
        var spline = so.splineParent!.Transform.World;
        var down = Vector3.TransformNormal(-Vector3.UnitY, spline).Normalized();
        if (!Matrix4x4.Invert(so.Transform.World, out var toMesh))
            return;
        for (var i = 0; i < vertices.Length; i++)
        {
            var from = Vector3.Transform(Vector3.Transform(vertices[i], o.ToSpline), spline);
            if (!physics.Raycast(from, down, farthest, out var hit, so.ProjectToSurfaceMask) || !(hit.Distance > 0))
                continue;
            vertices[i].Y += Vector3.TransformNormal(down * hit.Distance, toMesh).Y + heights[i] + so.splinePosition.Y;
        }
    }
}
