using Streethaul.Sim.Traffic;

namespace Streethaul.Sim.Samples;

/// <summary>On cars that were authored for the player.</summary>
public struct TrafficPlayerControlInitTag;

/// <summary>Makes a car template one that doesn't choose its own way.</summary>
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
