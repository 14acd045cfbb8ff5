namespace Streethaul.Splines.Examples;

/// <summary>
/// Moves copies of several templates along a spline. Each copy has a random size and speed, also to the side and upwards.
/// </summary>
public sealed class FollowSpline2 : SceneComponent
{
    /// <param name="template">The template of the copies.</param>
    /// <param name="deform">True if the copies are bent along the spline.</param>
    public readonly record struct ObjectData(Template template, bool deform);

    public List<ObjectData> templates = [];
    public int amount;

    /// <summary>Speed to the right, upwards and along the spline, in metres per second.</summary>
    public Vector3 minSpeed, maxSpeed;
    public Vector3 minScale = Vector3.One, maxScale = Vector3.One;

    readonly List<(SplineObject SplineObject, Vector3 Speed)> splineObjects = [];
    Spline spline = null!;

    protected override void FirstFrame()
    {
        spline = Get<Spline>()!;
        for (var i = 0; i < amount; i++)
            Spawn(Host.Random.Pick(templates));
    }

    void Spawn(ObjectData data)
    {
        var copy = Object.Scene.Create(data.template);
        copy.Transform.Place(Transform.Position, Quaternion.Identity);
        var splineObject = data.deform
            ? spline.CreateDeformation(copy, Vector3.Zero, Quaternion.Identity)
            : spline.CreateFollower(copy, Vector3.Zero, Quaternion.Identity);
        splineObjects.Add((splineObject, Host.Random.Between(minSpeed, maxSpeed)));
        copy.Transform.LocalScale = Host.Random.Between(minScale, maxScale);
    }

    protected override void EachFrame()
    {
        foreach (var (splineObject, speed) in splineObjects)
        {
            splineObject.localSplinePosition += speed * Host.Time.Delta;
            if (splineObject.localSplinePosition.Z > spline.Length)
                splineObject.localSplinePosition = Vector3.Zero;
        }
    }
}
