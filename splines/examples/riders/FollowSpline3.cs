namespace Streethaul.Splines.Examples;

/// <summary>Sends copies of a template along its object's spline, one after another; at the end they start again.</summary>
public sealed class FollowSpline3 : SceneComponent
{
    public Template template = null!;

    /// <summary>Metres a second.</summary>
    public float speed;

    /// <summary>Seconds.</summary>
    public float spawnDelay;
    public int maxSpawns;

    readonly List<SplineObject> splineObjects = [];
    Spline spline = null!;
    float spawnTimer;

    protected override void FirstFrame() => spline = Get<Spline>()!;

    protected override void EachFrame()
    {
        spawnTimer += Host.Time.Delta;
        if (spawnTimer >= spawnDelay)
        {
            spawnTimer = 0;
            if (splineObjects.Count < maxSpawns)
                splineObjects.Add(spline.CreateFollower(Object.Scene.Create(template), Vector3.Zero, Quaternion.Identity));
        }
        foreach (var rider in splineObjects)
        {
            rider.localSplinePosition.Z += Host.Time.Delta * speed;
            if (rider.localSplinePosition.Z > spline.Length)
                rider.localSplinePosition.Z = 0;
        }
    }
}
