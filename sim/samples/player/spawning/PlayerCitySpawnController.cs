using System.Collections;
using Streethaul.Sim.Hybrid;

namespace Streethaul.Sim.Samples;

/// <summary>Creates the object that the player controls.</summary>
public interface IPlayerEntitySpawner
{
    void Initialize();

    /// <param name="spawnConfig">All built-in spawners expect a <see cref="PlayerSpawnDataConfig"/>.</param>
    /// <returns>Null if nothing was spawned.</returns>
    SceneObject? Spawn(AssetRecord spawnConfig, Vector3 position, Quaternion rotation);
}

/// <summary>Spawns the player at the scene's spawn point. It uses the spawner that fits the scene's settings.</summary>
public sealed class PlayerCitySpawnController : SceneComponent, IPlayerSpawnerService
{
    IPlayerEntitySpawner? spawner;
    PlayerSession playerSession = null!;
    WeaponFactory weaponFactory = null!;

    public CitySettingsInitializer citySettingsInitializer = null!;
    public PlayerActorTracker playerTargetHandler = null!;
    public PlayerSpawnDataConfig playerSpawnDataConfig = new();

    /// <summary>Used if the player controls a car of the traffic.</summary>
    public IPlayerSpawnerService? playerSpawnTrafficControlService;
    public Transform? spawnPoint;

    public SpawnPointData? SpawnPointData { get; private set; }
    public GeneralSettingData GeneralSettings => citySettingsInitializer.Settings;
    public PlayerSpawnDataConfig PlayerSpawnDataConfig => playerSpawnDataConfig;

    public event Action<SceneObject> OnPlayerSpawned = static _ => { };

    IPlayerSpawnerService? TrafficControl =>
        GeneralSettings.playerAgentType == PlayerAgentType.PlayerTrafficControl ? playerSpawnTrafficControlService : null;

    public void Construct(IPlayerEntitySpawner spawner, PlayerSession playerSession, WeaponFactory weaponFactory)
    {
        this.spawner = spawner;
        this.playerSession = playerSession;
        this.weaponFactory = weaponFactory;
    }

    public IPlayerEntitySpawner? GetSpawner() => spawner;

    public void Initialize()
    {
        if (TrafficControl is { } service)
            service.Initialize();
        else
            spawner?.Initialize();
    }

    public IEnumerator Spawn()
    {
        yield return TrafficControl is { } service ? service.Spawn() : DelayedSpawn();
    }

    public void Spawn(bool shouldDelay) => StartRoutine(DelayedSpawn());

    protected override void Wake()
    {
        if (spawnPoint is not null)
            SpawnPointData = new SpawnPointData(spawnPoint.Position, spawnPoint.Rotation);
    }

    IEnumerator DelayedSpawn()
    {
        if (spawner is null)
            yield break;
        var pose = SpawnPointData ?? new SpawnPointData(Vector3.Zero, Quaternion.Identity);
        playerSession.InitSpawnConfig(playerSpawnDataConfig, weaponFactory, force: false);
        if (spawner.Spawn(playerSpawnDataConfig, pose.Position, pose.Rotation) is not { IsDestroyed: false } player)
            yield break;
        MoveToEntity(player);
        playerTargetHandler.Actor = player;
        yield return new WaitSeconds(0.2f);
        OnPlayerSpawned(player);
    }

    /// <summary>
    /// Moves the player's object to its entity. Otherwise it would get there only in the next frame, and the camera would start its
    /// movement at the place of the unused objects in the pool.
    /// </summary>
    void MoveToEntity(SceneObject player)
    {
        var entities = DefaultWorldHolder.Of(Host).Entities;
        var entity = player.Get<IHybridEntityRef>()?.RelatedEntity ?? Entity.Null;
        if (entities.IsEnabled<CopyTransformToSceneObject>(entity) && entities.TryRead(entity, out LocalTransform pose))
            player.Transform.Place(pose.Position, pose.Rotation);
    }
}
