namespace Streethaul.Ui;

static class ClockText
{
    /// <summary>Writes a text followed by hours, minutes and seconds, such as 1:42:07. Whole days are left out.</summary>
    public static void Show(Label label, string text, float seconds)
    {
        var time = TimeSpan.FromSeconds(MathF.Max(0, seconds));
        Span<char> all = stackalloc char[text.Length + 16];
        all.TryWrite($"{text}{time.Hours}:{time.Minutes:D2}:{time.Seconds:D2}", out var length);
        label.SetText(all[..length]);
    }
}
