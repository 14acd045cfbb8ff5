using System.Numerics;

namespace Streethaul.Engine;

/// <summary>Places the view for a shadow map over the part of the scene for which it is used.</summary>
static class ShadowFit
{
    /// <summary>How far an object may be from the visible area, towards the sun, to cast a shadow into it. In metres.</summary>
    public const float Reach = 160;

    /// <summary>
    /// Covers the part of the camera's view between two distances. The map moves only by whole pixels, so that the edges of shadows
    /// don't flicker while the camera moves.
    /// </summary>
    public static void Fit(View shadow, View camera, Vector3 toSun, float from, float to, int texels)
    {
        var (center, radius) = Ball(camera.Projection, from, to);
        var rotation = Rotations.Look(-toSun, Vector3.UnitY);
        var position = camera.Eye + Vector3.Transform(new Vector3(0, 0, center), camera.Rotation);

        var inLight = Vector3.Transform(position, Quaternion.Conjugate(rotation));
        var texel = 2 * radius / texels;
        inLight.X = MathF.Round(inLight.X / texel) * texel;
        inLight.Y = MathF.Round(inLight.Y / texel) * texel;
        position = Vector3.Transform(inLight, rotation);

        shadow.Eye = position + toSun * (Reach + radius);
        shadow.Rotation = rotation;
        shadow.IsOrthographic = true;
        shadow.Matrix = Projection.View(shadow.Eye, rotation);
        shadow.Projection = Projection.Orthographic(radius, radius, 0, Reach + 2 * radius);
        shadow.ViewProjection = shadow.Matrix * shadow.Projection;
    }

    /// <summary>The smallest ball round a part of the view: the distance of its centre from the camera, and its radius.</summary>
    static (float Center, float Radius) Ball(in Matrix4x4 projection, float from, float to)
    {
        var slope = new Vector2(1 / projection.M11, 1 / projection.M22).Length();
        var center = Math.Min((from + to) * 0.5f * (1 + slope * slope), to);
        var radius = new Vector2(to - center, to * slope).Length();
        return (center, MathF.Ceiling(radius));
    }
}
