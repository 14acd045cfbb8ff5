namespace Streethaul.Sim.Samples.Demos;

/// <summary>Moves the view while a finger is held away from where it touched the ground.</summary>
public sealed class CameraMobileMover : CameraRigMover
{
    /// <summary>So many pixels away, the view moves by a metre in each frame.</summary>
    public float sensivity = 1000;

    Vector2 startPos;
    bool started;
    int finger;

    public Vector2 CurrentPos { get; set; }

    /// <summary>Where the ground was touched last.</summary>
    public Vector2 PointerPos { get; set; }

    protected override void EachFrame()
    {
        base.EachFrame();
        foreach (InputEvent e in Host.Input.Events)
            Follow(e);
        if (!started)
            return;
        Vector2 way = (CurrentPos - startPos) / sensivity;
        ChangeOriginPos(new(way.X, 0, way.Y));
    }

    /// <summary>Touches of widgets are meant for them, and the mouse has <see cref="CameraMover"/>.</summary>
    void Follow(in InputEvent e)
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
