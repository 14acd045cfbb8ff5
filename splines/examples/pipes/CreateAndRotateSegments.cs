/*
 * Builds a pipe along a spline and steers it with three screen buttons. Each frame polls the
 * buttons through UpdateButton, which shares one mouse lock between them, then extends the pipe or
 * turns its last segment. AddSegment creates the spline on the first click and appends one segment
 * on later ones. After each change the buttons are placed again at the projected position of the
 * pipe's end.
 */
namespace Streethaul.Splines.Examples;

/// <summary>The images of a button in its three states.</summary>
public sealed record ButtonSprites(Sprite Normal, Sprite Hover, Sprite Press);

/// <summary>
/// An example with a pipe that is extended by one button, and whose end is rotated up and down by two others. The buttons are shown beside
/// the pipe's end.
/// </summary>
public sealed class CreateAndRotateSegments : SceneComponent
{
    public enum RotationState { IDLE, ROTATION_UPWARDS, ROTATION_DOWNWARDS }

    const float handleShare = 0.25f, buttonBehind = 2;

    public Camera mainCamera = null!;

    /// <summary>Length of a new piece of pipe in metres.</summary>
    public float segmentLength = 5;
    public Template pipeTemplate = null!, pipeHolders = null!, pipeCover = null!;
    public Image addButton = null!, rotateRightButton = null!, rotateLeftButton = null!;
    public ButtonSprites addButtonSprites = null!, rotateRightButtonSprites = null!, rotateLeftButtonSprites = null!;

    /// <summary>Distance of the two rotation buttons from the pipe's end in metres.</summary>
    public float rotationButtonsOffset;

    /// <summary>
    /// Set by a press on one of the buttons and cleared by a release anywhere, even away from the
    /// button.
    /// </summary>
    bool mouseDown;

    public RotationState rotationState { get; private set; }
    public Spline? spline { get; private set; }

    /// <summary>
    /// Null until the first AddSegment, which is how the other methods tell whether there is a pipe
    /// to rotate. It is looked up anew on each use, so it follows added segments.
    /// </summary>
    Segment? Last => spline is { SegmentCount: > 0 } ? spline.GetSegmentAtIndex(spline.SegmentCount - 1) : null;

    protected override void FirstFrame()
    {
        rotateRightButton.Object.SetActive(false);
        rotateLeftButton.Object.SetActive(false);
        // There is no pipe yet, so this shows only the add button, at this object's own position.
        UpdateButtonPositions(Transform.Position, Transform.Rotation);
    }

    protected override void EachFrame()
    {
        if (UpdateButton(addButton, addButtonSprites))
            AddSegment();
        if (Last is not null)
        {
            if (UpdateButton(rotateRightButton, rotateRightButtonSprites))
                rotationState = RotationState.ROTATION_UPWARDS;
            if (UpdateButton(rotateLeftButton, rotateLeftButtonSprites))
                rotationState = RotationState.ROTATION_DOWNWARDS;
        }
        // The release is handled after the buttons and before the rotation, so the pipe no longer
        // turns in the frame of the release.
        if (HandleInput.IsMouseLeftUp)
        {
            rotationState = RotationState.IDLE;
            mouseDown = false;
        }
        else if (rotationState != RotationState.IDLE && Last is { } last)
        {
            last.Rotate(new(rotationState == RotationState.ROTATION_UPWARDS ? 1 : -1, 0, 0), Space.Self);
            PlaceButtonsAt(last);
        }
    }

    /// <summary>
    /// Returns true when the button is pressed. Then no other button reacts until the mouse button is released.
    /// </summary>
    bool UpdateButton(Image button, ButtonSprites sprites)
    {
        // Leaving early also keeps the pressed image on the held button, even if the mouse slides
        // off it.
        if (mouseDown)
            return false;
        var isOver = HandleInput.IsMouseOverRect(button.Rect);
        // The press must begin over the button in this frame. Dragging a held mouse onto it only
        // shows the hover image.
        mouseDown = isOver && HandleInput.IsMouseLeftDown;
        button.Sprite = mouseDown ? sprites.Press : isOver ? sprites.Hover : sprites.Normal;
        return mouseDown;
    }

    // ---- the buttons ----

    void PlaceButtonsAt(Segment end) => UpdateButtonPositions(end.GetPosition(ControlHandle.ANCHOR, Space.World), end.Rotation);

    public void UpdateButtonPositions(Vector3 point, Quaternion rotation)
    {
        var up = Vector3.Transform(Vector3.UnitY, rotation);
        // The segment's z axis points along the pipe, so this button sits 2 metres back from the
        // end.
        Place(addButton, point - Vector3.Transform(Vector3.UnitZ, rotation) * buttonBehind);
        if (Last is null)
            return;
        Place(rotateRightButton, point - up * rotationButtonsOffset);
        Place(rotateLeftButton, point + up * rotationButtonsOffset);
    }

    /// <summary>
    /// Also activates the button, which is how the rotation buttons hidden in FirstFrame appear
    /// once a pipe exists.
    /// </summary>
    void Place(Image button, Vector3 world)
    {
        var pixels = mainCamera.WorldToScreen(world);
        button.Object.SetActive(true);
        button.Rect.AnchorMin = button.Rect.AnchorMax = Anchor.BottomLeft;
        // The position counts from the lower left corner in UI units, so pixels are divided by the
        // scale: at scale 2, pixel (800, 400) becomes (400, 200).
        button.Rect.AnchoredPosition = new Vector2(pixels.X, pixels.Y) / Host.Ui.Scale;
    }

    // ---- the pipe ----

    public void AddSegment()
    {
        // A piece of 5 metres gets handles of 1.25 metres.
        var handle = segmentLength * handleShare;
        if (Last is not { } last)
            Begin(handle);
        else
        {
            // The new piece runs straight on in the direction of the last segment, so an earlier
            // rotation of the end decides where it goes.
            var end = last.GetPosition(ControlHandle.ANCHOR, Space.World) + Vector3.Transform(Vector3.UnitZ, last.Rotation) * segmentLength;
            spline!.CreateSegment(end, handle, handle, last.Rotation, Space.World);
        }
        // Last now returns the new segment, so the buttons move on to the new end.
        PlaceButtonsAt(Last!);
    }

    /// <summary>
    /// Creates two segments, the start and the end of the first piece, so the pipe has one segment
    /// more than pieces.
    /// </summary>
    void Begin(float handle)
    {
        var start = Transform.Position;
        var rotation = Transform.Rotation;
        spline = SplineUtility.Create(Object.Scene.Create("Platform Spline"), start, handle, handle, rotation,
            start + Transform.Forward * segmentLength, handle, handle, rotation, Color.Clear);
        spline.line.RenderInGame = true;
        spline.SetSplineResolution(1000);
        // The pipes are bent along the spline, while the holders below keep their shape and stand
        // 10 apart.
        spline.AddPopulation(new Population(Object.Scene, pipeTemplate, deform: true, updateOverTime: true, worldPositionStays: true)
        {
            FillMode = PopulationFillMode.SNAP_LAST, Resolution = 6,
        });
        spline.AddPopulation(new Population(Object.Scene, pipeHolders, deform: false, updateOverTime: true, worldPositionStays: true)
        {
            Spacing = 10, TemplateRotationOffset = Rotations.Euler(0, 0, 90), XOffset = 0.78f,
        });
        // Makes one cover for each end. The second is aligned to the end of the spline instead of
        // its start.
        for (var end = 0; end < 2; end++)
            spline.CreateFollower(Object.Scene.Create(pipeCover), Vector3.Zero, Rotations.Yaw(180)).AlignToEnd = end == 1;
    }
}
