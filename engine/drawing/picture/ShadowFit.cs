using System.Numerics;

namespace Streethaul.Engine;

/// <summary>Places the sun's view over the part of the scene that a camera sees near by.</summary>
static class ShadowFit
{
    /// <summary>Metres towards the sun from which things still throw their shadow into the picture.</summary>
    public const float Reach = 160;

    /// <summary>
    /// The map covers a ball round the slice of the view between two distances and moves in whole texels, so that edges
    /// of shadows stand still while the camera moves.
    /// </summary>
    public static void Fit(View shadow, View camera, Vector3 toSun, float from, float to, int texels)
    {
        var (center, radius) = Ball(camera.Projection, from, to);
        var rotation = Rotations.Look(-toSun, Vector3.UnitY);
        var place = camera.Eye + Vector3.Transform(new Vector3(0, 0, center), camera.Rotation);

        var inLight = Vector3.Transform(place, Quaternion.Conjugate(rotation));
        var texel = 2 * radius / texels;
        inLight.X = MathF.Round(inLight.X / texel) * texel;
        inLight.Y = MathF.Round(inLight.Y / texel) * texel;
        place = Vector3.Transform(inLight, rotation);

        shadow.Eye = place + toSun * (Reach + radius);
        shadow.Rotation = rotation;
        shadow.IsOrthographic = true;
        shadow.Matrix = Projection.View(shadow.Eye, rotation);
        shadow.Projection = Projection.Orthographic(radius, radius, 0, Reach + 2 * radius);
        shadow.ViewProjection = shadow.Matrix * shadow.Projection;
    }

    /// <summary>The smallest ball round a slice of the view: its centre's distance ahead, and its radius.</summary>
    static (float Center, float Radius) Ball(in Matrix4x4 projection, float from, float to)
    {
        var slope = new Vector2(1 / projection.M11, 1 / projection.M22).Length();
        var center = Math.Min((from + to) * 0.5f * (1 + slope * slope), to);
        var radius = new Vector2(to - center, to * slope).Length();
        return (center, MathF.Ceiling(radius));
    }
}
