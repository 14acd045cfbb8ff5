namespace Streethaul.Engine;

/// <summary>
/// What is done to a finished picture: one full-screen pass with switches, and a blur for what lies behind menus.
/// Scenes share one or have their own; cameras refer to it.
/// </summary>
public sealed class ScreenEffects
{
    static readonly PropertyId grading = "_GRADING_SWITCH", vignette = "_VIGNETTE_SWITCH", outline = "_OUTLINE_SWITCH",
        chromatic = "_CHROMABB_SWITCH", streaks = "_STREAKS_SWITCH", streakStrength = "_Streak_Strength";

    /// <summary>Holds the switches and strengths by their names ("_GRADING_SWITCH", "_Streak_Strength" ...).</summary>
    public readonly Material Pass = new(Shaders.ScreenPass) { Name = "Screen effects" };

    /// <summary>The whole pass.</summary>
    public bool IsOn = true;

    /// <summary>Whether this scene may blur at all, and how well.</summary>
    public bool CanBlur = true, BlursFinely = true;

    /// <summary>0 is sharp, 1 fully blurred.</summary>
    public float Blur;

    public bool Grading { get => Is(grading); set => Switch(grading, value); }
    public bool Vignette { get => Is(vignette); set => Switch(vignette, value); }
    public bool Outline { get => Is(outline); set => Switch(outline, value); }
    public bool ChromaticAberration { get => Is(chromatic); set => Switch(chromatic, value); }
    public bool Streaks { get => Is(streaks); set => Switch(streaks, value); }
    public float StreakStrength { get => Pass.GetFloat(streakStrength); set => Pass.SetFloat(streakStrength, value); }

    bool Is(PropertyId id) => Pass.GetFloat(id) > 0;
    void Switch(PropertyId id, bool on) => Pass.SetFloat(id, on ? 1 : 0);
}
