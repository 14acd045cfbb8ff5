namespace Streethaul.Engine;

/// <summary>Sets alpha, interaction and blocking of the pointer for all elements below its object.</summary>
public sealed class CanvasGroup : UiComponent
{
    public float Alpha = 1;

    /// <summary>False disables all buttons and other widgets, but not press areas.</summary>
    public bool Interactable = true;

    /// <summary>False lets the pointer through to the elements behind.</summary>
    public bool BlocksPointer = true;

    protected internal override void Attached()
    {
        base.Attached();
        Rect.Group = this;
    }

    protected internal override void Detached() => Rect.Group = null;
}

/// <summary>Clips its children to its rectangle: outside it they are neither drawn nor reached by the pointer.</summary>
public sealed class RectMask : UiComponent
{
    /// <summary>
    /// By how much the visible rectangle is smaller than this one: left, bottom, right, top, in canvas units. Negative values make it
    /// larger.
    /// </summary>
    public System.Numerics.Vector4 Padding;

    protected internal override void Attached()
    {
        base.Attached();
        Rect.Mask = this;
    }

    protected internal override void Detached() => Rect.Mask = null;
}
