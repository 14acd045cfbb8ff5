using Streethaul.Sim.Samples.Demos;

namespace Streethaul.Content.Samples;

/// <summary>
/// The editor's camera, which looks down on the roads at an angle. The user drags the ground with the right mouse button, scrolls at the
/// edges of the picture, and changes the height with the wheel.
/// </summary>
sealed class EditorView : SceneComponent
{
    public const float FirstHeight = 90, LeastHeight = 15, MostHeight = 200; // metres
    const float Slope = 55; // degrees
    const float ZoomStep = 1.15f; // factor by which one notch of the wheel changes the height
    const float MapSize = 700; // metres

    /// <summary>
    /// Width of the edges as a share of the picture. On wider ones, roads would slip away from a pointer that reaches for them.
    /// </summary>
    public const float ScrollingEdge = 0.015f;

    // Canvas units that the panels need at the edges of the window.
    const float RoomAtSides = 30;
    const float RoomAbove = 80;
    const float RoomBelow = 130;

    /// <summary>How fast the view uncovers something: metres a second for each metre that is left.</summary>
    const float UncoveringSpeed = 6;

    static readonly float backwards = 1 / MathF.Tan(Rotations.Radians(Slope));

    /// <summary>The point on the ground at which the user drags the view.</summary>
    Vector3? draggedPoint;
    float height = FirstHeight;

    /// <summary>How far the view still has to move to uncover something, in metres.</summary>
    Vector3 movementLeft;

    public Camera Camera = null!;

    public static EditorView Add(Scene scene, Camera camera, Vector3 place, float height)
    {
        var rig = scene.Create("Rig");
        rig.Transform.Position = place;
        camera.Transform.SetParent(rig.Transform);
        camera.Transform.LocalRotation = Rotations.Look(new(0, -1, backwards));
        var border = rig.Scene.Create("Border");
        border.Transform.Position = place;
        var bounds = border.Add<CameraMapBounds>(b => b.mapSize = new(MapSize));
        rig.Add<CameraMover>(m =>
        {
            m.mainCamera = camera;
            m.mapBounds = bounds;
            m.originCameraObject = rig;
            m.maxViewportOffset = ScrollingEdge;
        });
        return rig.Add<EditorView>(v =>
        {
            v.Camera = camera;
            v.Height = height;
        });
    }

    public Vector3 Place => Transform.Position;

    public void LookAt(Vector3 place) => Transform.Position = place.OnGround();

    public float Height
    {
        get => height;
        set
        {
            height = Math.Clamp(value, LeastHeight, MostHeight);
            Camera.Transform.LocalPosition = new(0, height, -height * backwards);
        }
    }

    /// <summary>Returns the position on the ground at a pixel. Null if the pixel shows the sky.</summary>
    public Vector3? GroundAt(Vector2 pixel)
    {
        var ray = Camera.ScreenRay(pixel);
        if (PhysicsWorld.Of(Host).Raycast(ray.Origin, ray.Direction, Camera.Far, out var hit, Layers.Mask(Layers.Ground)))
            return hit.Point;
        return ray.Direction.Y < 0 ? ray.At(-ray.Origin.Y / ray.Direction.Y) : null;
    }

    /// <summary>
    /// Moves the view a little if panels cover one of the places, or the edge of the window cuts it off, so that the user can click it.
    /// </summary>
    public void Uncover(IEnumerable<Vector3> places)
    {
        movementLeft = default;
        var scale = Host.Ui.Scale;
        var window = VisibleWorld.Of(Host).WindowSize;
        var least = new Vector2(ToolPanel.Width + 2 * RoomAtSides, RoomAbove) * scale;
        var most = window - new Vector2(RoomAtSides, RoomBelow) * scale;
        foreach (var place in places)
        {
            var at = Camera.WorldToScreen(place);
            var pixel = new Vector2(at.X, at.Y);
            if (at.Z < 0 || PlaneAt(Vector2.Clamp(pixel, least, most)) is not { } free)
                continue;
            var offset = (place - free).OnGround();
            if (MathF.Abs(offset.X) > MathF.Abs(movementLeft.X))
                movementLeft.X = offset.X;
            if (MathF.Abs(offset.Z) > MathF.Abs(movementLeft.Z))
                movementLeft.Z = offset.Z;
        }
        if (movementLeft.Length() > height)
            movementLeft = default; // The user has moved the view away on purpose.
    }

    protected override void EachFrame()
    {
        var step = movementLeft * MathF.Min(Host.Time.UnscaledDelta * UncoveringSpeed, 1);
        Transform.Position += step;
        movementLeft -= step;
        var mouse = Host.Input.Mouse;
        var isOverWidget = Host.Ui.Pointers.Catches(mouse.Position);
        if (Host.Input.Scrolled.Y != 0 && !isOverWidget)
            Zoom(mouse.Position, MathF.Pow(ZoomStep, -Host.Input.Scrolled.Y));
        if (Host.Input.WentDown(PointerButton.Right) && !isOverWidget)
            draggedPoint = PlaneAt(mouse.Position);
        if (!mouse.IsDown(PointerButton.Right))
            draggedPoint = null;
        if (draggedPoint is { } ground && PlaneAt(mouse.Position) is { } now)
            Transform.Position += (ground - now).OnGround();
    }

    /// <summary>Changes the height so that the ground below the pointer stays there.</summary>
    void Zoom(Vector2 pixel, float by)
    {
        var before = PlaneAt(pixel);
        Height *= by;
        if (before is { } ground && PlaneAt(pixel) is { } now)
            Transform.Position += (ground - now).OnGround();
    }

    Vector3? PlaneAt(Vector2 pixel)
    {
        var ray = Camera.ScreenRay(pixel);
        return ray.Direction.Y < 0 ? ray.At(-ray.Origin.Y / ray.Direction.Y) : null;
    }
}
