using Streethaul.Sim.Hybrid;

namespace Streethaul.Content;

/// <summary>Makes a button follow a position in the world.</summary>
static class WorldSign
{
    /// <summary>Metres from the position to the sign above it.</summary>
    public const float Height = 1;

    /// <param name="o">The object that fills the screen.</param>
    /// <param name="place">The part of it that is moved.</param>
    public static void Add(SceneObject o, SceneObject place, Button button, float size)
    {
        // All signs would show the same word, so the text is hidden.
        var text = place.Text("", 14, Anchor.Middle, 0, 0, size, size);
        text.Object.SetActive(false);
        var world = place.Add<WorldButton>(b =>
        {
            b.button = button;
            b.buttonText = text;
        });
        o.Add<WorldInteractView>(v =>
        {
            v.worldButton = world;
            v.worldButtonOffset = Height * Vector3.UnitY;
        });
    }
}
