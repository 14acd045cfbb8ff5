/*
 * Turns a car template into one that fits its entity type and the city's features. BakeAll gathers
 * the settings once, has Bake run a TemplateConversion for each template and then plays back the
 * shared command buffer. Decisions read the entity manager while changes go to the buffer, so a
 * step can't see what an earlier step added or removed. A new condition must therefore rest on the
 * template as it was before, or on the settings. Whoever calls Bake directly has to play the
 * buffer back.
 */
using Streethaul.Sim.Culling;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>The settings that decide how templates are converted.</summary>
public sealed class TrafficConversionSettings(EntityManager entities)
{
    /// <summary>
    /// The singletons are looked up while the object is built, so one object can serve all
    /// templates of a pass.
    /// </summary>
    public TrafficCommonSettingsConfigBlob Common { get; } = entities.Singleton<TrafficCommonSettingsConfigBlobReference>().Reference;
    public TrafficSettingsConfigBlob Driving { get; } = entities.Singleton<TrafficSettingsConfigBlobReference>().Reference;
    public TrafficGeneralSettingsData Features { get; } = entities.Singleton<TrafficGeneralSettingsReference>().Config;
    public PedestrianGeneralSettingsData People { get; } = entities.Singleton<PedestrianGeneralSettingsReference>().Config;
    /// <summary>
    /// False if the scene has no PedestrianSettingsReference, so the conversion also works without
    /// one.
    /// </summary>
    public bool PedestriansHavePhysics { get; } = entities.TryGetSingleton(out PedestrianSettingsReference people) && people.Config.Physics;
    public TrafficRailConfig Rail { get; } = entities.Singleton<TrafficRailConfigReference>().Config;
    public TrafficCollisionConfig Collision { get; } = entities.Singleton<TrafficCollisionConfigReference>().Config;
    public GeneralCoreSettingsData Core { get; } = entities.Singleton<GeneralCoreSettingsDataReference>().Config;
    public CommonGeneralSettingsData Shared { get; } = entities.Singleton<CommonGeneralSettingsReference>().Config;

    public bool HasEntityPhysics => Core.SimulationType != Sim.PhysicsSimulationType.None;
}

/// <summary>Adds to a traffic car's template the components that its entity type and the city's features need.</summary>
public static class TrafficEntityBakingUtils
{
    /// <summary>Records all changes of one template in the command buffer. Its components are read as they were before.</summary>
    public static void Bake(
        EntityCommandBuffer commandBuffer,
        EntityManager entityManager,
        Entity templateEntity,
        TrafficConversionSettings settings) =>
        new TemplateConversion(commandBuffer, entityManager, templateEntity, settings).Convert();

    public static void BakeAll(EntityManager entityManager, Query templates)
    {
        var commands = new EntityCommandBuffer(entityManager);
        var settings = new TrafficConversionSettings(entityManager);
        foreach (var template in templates.ToArray())
            Bake(commands, entityManager, template, settings);
        // Nothing changes before this point, so the conversion of one template can't affect what a
        // later one reads.
        commands.Playback();
    }

    /// <summary>Logs a message if traffic's casts can't hit the car because they use other layers.</summary>
    public static void CheckForPhysicsLayer(
        EntityManager entityManager,
        Entity entity,
        uint belongsTo,
        RaycastConfigReference raycastConfigReference,
        string source,
        string text)
    {
        // Both values are bit masks, and one common bit is enough. A filter of 0b0110 and a
        // belongsTo of 0b0100 share 0b0100, so no message is logged.
        var filter = raycastConfigReference.Config.RaycastFilter;
        if ((filter & belongsTo) != 0)
            return;
        // A bar follows each layer, the last one too: layers 1 and 3 give "1|3|".
        var layers = string.Concat(KelvoEnumExtension.GetIndexLayers(filter).Select(static layer => $"{layer}|"));
        var model = entityManager.Read<CarModelComponent>(entity).Value;
        Log.Info(
            $"{source}. Raycast config casting {layers} doesn't have {text} Model {model} layer {KelvoEnumExtension.LayerToIndex(belongsTo)}");
    }
}

