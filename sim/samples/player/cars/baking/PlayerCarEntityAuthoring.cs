using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Samples;

/// <summary>Marks an authored object as the template of a car that the player drives.</summary>
public class PlayerCarEntityAuthoring : CarEntityAuthoringBase
{
    protected internal override void AddComponents(EntityManager entities, Entity car)
    {
        base.AddComponents(entities, car);
        AddPlayerComponents(entities, car);
    }

    public void SetPlayer()
    {
        factionType = FactionType.Player;
        carType = CarType.Player;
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
        entities.Add(car, TrafficNpcObstacleComponent.OfPlayer);
        entities.AddDisabled<CarEngineProcessTag>(car);
        entities.AddDisabled<CarCustomEnginePitchTag>(car);
        entities.Add(car, new WorldEntitySharedType(EntityWorldType.HybridEntity));

        // These values replace those of the authored object.
        entities.Add(car, new CarTypeComponent { CarType = CarType.Player });
        entities.Add(car, new FactionTypeComponent { Value = FactionType.Player });
        HybridEntityUtils.AddAuthoringComponents(entities, car);
    }
}

/// <summary>The template of a car whose hull is moved by its own physics.</summary>
public sealed class PlayerCarHybridSceneAuthoring : PlayerCarEntityAuthoring
{
    /// <summary>
    /// The id is always the component's own, because the hull from which it could be derived doesn't exist during the baking.
    /// </summary>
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

/// <summary>Marks the player and his cars. Triggers notice him only on foot.</summary>
public struct PlayerPhysicsShapeComponent;

/// <summary>Marks templates to which the components that depend on the settings have yet to be added.</summary>
[BakingOnly]
public struct PlayerCarEntityBakingTag;
