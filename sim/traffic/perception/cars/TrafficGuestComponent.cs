namespace Streethaul.Sim.Traffic;

/// <summary>
/// Shows the city's cars something that drives on their roads without being one of them: they give way to it and wait behind it as if it
/// were. Whoever made the entity keeps this up to date. What is on several paths at once has an entity for each.
/// </summary>
public struct TrafficGuestComponent
{
    public CarHashData Seen;
}
