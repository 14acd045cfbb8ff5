namespace Streethaul.Ui;

/// <summary>
/// Raises an event once when the scroll bar on the same object is moved down
/// to a value. To raise it again, the component must be switched on again.
/// </summary>
public sealed class ScrollBarOnValueChanged : SceneComponent
{
    public float requireScrollValue;
    public event Action? onValueReached;

    Slider scrollbar = null!;

    protected override void Wake() => scrollbar = Get<Slider>()!;
    protected override void TurnedOn() => scrollbar.Changed += OnScrollValueChanged;
    protected override void TurnedOff() => scrollbar.Changed -= OnScrollValueChanged;

    public void OnScrollValueChanged(float value)
    {
        if (value > requireScrollValue)
            return;
        onValueReached?.Invoke();
        Enabled = false;
    }
}
