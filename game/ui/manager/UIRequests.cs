namespace Streethaul.Ui;

public sealed class UIShowElementRequest
{
    public UIElement? Element;
    public eUIType ElementType;

    /// <summary>Over the active one of its category instead of in its place.</summary>
    public bool ShouldStack;

    public override string ToString() => Element.Exists() ? Element.Type.ToString() : "Null";
}

public sealed class UIPopupRequest
{
    public UIElement? Popup;
    public bool ShouldStack;
}
