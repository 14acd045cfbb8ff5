using System.Collections;
using Streethaul.Sim.Hybrid;

namespace Streethaul.Sim.Samples;

/// <summary>Makes what stands for the player.</summary>
public interface IPlayerEntitySpawner
{
    void Initialize();

    /// <param name="spawnConfig">A <see cref="PlayerSpawnDataConfig"/>, for all spawners that come with the game.</param>
    /// <returns>Null if nobody came.</returns>
    SceneObject? Spawn(AssetRecord spawnConfig, Vector3 position, Quaternion rotation);
}

/// <summary>Puts the player where the scene wants him, by way of the spawner that the scene's settings ask for.</summary>
public sealed class PlayerCitySpawnController : SceneComponent, IPlayerSpawnerService
{
    IPlayerEntitySpawner? spawner;
    PlayerSession playerSession = null!;
    WeaponFactory weaponFactory = null!;

    public CitySettingsInitializer citySettingsInitializer = null!;
    public PlayerActorTracker playerTargetHandler = null!;
    public PlayerSpawnDataConfig playerSpawnDataConfig = new();

    /// <summary>For a player who steers a car of the traffic.</summary>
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
        var place = SpawnPointData ?? new SpawnPointData(Vector3.Zero, Quaternion.Identity);
        playerSession.InitSpawnConfig(playerSpawnDataConfig, weaponFactory, force: false);
        if (spawner.Spawn(playerSpawnDataConfig, place.Position, place.Rotation) is not { IsDestroyed: false } player)
            yield break;
        PutWhereEntityIs(player);
        playerTargetHandler.Actor = player;
        yield return new WaitSeconds(0.2f);
        OnPlayerSpawned(player);
    }

    /// <summary>
    /// Where an entity leads, it would bring him there only in the next frame, and the camera would set out from where his pool keeps him.
    /// </summary>
    void PutWhereEntityIs(SceneObject player)
    {
        var entities = DefaultWorldHolder.Of(Host).Entities;
        var entity = player.Get<IHybridEntityRef>()?.RelatedEntity ?? Entity.Null;
        if (entities.IsEnabled<CopyTransformToSceneObject>(entity) && entities.TryRead(entity, out LocalTransform pose))
            player.Transform.Place(pose.Position, pose.Rotation);
    }
}
