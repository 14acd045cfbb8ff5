namespace Streethaul.Splines.Examples;

/// <summary>Runners on linked splines that branch by chance at every junction, and start again where the way ends.</summary>
public sealed class LinkCrossing : SceneComponent
{
    const float beyondEnd = 5;

    public Spline startSpline = null!;

    /// <summary>The first runner, and how the others are made.</summary>
    public SceneObject go = null!;
    public Template template = null!;

    /// <summary>Runners in all.</summary>
    public int amount;

    /// <summary>Metres a second.</summary>
    public float speed;

    /// <summary>Every junction is left by another spline.</summary>
    public bool skipSelf;

    readonly List<SplineObject> splineObjects = [];
    readonly List<Segment> links = [];

    protected override void FirstFrame()
    {
        var first = go.Get<SplineObject>()!;
        splineObjects.Add(first);
        for (var i = 1; i < amount; i++)
        {
            var place = new Vector3(0, first.localSplinePosition.Y, Host.Random.Between(0, startSpline.Length));
            splineObjects.Add(startSpline.CreateFollower(Object.Scene.Create(template), place, first.localSplineRotation));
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
        runner.TakeLink(previous, links, skipSelf ? LinkFlags.SKIP_SELF : LinkFlags.NONE);
    }
}
