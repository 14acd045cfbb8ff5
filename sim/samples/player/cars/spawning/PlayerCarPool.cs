using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Samples;

/// <summary>The cars that the player may drive.</summary>
public sealed record PlayerCarCollectionBlob
{
    /// <summary>Indexes of the car models.</summary>
    public int[] AvailableIds { get; init; } = [];

    /// <summary>How near to a car's body the player has to be to get in from any side, in metres.</summary>
    public float DistanceToBody { get; init; }
}

public struct PlayerCarCollectionReference
{
    public PlayerCarCollectionBlob Config;
}

/// <summary>The pool with the hulls of the player's cars.</summary>
public sealed class PlayerCarPool : TrafficCarPoolBase
{
    public TrafficCarPoolGlobal? trafficCarPoolGlobal;

    /// <summary>
    /// How near to a car's body the player has to be to get in from any side, in metres. With 0, only the distance to the car's middle
    /// counts, so he can't get in at the corners of a long car.
    /// </summary>
    public float distanceToBody;

    /// <summary>A small pool is enough, because the player drives one car at a time.</summary>
    public override int PoolSize => 3;

    /// <summary>Gives this pool's preset to everything that bakes the player's cars. Call it after changing the preset.</summary>
    public void OnPresetChanged()
    {
        foreach (var authoring in Host.FindAll<PlayerCarTemplateAuthoring>())
            authoring.playerCarPoolPreset = trafficCarPoolPreset;
    }

    /// <summary>Creates the entity with the list of cars that the player may drive.</summary>
    public void Initialize()
    {
        var models = new List<int>();
        if (VehicleDataCollection is { } registry)
            foreach (var car in CarTemplates ?? [])
                if (registry.GetVehicleModelIndex(car?.EntityTemplate) is >= 0 and var model)
                    models.Add(model);
        var entities = DefaultWorldHolder.Of(Host).Entities;
        entities.Add(
            entities.Create(),
            new PlayerCarCollectionReference
            {
                Config = new PlayerCarCollectionBlob { AvailableIds = [.. models], DistanceToBody = distanceToBody },
            });
    }
}
