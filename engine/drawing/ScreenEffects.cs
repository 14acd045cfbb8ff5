namespace Streethaul.Engine;

/// <summary>
/// Effects on the finished picture: one full-screen pass with several effects that can be switched, and a blur behind menus. Several
/// cameras and scenes may share one object.
/// </summary>
public sealed class ScreenEffects
{
    static readonly PropertyId grading = "_GRADING_SWITCH", vignette = "_VIGNETTE_SWITCH", outline = "_OUTLINE_SWITCH",
        chromatic = "_CHROMABB_SWITCH", streaks = "_STREAKS_SWITCH", streakStrength = "_Streak_Strength";

    /// <summary>The material with switches and strengths by name ("_GRADING_SWITCH", "_Streak_Strength" ...).</summary>
    public readonly Material Pass = new(Shaders.ScreenPass) { Name = "Screen effects" };

    /// <summary>Whether the effects that can be switched are shown. The blur doesn't depend on it.</summary>
    public bool IsOn = true;

    public bool CanBlur = true;

    /// <summary>Whether the picture is blurred in high quality.</summary>
    public bool BlursFinely = true;

    /// <summary>The strength of the blur, from 0 to 1.</summary>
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
