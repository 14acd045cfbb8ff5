namespace Streethaul.Splines.Examples;

/// <summary>Sends a mixed flock along its object's spline: every one has a size and a speed of its own, also sideways and up.</summary>
public sealed class FollowSpline2 : SceneComponent
{
    /// <param name="template">What is copied.</param>
    /// <param name="deform">Copies bend with the spline.</param>
    public readonly record struct ObjectData(Template template, bool deform);

    public List<ObjectData> templates = [];
    public int amount;

    /// <summary>Metres a second to the right, up and along the spline.</summary>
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
        var rider = data.deform
            ? spline.CreateDeformation(copy, Vector3.Zero, Quaternion.Identity)
            : spline.CreateFollower(copy, Vector3.Zero, Quaternion.Identity);
        splineObjects.Add((rider, Host.Random.Between(minSpeed, maxSpeed)));
        copy.Transform.LocalScale = Host.Random.Between(minScale, maxScale);
    }

    protected override void EachFrame()
    {
        foreach (var (rider, speed) in splineObjects)
        {
            rider.localSplinePosition += speed * Host.Time.Delta;
            if (rider.localSplinePosition.Z > spline.Length)
                rider.localSplinePosition = Vector3.Zero;
        }
    }
}
