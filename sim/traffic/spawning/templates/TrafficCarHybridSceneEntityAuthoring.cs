using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>A traffic car whose scene object drives by its own physics while the player can see it.</summary>
public sealed class TrafficCarHybridSceneEntityAuthoring : TrafficCarEntityAuthoring
{
    /// <summary>Degrees.</summary>
    public float maxSteeringAngle = 40;

    /// <summary>Whether the scene object follows smoothly while the entity moves it.</summary>
    public bool interpolate = true;

    public float MaxSteeringAngle { get => maxSteeringAngle; set => maxSteeringAngle = value; }

    public TrafficCarHybridSceneEntityAuthoring() => hybridScene = true;

    protected internal override void AddComponents(EntityManager entities, Entity car)
    {
        base.AddComponents(entities, car);
        entities.Add(car, new CustomSteeringData(maxSteeringAngle));
        entities.Add(car, new SceneAdapterComponent { Interpolate = interpolate });
        entities.Add<SceneAdapterInputComponent>(car);
        entities.AddDisabled<UpdateInputTag>(car);
        entities.Add<TrafficSceneMovementDisabled>(car);
        HybridEntityUtils.AddAuthoringComponents(entities, car);
    }
}
