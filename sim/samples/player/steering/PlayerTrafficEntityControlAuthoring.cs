using Streethaul.Sim.Traffic;

namespace Streethaul.Sim.Samples;

/// <summary>On cars whose templates were made for the player.</summary>
public struct TrafficPlayerControlInitTag;

/// <summary>On a car template: the traffic's systems don't choose the car's route.</summary>
public sealed class PlayerTrafficEntityControlAuthoring : SceneComponent, ICustomTrafficCar
{
    public bool CustomHandling => true;
}

sealed class PlayerTrafficEntityControlAuthoringBaker : Baker<PlayerTrafficEntityControlAuthoring>
{
    protected override void Bake(PlayerTrafficEntityControlAuthoring authored)
    {
        var car = GetEntity();
        AddComponent(car, new TrafficPlayerControlTag());
        AddComponent(car, new TrafficPlayerControlInitTag());
    }
}
