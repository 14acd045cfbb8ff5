namespace Streethaul.Engine;

/// <summary>Base of all components of the interface. Adding one gives its object a <see cref="RectTransform"/>.</summary>
public abstract class UiComponent : Component
{
    RectTransform? rect;

    public RectTransform Rect => rect ??= Object.GetOrAdd<RectTransform>();

    protected internal override void Attached() => _ = Rect;
}
