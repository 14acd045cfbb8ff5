namespace Streethaul.Content;

/// <summary>
/// Lets a van stand for half a minute, then back out of the pedestrians' path for as long, and return. It waits for people in its way.
/// </summary>
public sealed class LeavesAndReturns : SceneComponent
{
    const float PhaseSeconds = 30, MovingSeconds = 8;
    const float LeavingDistance = 10; // metres

    /// <summary>Seconds after the scene's start at which the van leaves for the first time.</summary>
    public float leavesAt;
    Vector3 place;
    double secondsWaited;

    protected override void Wake() => place = Transform.Position;

    protected override void EachFrame()
    {
        var time = (float)(Host.Time.Now - leavesAt - secondsWaited) % (2 * PhaseSeconds);
        var share = time < 0 ? 0 : time < PhaseSeconds ? time / MovingSeconds : 1 - (time - PhaseSeconds) / MovingSeconds;
        var next = place - Transform.Forward * (LeavingDistance * SmoothStep.Of(Math.Clamp(share, 0, 1)));
        var step = Vector3.Dot(next - Transform.Position, Transform.Forward);
        if (step != 0 && Get<VehicleObstacle>()!.HasSomebodyAhead(isBackwards: step < 0))
            secondsWaited += Host.Time.Delta;
        else
            Transform.Position = next;
    }
}
