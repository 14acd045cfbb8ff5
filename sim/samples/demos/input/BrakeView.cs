namespace Streethaul.Sim.Samples.Demos;

/// <summary>A brake button. It shows another picture while it is held.</summary>
public class BrakeView : SceneComponent
{
    public Button button = null!;
    public PointerView pointerView = null!;
    public Sprite? defaultSprite, pressedSprite;

    public bool Pressed => pointerView.Pressed;

    protected override void Wake() => pointerView.OnPressed += isPressed => button.Face!.Sprite = isPressed ? pressedSprite : defaultSprite;
}
