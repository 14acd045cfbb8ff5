using Streethaul.Features;

namespace Streethaul.Content;

/// <summary>What beside a job's route gives way to a truck. Trees, planters and bus stops hold.</summary>
public static class Breakables
{
    /// <summary>A lamp's values hold for the hydrants, bins and benches beside it too.</summary>
    public static readonly BreakablePropSettings Settings = new()
    {
        Name = "Breakables", carLayers = Layers.Mask(Layers.Vaduv),
        profiles =
        [
            new(SpawnClass.Sidelamp, mass: 80, breakImpulse: 4000), new(SpawnClass.RoadSign, mass: 15, breakImpulse: 800),
            new(SpawnClass.TrafficLight, mass: 90, breakImpulse: 4500),
            new(SpawnClass.Barrier, mass: 60, breakImpulse: 6000, minBreakSpeed: 5),
        ],
    };
}
