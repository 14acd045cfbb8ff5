using System.Numerics;

namespace Streethaul.Features;

/// <summary>
/// A place with the ground that its object covers. Candidates are unresolved until it is known that nothing else stands there.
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

    /// <summary>The corners of the ground that is covered.</summary>
    internal readonly Vector3[] Footprint;

    /// <summary>The building to whose wall a door or a balcony is fixed.</summary>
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

    /// <summary>The position lifted to the spawn height.</summary>
    public Vector3 spawnPosition => position with { Y = spawnPositionHeight };

    // PERF: made anew. A dense tile has over ten thousand of these places, and kept for each whatever a step had asked once.
    public SimplePolygon polygon => new(Footprint);
    public override Edge[] GetFeatureEdges() => Rings.Edges(Footprint);

    public override FeatureType GetFeatureType => FeatureType.GenericPolygon;
}
