using System.Numerics;

namespace Streethaul.Features;

/// <summary>The position of one object, such as a lamp, a tree or a fence.</summary>
public class SpawnPositionFeature : Feature, IProximityActor, ILODActor
{
    public static readonly FeatureSlot RoadSideSlot = FeatureSlot.Of<SpawnPositionFeature>("RoadSide"),
        LandcoverSlot = FeatureSlot.Of<SpawnPositionFeature>("Landcover");

    public readonly Vector3 position;

    /// <summary>This is added to the scale of the object's model.</summary>
    public readonly Vector3 scale;
    public readonly Quaternion lookRotation;

    /// <summary>The scene object that is shown at this position. The visualization sets it.</summary>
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
    /// A random number that selects one of the models of the object's class. It depends only on the position, so the same model appears
    /// each time.
    /// </summary>
    public int Look => (int)new MapRandom((long)position.X, (long)position.Z).Next(0, 1 << 16);

    public override FeatureType GetFeatureType => FeatureType.Point;
    public override Edge[]? GetFeatureEdges() => null;
    public virtual void OffsetPosition(Vector3 offset) { }
    public virtual float ProximityCheck(Vector3 referencePosition) => Vector3.DistanceSquared(referencePosition, position);
    public virtual void CalculateBounds() { }
    public virtual bool IsInProximity { get; set; }
}
