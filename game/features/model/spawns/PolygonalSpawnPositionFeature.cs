using System.Numerics;

namespace Streethaul.Features;

/// <summary>
/// The position of an object, with the ground that the object covers. It is in an "unresolved" slot until a processing step has checked
/// that nothing else stands there.
/// </summary>
public sealed class PolygonalSpawnPositionFeature : SpawnPositionFeature
{
    public static readonly FeatureSlot
        UnresolvedRoadSideSlot = FeatureSlot.Of<PolygonalSpawnPositionFeature>("UnresolvedRoadSide"),
        ResolvedRoadSideSlot = FeatureSlot.Of<PolygonalSpawnPositionFeature>("ResolvedRoadSide"),
        UnresolvedBuildingDecorationSlot = FeatureSlot.Of<PolygonalSpawnPositionFeature>("UnresolvedBuildingDecoration"),
        ResolvedBuildingDecorationSlot = FeatureSlot.Of<PolygonalSpawnPositionFeature>("ResolvedBuildingDecoration"),
        PremadeBuildingSlot = FeatureSlot.Of<PolygonalSpawnPositionFeature>("PremadeBuilding");

    public readonly float spawnPositionHeight;

    /// <summary>The corners of the covered ground, in scene space.</summary>
    internal readonly Vector3[] Footprint;

    /// <summary>The building to which a door or balcony is attached.</summary>
    public Polygon? House { get; init; }

    public PolygonalSpawnPositionFeature(Vector3 position, Quaternion lookRotation, SpawnClass spawnClass, Vector3[] polygonPoints,
        Vector3 scale, float spawnPositionHeight)
        : this(position, lookRotation, spawnClass, polygonPoints, 0, scale, spawnPositionHeight) { }

    public PolygonalSpawnPositionFeature(Vector3 position, Quaternion lookRotation, SpawnClass spawnClass, Vector3[] polygonPoints, long id,
        Vector3 scale, float spawnPositionHeight) : base(position, lookRotation, spawnClass, id, scale)
    {
        Footprint = polygonPoints;
        this.spawnPositionHeight = spawnPositionHeight;
    }

    /// <summary>The position at the height where the object is created.</summary>
    public Vector3 spawnPosition => position with { Y = spawnPositionHeight };

    // PERF: computed at each call. A dense tile has over ten thousand of these objects, and most polygons are needed by one step only.
    public SimplePolygon polygon => new(Footprint);
    public override Edge[] GetFeatureEdges() => Rings.Edges(Footprint);

    public override FeatureType GetFeatureType => FeatureType.GenericPolygon;
}
