using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>What the lights mean to cars.</summary>
static class LightsForCars
{
    /// <summary>
    /// Whether a car may drive on at this light, or there is none. At yellow, <see cref="TrafficLightStateSystem"/> also lets those cars
    /// cross the line that can't stop any more.
    /// </summary>
    public static bool LetsCarsGo(this LightState light) => light is LightState.Green or LightState.Uninitialized;
}
