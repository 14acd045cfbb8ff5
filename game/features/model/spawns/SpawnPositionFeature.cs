using System.Numerics;

namespace Streethaul.Features;

/// <summary>A place at which the visualization puts one object: a lamp, a tree, a fence.</summary>
public class SpawnPositionFeature : Feature, IProximityActor, ILODActor
{
    public static readonly FeatureSlot RoadSideSlot = FeatureSlot.Of<SpawnPositionFeature>("RoadSide"),
        LandcoverSlot = FeatureSlot.Of<SpawnPositionFeature>("Landcover");

    public readonly Vector3 position;

    /// <summary>Added to the model's own scale.</summary>
    public readonly Vector3 scale;
    public readonly Quaternion lookRotation;

    /// <summary>The object that stands here now; set and cleared by the visualization.</summary>
    public SceneObject? spawnedObject;
    public readonly SpawnClass spawnClass;

    public SpawnPositionFeature(Vector3 position, Quaternion lookRotation, SpawnClass spawnClass, Vector3 scale)
        : this(position, lookRotation, spawnClass, 0, scale) { }

    public SpawnPositionFeature(Vector3 position, Quaternion lookRotation, SpawnClass spawnClass, long id, Vector3 scale)
        : base(position, id)
    {
        this.position = position;
        this.lookRotation = lookRotation;
        this.spawnClass = spawnClass;
        this.scale = scale;
    }

    /// <summary>
    /// Chooses among the looks of its class. It follows from the place, so it doesn't matter in which order things are shown.
    /// </summary>
    public int Look => (int)new MapRandom((long)position.X, (long)position.Z).Next(0, 1 << 16);

    public override FeatureType GetFeatureType => FeatureType.Point;
    public override Edge[]? GetFeatureEdges() => null;
    public virtual void OffsetPosition(Vector3 offset) { }
    public virtual float ProximityCheck(Vector3 referencePosition) => Vector3.DistanceSquared(referencePosition, position);
    public virtual void CalculateBounds() { }
    public virtual bool IsInProximity { get; set; }
}
