using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Samples;

/// <summary>The template of a car that the player drives.</summary>
public class PlayerCarEntityAuthoring : CarEntityAuthoringBase
{
    protected internal override void AddComponents(EntityManager entities, Entity car)
    {
        base.AddComponents(entities, car);
        AddPlayerComponents(entities, car);
    }

    static void AddPlayerComponents(EntityManager entities, Entity car)
    {
        entities.Add(car,
        [
            ComponentType.Of<PlayerTag>(),
            ComponentType.Of<PlayerPhysicsShapeComponent>(),
            ComponentType.Of<SpeedComponent>(),
            ComponentType.Of<PlayerCarEntityBakingTag>(),
            ComponentType.Of<TrafficCustomRaycastTargetTag>(),
            ComponentType.Of<CarIgnitionData>(),
            ComponentType.Of<CarIgnitionRequestData>(),
        ]);
        entities.Add(car, new TrafficObstacleTag { ObstacleType = TrafficObstacleType.Player });
        entities.AddDisabled<CarEngineProcessTag>(car);
        entities.AddDisabled<CarCustomEnginePitchTag>(car);
        entities.Add(car, new WorldEntitySharedType(EntityWorldType.HybridEntity));

        // Whatever the authored object says.
        entities.Add(car, new CarTypeComponent { CarType = CarType.Player });
        entities.Add(car, new FactionTypeComponent { Value = FactionType.Player });
        HybridEntityUtils.AddAuthoringComponents(entities, car);
    }
}

/// <summary>The template of a car that the player drives by the physics of its hull.</summary>
public sealed class PlayerCarHybridSceneAuthoring : PlayerCarEntityAuthoring
{
    /// <summary>Its hull's mesh isn't there when it is baked, so the id is always its own.</summary>
    public override bool CustomID { get => true; set => customID = value; }
    public override string? ID { get => id; set => id = value; }

    public PlayerCarHybridSceneAuthoring() => hybridScene = true;

    protected internal override void AddComponents(EntityManager entities, Entity car)
    {
        base.AddComponents(entities, car);
        entities.Add<RigidBodyRef>(car);
        entities.Add<InputComponent>(car);
    }
}

/// <summary>The car's body belongs to the player, as far as triggers are concerned.</summary>
public struct PlayerPhysicsShapeComponent;

/// <summary>Marks templates that have yet to get what depends on the settings.</summary>
[BakingOnly]
public struct PlayerCarEntityBakingTag;

/// <summary>Has a car start with the player at the wheel and its engine running.</summary>
public sealed class PlayerCarInputAuthoring : SceneComponent;

sealed class PlayerCarInputAuthoringBaker : Baker<PlayerCarInputAuthoring>
{
    protected override void Bake(PlayerCarInputAuthoring authored)
    {
        var car = GetEntity();
        AddComponent<PlayerTag>(car);
        AddComponent<CarEngineStartedTag>(car);
        AddComponent<VehicleInputReader>(car);
        AddComponent<HasDriverTag>(car);
    }
}
