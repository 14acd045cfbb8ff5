namespace Streethaul.Engine;

/// <summary>The one light with shadows: shines along its object's +z. Also says what the sky and the haze look like.</summary>
public class Sun : Component
{
    public Color Color = new(1, 0.978f, 0.91f);
    public float Intensity = 1;

    /// <summary>Strength of the light that comes from everywhere.</summary>
    public float AmbientIntensity = 1;

    /// <summary>0 by day, 1 when windows and lamps shine.</summary>
    public float Night;

    /// <summary>0 under a clear sky, 1 when clouds hide it and the streets are wet.</summary>
    public float Overcast;

    public static readonly Color DefaultSkyTop = Color.Hex("#569ae4"), DefaultHorizon = Color.Hex("#a6cbec");

    public Color SkyTop = DefaultSkyTop, Horizon = DefaultHorizon;

    /// <summary>Metres at which haze begins, and at which it hides everything.</summary>
    public float HazeStart = 60, HazeEnd = 900;

    protected internal override void Attached() => VisibleWorld.Of(Host).Suns.Add(this);
    protected internal override void Detached() => VisibleWorld.Of(Host).Suns.Remove(this);
}
