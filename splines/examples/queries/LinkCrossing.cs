namespace Streethaul.Splines.Examples;

/// <summary>
/// An example with objects on linked splines. At each junction an object continues on a random spline. At an end it goes back to the start.
/// </summary>
public sealed class LinkCrossing : SceneComponent
{
    const float beyondEnd = 5;

    public Spline startSpline = null!;

    /// <summary>The first object. The others are copies of <see cref="template"/>.</summary>
    public SceneObject go = null!;
    public Template template = null!;

    /// <summary>Total number of objects.</summary>
    public int amount;

    /// <summary>Speed in metres per second.</summary>
    public float speed;

    /// <summary>If true, objects never stay on the same spline at a junction.</summary>
    public bool skipSelf;

    readonly List<SplineObject> splineObjects = [];
    readonly List<Segment> links = [];

    protected override void FirstFrame()
    {
        var first = go.Get<SplineObject>()!;
        splineObjects.Add(first);
        for (var i = 1; i < amount; i++)
        {
            var position = new Vector3(0, first.localSplinePosition.Y, Host.Random.Between(0, startSpline.Length));
            splineObjects.Add(startSpline.CreateFollower(Object.Scene.Create(template), position, first.localSplineRotation));
        }
    }

    protected override void EachFrame()
    {
        foreach (var runner in splineObjects)
            Run(runner);
    }

    void Run(SplineObject runner)
    {
        if (runner.localSplinePosition.Z > runner.SplineParent!.Length + beyondEnd)
        {
            runner.Transform.SetParent(startSpline.Transform);
            runner.localSplinePosition.Z = 0;
            return;
        }
        var previous = runner.localSplinePosition;
        runner.localSplinePosition.Z += Host.Time.Delta * speed;
        runner.FollowRandomLink(previous, links, skipSelf ? LinkFlags.SKIP_SELF : LinkFlags.NONE);
    }
}
