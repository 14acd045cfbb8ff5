using Streethaul.Engine;

namespace Streethaul.Common;

/// <summary>How many cars, people and other things there are in a town at one moment.</summary>
readonly record struct TownNumbers(int Cars, int People, int Entities, int Objects, int Bodies)
{
    public static TownNumbers Of(SeamsTown town) => new(
        town.Cars.Length,
        town.People.Length,
        town.Entities.All().Count,
        town.Host.FindAll<SceneComponent>().Select(static component => component.Object).Distinct().Count(),
        town.Host.FindAll<Body>().Count(static body => body.IsSimulated)); // others wait in a pool
}
