using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Samples;

/// <summary>Spawns the player, his squad and his car with the data of the session.</summary>
public class DefaultPlayerCitySpawner(
    PlayerSession playerSession,
    PlayerCarSpawner playerCarSpawner,
    IPlayerEntityTriggerProccesor playerEntityTriggerProccesor,
    IPlayerNpcFactory playerNpcFactory,
    IPlayerMobNpcFactory playerMobNpcFactory) : PlayerSpawnerBase
{
    /// <summary>Radius in metres of the circle in which the squad spawns.</summary>
    const float SquadRadius = 2;

    EntityWorld World => DefaultWorldHolder.Of(playerSession.Host);
    GlobalSessionPlayerData Session => playerSession.CurrentSessionData;

    public override void Initialize() => playerCarSpawner.Initialize();

    public override SceneObject? Spawn(PlayerSpawnDataConfig spawnConfig, Vector3 position, Quaternion rotation)
    {
        // The player may spawn in the trigger of the door through which he came, and mustn't be sent back at once.
        playerEntityTriggerProccesor.TriggerIsBlocked = true;
        if (spawnConfig.CurrentSpawnPlayerType == PlayerSpawnDataConfig.SpawnPlayerType.Car)
            return Session.CarData is { HasData: true } car ? SpawnInCar(car, position, rotation) : null;
        var player = SpawnOnFoot(position);
        if (Session.CarData is { HasData: true })
            playerSession.LastCar = GetSavedCar(CarType.Traffic);
        return player;
    }

    SceneObject? SpawnOnFoot(Vector3 position)
    {
        SceneObject? player = null;
        Vector3 saved = Session.SpawnPosition;
        var centre = saved.IsZero() ? position : saved;
        for (var i = 0; i < Session.TotalCharaterData.Count; i++)
        {
            var character = Session.TotalCharaterData[i];
            var spawnPosition = centre + RandomPointInCircle() * SquadRadius;
            var npc = GetNpc(character.NpcId, spawnPosition, isSquadMember: i != 0);
            if (npc?.Get<NpcBehaviourBase>() is { } behaviour)
            {
                behaviour.Initialize(spawnPosition, SpawnIndex(i));
                playerSession.LinkNpc(behaviour, character);
            }
            if (i == 0)
                player = npc;
        }
        PlayerStateMessage.Send(World.Entities, PlayerInteractCarState.OutOfCar);
        return player;
    }

    SceneObject? SpawnInCar(CarData carData, Vector3 position, Quaternion rotation)
    {
        var car = playerCarSpawner.Spawn(carData.CarModel, position, rotation, carData.CurrentHealth, hasDriver: true);
        if (car is null)
            return null;
        if (car.Get<ICarSlots>() is { } seats)
            for (var i = 0; i < Session.TotalCharaterData.Count; i++)
                Seat(seats, Session.TotalCharaterData[i], i);
        PlayerStateMessage.Send(World.Entities, PlayerInteractCarState.InCar);
        return car;
    }

    void Seat(ICarSlots seats, CharacterSessionData character, int index)
    {
        if (AddToSlots(seats, character.NpcId, isSquadMember: index != 0)?.NpcInCarActor?.Get<NpcBehaviourBase>() is not { } npc)
            return;
        npc.Initialize(Vector3.Zero, SpawnIndex(index));
        playerSession.LinkNpc(npc, character);
    }

    /// <summary>Makes a character get into the car. In this class, the car's seats create the character.</summary>
    protected virtual CarSlot? AddToSlots(ICarSlots carSlots, string? npcId, bool isSquadMember) =>
        carSlots.EnterCar(npcId, null, driver: !isSquadMember);

    /// <summary>Creates a walking character: a gangster, if <paramref name="npcId"/> is null.</summary>
    protected SceneObject? GetNpc(string? npcId, Vector3 position, bool isSquadMember) =>
        (isSquadMember ? (INpcFactory)playerMobNpcFactory : playerNpcFactory)
            .Get(npcId ?? nameof(NpcId.Gangster), position, Quaternion.Identity);

    /// <returns>Entity.Null for a car of the traffic, because that car is only created when the traffic has started.</returns>
    Entity GetSavedCar(CarType carType)
    {
        if (Session.CarData is not { HasData: true } car)
            return Entity.Null;
        switch (carType)
        {
            case CarType.Traffic:
                // The player is spawned before the traffic has started.
                if (TrafficSpawnerSystem.IsInitialized)
                    ParkInTraffic(car);
                else
                    TrafficSpawnerSystem.OnInitialized += () => ParkInTraffic(car);
                return Entity.Null;
            case CarType.Player:
                var hull = playerCarSpawner.Spawn(car.CarModel, car.Position, car.Rotation, car.CurrentHealth, hasDriver: false);
                return hull?.Get<IHybridEntityRef>()?.RelatedEntity ?? Entity.Null;
            default:
                return Entity.Null;
        }
    }

    void ParkInTraffic(CarData car) => World.GetOrCreate<TrafficSpawnerSystem>()
        .Spawn(car.CarModel, car.Position, car.Rotation, Vector3.Zero, car.CurrentHealth, hasDriver: false, hasStoppingEngine: false);

    /// <summary>The index that the character gets: -1 for the player.</summary>
    static int SpawnIndex(int index) => index == 0 ? -1 : index;

    Vector3 RandomPointInCircle()
    {
        var random = playerSession.Host.Random;
        var (sin, cos) = MathF.SinCos(random.NextSingle() * MathF.Tau);
        return new Vector3(cos, 0, sin) * MathF.Sqrt(random.NextSingle());
    }
}

/// <summary>Spawns a player and a squad that are scene objects. They are created outside the car and then get in.</summary>
public sealed class DefaultScenePlayerCitySpawner(
    PlayerSession playerSession,
    PlayerCarSpawner playerCarSpawner,
    IPlayerEntityTriggerProccesor playerEntityTriggerProccesor,
    IPlayerNpcFactory playerNpcFactory,
    IPlayerMobNpcFactory playerMobNpcFactory)
    : DefaultPlayerCitySpawner(playerSession, playerCarSpawner, playerEntityTriggerProccesor, playerNpcFactory, playerMobNpcFactory)
{
    /// <summary>A character for whom there is no seat isn't spawned.</summary>
    protected override CarSlot? AddToSlots(ICarSlots carSlots, string? npcId, bool isSquadMember)
    {
        if (GetNpc(npcId, Vector3.Zero, isSquadMember) is not { } npc)
            return null;
        var seat = carSlots.EnterCar(npcId, npc, driver: !isSquadMember);
        if (seat is null)
            ObjectPoolHelper.ReturnToPool(npc);
        return seat;
    }
}
