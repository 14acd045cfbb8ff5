using System.Numerics;

namespace Streethaul.Engine;

/// <summary>
/// Leaves out what throws its shadow beside the picture: a caster counts when the way of its shadow down to the ground, at
/// height 0, crosses the part of the view that has shadows.
/// </summary>
static class ShadowCasters
{
    public static int Keep(RenderTable table, View camera, float distance, Vector3 toSun, Span<int> found)
    {
        Span<Vector4> planes = stackalloc Vector4[6];
        Frustum.Planes(camera.ViewProjection, planes);
        var ahead = Vector3.Transform(Vector3.UnitZ, camera.Rotation);
        planes[5] = new Vector4(-ahead, Vector3.Dot(ahead, camera.Eye) + distance);
        var kept = 0;
        foreach (var row in found)
        {
            var center = new Vector3(table.CenterX[row], table.CenterY[row], table.CenterZ[row]);
            if (Crosses(planes, center, table.Radius[row], toSun)) found[kept++] = row;
        }
        return kept;
    }

    static bool Crosses(ReadOnlySpan<Vector4> planes, Vector3 center, float radius, Vector3 toSun)
    {
        var way = MathF.Min((MathF.Max(center.Y, 0) + radius) / MathF.Max(toSun.Y, 0.05f), ShadowFit.Reach);
        var end = center - toSun * way;
        foreach (ref readonly var p in planes)
            if (MathF.Max(Distance(p, center), Distance(p, end)) < -radius) return false;
        return true;
    }

    static float Distance(in Vector4 plane, Vector3 p) => plane.X * p.X + plane.Y * p.Y + plane.Z * p.Z + plane.W;
}
