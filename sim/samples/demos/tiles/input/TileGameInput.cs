namespace Streethaul.Sim.Samples.Demos;

/// <summary>The input of mouse, keyboard and gamepad. A gamepad moves the mouse pointer.</summary>
public sealed class TileGameInput : TileGameInputBase
{
    public override bool EscapeClicked() => InputExtension.GetKeyDown(Key.Escape);

    /// <summary>A click on a widget doesn't count.</summary>
    public override bool ActionClicked() =>
        InputExtension.GetKeyDown(Key.E) || InputExtension.GetMouseButtonDown(PointerButton.Left) && !IsOverWidget;

    public override bool RotateClicked() =>
        InputExtension.GetKeyDown(Key.CapsLock) || InputExtension.GetKeyDown(Key.R) || Host.Input.WentDown(GamepadButton.West);

    /// <summary>
    /// The point on the ground under the mouse pointer. While the pointer is over a widget, the middle of the picture is used.
    /// </summary>
    public override Vector3 GetMousePosition()
    {
        if (Camera.Main is not { } camera)
            return Vector3.Zero;
        return GetCenterOfSceneView(IsOverWidget ? camera.ViewportRay(new(0.5f)) : camera.ScreenRay(InputExtension.GetMousePosition()));
    }

    bool IsOverWidget => Host.Ui.Pointers.Catches(InputExtension.GetMousePosition());
}
