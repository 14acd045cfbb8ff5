namespace Streethaul.Ui;

public sealed class UIShowElementRequest
{
    public UIElement? Element;
    public eUIType ElementType;

    /// <summary>Whether the element is shown on top of the active one of its category, instead of replacing it.</summary>
    public bool ShouldStack;

    public override string ToString() => Element.Exists() ? Element.Type.ToString() : "Null";
}

public sealed class UIPopupRequest
{
    public UIElement? Popup;
    public bool ShouldStack;
}
