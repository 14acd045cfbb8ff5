namespace Streethaul.Engine;

/// <summary>Fades, switches off or lets the pointer through everything below its object at once.</summary>
public sealed class CanvasGroup : UiComponent
{
    public float Alpha = 1;

    /// <summary>Off stops buttons, toggles and sliders, but not press areas.</summary>
    public bool Interactable = true;

    /// <summary>Off lets the pointer through to what lies behind.</summary>
    public bool BlocksPointer = true;

    protected internal override void Attached()
    {
        base.Attached();
        Rect.Group = this;
    }

    protected internal override void Detached() => Rect.Group = null;
}

/// <summary>Cuts off what its children draw, and catch, outside its rectangle.</summary>
public sealed class RectMask : UiComponent
{
    /// <summary>Makes the opening smaller: left, bottom, right, top.</summary>
    public System.Numerics.Vector4 Padding;

    protected internal override void Attached()
    {
        base.Attached();
        Rect.Mask = this;
    }

    protected internal override void Detached() => Rect.Mask = null;
}
