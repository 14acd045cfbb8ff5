using Streethaul.Sim.Hybrid;

namespace Streethaul.Sim.Traffic;

// For trains that are scene objects. In the pool, a train and its wagons are one object. On the rails, they are separate.

/// <summary>On the first vehicle of the train.</summary>
public sealed class TrainRuntimeAuthoring : SceneComponent, IRuntimeEntityComponentSetProvider, IRuntimeInitEntity, IHybridLinkEntity
{
    EntityManager entities = null!;
    Entity train;

    /// <summary>Metres between the bodies of two vehicles.</summary>
    public float WagonOffset { get; set; } = 0.5f;

    /// <summary>The wagons from front to back.</summary>
    public List<TrainWagonRuntimeAuthoring> Wagons { get; } = [];

    public ComponentType[] GetComponentSet() =>
    [
        ComponentType.Of<TrainTag>(), ComponentType.Of<TrainDataComponent>(), ComponentType.Of<TrainComponent>(),
        ComponentType.Of<DynamicBuffer<TrafficWagonElement>>(), ComponentType.Of<TrailerEntityTag>(),
    ];

    /// <summary>Called for a train that creates its own entity. Wagons below the train get theirs afterwards.</summary>
    public void Initialize(EntityManager entityManager, SceneObject root, Entity entity)
    {
        entityManager.Write<TrainDataComponent>(entity) = new TrainDataComponent { WagonOffset = WagonOffset };
        entityManager.Write<TrainComponent>(entity) = new TrainComponent { IsParent = true };
        entities = entityManager;
        train = entity;
        foreach (var wagon in Wagons)
        {
            var reference = wagon.Get<IHybridEntityRef>()!;
            reference.OnEntityInitialized -= LinkWagons;
            reference.OnEntityInitialized += LinkWagons;
        }
        LinkWagons(entity);
    }

    /// <summary>Links all wagons that have an entity.</summary>
    void LinkWagons(Entity created)
    {
        if (!entities.Exists(train))
            return;
        var wagons = new DynamicBuffer<TrafficWagonElement>();
        var previous = train;
        foreach (var wagon in Wagons)
        {
            if (wagon.Get<IHybridEntityRef>() is not { HasEntity: true, RelatedEntity: var next })
                continue;
            wagons.Add(new TrafficWagonElement { Entity = next });
            entities.Write<TrainComponent>(next) = new TrainComponent { NextEntity = previous };
            entities.Write<TrafficWagonComponent>(next) = new TrafficWagonComponent { OwnerEntity = train };
            previous = next;
        }
        entities.Write<DynamicBuffer<TrafficWagonElement>>(train) = wagons;
    }

    void IHybridLinkEntity.Destroy()
    {
        foreach (var wagon in Wagons)
        {
            wagon.Transform.SetParent(Transform);
            wagon.Object.SetActive(true);
        }
    }
}

/// <summary>On each wagon of the train.</summary>
public sealed class TrainWagonRuntimeAuthoring : SceneComponent, IRuntimeEntityComponentSetProvider, IRuntimeInitEntity
{
    public Body? rb;
    public Body? Rb { get => rb; set => rb = value; }

    public ComponentType[] GetComponentSet() =>
    [
        ComponentType.Of<TrainTag>(),
        ComponentType.Of<TrainComponent>(),
        ComponentType.Of<TrafficWagonComponent>(),
        ComponentType.Of<CustomTrainTag>(),
        ComponentType.Of<TrafficCustomMovementTag>(),
        ComponentType.Of<TrafficCustomApproachTag>(),
    ];

    public void Initialize(EntityManager entityManager, SceneObject root, Entity entity) =>
        entityManager.SetEnabled<TrafficCustomMovementTag>(entity, true);

    public void Reset() => rb = Get<Body>();
}
