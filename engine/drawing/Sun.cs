namespace Streethaul.Engine;

/// <summary>
/// The only light with shadows. It shines along its object's +z, and also holds the colours of the sky and the distance of fog.
/// </summary>
public class Sun : Component
{
    public Color Color = new(1, 0.978f, 0.91f);
    public float Intensity = 1;

    /// <summary>
    /// The colour that the light would have without clouds, or null if there are none. Lamps go by it, because rain takes the red out of
    /// dawn and dusk.
    /// </summary>
    public Color? ClearColor;

    /// <summary>The strength of the light that comes from all directions.</summary>
    public float AmbientIntensity = 1;

    /// <summary>0 during the day, 1 at night, when windows and lamps shine.</summary>
    public float Night;

    /// <summary>0 for a clear sky, 1 for a cloudy sky with wet streets.</summary>
    public float Cloudiness;

    public static readonly Color DefaultSkyTop = Color.Hex("#569ae4"), DefaultHorizon = Color.Hex("#a6cbec");

    public Color SkyTop = DefaultSkyTop, Horizon = DefaultHorizon;

    public const float DefaultFogStart = 60, DefaultFogEnd = 900;

    /// <summary>
    /// The distance in metres at which the fog begins. It doesn't cover the sky, the glow of lamps, and their light on the street.
    /// </summary>
    public float FogStart = DefaultFogStart;

    /// <summary>The distance at which the fog hides 95 %. In the middle between start and end it hides half.</summary>
    public float FogEnd = DefaultFogEnd;

    protected internal override void Attached() => VisibleWorld.Of(Host).Suns.Add(this);
    protected internal override void Detached() => VisibleWorld.Of(Host).Suns.Remove(this);
}
