namespace Streethaul.Splines.Examples;

/// <summary>Moves its object along the spline it is on.</summary>
public sealed class FollowSpline : SceneComponent
{
    /// <summary>Metres a second.</summary>
    public float speed;

    SplineObject splineObject = null!;

    protected override void FirstFrame() => splineObject = Get<SplineObject>()!;

    protected override void EachFrame() => splineObject.localSplinePosition.Z += Host.Time.Delta * speed;
}
