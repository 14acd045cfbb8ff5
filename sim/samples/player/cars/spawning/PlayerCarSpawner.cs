/*
 * Turns the index of a car model into a car by taking a hull from PlayerCarPool, instantiating the
 * entity template with the same index and binding the two. The Spawn overloads build on one
 * another: the one that returns the entity binds the car, the next one places it, and the last one
 * adds health and velocity. SpawnHullAndBindEntity needs no template, because it binds a hull to
 * an entity that exists already. These paths first run the parameterless Initialize, which fills
 * the templates and the configuration that the later steps read. The binding goes through a
 * command buffer, so it is complete only after the playback.
 */
using Streethaul.Sim.Culling;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Samples;

/// <summary>
/// Spawns the player's cars. Each consists of an entity, with health, driver and engine, and a hull, which is the visible scene object with
/// the seats.
/// </summary>
public sealed class PlayerCarSpawner : SceneComponent
{
    /// <summary>The templates by the indexes of their car models.</summary>
    readonly Dictionary<int, Entity> templateEntities = [];

    /// <summary>
    /// Has its default value until Initialize has run. IsHybridScene and the choice of velocity
    /// depend on it, so they mustn't be used before.
    /// </summary>
    GeneralCoreSettingsDataReference generalConfig;
    bool isInitialized;
    PlayerCarPool? playerCarPool;
    /// <summary>
    /// Until Construct is called, hulls are given these two Empty objects, so BindEntity has
    /// something other than null to pass on.
    /// </summary>
    IShootTargetProvider targetProvider = new EmptyTargetProvider();
    INpcInteractCarService npcInteractCarService = new EmptyInteractCarService();

    /// <summary>
    /// Only the parameterless Spawn uses it, and it takes the position but not the rotation.
    /// Without a spawn point, the car appears at the world's origin.
    /// </summary>
    public Transform? spawnPoint;
    public VehicleDataHolder? vehicleDataHolder;

    /// <summary>Whether the scene's own hulls are used, which create their entities themselves.</summary>
    public bool customPlayerTemplate;

    /// <summary>Whether successful steps are logged as well.</summary>
    public bool log;

    EntityManager Entities => DefaultWorldHolder.Of(Host).Entities;
    bool IsHybridScene => generalConfig.Config.WorldSimulationType == WorldSimulationType.HybridScene;

    public void Construct(PlayerCarPool playerCarPool, IShootTargetProvider targetProvider, INpcInteractCarService npcInteractCarService)
    {
        this.playerCarPool = playerCarPool;
        this.targetProvider = targetProvider;
        this.npcInteractCarService = npcInteractCarService;
    }

    /// <summary>
    /// Collects the templates of the player's cars. Only the first call has an effect. Whatever spawns a car calls this method first.
    /// </summary>
    public void Initialize()
    {
        if (isInitialized)
            return;
        // Set before the work starts, and never reset. Template containers that appear after the
        // first call are therefore not collected.
        isInitialized = true;
        Log("PlayerCarSpawner. Starting init");
        generalConfig = Entities.Singleton<GeneralCoreSettingsDataReference>();
        foreach (var container in Entities.Query().All<PlayerCarTemplateContainer>().ToArray())
        {
            var (template, model) = Entities.Read<PlayerCarTemplateContainer>(container);
            // A container with model -1 is skipped. If two containers have the same model, say 4,
            // the first one found stays and the second is ignored without a message.
            if (model == -1 || !templateEntities.TryAdd(model, template))
                continue;
            Log($"PlayerCarSpawner. CarModel [{model}] '{GetVehicleName(model)}' entity added to pool");
        }
    }

    // ---- spawning ----

    public void Spawn() => Spawn(0, spawnPoint?.Position ?? Vector3.Zero, Quaternion.Identity, hasDriver: false);
    /// <summary>
    /// Sets no pose. Use an overload with a position if the car has to stand at a certain place.
    /// </summary>
    public SceneObject? Spawn(int carModel, bool hasDriver) => Spawn(carModel, out _, hasDriver);

    /// <summary>Returns the hull and its entity. For an unknown model, they are null and Entity.Null.</summary>
    public SceneObject? Spawn(int carModel, out Entity entity, bool hasDriver)
    {
        Initialize();
        Log($"PlayerCarSpawner. Trying to spawn [{carModel}] '{GetVehicleName(carModel)}'");
        entity = Entity.Null;
        if (PopHull(carModel) is not { } hull)
            return null;
        // The template may be missing even though the pool has a hull. Then the hull is returned
        // all the same and entity is Entity.Null, so callers have to check both.
        Initialize(hull, carModel, out entity, hasDriver, addPlayerTag: true);
        return hull;
    }

