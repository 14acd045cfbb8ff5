namespace Streethaul.Sim.Samples.Demos;

/// <summary>The input of on-screen buttons. The player points to the ground by touching it.</summary>
public sealed class TileGameMobileInput : TileGameInputBase
{
    public Camera mainCamera = null!;
    public Button unselectButton = null!, actionButton = null!, rotateButton = null!;
    public CameraMobileMover cameraMobileMover = null!;

    bool escapeClicked, actionClicked, rotateClicked;

    protected override void Wake()
    {
        Enabled = false;
        unselectButton.Clicked += () => Enabled = escapeClicked = true;
        actionButton.Clicked += () => Enabled = actionClicked = true;
        rotateButton.Clicked += () => Enabled = rotateClicked = true;
    }

    /// <summary>A click is reported until the end of the frame.</summary>
    protected override void LateFrame() => Enabled = escapeClicked = actionClicked = rotateClicked = false;

    public override bool EscapeClicked() => escapeClicked;
    public override bool ActionClicked() => actionClicked;
    public override bool RotateClicked() => rotateClicked;
    public override Vector3 GetMousePosition() => GetCenterOfSceneView(mainCamera.ScreenRay(cameraMobileMover.PointerPos));

    public void SwitchButtons(bool isActive)
    {
        SwitchAction(isActive);
        SwitchUnselect(isActive);
        rotateButton.Object.SetActive(isActive);
    }

    public void SwitchAction(bool isActive) => actionButton.Object.SetActive(isActive);
    public void SwitchUnselect(bool isActive) => unselectButton.Object.SetActive(isActive);
}
