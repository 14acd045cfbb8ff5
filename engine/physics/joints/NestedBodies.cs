namespace Streethaul.Engine;

/// <summary>
/// Bodies whose objects lie below other bodies' objects, such as the bones of a ragdoll. Moving an upper object also moves those below it,
/// so all of them are placed from top to bottom before their new positions are noted.
/// </summary>
sealed class NestedBodies
{
    /// <summary>Sorted, with the upper bodies first.</summary>
    readonly List<Body> bodies = [];
    readonly List<Body> movedBySolver = [];

    public void Add(Body body)
    {
        var at = bodies.Count;
        while (at > 0 && bodies[at - 1].Depth > body.Depth)
            at--;
        bodies.Insert(at, body);
    }

    public void Remove(Body body) => bodies.Remove(body);

    /// <summary>Finds the bodies that the solver has moved. Call it before any body is placed.</summary>
    public void FindMovedBySolver()
    {
        movedBySolver.Clear();
        foreach (var body in bodies)
            if (!body.Pose.WasMovedByCode(body) && body.Rigid!.IsActive)
                movedBySolver.Add(body);
    }

    public void ReadBack()
    {
        foreach (var body in movedBySolver)
            body.Pose.ReadBack(body);
    }

    public void Show(float fraction)
    {
        foreach (var body in movedBySolver)
            body.Pose.Show(body, fraction);
        foreach (var body in movedBySolver)
            body.Pose.NoteShown(body);
    }
}
