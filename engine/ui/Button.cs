namespace Streethaul.Engine;

public sealed class Button : Selectable
{
    public event Action? Clicked;

    public override void Press() => Clicked?.Invoke();

    public void ClearListeners() => Clicked = null;
}
