using Streethaul.Sim.Traffic;

namespace Streethaul.Sim.Samples;

/// <summary>Marks cars whose templates were made for the player.</summary>
public struct TrafficPlayerControlInitTag;

/// <summary>Keeps the traffic's systems from choosing the routes of the cars of a template.</summary>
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
