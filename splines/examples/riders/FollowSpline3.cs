namespace Streethaul.Splines.Examples;

/// <summary>Creates copies of a template one after another, and moves them along a spline. At its end they go back to the start.</summary>
public sealed class FollowSpline3 : SceneComponent
{
    public Template template = null!;

    /// <summary>Speed in metres per second.</summary>
    public float speed;

    /// <summary>Time between two copies in seconds.</summary>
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
        foreach (var splineObject in splineObjects)
        {
            splineObject.localSplinePosition.Z += Host.Time.Delta * speed;
            if (splineObject.localSplinePosition.Z > spline.Length)
                splineObject.localSplinePosition.Z = 0;
        }
    }
}
