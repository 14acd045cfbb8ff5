using Streethaul.Sim.Culling;
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim.Vehicles;

/// <summary>Provides the id of a car's model.</summary>
public interface ICarIDProvider
{
    string? ID { get; }
}

public enum BoundsSourceType
{
    EntityPhysicsShape = 0,
    HullMesh = 2,
    Custom = 3,
}

/// <summary>Turns an authored object into a car: sets its model and bounding box, and adds the components that all cars have.</summary>
public class CarEntityAuthoringBase : SceneComponent, ICarIDProvider
{
    /// <summary>Whether <see cref="id"/> is used instead of the name of the hull's mesh.</summary>
    public bool customID;
    public string? id;
    public MeshRenderer? hullMeshRenderer;
    public BoxCollider? physicsShape;

    /// <summary>Whether a scene object moves the car by its own physics.</summary>
    public bool hybridScene;
    public FactionType factionType;
    public CarType carType;
    public BoundsSourceType boundsSourceType;

    // The custom bounding box, in metres.
    public Vector3 boundsSize = new(2, 2, 4);
    public Vector3 boundsCenter = new(0, 0.7f, 0);

    /// <summary>The colour in which a custom box is drawn while debug lines are on.</summary>
    public Color boundsColor = Color.White;

    public virtual bool CustomID
    {
        get => customID;
        set
        {
            customID = value;
            OnIDChanged();
        }
    }

    /// <summary>An empty custom id counts as the name of the mesh. Otherwise, the car's model couldn't be found.</summary>
    public virtual string? ID { get => customID && !string.IsNullOrEmpty(id) ? id : MeshId; set => id = value; }
    public string? MeshId => hullMeshRenderer is null ? "" : hullMeshRenderer.Mesh?.Name;
    public BoundsSourceType CurrentBoundsSourceType => hybridScene ? BoundsSourceType.Custom : boundsSourceType;
    public bool CustomBounds => CurrentBoundsSourceType == BoundsSourceType.Custom;

    /// <summary>Call it after <see cref="customID"/> was set directly.</summary>
    public void OnIDChanged()
    {
        if (customID && string.IsNullOrEmpty(id) && hullMeshRenderer is not null)
            ID = MeshId;
    }

    protected override void EachFrame()
    {
        if (DebugDraw.IsOn && CustomBounds)
            BoxCastExtension.DrawBox(Transform.ToWorld(boundsCenter), boundsSize / 2, Transform.Rotation, boundsColor);
    }

    public void SetCustomBounds(Bounds bounds, bool setCustomType)
    {
        boundsSize = bounds.Size;
        boundsCenter = bounds.Center;
        if (setCustomType)
            boundsSourceType = BoundsSourceType.Custom;
    }

    /// <summary>The car's bounding box, relative to the car's origin.</summary>
    public Bounds GetBounds() => CurrentBoundsSourceType switch
    {
        BoundsSourceType.Custom => new Bounds(boundsCenter, boundsSize),
        BoundsSourceType.HullMesh when hullMeshRenderer is { Mesh: { } mesh } => HullBounds(mesh),
        BoundsSourceType.EntityPhysicsShape when physicsShape is not null => new Bounds(physicsShape.Center, physicsShape.Size),
        _ => default,
    };

    Bounds HullBounds(Mesh mesh)
    {
        var inWorld = mesh.Bounds.Transformed(hullMeshRenderer!.Transform.World);
        return new Bounds(inWorld.Center - Transform.Position, inWorld.Size);
    }

    /// <summary>Adds the car's components to an entity. Derived classes add more.</summary>
    protected internal virtual void AddComponents(EntityManager entities, Entity car)
    {
        entities.Add(
            car,
            ComponentType.Of<CarTag>(),
            ComponentType.Of<AliveTag>(),
            ComponentType.Of<ObstacleTag>(),
            ComponentType.Of<VelocityComponent>(),
            ComponentType.Of<HasDriverTag>(),
            ComponentType.Of<CarEngineStartedTag>(),
            ComponentType.Of<CarModelComponent>());
        entities.Add(car, CullComponentsExtension.GetComponentSet());
        entities.Add(car, new FactionTypeComponent { Value = factionType });
        entities.Add(car, new CarTypeComponent { CarType = carType });
        PoolEntityUtils.AddPoolComponents(entities, car);
        var bounds = GetBounds();
        entities.Add(car, new CrowdAgentBaking { Type = AgentType.Car, Extents = new(bounds.Extents.X, bounds.Extents.Z) });
        entities.Add(car, new BoundsComponent { Extents = bounds.Extents, Center = bounds.Center });
    }
}

/// <summary>Bakes all kinds of cars.</summary>
sealed class CarEntityAuthoringBaseBaker : Baker<CarEntityAuthoringBase>
{
    protected override void Bake(CarEntityAuthoringBase authored)
    {
        var car = GetEntity();
        authored.AddComponents(Entities, car);
        if (!authored.hybridScene)
            AddComponent(car, new CarRelatedHullComponent { HullEntity = GetEntity(authored.hullMeshRenderer) });
    }
}
