namespace Streethaul.Splines.Examples;

/// <summary>Moves its object along a spline.</summary>
public sealed class FollowSpline : SceneComponent
{
    /// <summary>Speed in metres per second.</summary>
    public float speed;

    SplineObject splineObject = null!;

    protected override void FirstFrame() => splineObject = Get<SplineObject>()!;

    protected override void EachFrame() => splineObject.localSplinePosition.Z += Host.Time.Delta * speed;
}
