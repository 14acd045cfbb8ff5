using Streethaul.Features;

namespace Streethaul.Content;

/// <summary>Settings of the objects beside a job's route that a truck can knock over. Trees, planters and bus stops stand firm.</summary>
public static class Breakables
{
    /// <summary>
    /// The settings of <see cref="SpawnClass.Sidelamp"/> also apply to the hydrants, bins and benches beside a lamp, which belong to its
    /// template.
    /// </summary>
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
