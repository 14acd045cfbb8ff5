/*
 * Joins neighbouring markers one pair at a time: whenever the timer passes the delay, Continue
 * builds the next spline with its template copies and links its start at the marker it begins
 * from. Between two creations, MoveStart uses the same timer to ease the start of the newest
 * spline forwards along its marker. Work ends once there is one spline fewer than markers.
 */
namespace Streethaul.Splines.Examples;

/// <summary>
/// An example that creates one spline after another between markers, with bent copies of a template, and links their ends.
/// </summary>
public sealed class CreateSplines : SceneComponent
{
    const float firstCopy = 4, startMoveDistance = 5, snapDistance = 50;

    public List<Transform> splinePoints = [];

    /// <summary>Time between two splines in seconds.</summary>
    public float delay = 2;
    public float tangentDistance = 20;
    public Template template = null!;
    public int templateAmounts = 5;
    public float distanceBetween = 5;
    public int startPoint, endPoint = 1;

    readonly List<Vector3> pointContainer = [];
    Spline? splineToMove;
    Vector3 splineMoveStartPoint, splineMoveEndPoint;
    float timer;

    public int splinesCreated { get; private set; }

    protected override void EachFrame()
    {
        // CreateSpline is public and raises this count too, so calls from outside bring the end
        // nearer.
        if (splinesCreated >= splinePoints.Count - 1)
            return;
        if (timer > delay)
            Continue();
        MoveStart();
        timer += Host.Time.Delta;
    }

    void Continue()
    {
        var spline = CreateSpline(splinePoints[startPoint], splinePoints[endPoint]);
        // The first spline follows no other, so its start stays in place. This must be checked
        // before startPoint is raised.
        if (startPoint > 0)
        {
            splineToMove = spline;
            splineMoveStartPoint = splinePoints[startPoint].Position;
            splineMoveEndPoint = splineMoveStartPoint + splinePoints[startPoint].Forward * startMoveDistance;
        }
        startPoint++;
        endPoint++;
        // With four markers the pairs are 0-1, 1-2 and 2-3. Then endPoint is 4, outside the list,
        // so the pair goes back to 0-1.
        if (endPoint == splinePoints.Count)
        {
            startPoint = 0;
            endPoint = 1;
        }
        timer = 0;
    }

    void MoveStart()
    {
        if (splineToMove is null)
            return;
        // The timer is 0 right after a creation. The lower bound keeps the quotient above 0 and
        // avoids 0/0 with a delay of 0.
        var share = EasingUtility.EvaluateEasing(Math.Max(timer, 0.0001f) / delay, Easing.EASE_IN_OUT_QUINT);
        splineToMove.GetSegmentAtIndex(0).SetAnchorPosition(
            Vector3.Lerp(splineMoveStartPoint, splineMoveEndPoint, Math.Clamp(share, 0, 1)), Space.World);
        if (GeneralUtility.IsEqual(share, 1, 0.001f))
            splineToMove = null;
    }

    public Spline CreateSpline(Transform start, Transform end)
    {
        var o = Object.Scene.Create($"Spline nr {splinesCreated}");
        pointContainer.Clear();
        foreach (var point in (ReadOnlySpan<Transform>)[start, end])
        {
            pointContainer.Add(point.Position);
            pointContainer.Add(point.Position - point.Forward * tangentDistance);
            pointContainer.Add(point.Position + point.Forward * tangentDistance);
        }
        var spline = SplineUtility.Create(o, pointContainer, Color.Clear, Space.Self);
        splinesCreated++;
        CreateDeformations(spline);
        var first = spline.GetSegmentAtIndex(0);
        // The link is looked up at the start's world position, so this must run before MoveStart
        // shifts the anchor away from the marker.
        first.LinkToSegment(first.GetPosition(ControlHandle.ANCHOR, Space.World), forceLinkUnlinked: true);
        return spline;
    }

    /// <summary>The last copy is stretched up to the end of the spline.</summary>
    public void CreateDeformations(Spline spline)
    {
        // With the default values the copies start at 4, 9, 14, 19 and 24, and the one at 24 gets
        // the snapping.
        for (var i = 0; i < templateAmounts; i++)
        {
            var copy = spline.CreateDeformation(
                Object.Scene.Create(template),
                new(0, 0, distanceBetween * i + firstCopy),
                Quaternion.Identity);
            if (i == templateAmounts - 1)
                copy.SnapSettings = new SnapSettings(SnapMode.CONTROL_POINTS) { startSnapDistance = 0, endSnapDistance = snapDistance };
        }
    }
}