/// <summary>The conversion of one template, step by step.</summary>
readonly struct TemplateConversion(
    EntityCommandBuffer commands,
    EntityManager entities,
    Entity template,
    TrafficConversionSettings settings)
{
    bool IgnoresCulling => entities.Has<IgnoreCullPhysicsTag>(template);
    bool IgnoresAvoidance => entities.Has<TrafficAvoidanceIgnoreTag>(template);
    bool IsWagon => entities.Has<TrafficWagonComponent>(template);
    /// <summary>
    /// The common setting, unless the template opts out with IgnoreCullPhysicsTag. The steps for
    /// physics, wheels and scene movement share this value, so that they agree about a template.
    /// </summary>
    bool CullsPhysics => settings.Common.CullPhysics && !IgnoresCulling;

    public void Convert()
    {
        ConversionChecks.Report(settings);
        var type = EffectiveType();
        AddTypeComponents(type);
        // RemoveBody takes the physics body off this type, which leaves nothing to cull or to get
        // stuck.
        if (type != EntityType.PureEntityNoPhysics)
        {
            AddPhysicsCulling();
            AddStuckAvoidance();
        }
        if (!IsWagon)
            AddFeatures();
        SetHealth();
        if (settings.Core.KelvoSimulation)
            AddWheels();
        if (settings.Features.VehicleLightSupport)
        {
            commands.Add<VehicleLightComponent>(template);
            commands.AddDisabled<VehicleLightUpdateTag>(template);
        }
        SetDrivingSettings();
        SetNavigationObstacle();
        if (settings.Core.KelvoSimulation && settings.Common.DetectObstacleMode == DetectObstacleMode.RaycastOnly)
            CheckLayer();
    }

    void CheckLayer()
    {
        // Reads the collider as it was before the conversion, even if RemoveBody has recorded its
        // removal. A template without one isn't checked.
        if (entities.TryRead(template, out PhysicsCollider body))
            TrafficEntityBakingUtils.CheckForPhysicsLayer(
                entities,
                template,
                1u << body.Value.Layer,
                entities.Singleton<RaycastConfigReference>(),
                "TrafficEntityBakingUtils",
                "traffic car");
    }

    /// <summary>
    /// The fallback comes before the override and wins over it. If the common type is
    /// PureEntitySimplePhysics and the simulation type is None, the result is PureEntityNoPhysics,
    /// whatever type the template names. In the other cases the template's own type, if it has one,
    /// replaces the common one.
    /// </summary>
    EntityType EffectiveType()
    {
        var type = settings.Common.EntityType;
        if (type == EntityType.PureEntitySimplePhysics && !settings.HasEntityPhysics)
            return EntityType.PureEntityNoPhysics;
        return entities.TryRead(template, out VehicleOverrideTypeComponent own) ? own.EntityType : type;
    }

    /// <summary>
    /// PureEntitySimplePhysics has no case because it needs nothing more: TrafficCarEntityAuthoring
    /// has already marked the template as a PureEntity. The hybrid types record another world type
    /// over that.
    /// </summary>
    void AddTypeComponents(EntityType type)
    {
        switch (type)
        {
            case EntityType.HybridEntitySimplePhysics:
            case EntityType.HybridEntityCustomPhysics:
                if (type == EntityType.HybridEntityCustomPhysics)
                    commands.Add<TrafficCustomPhysicsTag>(template);
                commands.Add(template, new WorldEntitySharedType(EntityWorldType.HybridEntity));
                commands.AddDisabled<CopyTransformToSceneObject>(template);
                HybridEntityUtils.AddAuthoringComponents(commands, template);
                commands.Add(template, new CarLoadHullTag { TrafficEntityType = type });
                break;
            case EntityType.PureEntityCustomPhysics:
                commands.Add<TrafficCustomPhysicsTag>(template);
                break;
            case EntityType.PureEntityNoPhysics:
                RemoveBody();
                break;
            case EntityType.HybridEntityScenePhysics:
                AddScenePhysics();
                break;
        }
    }

    void RemoveBody()
    {
        commands.Remove<PhysicsVelocity>(template);
        commands.Remove<PhysicsMass>(template);
        commands.Remove<PhysicsCollider>(template);
        commands.Remove<PhysicsDamping>(template);
        commands.Remove<PhysicsWorldIndex>(template);
        commands.Remove<PhysicsBody>(template);
    }

    void AddScenePhysics()
    {
        var isLinked = entities.Has<HybridLinkedEntityTag>(template);
        commands.Add(template, new WorldEntitySharedType(isLinked ? EntityWorldType.LinkedHybridEntity : EntityWorldType.HybridEntity));
        commands.Add(template, new CarLoadHullTag { TrafficEntityType = EntityType.HybridEntityScenePhysics });
        commands.Add<CopyTransformFromSceneObject>(template);
        if (entities.Has<TrafficSceneMovementDisabled>(template))
        {
            // The tag comes from TrafficCarHybridSceneEntityAuthoring and stays enabled only if
            // physics is culled. The cull state components are needed only then, too.
            commands.SetEnabled<TrafficSceneMovementDisabled>(template, CullsPhysics);
            if (CullsPhysics)
            {
                commands.Add<SceneAdapterCullStateComponent>(template);
                commands.AddDisabled<UpdateCullStateTag>(template);
            }
        }
        if (entities.Has<TransformRef>(template))
            commands.SetEnabled<TransformRef>(template, !settings.Common.CullPhysics);
    }

    void AddPhysicsCulling()
    {
        if (!CullsPhysics)
            return;
        commands.Add<CullPhysicsTag>(template);
        if (settings.Core.KelvoSimulation)
        {
            // A factor of 1 leaves gravity at its normal strength, whereas the default of 0 would
            // switch it off.
            commands.Add(template, new PhysicsGravityFactor { Value = 1 });
            commands.AddDisabled<PhysicsWarmupTag>(template);
        }
        commands.Add<CustomCullPhysicsTag>(template);
    }

    /// <summary>
    /// Both avoidance types use TrafficAvoidanceTag, which starts disabled. Only the simple one
    /// also keeps stuck info; for the advanced one, TrafficCarEntityEditorBakingSystem adds
    /// TrafficObstacleTag.
    /// </summary>
    void AddStuckAvoidance()
    {
        if (!settings.Collision.AvoidStuckedCollision || IsWagon || IgnoresAvoidance)
            return;
        if (settings.Collision.AvoidanceType == AvoidanceType.Simple)
            commands.Add<TrafficSceneStuckInfoComponent>(template);
        commands.AddDisabled<TrafficAvoidanceTag>(template);
    }

    void AddFeatures()
    {
        if (settings.Features.ChangeLaneSupport)
        {
            // A component that the template brings along keeps its values. The start value has to
            // be given, because the default of 0 could be a lane's index and -1 can't.
            if (!entities.Has<TrafficChangeLaneComponent>(template))
                commands.Add(template, new TrafficChangeLaneComponent { ForceLaneIndex = -1 });
            commands.AddDisabled<TrafficChangingLaneEventTag>(template);
        }
        // A template that already has the component is left as it is, and the tag isn't added
        // either.
        if (settings.Common.HasRaycast && !entities.Has<TrafficRaycastObstacleComponent>(template))
        {
            commands.Add<TrafficRaycastObstacleComponent>(template);
            commands.AddDisabled<TrafficRaycastTag>(template);
        }
        AddPedestrianCheck();
        if (settings.Features.AntiStuckSupport)
            commands.Add<TrafficStuckInfoComponent>(template);
        // Leaves the method, so a feature that doesn't depend on avoidance must be added above.
        if (!settings.Features.AvoidanceSupport || IgnoresAvoidance)
            return;
        commands.Add<TrafficAvoidanceComponent>(template);
        commands.Add<RightToGoComponent>(template);
    }

    /// <summary>A trailer follows its car, so it needn't check for pedestrians.</summary>
    void AddPedestrianCheck()
    {
        // Without pedestrians the component is removed from any template that has it. With
        // pedestrians and Calculate, a trailer loses it and another vehicle gets it if it has
        // none; one set by TrafficCarNpcObstacleOverride stays, along with its offset. In the
        // other detect modes the template keeps what it has.
        bool looksOut = entities.Has<TrafficNpcObstacleComponent>(template), hasPeople = settings.People.HasPedestrian;
        var calculates = hasPeople && settings.Common.DetectNpcMode == DetectNpcMode.Calculate;
        if (looksOut && (!hasPeople || calculates && entities.Has<TrailerEntityTag>(template)))
            commands.Remove<TrafficNpcObstacleComponent>(template);
        if (!looksOut && calculates && !entities.Has<TrailerEntityTag>(template))
            commands.Add<TrafficNpcObstacleComponent>(template);
    }

    /// <summary>
    /// Health is never added here, only removed or set. Removal needs Kelvo simulation with health
    /// support off; otherwise a template that has the component gets the common count, even if
    /// health support is off.
    /// </summary>
    void SetHealth()
    {
        if (!settings.Shared.BulletSupport)
            commands.Remove<FactionTypeComponent>(template);
        if (!entities.Has<HealthComponent>(template))
            return;
        if (settings.Core.KelvoSimulation && !settings.Shared.HealthSupport)
            commands.Remove<HealthComponent>(template);
        else
            commands.Set(template, new HealthComponent(settings.Driving.HealthCount));
    }

    /// <summary>Not needed for scene objects, which turn their own wheels.</summary>
    void AddWheels()
    {
        // Must be recorded before CullWheels, which may disable this same tag; the buffer plays
        // its commands in the order they were recorded.
        commands.Add<TrafficWheelsEnabledTag>(template);
        var common = settings.Common;
        // If wheel culling is supported, the wheel system and CullWheels must both be on; if not,
        // the wheels follow the physics culling. With support on but CullWheels off, the wheel
        // buffer is removed. With support off and no physics culling, the wheels stay as they are.
        if (common.CullWheelSupported ? settings.Features.WheelSystemSupport && common.CullWheels : CullsPhysics)
            CullWheels(); // If its physics body isn't culled, the car needs its wheels.
        else if (common.CullWheelSupported)
            commands.Remove<DynamicBuffer<VehicleWheel>>(template);
        commands.Add<CarCollisionComponent>(template);
    }

    void CullWheels()
    {
        commands.Add<CullWheelTag>(template);
        // Without a wheel buffer there is nothing to switch off, so TrafficWheelsEnabledTag stays
        // enabled.
        if (!entities.TryRead<DynamicBuffer<VehicleWheel>>(template, out var wheels))
            return;
        commands.SetEnabled<TrafficWheelsEnabledTag>(template, false);
        // Wheels are entities of their own, so each one's tag is disabled separately, to match the
        // car's.
        foreach (var wheel in wheels)
            commands.SetEnabled<WheelHandlingTag>(wheel.WheelEntity, false);
    }

    /// <summary>A model's own top speed and steering angle have priority over the common ones.</summary>
    void SetDrivingSettings()
    {
        var driving = settings.Driving;
        // Starts from the template's own component, because Set replaces all of it and fields that
        // aren't assigned below would be lost.
        var car = entities.Read<TrafficSettingsComponent>(template);
        // Zero means that the model has no speed of its own. Only the common speed is converted,
        // so a model's own must already be in metres per second.
        if (car.MaxSpeed == 0)
            car.MaxSpeed = SpeedComponent.ToMeterPerSecond(driving.MaxSpeed);
        // The model's own angle comes first, then CustomSteeringData, then the common angle. That
        // last one is in degrees: 45 becomes about 0.785.
        if (car.MaxSteerAngle == 0)
            car.MaxSteerAngle = entities.TryRead(template, out CustomSteeringData own)
                ? own.MaxSteeringAngle
                : float.DegreesToRadians(driving.MaxSteerAngle);
        car.Acceleration = driving.Acceleration;
        car.BackwardAcceleration = driving.BackwardAcceleration;
        car.BrakePower = driving.BrakePower;
        car.SteeringDamping = driving.SteeringDamping;
        car.MaxSteerDirectionAngle = float.DegreesToRadians(driving.MaxSteerDirectionAngle);
        car.OffsetY = entities.TryRead(template, out VehicleBaseOffsetComponent offset) ? offset.Offset : 0;
        // The flags are combined, so both can be set at once. Flags that the template had before
        // are overwritten.
        car.AdditionalSettings = (driving.HasRotationLerp ? TrafficAdditionalSettings.HasRotationLerp : 0)
            | (settings.Rail.LerpTraffic ? TrafficAdditionalSettings.HasRailRotationLerp : 0);
        commands.Set(template, car);
        // The offset now lives in OffsetY, which is 0 for templates that had no such component.
        commands.Remove<VehicleBaseOffsetComponent>(template);
    }

    void SetNavigationObstacle()
    {
        // If obstacles are off, both components are removed. If they are on, only templates with
        // NavMeshObstacleBakingData get them, and others are left unchanged.
        if (!settings.Driving.HasNavMeshObstacle)
        {
            commands.Remove<NavMeshObstacleData>(template);
            commands.Remove<NavMeshObstacleLoadTag>(template);
        }
        else if (entities.TryRead(template, out NavMeshObstacleBakingData baked))
        {
            commands.Add(template, new NavMeshObstacleData(baked));
            commands.Add<NavMeshObstacleLoadTag>(template);
        }
    }
}
