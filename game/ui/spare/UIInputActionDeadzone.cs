namespace Streethaul.Ui;

/// <summary>
/// Keeps the camera still after the first finger has touched a certain part of the interface, until it touches another part.
/// </summary>
public sealed class UIInputActionDeadzone : SceneComponent
{
    public CanvasGroup blockerGroup = null!;
    public RectTransform blockerTransform = null!;

    public InputActions cameraActionsAsset = null!;

    /// <summary>The set that the camera's actions use while they aren't blocked.</summary>
    public InputActionSet cameraActions = null!;

    protected override void EachFrame()
    {
        if (!blockerGroup.Interactable || FirstTouch() is not { } touch)
            return;
        var inside = touch.Position - blockerTransform.PixelPosition;
        var size = blockerTransform.Size * Host.Ui.Scale;
        var isBlocked = inside.X > 0 && inside.Y > 0 && inside.X < size.X && inside.Y < size.Y;
        cameraActionsAsset.Set = isBlocked ? null : cameraActions;
    }

    Pointer? FirstTouch()
    {
        foreach (var pointer in Host.Input.Pointers)
            if (pointer.Id != InputEvent.Mouse && pointer.IsPresent)
                return pointer;
        return null;
    }
}
