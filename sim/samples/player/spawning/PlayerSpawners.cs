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

/// <summary>For scenes that bring their own player.</summary>
public sealed class EmptySpawner : IPlayerEntitySpawner
{
    public void Initialize() { }
    public SceneObject? Spawn(AssetRecord spawnConfig, Vector3 position, Quaternion rotation) => null;
}

/// <summary>Makes a character with a controller of the scene's own, on foot or in a car.</summary>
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
        PlayerStates.Tell(DefaultWorldHolder.Of(playerCarSpawner.Host).Entities, PlayerInteractCarState.InCar);
        return car;
    }

    SceneObject? MakeNpc(PlayerSpawnDataConfig spawnConfig, Vector3 position, Quaternion rotation)
    {
        var npc = playerHybridSceneNpcFactory?.Get(spawnConfig.SelectedNpcID, position, rotation);
        npc?.Transform.Place(position, rotation);
        return npc;
    }
}

/// <summary>Lets a camera fly through the city.</summary>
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
        PlayerStates.Tell(entities, PlayerInteractCarState.OutOfCar);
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

/// <summary>Tells whoever shows the buttons where the player is.</summary>
static class PlayerStates
{
    /// <summary>Nobody minds in a scene without buttons.</summary>
    public static void Tell(EntityManager entities, PlayerInteractCarState state)
    {
        foreach (var message in entities.Query().All<PlayerInteractCarStateComponent>().ToArray())
            entities.Write<PlayerInteractCarStateComponent>(message).PlayerInteractCarState = state;
    }
}