    public SceneObject? Spawn(int carModel, Vector3 position, Quaternion rotation, bool hasDriver)
    {
        if (Spawn(carModel, out var entity, hasDriver) is not { } hull)
            return null;
        // Entity.Null means that no template was found, so there is no entity to place.
        if (entity != Entity.Null)
        {
            var pose = LocalTransform.At(position, rotation);
            Entities.Write<LocalTransform>(entity) = pose;
            // The hull is placed by this matrix before the matrices are calculated again.
            Entities.Write<LocalToWorld>(entity).Value = pose.ToMatrix();
            // A new entity is a copy of its template, and so is its earlier pose. Both poses have
            // to agree, or the car would seem to have come from the template's place to this one.
            if (Entities.Has<PoseBefore>(entity))
                Entities.Write<PoseBefore>(entity) = new PoseBefore { Position = position, Rotation = rotation };
        }
        // In a hybrid scene the hull has a body of its own, so the scene object and the body are
        // placed here too, and not only the entity.
        if (IsHybridScene)
        {
            hull.Transform.Place(position, rotation);
            hull.Get<Body>()?.Place(position, rotation);
        }
        return hull;
    }

    public SceneObject? Spawn(int carModel, Vector3 position, Quaternion rotation, int health, bool hasDriver) =>
        Spawn(carModel, position, rotation, health, Vector3.Zero, Vector3.Zero, hasDriver);

    /// <param name="health">With 0, the car has the health of its template.</param>
    public SceneObject? Spawn(
        int carModel,
        Vector3 position,
        Quaternion rotation,
        int health,
        Vector3 linearVelocity,
        Vector3 angularVelocity,
        bool hasDriver)
    {
        if (Spawn(carModel, position, rotation, hasDriver) is not { } hull)
            return null;
        // The inner overload returns only the hull, so the entity is looked up through the hull's
        // reference.
        var entity = hull.Get<IHybridEntityRef>()?.RelatedEntity ?? Entity.Null;
        if (health > 0 && Entities.Has<HealthComponent>(entity))
            Entities.Write<HealthComponent>(entity) = new HealthComponent(health);
        // With entity physics, both velocities are written even if they are zero. Otherwise the
        // hull's body gets the linear velocity only, and a zero velocity leaves the body as it is.
        if (generalConfig.Config.KelvoSimulation)
        {
            if (Entities.Has<PhysicsVelocity>(entity))
                Entities.Write<PhysicsVelocity>(entity) = new PhysicsVelocity { Linear = linearVelocity, Angular = angularVelocity };
        }
        else if (!linearVelocity.IsZero() && hull.Get<Body>() is { } body)
            body.Velocity = linearVelocity;
        return hull;
    }

    // ---- hull and entity ----

    /// <summary>Creates the entity for an existing hull.</summary>
    public bool Initialize(SceneObject hull, int carModel, out Entity entity, bool hasDriver, bool addPlayerTag)
    {
        // The method returns true even if this gives Entity.Null, so look at the entity to learn
        // whether a template was found.
        entity = SpawnEntity(carModel, hasDriver);
        var commands = new EntityCommandBuffer(Entities);
        // With addPlayerTag, nothing is added: the entity just keeps the tag if its template has
        // one. Without it, the tag is taken away.
        if (!addPlayerTag && Entities.Has<PlayerTag>(entity))
            commands.Remove<PlayerTag>(entity);
        BindEntity(hull, carModel, entity, commands);
        // Has to follow BindEntity, which records its changes in the same buffer.
        commands.Playback();
        return true;
    }

    /// <summary>
    /// Returns a copy of the model's template, or Entity.Null with a message if there is none. The
    /// copy isn't bound to a hull yet.
    /// </summary>
    public Entity SpawnEntity(int carModel, bool addDriver)
    {
        Initialize();
        var template = GetTemplateEntity(carModel);
        if (template == Entity.Null)
        {
            Engine.Log.Info($"PlayerCarSpawner. PlayerCar '{GetVehicleName(carModel)}' entity template not found! "
                + "Make sure you have added your car to the player preset, otherwise try reopen the subscene.");
            return Entity.Null;
        }
        var entity = Entities.Instantiate(template);
        if (addDriver)
            return entity;
        // A copy with a driver keeps the tags as the template has them. Here they are disabled and
        // not removed, so they can be enabled again when someone gets in.
        Entities.SetEnabled<HasDriverTag>(entity, false);
        Entities.SetEnabled<CarEngineStartedTag>(entity, false);
        return entity;
    }

