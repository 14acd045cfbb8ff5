namespace Streethaul.Sim.Samples;

/// <summary>
/// Shows a car that is a scene object as a wreck: black, and more and more see-through before it disappears. The car gets its paint back
/// when it returns to its pool.
/// </summary>
public sealed class WreckedHull : SceneComponent
{
    /// <summary>How long a wreck takes to fade away, in seconds.</summary>
    public const float FadeSeconds = 1.5f;

    public static readonly Material Burnt = NewBurnt();

    static readonly PropertyId fade = "_fade";

    readonly record struct Part(MeshRenderer Shown, Material? Material, PropertyBlock? Paint, bool IsVisible);

    readonly List<Part> parts = [];
    PropertyBlock look = new();
    double end;

    static Material NewBurnt()
    {
        var material = new Material(Shaders.Wreck) { Name = "Wreck" };
        material.SetColor("_Color", Color.Hex("1b1a1b"));
        return material;
    }

    /// <summary>The share of a wreck that is still visible, from 0 to 1.</summary>
    public static float ShareLeft(float secondsLeft) => Math.Clamp(secondsLeft / FadeSeconds, 0, 1);

    /// <param name="secondsLeft">Time until the wreck is removed.</param>
    public void Burn(float secondsLeft)
    {
        end = Host.Time.Now + secondsLeft;
        if (parts.Count > 0)
            return;
        look = new PropertyBlock();
        look.SetFloat(fade, 1);
        foreach (var shown in Object.GetInChildren<MeshRenderer>(includeInactive: true))
        {
            parts.Add(new(shown, shown.Material, shown.Properties, shown.IsVisible));
            shown.IsVisible &= shown.Material?.Shader == Shaders.Lit; // the light round a lamp goes out
            shown.Material = Burnt;
            shown.Properties = look;
        }
    }

    protected override void EachFrame()
    {
        var left = ShareLeft((float)(end - Host.Time.Now));
        if (parts.Count == 0 || left == 1)
            return;
        look.SetFloat(fade, left);
        foreach (var part in parts)
            part.Shown.Changed();
    }

    protected override void TurnedOff()
    {
        foreach (var (shown, material, paint, isVisible) in parts)
        {
            shown.Material = material;
            shown.Properties = paint;
            shown.IsVisible = isVisible;
        }
        parts.Clear();
    }
}
