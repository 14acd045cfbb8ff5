/*
 * Sets the starting camera and the matching visual state once, in the first frame, then listens
 * for input, where the mode returned by the camera switch is handed to the visuals.
 */
namespace Streethaul.Driving;

/// <summary>Starts a drive without a job: turns the cameras on, and lets the player switch between them.</summary>
public sealed class FreeDriveStarter : SceneComponent
{
    /// <summary>
    /// Read only in the first frame, so a later change has no effect.
    /// </summary>
    public bool hasTrailer;

    TruckCameraFunctions cameras = null!;
    TruckVisualStateController? visuals;

    protected override void FirstFrame()
    {
        cameras = Get<TruckCameraFunctions>()!;
        visuals = Get<TruckVisualStateController>();
        if (hasTrailer)
            cameras.SetThirdPersonCameraZoomLevel(TruckCameraFunctions.eThirdPersonCameraZoomLevel.Far);
        cameras.cameraIndex = (int)eTruckCameraMode.Backview;
        cameras.Toggle(true);
        visuals?.SwitchVisualState(eTruckCameraMode.Backview);
        Host.Input.Happened += OnInput;
    }

    void OnInput(InputEvent e)
    {
        // Keys and gamepad buttons share the Code field, so each number is checked together with
        // its kind.
        if (e is { Kind: InputKind.KeyDown, Code: (int)Key.C } or { Kind: InputKind.GamepadButtonDown, Code: (int)GamepadButton.North })
            visuals?.SwitchVisualState(cameras.ActivateNextCamera());
    }

    /// <summary>
    /// Without this, the event would keep a reference to this component and go on calling it. Does
    /// nothing if the first frame never came.
    /// </summary>
    protected override void Removed() => Host.Input.Happened -= OnInput;
}
