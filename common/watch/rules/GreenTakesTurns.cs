using System.Numerics;

namespace Streethaul.Common;

/// <summary>Two streets that cross each other never have green at once. An arrow may show it to those who turn.</summary>
sealed class GreenTakesTurns : SightRule
{
    /// <summary>Metres from a stop line within which the other street crosses. The next junction is farther away.</summary>
    const float Junction = 25;

    const float Noticed = 1; // seconds

    /// <summary>Sine of the angle at which two streets cross.</summary>
    const float Crossing = 0.7f;

    public override void Check(Sight sight, Faults faults)
    {
        var green = sight.All.FindAll(static car => car.StopLine is { IsGreen: true, IsArrow: false });
        foreach (var one in green)
            if (green.Exists(other => Crosses(one.StopLine!.Value, other.StopLine!.Value)))
                faults.AddIfLasts(Noticed, "crossing streets have green at once", one.Who, () => $"at {one.StopLine!.Value.Place:0}");
    }

    static bool Crosses(in StopLineAhead one, in StopLineAhead other)
    {
        var sine = Across(one.Forward, other.Forward);
        var between = other.Place - one.Place;
        return MathF.Abs(sine) > Crossing
            && Across(between, other.Forward) / sine is > 0 and < Junction
            && Across(between, one.Forward) / sine is > 0 and < Junction;
    }

    static float Across(Vector3 a, Vector3 b) => a.X * b.Z - a.Z * b.X;
}
