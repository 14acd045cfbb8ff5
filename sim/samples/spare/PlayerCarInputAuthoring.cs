using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Samples;

/// <summary>Makes the cars of a template start with the player as their driver and with a running engine.</summary>
public sealed class PlayerCarInputAuthoring : SceneComponent;

sealed class PlayerCarInputAuthoringBaker : Baker<PlayerCarInputAuthoring>
{
    protected override void Bake(PlayerCarInputAuthoring authored)
    {
        var car = GetEntity();
        AddComponent<PlayerTag>(car);
        AddComponent<CarEngineStartedTag>(car);
        AddComponent<VehicleInputReader>(car);
        AddComponent<HasDriverTag>(car);
    }
}
