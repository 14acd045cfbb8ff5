namespace Streethaul.Splines.Examples.Traffic;

/// <summary>
/// A traffic light that is an object on a spline. Vehicles stop only for objects with the same x position as their own. So the light moves
/// a little to the side while it is green.
/// </summary>
public sealed class TrafficLight : SceneComponent
{
    public enum State { GREEN, RED, ORANGE }

    const float aside = 0.1f, size = 0.5f;

    public float greenLightTime = 5, redLightTime = 5, orangeLightTime = 2; // seconds
    public State state;

    /// <summary>How long the current state has lasted, in seconds.</summary>
    public float stateTimer;

    SplineObject splineObject = null!;

    protected override void FirstFrame()
    {
        splineObject = Get<SplineObject>()!;
        if (state == State.ORANGE)
            stateTimer = orangeLightTime * 0.5f;
        if (state == State.GREEN)
            splineObject.localSplinePosition.X = aside;
    }

    protected override void EachFrame()
    {
        if (state == State.GREEN && stateTimer > greenLightTime)
            Change(State.ORANGE, 0);
        else if (state == State.ORANGE && stateTimer > orangeLightTime)
            Change(State.RED, 0);
        else if (state == State.RED && stateTimer > redLightTime)
            Change(State.GREEN, aside);
        stateTimer += Host.Time.Delta;
    }

    void Change(State next, float x)
    {
        state = next;
        stateTimer = 0;
        splineObject.localSplinePosition.X = x;
    }

    protected override void LateFrame()
    {
        if (DebugDraw.IsOn)
            DebugDraw.Sphere(
                Transform.Position,
                size,
                state == State.GREEN ? Color.Green : state == State.RED ? Color.Red : new Color(1, 0.4f, 0));
    }
}
