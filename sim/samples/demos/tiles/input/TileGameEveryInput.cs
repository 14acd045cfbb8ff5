namespace Streethaul.Sim.Samples.Demos;

/// <summary>Takes what comes, from keys, mouse, gamepad and fingers. The ground below the one that was used last counts.</summary>
public sealed class TileGameEveryInput : TileGameInputBase
{
    public TileGameInput tileGameInput = null!;
    public TileGameMobileInput mobileInput = null!;

    public override bool EscapeClicked() => tileGameInput.EscapeClicked() || mobileInput.EscapeClicked();
    public override bool ActionClicked() => tileGameInput.ActionClicked() || mobileInput.ActionClicked();
    public override bool RotateClicked() => tileGameInput.RotateClicked() || mobileInput.RotateClicked();

    public override Vector3 GetMousePosition() =>
        Host.Input.LastUsed == InputDeviceKind.Touch ? mobileInput.GetMousePosition() : tileGameInput.GetMousePosition();
}
