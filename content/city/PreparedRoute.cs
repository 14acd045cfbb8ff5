using Streethaul.Features;
using Streethaul.Visual;

namespace Streethaul.Content;

/// <summary>What differs on a way that is built before the drive: its lamps and signs give way to a truck.</summary>
public static class PreparedRoute
{
    public static readonly VisualizationConfiguration Look = CityRecords.Look.With(
        (SpawnClass.Sidelamp, CityTemplates.Looks("BreakableLampPost", climate => climate.Lamps, (lamp, o) => lamp.FillBreakable(o))));

    /// <summary>Trees and bus stops hold.</summary>
    public static readonly BreakablePropSettings Breakables = new()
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