    /// <summary>
    /// Connects the hull's components with the entity. It doesn't call Initialize itself, so the
    /// configuration must have been read before, and whoever owns the buffer has to play it back.
    /// </summary>
    public void BindEntity(SceneObject hull, int carModel, Entity entity, EntityCommandBuffer commandBuffer)
    {
        var reference = hull.Get<IVehicleEntityRef>();
        if (reference is null)
            Engine.Log.Error(
                $"PlayerCarSpawner. CarModel '{GetVehicleName(carModel)}' Each player car skin must have a component that implements the "
                + "'IVehicleEntityRef' interface, or add a 'CarReferences' component if you are using template entities from the built-in preset, or enable "
                + "'Custom Player Template' option in the inspector of PlayerCarSpawner & add hybrid runtime components to hull your template.");
        // Such hulls create their entities themselves, so they mustn't be bound to this one.
        if (customPlayerTemplate)
            return;
        reference?.Initialize(entity, hull.Transform.Position, hull.Transform.Rotation, CullState.Uninitialized, cullPhysics: false);
        hull.Get<PlayerNpcCarBehaviour>()?.Initialize(targetProvider);
        hull.Get<ICarSlots>()?.Initialize(npcInteractCarService);
        HybridEntityUtils.SetEntity(commandBuffer, hull, entity, enableTransform: true);
        if (!IsHybridScene)
            return;
        // Only recorded here: the entity has the reference to the body after the playback.
        if (hull.Get<Body>() is { } body)
            commandBuffer.Add(entity, new RigidBodyRef { Value = body });
        else
            Engine.Log.Info($"PlayerCarSpawner. CarModel '{GetVehicleName(carModel)}' Rigidbody not found. "
                + "Make sure you have created a player vehicle that is compatible with Hybrid Scene mode.");
    }

    /// <summary>Creates the hull for an existing entity: a car of the traffic that becomes the player's.</summary>
    public SceneObject? SpawnHullAndBindEntity(int carModel, Entity entity, EntityCommandBuffer commandBuffer)
    {
        // BindEntity reads the configuration, and this path doesn't pass through SpawnEntity,
        // which would have loaded it.
        Initialize();
        if (PopHull(carModel) is not { } hull)
            return null;
        BindEntity(hull, carModel, entity, commandBuffer);
        return hull;
    }

    /// <summary>
    /// Returns null, with a message in either case, if the pool doesn't exist or has no hull for
    /// the model. Callers then stop before they create or bind anything.
    /// </summary>
    SceneObject? PopHull(int carModel)
    {
        if (!playerCarPool.Exists())
        {
            Engine.Log.Info("PlayerCarSpawner. PlayerCarPool is null.");
            return null;
        }
        var hull = playerCarPool.GetCarGo(carModel);
        if (hull is null)
            Engine.Log.Info($"PlayerCarSpawner. PlayerCarPool car model '{GetVehicleName(carModel)}' hull template not found!");
        return hull;
    }

    /// <summary>Returns Entity.Null if the player has no car of this model.</summary>
    public Entity GetTemplateEntity(int carModel) => templateEntities.GetValueOrDefault(carModel);

    /// <summary>
    /// Lists the entity templates that were collected. Models that have only a hull in the pool
    /// don't appear.
    /// </summary>
    public void InspectVehiclePool()
    {
        Initialize();
        Engine.Log.Info("Pool contains:");
        foreach (var model in templateEntities.Keys)
            Engine.Log.Info($"Car '{GetVehicleName(model)}' Model '{model}'");
    }

    /// <summary>
    /// Used for messages only. Without a data holder, the name is empty and the index has to
    /// identify the car.
    /// </summary>
    string GetVehicleName(int carModel) => vehicleDataHolder?.VehicleDataCollection?.GetName(carModel) ?? "";

    /// <summary>
    /// The caller builds the text even if logging is off. Failures don't go through this method, so
    /// they are logged in any case.
    /// </summary>
    void Log(string text)
    {
        if (log)
            Engine.Log.Info(text);
    }
}
