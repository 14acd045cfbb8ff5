namespace Streethaul.Ui;

static class ClockText
{
    /// <summary>Hours, minutes and seconds, like 1:42:07. Whole days are left out.</summary>
    public static string Of(float seconds)
    {
        var time = TimeSpan.FromSeconds(MathF.Max(0, seconds));
        return FormattableString.Invariant($"{time.Hours}:{time.Minutes:D2}:{time.Seconds:D2}");
    }
}
