namespace Streethaul.Splines.Examples.Traffic;

/// <summary>
/// Places vehicles on linked splines. Each keeps a distance from obstacles in its lane, and takes a random spline at junctions.
/// </summary>
public sealed class TrafficHandler : SceneComponent
{
    /// <param name="speed">Speed in metres per second.</param>
    /// <param name="zExtendsRear">Half of the vehicle's length.</param>
    /// <param name="distance">
    /// At this distance from an obstacle the vehicle stops. It begins to slow down at twice the distance.
    /// </param>
    readonly record struct VehicleData(float speed, float zExtendsRear, float distance);

    const SplineSearchResultFlags ahead = SplineSearchResultFlags.SEARCH_FORWARD | SplineSearchResultFlags.SEARCH_CLOSEST_LINK_FORWARD
        | SplineSearchResultFlags.NEED_SAME_X_POSITION;

    public int totalVechicles;

    public float maxSpeed, minSpeed; // metres a second
    public float minDistanceBetweenVechicles, maxDistanceBetweenVechicles;
    public float heightOffset;

    /// <summary>If true, only vehicles with trailers are divided into parts, and no wheels turn. This saves time.</summary>
    public bool performenceMode;
    public List<Spline> splines = [];
    public List<Template> templates = [];

    readonly Dictionary<SplineObject, VehicleData> vehicles = [];
    readonly List<SplineSearchResult> searchData = [];
    readonly List<Segment> links = [];

    public IReadOnlyCollection<SplineObject> Vechicles => vehicles.Keys;

    protected override void FirstFrame()
    {
        for (var i = 0; i < totalVechicles; i++)
            Spawn(Host.Random.Pick(templates), Host.Random.Pick(splines));
    }

    // ---- making them ----

    void Spawn(Template template, Spline spline)
    {
        var copy = Object.Scene.Create(template);
        var hasTrailer = copy.Get<VehicleAndTrailer>() is not null;
        var speed = Host.Random.Between(minSpeed, maxSpeed);
        var gap = Host.Random.Between(minDistanceBetweenVechicles, maxDistanceBetweenVechicles);
        var position = new Vector3(0, heightOffset, Host.Random.Between(0, spline.Length));
        var isJointed = (hasTrailer || !performenceMode) && copy.Get<MeshRenderer>() is null && copy.Transform.Children.Count > 0;
        var length = Vehicles.HalfLength(copy);
        var so = isJointed ? Vehicles.AddToSpline(spline, copy, position) : spline.CreateFollower(copy, position, Quaternion.Identity);
        if (performenceMode)
            Vehicles.RemoveWheels(copy, hasTrailer);
        vehicles[so] = new VehicleData(speed, length, gap);
    }

    // ---- driving ----

    protected override void EachFrame()
    {
        foreach (var (so, data) in vehicles)
            Drive(so, data);
    }

    void Drive(SplineObject so, in VehicleData data)
    {
        var previous = so.localSplinePosition;
        so.localSplinePosition.Z += SpeedFactor(so, data) * data.speed * Host.Time.Delta;
        so.FollowRandomLink(previous, links, LinkFlags.NONE);
        if (so.localSplinePosition.Z > so.SplineParent!.Length)
            so.localSplinePosition.Z = 0;
    }

    /// <summary>Returns a factor for the speed: 0 to stop, 1 if there is no obstacle.</summary>
    float SpeedFactor(SplineObject so, in VehicleData data)
    {
        searchData.Clear();
        so.SplineParent!.DistanceToClosestSplineObjectNonAlloc(searchData, so.localSplinePosition, 2, ahead,
            includeNestedSplineObjects: false, includeIgnoredLinks: true);
        // The first result is the vehicle itself.
        if (searchData.Count < 2)
            return 1;
        var distance = MathF.Abs(searchData[1].distanceFromSplinePoint);
        if (GeneralUtility.IsZero(distance, GeneralUtility.Tolerance))
            return 1;
        var gap = data.distance;
        if (vehicles.TryGetValue(searchData[1].target, out var other))
            gap += other.zExtendsRear;
        return Math.Clamp((distance - gap) / gap, 0, 1);
    }
}
