using System.Numerics;

namespace Streethaul.Engine;

/// <summary>Sun, sky and haze of one frame, ready for shaders.</summary>
public struct Light
{
    /// <summary>Towards the sun.</summary>
    public Vector3 Direction;
    public Vector3 Sun, SkyLight, GroundLight, SkyTop, Horizon;
    public float HazeStart, HazeEnd, Night;

    static readonly Vector3 daylight = new(1, 0.978f, 0.91f);

    public static Light Of(Sun? sun)
    {
        var direction = sun is null ? new Vector3(0.35f, 0.72f, -0.5f) : -sun.Transform.Forward;
        var color = sun?.Color ?? Color.White;
        var (intensity, ambient, night) = (sun?.Intensity ?? 1, sun?.AmbientIntensity ?? 1, Math.Clamp(sun?.Night ?? 0, 0, 1));
        var (top, horizon) = (sun?.SkyTop ?? Engine.Sun.DefaultSkyTop, sun?.Horizon ?? Engine.Sun.DefaultHorizon);
        // Light from the sky takes on some of what sets the sun apart from plain daylight: evening glow, rain.
        var tint = Vector3.Lerp(Vector3.One, Rgb(color) / daylight, 0.6f);
        return new Light
        {
            Direction = direction.Normalized(),
            Sun = Rgb(color) * intensity * new Vector3(0.86f, 0.80f, 0.70f),
            SkyLight = new Vector3(0.48f, 0.54f, 0.64f) * tint * ambient,
            GroundLight = new Vector3(0.34f, 0.34f, 0.35f) * tint * ambient,
            SkyTop = Vector3.Lerp(Rgb(top) * tint, new Vector3(0.03f, 0.05f, 0.12f), night),
            Horizon = Vector3.Lerp(Rgb(horizon) * tint, new Vector3(0.13f, 0.17f, 0.27f), night),
            HazeStart = sun?.HazeStart ?? 60,
            HazeEnd = sun?.HazeEnd ?? 900,
            Night = night,
        };
    }

    static Vector3 Rgb(Color c) => new(c.R, c.G, c.B);
}
