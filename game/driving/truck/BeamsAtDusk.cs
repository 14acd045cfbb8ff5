namespace Streethaul.Driving;

/// <summary>
/// Turns the low beams on at dusk, when all other cars have theirs on, or when the engine is started in the dark, and all beams off by day.
/// The driver's own choice stays until the next change.
/// </summary>
public sealed class BeamsAtDusk : SceneComponent
{
    const float OnFrom = 0.4f, OffBelow = 0.2f, CheckSeconds = 1;

    public PalloweCarController truck = null!;
    public PalloweLightController lights = null!;

    bool isDark;
    float sinceCheck = CheckSeconds;

    /// <summary>Runs after the light controller, which turns all lights off at its start.</summary>
    public override int Order => 10;

    protected override void EachFrame()
    {
        if (!truck.isStarted)
        {
            // All lights went off with the engine, so they have to be turned on again.
            isDark = false;
            sinceCheck = CheckSeconds;
            return;
        }
        sinceCheck += Host.Time.Delta;
        if (sinceCheck < CheckSeconds)
            return;
        sinceCheck = 0;
        var lamps = Light.Of(VisibleWorld.Of(Host).Sun).Lamps;
        if (isDark ? lamps > OffBelow : lamps < OnFrom)
            return;
        isDark = !isDark;
        if (isDark && lights.currentBeam == LightBeam.off)
            lights.LowBeamOn();
        if (!isDark)
            lights.AllBeamsOff();
    }
}
