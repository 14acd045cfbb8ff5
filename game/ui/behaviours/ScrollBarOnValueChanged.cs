namespace Streethaul.Ui;

/// <summary>Tells once when the bar on the same object has been moved down to a value, and again after it was switched on anew.</summary>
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
