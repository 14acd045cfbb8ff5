namespace Streethaul.Ui;

/// <summary>A company's progress from its level to the next.</summary>
public readonly record struct LevelProgress(int Level, string Points, float Share)
{
    /// <summary>Smallest share that the bar shows, so that it isn't empty at the start of a level.</summary>
    public const float MinShownShare = 0.08f;

    public static LevelProgress Of(PlayerLevelOperations levels, int xp)
    {
        // The company keeps its level, even if a newer version of the game asks more points for it.
        var level = Math.Max(levels.XP_GetLevelFromXP(xp), levels.Player_GetLevel());
        if (level >= levels.Player_GetMaxLevel())
            return new(level, "MAX", 1);
        var low = Math.Min(levels.XP_GetLevelRequiredXPSum(level), xp);
        var span = levels.XP_GetLevelRequiredXPSum(level + 1) - low;
        return new(level, $"{xp - low}/{span} XP", span >= 1 ? Math.Clamp((xp - low) / (float)span, MinShownShare, 1) : 1);
    }

    public void Show(Label level, Label points, Slider bar)
    {
        level.Text = "Level " + Level;
        points.Text = Points;
        bar.SetWithoutEvent(Share);
    }
}
