using System.Numerics;

namespace Streethaul.Engine;

/// <summary>Sets a value by dragging, or by the left and right keys while it has the focus.</summary>
public sealed class Slider : Selectable
{
    float value;

    public float Min, Max = 1;

    /// <summary>If this is above 0, the value is <see cref="Min"/> plus a multiple of it.</summary>
    public float StepSize;

    /// <summary>Whether the player can't change the value.</summary>
    public bool IsReadOnly;

    /// <summary>Shows the value. Called after every change, even if <see cref="Changed"/> isn't raised.</summary>
    public Action<float>? Display;

    /// <summary>The bar from the left edge to the value.</summary>
    public RectTransform? Fill;

    /// <summary>The handle, whose middle is at the value.</summary>
    public RectTransform? Handle;

    public event Action<float>? Changed;

    public float Value { get => value; set => Set(value, raisesEvent: true); }

    public void SetWithoutEvent(float newValue) => Set(newValue, raisesEvent: false);

    public void ClearListeners() => Changed = null;

    public override void Press() { }

    internal override bool TakeStep(Vector2 direction)
    {
        if (direction.X == 0 || IsReadOnly)
            return false;
        Value += MathF.Sign(direction.X) * (StepSize > 0 ? StepSize : (Max - Min) / 20);
        return true;
    }

    protected override void HeldDown(Vector2 at) => SetFromPointer(at);
    protected override void HeldDragged(Vector2 at) => SetFromPointer(at);
    protected override void LetGo(bool isOver) { }

    void SetFromPointer(Vector2 at)
    {
        if (IsReadOnly || !CanUse || Rect.Size.X <= 0)
            return;
        Value = Min + (Max - Min) * (Rect.ScreenToLocal(at).X - Rect.Corner.X) / Rect.Size.X;
    }

    void Set(float wanted, bool raisesEvent)
    {
        if (StepSize > 0)
            wanted = Min + MathF.Round((wanted - Min) / StepSize) * StepSize;
        wanted = Math.Clamp(wanted, Min, Max);
        if (wanted == value)
            return;
        value = wanted;
        ShowValue();
        if (raisesEvent)
            Changed?.Invoke(value);
    }

    protected internal override void Attached()
    {
        base.Attached();
        ShowValue();
    }

    void ShowValue()
    {
        Display?.Invoke(value);
        var share = Max > Min ? (value - Min) / (Max - Min) : 0;
        if (Fill is not null)
            Fill.AnchorMax = Fill.AnchorMax with { X = share };
        if (Handle is null)
            return;
        Handle.AnchorMin = Handle.AnchorMin with { X = share };
        Handle.AnchorMax = Handle.AnchorMax with { X = share };
    }
}
