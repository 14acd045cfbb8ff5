using System.Numerics;

namespace Streethaul.Driving;

/// <summary>A slider that reports its value like one axis of a stick, and can spring back to its middle.</summary>
public sealed class UIPaddleController : TouchControl
{
    const float ReturnsPerSecond = 10;

    public bool forceToNeutral, useAsXAxis = true;
    public Slider Slider = null!;
    public event Action<Vector2>? OnValueChange;

    public bool Holding => IsHeld;

    protected override bool IsMeant(Vector2 position) => base.IsMeant(position) || Host.Ui.Pointers.Reaches(Slider.Rect, position);

    protected override void EachFrame()
    {
        if (Holding)
            ReportValue();
        else if (forceToNeutral)
        {
            Slider.Value += (0.5f - Slider.Value) * Math.Clamp(Host.Time.Delta * ReturnsPerSecond, 0, 1);
            ReportValue();
        }
    }

    void ReportValue()
    {
        var value = (Slider.Value - 0.5f) * 2;
        OnValueChange?.Invoke(useAsXAxis ? new(value, 0) : new(0, value));
    }
}
