/*
 * Moves a segment in legs, each from a saved pose to the next marker, and starts again at the
 * first marker after the last. StartFromHere saves the pose and the target, and Move blends
 * between them while time runs from 0 to 1.
 */
namespace Streethaul.Splines.Examples;

/// <summary>An example that moves one segment of a spline smoothly from marker to marker.</summary>
public sealed class MoveSpline : SceneComponent
{
    /// <summary>The index of the moved segment.</summary>
    public int segment;

    /// <summary>Speed in markers per second.</summary>
    public float speed;
    /// <summary>
    /// With a marker at z = 10 that looks along z, a distance of 3 puts tangent A at 7 and tangent
    /// B at 13.
    /// </summary>
    public float distanceToTangents;
    /// <summary>
    /// Needs at least one marker, with currentPoint a valid index, because FirstFrame already reads
    /// it.
    /// </summary>
    public List<Transform> points = [];
    public int currentPoint;

    Spline spline = null!;
    float time;
    Vector3 fromAnchor, fromTangentA, fromTangentB, toPosition, toForward;

    protected override void FirstFrame()
    {
        spline = Get<Spline>()!;
        StartFromHere();
    }

    protected override void EachFrame()
    {
        if (time < 1)
            Move();
        else
        {
            // The index must advance before StartFromHere, which reads the target from it.
            currentPoint = (currentPoint + 1) % points.Count;
            StartFromHere();
            time = 0;
        }
        time += Host.Time.Delta * speed;
    }

    /// <summary>
    /// The leg begins at the segment's actual pose, not at the previous marker, so it doesn't jump
    /// if the last step ended slightly short.
    /// </summary>
    void StartFromHere()
    {
        var moved = spline.GetSegmentAtIndex(segment);
        fromAnchor = moved.GetPosition(ControlHandle.ANCHOR, Space.World);
        fromTangentA = moved.GetPosition(ControlHandle.TANGENT_A, Space.World);
        fromTangentB = moved.GetPosition(ControlHandle.TANGENT_B, Space.World);
        toPosition = points[currentPoint].Position;
        toForward = points[currentPoint].Forward;
    }

    void Move()
    {
        var share = Math.Clamp(EasingUtility.EvaluateEasing(Math.Clamp(time, 0, 1), Easing.EASE_IN_OUT_SINE), 0, 1);
        var moved = spline.GetSegmentAtIndex(segment);
        moved.SetPosition(ControlHandle.ANCHOR, Vector3.Lerp(fromAnchor, toPosition, share), Space.World);
        moved.SetPosition(
            ControlHandle.TANGENT_A,
            Vector3.Lerp(fromTangentA, toPosition - toForward * distanceToTangents, share),
            Space.World);
        moved.SetPosition(
            ControlHandle.TANGENT_B,
            Vector3.Lerp(fromTangentB, toPosition + toForward * distanceToTangents, share),
            Space.World);
    }
}
