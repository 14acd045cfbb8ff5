namespace Streethaul.Sim.Samples.Demos;

/// <summary>Mouse and keys, and a gamepad that moves the mouse's arrow.</summary>
public sealed class TileGameInput : TileGameInputBase
{
    public override bool EscapeClicked() => InputExtension.GetKeyDown(Key.Escape);

    /// <summary>A click on a widget is not meant for the ground behind it.</summary>
    public override bool ActionClicked() =>
        InputExtension.GetKeyDown(Key.E) || InputExtension.GetMouseButtonDown(PointerButton.Left) && !IsOverWidget;

    public override bool RotateClicked() =>
        InputExtension.GetKeyDown(Key.CapsLock) || InputExtension.GetKeyDown(Key.R) || Host.Input.WentDown(GamepadButton.West);

    /// <summary>While the arrow is on a widget, that is the middle of the view.</summary>
    public override Vector3 GetMousePosition()
    {
        if (Camera.Main is not { } camera)
            return Vector3.Zero;
        return GetCenterOfSceneView(IsOverWidget ? camera.ViewportRay(new(0.5f)) : camera.ScreenRay(InputExtension.GetMousePosition()));
    }

    bool IsOverWidget => Host.Ui.Pointers.Catches(InputExtension.GetMousePosition());
}
