using System.Numerics;

namespace Streethaul.Features;

/// <summary>A place with the ground that its object covers. Candidates are unresolved until it is known that nothing else stands there.</summary>
public sealed class PolygonalSpawnPositionFeature : SpawnPositionFeature
{
    public static readonly FeatureSlot
        UnresolvedRoadSideSlot = FeatureSlot.Of<PolygonalSpawnPositionFeature>("UnresolvedRoadSide"),
        ResolvedRoadSideSlot = FeatureSlot.Of<PolygonalSpawnPositionFeature>("ResolvedRoadSide"),
        UnresolvedBuildingDecorationSlot = FeatureSlot.Of<PolygonalSpawnPositionFeature>("UnresolvedBuildingDecoration"),
        ResolvedBuildingDecorationSlot = FeatureSlot.Of<PolygonalSpawnPositionFeature>("ResolvedBuildingDecoration"),
        PremadeBuildingSlot = FeatureSlot.Of<PolygonalSpawnPositionFeature>("PremadeBuilding");

    /// <summary>The position lifted to the spawn height.</summary>
    public readonly Vector3 spawnPosition;
    public readonly float spawnPositionHeight;
    public readonly SimplePolygon polygon;

    /// <summary>The building to whose wall a door or a balcony is fixed.</summary>
    public Polygon? House { get; init; }

    public PolygonalSpawnPositionFeature(Vector3 position, Quaternion lookRotation, SpawnClass spawnClass, Vector3[] polygonPoints,
        Vector3 scale, float spawnPositionHeight) : this(position, lookRotation, spawnClass, polygonPoints, 0, scale, spawnPositionHeight) { }

    public PolygonalSpawnPositionFeature(Vector3 position, Quaternion lookRotation, SpawnClass spawnClass, Vector3[] polygonPoints, long id,
        Vector3 scale, float spawnPositionHeight) : base(position, lookRotation, spawnClass, id, scale)
    {
        polygon = new SimplePolygon(polygonPoints);
        spawnPosition = position with { Y = spawnPositionHeight };
        this.spawnPositionHeight = spawnPositionHeight;
    }

    public override FeatureType GetFeatureType => FeatureType.GenericPolygon;
    public override Edge[] GetFeatureEdges() => polygon.polygonEdges;
}
