using System.Text;

namespace Streethaul.Ui;

/// <summary>Shows the speed as a number and as a ring that fills up.</summary>
public sealed class Speedometer(Label text, Image fill)
{
    /// <summary>The unit, which follows the number.</summary>
    public const string SPEED_TEXT_APPEND = "<br><size=20>km/h</size>";
    const float SilentSeconds = 0.2f;

    // In km/h, for the empty and the full ring.
    public float minSpeedometerSpeed, maxSpeedometerSpeed = 150;
    public float minSpeedometerRadialFill = 0.25f, maxSpeedometerRadialFill = 0.75f;

    readonly StringBuilder speedBuilder = new();
    float silentFor;

    /// <param name="speed">In km/h.</param>
    public void UpdateSpeedDisplay(float speed, float period)
    {
        silentFor = 0;
        Show(speed);
    }

    /// <summary>
    /// Reads the speed from the truck if it hasn't reported one for a while, because a standing truck doesn't report its speed.
    /// </summary>
    public void Update(float seconds, PalloweCarController? truck)
    {
        silentFor += seconds;
        if (silentFor >= SilentSeconds && truck is not null)
            Show(truck.stationary ? 0 : truck.CurrentSpeed);
    }

    void Show(float speed)
    {
        var shown = Math.Abs((int)MathF.Floor(speed));
        speedBuilder.Clear().Append(shown).Append(SPEED_TEXT_APPEND);
        text.SetText(speedBuilder);
        fill.FillAmount = Helpers.Remap(
            shown,
            minSpeedometerSpeed,
            maxSpeedometerSpeed,
            minSpeedometerRadialFill,
            maxSpeedometerRadialFill);
    }
}
