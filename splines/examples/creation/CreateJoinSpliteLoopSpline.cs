/*
 * Builds a spline and an object on it in the first frame, then moves the object in each frame and
 * changes the spline whenever the delay has passed. The state holds the last step taken and so
 * selects the next one. The second spline exists only between the split and the join, and its
 * being null tells the ride that there is just one spline to use.
 */
namespace Streethaul.Splines.Examples;

/// <summary>An example that closes a spline, opens it, splits it and joins it again, while an object moves along it.</summary>
public sealed class CreateJoinSpliteLoopSpline : SceneComponent
{
    public enum State { IDLE, LOOP_ENABLE, LOOP_DISABLE, SPLIT, JOIN }

    /// <summary>How far the second half is moved away after the split, in metres.</summary>
    const float gap = 5;

    public float tangentDistance = 10;

    /// <summary>Time between two steps in seconds.</summary>
    public float delay = 4;

    /// <summary>The points of the spline. Each of them must face against the spline's direction.</summary>
    public List<Transform> anchors = [];
    public Template template = null!;

    /// <summary>Speed of the object in metres per second.</summary>
    public float speed;

    /// <summary>
    /// Three points for each anchor: its position, then one ahead of it and one behind it, both at
    /// tangentDistance. Two anchors give six points.
    /// </summary>
    readonly List<Vector3> segmentPoints = [];
    SplineObject splineObject = null!;
    float timer;

    public State state { get; private set; }
    public Spline spline { get; private set; } = null!;
    public Spline? spline2 { get; private set; }

    protected override void FirstFrame()
    {
        segmentPoints.Clear();
        foreach (var anchor in anchors)
        {
            segmentPoints.Add(anchor.Position);
            segmentPoints.Add(anchor.Position + anchor.Forward * tangentDistance);
            segmentPoints.Add(anchor.Position - anchor.Forward * tangentDistance);
        }
        spline = SplineUtility.Create(Object.Scene.Create("Spline (1)"), segmentPoints, Color.Red, Space.World);
        spline.line.RenderInGame = true;
        spline.jobInterval = 8;
        splineObject = spline.CreateFollower(Object.Scene.Create(template), Vector3.Zero, Quaternion.Identity);
    }

    protected override void EachFrame()
    {
        timer += Host.Time.Delta;
        Ride();
        if (state == State.JOIN)
            state = State.IDLE;
        else if (timer > delay)
        {
            timer = 0;
            TakeStep();
        }
    }

    /// <summary>
    /// Passing the end puts the object back to 0 and drops the excess: at 20.3 m on a spline of 20
    /// m, it restarts at 0 and not at 0.3. While there are two splines it changes to the other one,
    /// otherwise it repeats the same one. Each pass also switches between deforming and following.
    /// </summary>
    void Ride()
    {
        splineObject.localSplinePosition.Z += speed * Host.Time.Delta;
        if (splineObject.localSplinePosition.Z <= splineObject.SplineParent!.Length)
            return;
        if (spline2 is not null)
            splineObject.Transform.SetParent((splineObject.SplineParent == spline ? spline2 : spline).Transform);
        splineObject.localSplinePosition.Z = 0;
        splineObject.Type = splineObject.Type == SplineObjectType.DEFORMATION ? SplineObjectType.FOLLOWER : SplineObjectType.DEFORMATION;
    }

    void TakeStep()
    {
        switch (state)
        {
            case State.IDLE:
                spline.SetLoop(enable: true, modifySegments: true);
                state = State.LOOP_ENABLE;
                break;
            case State.LOOP_ENABLE:
                spline.SetLoop(enable: false, modifySegments: true);
                state = State.LOOP_DISABLE;
                break;
            case State.LOOP_DISABLE:
                Split();
                state = State.SPLIT;
                break;
            case State.SPLIT:
                Join();
                state = State.IDLE;
                break;
        }
    }

    void Split()
    {
        spline2 = Object.Scene.Create("Spline (2)").Add<Spline>();
        spline.Split(spline2, 1);
        // Only the first point of the second half moves, by -5 on the world's Z axis, which opens
        // the gap.
        spline2.GetSegmentAtIndex(0).TranslateAnchor(new(0, 0, -gap), Space.World);
        spline2.line.RenderInGame = true;
        spline2.line.color = Color.Blue;
    }

    void Join()
    {
        // The object may be riding on the second spline, so it must leave before that spline's
        // object is destroyed below.
        splineObject.Transform.SetParent(spline.Transform);
        // Fetched before the join, because this same segment, the one moved by the split, has to
        // be removed from the joined spline afterwards.
        var cut = spline2!.GetSegmentAtIndex(0);
        spline.Join(spline2, JoinType.END_TO_START);
        spline.RemoveSegment(cut);
        spline2.Object.Destroy();
        spline2 = null;
    }
}
