using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Samples.Demos;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Samples;

public abstract class PlayerSpawnerBase : IPlayerEntitySpawner
{
    public virtual SceneObject? Spawn(AssetRecord spawnConfig, Vector3 position, Quaternion rotation) =>
        spawnConfig is PlayerSpawnDataConfig config ? Spawn(config, position, rotation) : null;

    public abstract void Initialize();
    public abstract SceneObject? Spawn(PlayerSpawnDataConfig spawnConfig, Vector3 position, Quaternion rotation);
}

/// <summary>Spawns nothing. It is used in scenes that create the player themselves.</summary>
public sealed class EmptySpawner : IPlayerEntitySpawner
{
    public void Initialize() { }
    public SceneObject? Spawn(AssetRecord spawnConfig, Vector3 position, Quaternion rotation) => null;
}

/// <summary>Spawns a character that is moved by the scene's own code, either on foot or in a car.</summary>
public sealed class HybridScenePlayerSpawner(INpcFactory playerFactory, PlayerCarSpawner playerCarSpawner) : PlayerSpawnerBase
{
    readonly PlayerHybridSceneNpcFactory? playerHybridSceneNpcFactory = playerFactory as PlayerHybridSceneNpcFactory;

    public override void Initialize() => playerHybridSceneNpcFactory?.GeneratePool();

    public override SceneObject? Spawn(PlayerSpawnDataConfig spawnConfig, Vector3 position, Quaternion rotation)
    {
        if (spawnConfig.CurrentSpawnPlayerType == PlayerSpawnDataConfig.SpawnPlayerType.Npc)
            return MakeNpc(spawnConfig, position, rotation);
        var car = playerCarSpawner.Spawn(spawnConfig.SelectedCarModel, position, rotation, hasDriver: true);
        if (car?.Get<ICarSlots>() is not { } seats)
            return car;
        if (MakeNpc(spawnConfig, position, rotation) is not { } driver)
            return null;
        seats.EnterCar(spawnConfig.SelectedNpcID, driver, driver: true);
        PlayerStateMessage.Send(DefaultWorldHolder.Of(playerCarSpawner.Host).Entities, PlayerInteractCarState.InCar);
        return car;
    }

    SceneObject? MakeNpc(PlayerSpawnDataConfig spawnConfig, Vector3 position, Quaternion rotation)
    {
        var npc = playerHybridSceneNpcFactory?.Get(spawnConfig.SelectedNpcID, position, rotation);
        npc?.Transform.Place(position, rotation);
        return npc;
    }
}

/// <summary>Spawns a camera that the player flies through the city.</summary>
public sealed class FreeFlyCameraCitySpawner(
    FreeFlyCameraFactory freeFlyCameraFactory,
    IMotionInput input,
    Camera? mainCamera,
    InputManager? joystickManager)
    : PlayerSpawnerBase
{
    static readonly ComponentType[] cameraEntityArchetype =
        [
            ComponentType.Of<LocalToWorld>(),
            ComponentType.Of<LocalTransform>(),
            ComponentType.Of<CopyTransformFromSceneObject>(),
            ComponentType.Of<TransformRef>(),
            ComponentType.Of<PlayerTag>()
        ];

    public override void Initialize()
    {
        joystickManager?.SetRelativeCamera(0, false);
        joystickManager?.SetRelativeCamera(1, false);
    }

    public override SceneObject Spawn(PlayerSpawnDataConfig spawnConfig, Vector3 position, Quaternion rotation)
    {
        if (position.IsZero() && mainCamera is not null)
            position = mainCamera.Transform.Position;
        var flight = freeFlyCameraFactory.Spawn(position, rotation);
        flight.Get<BasicFlight>()!.Initialize(input);
        var entities = DefaultWorldHolder.Of(freeFlyCameraFactory.Host).Entities;
        var entity = entities.Create(cameraEntityArchetype);
        entities.Write<TransformRef>(entity) = new TransformRef(flight);
        entities.Write<LocalTransform>(entity) = LocalTransform.At(position, rotation);
        PlayerStateMessage.Send(entities, PlayerInteractCarState.OutOfCar);
        return flight;
    }
}

public sealed class FreeFlyCameraFactory : SceneComponent
{
    public Template freeFlyCameraTemplate = null!;

    public SceneObject Spawn(Vector3 position, Quaternion rotation)
    {
        var flight = Object.Scene.Create(freeFlyCameraTemplate);
        flight.Transform.Place(position, rotation);
        return flight;
    }
}

/// <summary>Tells the user interface whether the player walks or drives.</summary>
static class PlayerStateMessage
{
    public static void Send(EntityManager entities, PlayerInteractCarState state)
    {
        foreach (var message in entities.Query().All<PlayerInteractCarStateComponent>().ToArray())
            entities.Write<PlayerInteractCarStateComponent>(message).PlayerInteractCarState = state;
    }
}
