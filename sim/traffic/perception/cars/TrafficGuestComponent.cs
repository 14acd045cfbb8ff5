namespace Streethaul.Sim.Traffic;

/// <summary>
/// Makes the city's cars treat something else as a car, such as the player's truck: they give way to it and wait behind it. The
/// system that created the entity keeps this up to date. A vehicle that is on several paths at once has an entity for each.
/// </summary>
public struct TrafficGuestComponent
{
    public CarHashData Seen;
}
