using Streethaul.Sim.Traffic;

namespace Streethaul.Sim.Samples;

/// <summary>Marks cars whose templates were made for the player.</summary>
public struct TrafficPlayerControlInitTag;

/// <summary>Makes a template's cars go where the player wants. The traffic's own systems don't choose their routes.</summary>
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
