using System.Numerics;

namespace Streethaul.Engine;

/// <summary>Sun, sky and fog of one frame, as values for the shaders.</summary>
public struct Light
{
    /// <summary>The direction to the sun.</summary>
    public Vector3 Direction;
    public Vector3 Sun, SkyLight, GroundLight, SkyTop, Horizon;
    public float FogStart, FogEnd, Night, Cloudiness;

    /// <summary>The strength of lamps and windows. They are switched on before it is dark.</summary>
    public float Lamps;

    /// <summary>The colours of the light from above and below and of the sky, at one time of day.</summary>
    readonly record struct AmbientColors(Vector3 SkyLight, Vector3 GroundLight, Vector3 SkyTop, Vector3 Horizon)
    {
        public AmbientColors Towards(in AmbientColors other, float share) => new(
            Vector3.Lerp(SkyLight, other.SkyLight, share), Vector3.Lerp(GroundLight, other.GroundLight, share),
            Vector3.Lerp(SkyTop, other.SkyTop, share), Vector3.Lerp(Horizon, other.Horizon, share));
    }

    // Since the sunlight is warm, the light in the shadow is bluish.
    static readonly AmbientColors dusk =
        new(new(0.70f, 0.68f, 0.80f), new(0.66f, 0.54f, 0.47f), new(0.30f, 0.40f, 0.68f), new(1, 0.72f, 0.50f));
    static readonly AmbientColors dark =
        new(new(0.36f, 0.44f, 0.68f), new(0.28f, 0.30f, 0.42f), new(0.03f, 0.05f, 0.14f), new(0.15f, 0.18f, 0.32f));
    static readonly Vector3 sunlight = new(0.64f, 0.57f, 0.46f), moonlight = new(0.11f, 0.14f, 0.20f);

    public static Light Of(Sun? sun)
    {
        var direction = (sun is null ? new Vector3(0.35f, 0.72f, -0.5f) : -sun.Transform.Forward).Normalized();
        var color = sun?.Color ?? Color.White;
        var intensity = sun?.Intensity ?? 1;
        var ambient = sun?.AmbientIntensity ?? 1;
        var night = Math.Clamp(sun?.Night ?? 0, 0, 1);
        var cloudiness = sun?.Cloudiness ?? 0;
        var redness = Redness(color);
        var day = new AmbientColors(new(0.58f, 0.64f, 0.75f), new(0.54f, 0.50f, 0.45f),
            Rgb(sun?.SkyTop ?? Engine.Sun.DefaultSkyTop), Rgb(sun?.Horizon ?? Engine.Sun.DefaultHorizon));
        var colors = day.Towards(dusk, redness * (1 - 0.5f * cloudiness)).Towards(dark, night);
        // The light changes from sun to moon when both are at the horizon and don't shine.
        var risen = Math.Clamp(direction.Y * 16, 0, 1);
        return new Light
        {
            Direction = direction,
            Sun = Vector3.Lerp(Rgb(color) * sunlight * (1 + 0.55f * redness), moonlight, night)
                * intensity * risen * (1 - 0.5f * cloudiness),
            SkyLight = colors.SkyLight * ambient,
            GroundLight = colors.GroundLight * ambient,
            SkyTop = colors.SkyTop,
            Horizon = colors.Horizon,
            FogStart = sun?.FogStart ?? Engine.Sun.DefaultFogStart,
            FogEnd = sun?.FogEnd ?? Engine.Sun.DefaultFogEnd,
            Night = night,
            Lamps = MathF.Max(MathF.Min(2 * night, 1), Math.Clamp(2 * Redness(sun?.ClearColor ?? color) - 1.2f, 0, 1)),
            Cloudiness = cloudiness,
        };
    }

    static float Redness(Color sunlight) => Math.Clamp((sunlight.R - sunlight.B - 0.1f) / 0.35f, 0, 1);
    static Vector3 Rgb(Color c) => new(c.R, c.G, c.B);
}
