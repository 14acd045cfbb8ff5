/*
 * Turns a traffic car into the player's when he enters it, and clears that role when he leaves.
 * EnterCar notes the old entity's driver and model, lets the base class convert, then applies the
 * driver and engine state to the entity found in CarReferences. ConvertPlayerCar, reached through
 * InitCustomComponents, takes seats, layer and settings from the pool's template and links a newly
 * spawned entity to the same scene object. EnterCar and ExitCar both call Initialize first,
 * because the configs and the sound queue are looked up only there.
 */
using Streethaul.Sim.Culling;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Sound;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Samples;

/// <summary>
/// Converts a car of the traffic to the player's: it gets seats, the player's input and another entity. The engine is started when the
/// player gets in, and stopped when he gets out.
/// </summary>
public sealed class ArcadeSceneCarConverter(
    PlayerCarPool playerCarPool,
    PlayerCarSpawner playerCarSpawner,
    IShootTargetProvider targetProvider,
    INpcInteractCarService npcInteractCarService) : SceneCarConverterBase
{
    const bool AddDriverByDefault = false;

    bool initialized;
    CarIgnitionConfig? ignition;
    CarSharedConfig? soundConfig;
    SoundEventPlaybackSystem.Singleton soundEventQueue;

    protected override EntityWorld World => DefaultWorldHolder.Of(playerCarSpawner.Host);

    bool HasIgnition => ignition is { HasIgnition: true };

    // ---- getting in ----

    public override bool EnterCar(SceneObject enteredCar, CarType newType)
    {
        Initialize();
        // Driver and model are read before the base call, because the conversion can give the car
        // another entity. A car without an entity counts as driven and gets model -1.
        var before = EntityOf(enteredCar);
        var hadDriver = before == Entity.Null || IsDriven(before);
        var model = before == Entity.Null ? -1 : ModelOf(before);
        if (enteredCar.Get<IFactionProvider>() is { } faction)
            faction.FactionType = FactionType.Player;
        var converted = base.EnterCar(enteredCar, newType);
        var entity = enteredCar.Get<CarReferences>()?.RelatedEntity ?? Entity.Null;
        if (!EntityManager.Exists(entity))
            return converted;
        var commands = new EntityCommandBuffer(EntityManager);
        if (model == -1)
        {
            // The model is -1 if there was no old entity or it had no model. In the first case
            // hadDriver is true and nothing more happens; an empty car without a model gets its
            // two tags directly.
            if (hadDriver)
                return converted;
            commands.SetEnabled<CarEngineStartedTag>(entity, true);
            commands.SetEnabled<HasDriverTag>(entity, true);
        }
        else
        {
            // The ignition condition holds only for a car that stood empty. One taken over from a
            // driver gives false, even if the city has ignition.
            InteractCarUtils.EnterCar(
                commands,
                EntityManager,
                soundConfig ?? new(),
                soundEventQueue,
                entity,
                inViewOfCamera: true,
                HasIgnition && !hadDriver,
                model,
                enteredCar.Transform.Position);
            // The template of a player's car brings PlayerTag with it, but a car that wasn't
            // converted may have lost the tag in ExitCar.
            if (!converted)
                commands.Add<PlayerTag>(entity);
        }
        commands.Playback();
        return converted;
    }

    protected override void InitCustomComponents(SceneObject enteredCar, int carModel, CarType newType)
    {
        if (newType == CarType.Player)
            ConvertPlayerCar(enteredCar, carModel, AddDriverByDefault);
    }

    void ConvertPlayerCar(SceneObject car, int carModel, bool addDriver)
    {
        // Without a template for this model, the car keeps its layer and gets no seats, but the
        // entity is still requested below.
        playerCarPool.GetCarGoTemplate(carModel)?.LookAt(car.Scene, template =>
        {
            AddSeats(car, template);

            // Drivers of the traffic detect the player's cars by their layer.
            car.Layer = template.Layer;
            car.Get<Collider>()?.Changed();
            car.Get<IVehicleSettingsSync>()?.Sync(template.Get<IVehicleSettingsSync>()!);
            return true;
        });
        var entity = playerCarSpawner.SpawnEntity(carModel, addDriver);
        if (entity != Entity.Null)
        {
            HybridEntityUtils.SetEntity(EntityManager, car, entity, enableComponent: true);
            EntityManager.Add(entity, new RigidBodyRef { Value = car.Get<Body>() });
            // The spawner is told only the model and the driver, so the car's pose has to be
            // copied to the entity here.
            EntityManager.Write<LocalTransform>(entity) = LocalTransform.At(car.Transform.Position, car.Transform.Rotation);
            if (car.Get<HealthBehaviourBase>() is { } health)
                health.OnDeathEffectFinished += _ => PoolEntityUtils.DestroyEntity(EntityManager, entity);
        }
        var references = car.Add<CarReferences>();
        // EnterCar reads the entity back from these references after the conversion. If none was
        // spawned, this is Entity.Null and EnterCar stops early.
        references.Initialize(entity, car.Transform.Position, car.Transform.Rotation, CullState.Uninitialized, cullPhysics: false);
        car.Add<PlayerHybridInputControl>(input => input.SetEntityRef(references));
        car.Add<PlayerActor>(actor => actor.CurrentActorType = PlayerActorType.Car);
        car.Get<ArcadeVehicleController>()?.InitInput();
    }

    /// <summary>Takes the seats from the template of the player's car of this model, and puts them into the car.</summary>
    void AddSeats(SceneObject car, SceneObject template)
    {
        // The parent of the driver's seat is taken as the root of the seats, so whatever else
        // hangs under it moves along.
        if (template.Get<CarSlots>() is not { DriverSlot.Transform.Parent: { } seats })
            return;
        seats.SetParent(car.Transform, keepWorld: false);
        seats.LocalPosition = Vector3.Zero;
        seats.LocalRotation = Quaternion.Identity;
        var slots = car.Add<CarSlots>();
        slots.InitSlots();
        slots.Initialize(npcInteractCarService);
        car.Add<PlayerNpcCarBehaviour>(shooters => shooters.Initialize(targetProvider));
    }

    // ---- getting out ----

    public override void ExitCar(SceneObject exitCar, CarType newType)
    {
        Initialize();
        if (exitCar.Get<IFactionProvider>() is { } faction)
            faction.FactionType = FactionType.Undefined;
        var entity = EntityOf(exitCar);
        var model = ModelOf(entity);
        if (model == -1)
            return;
        if (soundConfig is not null)
            InteractCarUtils.ExitCar(soundConfig, soundEventQueue, exitCar.Transform.Position, model);
        var commands = new EntityCommandBuffer(EntityManager);
        if (HasIgnition)
            InteractCarUtils.StopEngine(commands, entity, removeDriverAfter: true);
        commands.SetEnabled<HasDriverTag>(entity, false);
        // From the playback on, queries for PlayerTag no longer match this car.
        commands.Remove<PlayerTag>(entity);
        commands.Playback();
    }

    // ---- settings of the city ----

    void Initialize()
    {
        if (initialized)
            return;
        // Set before the lookups, so a config missing at the first call is not searched for again.
        // Without an ignition config, HasIgnition stays false.
        initialized = true;
        if (World.TryToGetConfig(out CarIgnitionConfigReference engines))
            ignition = engines.Config;
        if (World.TryToGetConfig(out CarSharedDataConfigReference cars))
            soundConfig = cars.Config;
        EntityManager.TryGetSingleton(out soundEventQueue);
    }

    static Entity EntityOf(SceneObject car) => car.Get<IHybridEntityRef>()?.RelatedEntity ?? Entity.Null;
    int ModelOf(Entity car) => EntityManager.TryRead(car, out CarModelComponent model) ? model.Value : -1;
    /// <summary>
    /// Has comes first, so IsEnabled is asked only of entities that have the tag.
    /// </summary>
    bool IsDriven(Entity car) => EntityManager.Has<HasDriverTag>(car) && EntityManager.IsEnabled<HasDriverTag>(car);
}
