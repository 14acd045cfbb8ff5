namespace Streethaul.Ui;

/// <summary>How far a company is on its way to the next level.</summary>
public readonly record struct LevelProgress(int Level, string Points, float Share)
{
    /// <summary>What the bar shows for a level that has just begun.</summary>
    public const float LeastShown = 0.08f;

    public static LevelProgress Of(PlayerLevelOperations levels, int xp)
    {
        var level = levels.XP_GetLevelFromXP(xp);
        if (level >= levels.Player_GetMaxLevel())
            return new(level, "MAX", 1);
        var low = levels.XP_GetLevelRequiredXPSum(level);
        var span = levels.XP_GetLevelRequiredXPSum(level + 1) - low;
        return new(level, $"{xp - low}/{span} XP", span >= 1 ? Math.Clamp((xp - low) / (float)span, LeastShown, 1) : 1);
    }

    public void Show(Label level, Label points, Slider bar)
    {
        level.Text = "Level " + Level;
        points.Text = Points;
        bar.SetWithoutEvent(Share);
    }
}
