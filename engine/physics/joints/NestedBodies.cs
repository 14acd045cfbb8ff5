namespace Streethaul.Engine;

/// <summary>
/// Bodies whose objects lie below other bodies' objects, as a ragdoll's bones do. When the upper one moves, the
/// lower ones move with it: they are placed after it, and only then it is noted where they are.
/// </summary>
sealed class NestedBodies
{
    /// <summary>The upper ones first.</summary>
    readonly List<Body> bodies = [];
    readonly List<Body> led = [];

    public void Add(Body body)
    {
        var at = bodies.Count;
        while (at > 0 && bodies[at - 1].Depth > body.Depth)
            at--;
        bodies.Insert(at, body);
    }

    public void Remove(Body body) => bodies.Remove(body);

    /// <summary>To be called before any body is placed.</summary>
    public void FindLed()
    {
        led.Clear();
        foreach (var body in bodies)
            if (!body.Pose.WasMovedByHand(body) && body.Rigid!.IsActive)
                led.Add(body);
    }

    public void ReadBack()
    {
        foreach (var body in led)
            body.Pose.ReadBack(body);
    }

    public void Show(float fraction)
    {
        foreach (var body in led)
            body.Pose.Show(body, fraction);
        foreach (var body in led)
            body.Pose.NoteShown(body);
    }
}
