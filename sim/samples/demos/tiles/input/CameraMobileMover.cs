namespace Streethaul.Sim.Samples.Demos;

/// <summary>Moves the camera while a finger is dragged over the picture. The distance from the first touch determines the speed.</summary>
public sealed class CameraMobileMover : CameraRigMover
{
    /// <summary>If the finger is so many pixels away from the first touch, the camera moves by one metre in each frame.</summary>
    public float sensivity = 1000;

    Vector2 startPos;
    bool started;
    int finger;

    public Vector2 CurrentPos { get; set; }

    /// <summary>Where the picture was touched last, in pixels.</summary>
    public Vector2 PointerPos { get; set; }

    protected override void EachFrame()
    {
        base.EachFrame();
        foreach (var e in Host.Input.Events)
            HandleEvent(e);
        if (!started)
            return;
        var offset = (CurrentPos - startPos) / sensivity;
        ChangeOriginPos(new(offset.X, 0, offset.Y));
    }

    /// <summary>Ignores touches of widgets, and the mouse, which <see cref="CameraMover"/> handles.</summary>
    void HandleEvent(in InputEvent e)
    {
        if (e.Kind == InputKind.PointerDown && e.Device != InputEvent.Mouse && !started && !Host.Ui.Pointers.Catches(e.Value))
        {
            finger = e.Device;
            OnPointerDown(e.Value);
        }
        else if (!started || e.Device != finger)
            return;
        else if (e.Kind == InputKind.PointerMoved)
            OnPointerMove(e.Value);
        else if (e.Kind is InputKind.PointerUp or InputKind.PointerGone)
            OnPointerUp();
    }

    void OnPointerDown(Vector2 at)
    {
        started = true;
        startPos = PointerPos = CurrentPos = at;
    }

    void OnPointerMove(Vector2 at) => CurrentPos = at;

    void OnPointerUp()
    {
        startPos = default;
        started = false;
    }
}
