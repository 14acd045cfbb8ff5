using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Streethaul.Sim.Vehicles.Wheels;

namespace Streethaul.Sim.Samples;

/// <summary>
/// Converts cars that are entities: a car of the traffic becomes the player's, or the player's car is replaced by one of the traffic.
/// </summary>
public sealed class CarConvertService(PlayerCarSpawner playerCarSpawner) : ICarConverter
{
    EntityWorld World => DefaultWorldHolder.Of(playerCarSpawner.Host);
    EntityManager Entities => World.Entities;

    /// <returns>
    /// The hull of the player's car. Null if a car of the traffic was spawned; the caller then has to remove the old car.
    /// </returns>
    public SceneObject? ConvertCar(EntityCommandBuffer commandBuffer, Entity oldEntity, CarType newType)
    {
        if (Entities.Read<CarTypeComponent>(oldEntity).CarType == newType)
            return Entities.Read<SceneObjectRef>(oldEntity).GetValue();
        var model = Entities.Read<CarModelComponent>(oldEntity).Value;
        switch (newType)
        {
            case CarType.Traffic:
                SpawnTraffic(oldEntity, model);
                return null;
            case CarType.Player:
                return GiveToPlayer(commandBuffer, oldEntity, model);
            default:
                return null;
        }
    }

    void SpawnTraffic(Entity car, int model)
    {
        var health = Entities.TryRead(car, out HealthComponent healthComponent) ? healthComponent.Value : 0;
        var pose = Entities.Read<LocalTransform>(car);
        var velocity = Entities.Read<VelocityComponent>(car).Value;
        World.GetOrCreate<TrafficSpawnerSystem>().Spawn(model, pose.Position, pose.Rotation, velocity, health,
            hasDriver: false, hasStoppingEngine: Entities.Has<CarEngineStartedTag>(car));
    }

    SceneObject? GiveToPlayer(EntityCommandBuffer commands, Entity car, int model)
    {
        RemoveTrafficBody(commands, car);
        commands.Remove<TrafficTag>(car);
        commands.Add<CopyTransformToSceneObject>(car);
        commands.SetEnabled<CopyTransformToSceneObject>(car, true);
        commands.Add<TransformRef>(car);
        commands.Add<SceneObjectRef>(car);
        commands.Set(car, default(SpeedComponent));
        commands.Add<TrafficCustomRaycastTargetTag>(car);
        commands.SetEnabled<TrafficCustomRaycastTargetTag>(car, true);
        commands.Add(car, new FactionTypeComponent { Value = FactionType.Player });
        commands.Set(car, new CarTypeComponent { CarType = CarType.Player });
        var hull = playerCarSpawner.SpawnHullAndBindEntity(model, car, commands);
        var pose = Entities.Read<LocalTransform>(car);
        // The hull is placed at once. Otherwise the wheels would be visible without the car's body for a moment.
        hull?.Transform.Place(pose.Position, pose.Rotation);
        var template = playerCarSpawner.GetTemplateEntity(model);
        if (template != Entity.Null)
            CloneTemplateParameters(commands, car, template);
        return hull;
    }

    /// <summary>Removes the car's visible body, which the hull of the player's car replaces.</summary>
    void RemoveTrafficBody(EntityCommandBuffer commands, Entity car)
    {
        if (Entities.TryRead(car, out CarRelatedHullComponent body) && Entities.Has<MeshInstance>(body.HullEntity))
            commands.Remove<MeshInstance>(body.HullEntity);
        if (Entities.TryRead(car, out SceneObjectRef hull) && hull.GetValue() is { } old)
            ObjectPoolHelper.ReturnToPool(old);
        if (Entities.Has<CarLoadHullTag>(car))
            commands.SetEnabled<CarLoadHullTag>(car, false);
        commands.Set(car, new WorldEntitySharedType(EntityWorldType.HybridEntity));
    }

    /// <summary>Copies the driving characteristics, which may be different for the player's car of the same model.</summary>
    bool CloneTemplateParameters(EntityCommandBuffer commands, Entity car, Entity template)
    {
        if (Entities.TryRead(template, out PhysicsCollider body) && Entities.Has<PhysicsCollider>(car))
            commands.Set(car, body);
        if (!Entities.Has<VehicleEngine>(car))
            return false;
        commands.Set(car, Entities.Read<VehicleEngine>(template));
        commands.Set(car, Entities.Read<CustomVehicleData>(template));
        commands.Set(car, Entities.Read<CustomSteeringData>(template));
        var wheels = Entities.Buffer<VehicleWheel>(car);
        var templateWheels = Entities.Buffer<VehicleWheel>(template);
        for (var i = 0; i < Math.Min(wheels.Length, templateWheels.Length); i++)
            commands.Set(wheels[i].WheelEntity, Entities.Read<WheelBrakes>(templateWheels[i].WheelEntity));
        return true;
    }
}
