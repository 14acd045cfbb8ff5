namespace Streethaul.Splines.Examples.Traffic;

/// <summary>Spreads vehicles over linked splines. Each keeps its distance from what is ahead in its lane, and branches by chance.</summary>
public sealed class TrafficHandler : SceneComponent
{
    /// <param name="speed">Metres a second.</param>
    /// <param name="zExtendsRear">Half the vehicle's length.</param>
    /// <param name="vechicleDistance">It stops so far from what is ahead, and slows down from twice as far.</param>
    readonly record struct VechicleData(float speed, float zExtendsRear, float vechicleDistance);

    const SplineSearchResultFlags ahead = SplineSearchResultFlags.SEARCH_FORWARD | SplineSearchResultFlags.SEARCH_CLOSEST_LINK_FORWARD
        | SplineSearchResultFlags.NEED_SAME_X_POSITION;

    public int totalVechicles;

    /// <summary>Metres a second.</summary>
    public float maxSpeed, minSpeed;
    public float minDistanceBetweenVechicles, maxDistanceBetweenVechicles;
    public float heightOffset;

    /// <summary>Vehicles are carried as a whole, and wheels stand still.</summary>
    public bool performenceMode;
    public List<Spline> splines = [];
    public List<Template> templates = [];

    readonly Dictionary<SplineObject, VechicleData> vechicles = [];
    readonly List<SplineSearchResult> searchData = [];
    readonly List<Segment> links = [];

    public IReadOnlyCollection<SplineObject> Vechicles => vechicles.Keys;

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
        var place = new Vector3(0, heightOffset, Host.Random.Between(0, spline.Length));
        var isJointed = (hasTrailer || !performenceMode) && copy.Get<MeshRenderer>() is null && copy.Transform.Children.Count > 0;
        var length = Vehicles.HalfLength(copy);
        var so = isJointed ? Vehicles.PutOn(spline, copy, place) : spline.CreateFollower(copy, place, Quaternion.Identity);
        if (performenceMode)
            Vehicles.Thin(copy, hasTrailer);
        vechicles[so] = new VechicleData(speed, length, gap);
    }

    // ---- driving ----

    protected override void EachFrame()
    {
        foreach (var (so, data) in vechicles)
            Drive(so, data);
    }

    void Drive(SplineObject so, in VechicleData data)
    {
        var previous = so.localSplinePosition;
        so.localSplinePosition.Z += SpeedFactor(so, data) * data.speed * Host.Time.Delta;
        so.TakeLink(previous, links, LinkFlags.NONE);
        if (so.localSplinePosition.Z > so.SplineParent!.Length)
            so.localSplinePosition.Z = 0;
    }

    /// <summary>0 stands still, 1 drives freely.</summary>
    float SpeedFactor(SplineObject so, in VechicleData data)
    {
        searchData.Clear();
        so.SplineParent!.DistanceToClosestSplineObjectNonAlloc(searchData, so.localSplinePosition, 2, ahead,
            includeNestedSplineObjects: false, includeIgnoredLinks: true);
        // The first one is the vehicle itself.
        if (searchData.Count < 2)
            return 1;
        var distance = MathF.Abs(searchData[1].distanceFromSplinePoint);
        if (GeneralUtility.IsZero(distance, GeneralUtility.Tolerance))
            return 1;
        var gap = data.vechicleDistance;
        if (vechicles.TryGetValue(searchData[1].target, out var other))
            gap += other.zExtendsRear;
        return Math.Clamp((distance - gap) / gap, 0, 1);
    }
}
