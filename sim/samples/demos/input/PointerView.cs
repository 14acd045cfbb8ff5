namespace Streethaul.Sim.Samples.Demos;

/// <summary>Tells whether a finger or the mouse holds this element.</summary>
public class PointerView : SceneComponent
{
    public bool Pressed { get; private set; }

    /// <summary>Raised before <see cref="Pressed"/> changes.</summary>
    public event Action<bool> OnPressed = delegate { };

    protected override void Wake()
    {
        var area = Object.GetOrAdd<PressArea>();
        area.Pressed += () => Press(true);
        area.Released += () => Press(false);
    }

    void Press(bool isPressed)
    {
        OnPressed(isPressed);
        Pressed = isPressed;
    }
}
