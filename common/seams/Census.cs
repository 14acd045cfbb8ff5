using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;

namespace Streethaul.Common;

/// <summary>
/// Mean numbers of people, cars and objects in a town, and the shares of the people who walk and of the cars that move on.
/// </summary>
sealed class Census
{
    /// <param name="MayGrow">Whether a larger value later is no fault.</param>
    sealed record Figure(string Name, Func<SeamsTown, double> Count, bool MayGrow = false);

    const double ChanceShare = 0.2; // by which large values vary by chance
    const double ChanceNumber = 4; // by which small ones do

    static readonly Figure[] figures =
    [
        new("people", CountPeople),
        new("% of people who walk", static town => Percent(town.People, person => Walks(town.Entities, person)), MayGrow: true),
        new("cars", static town => CarsOf(town).Length),
        new("free parking places", CountFreePlaces, MayGrow: true),
        new("scene objects", static town => town.Host.FindAll<SceneComponent>().Select(static c => c.Object).Distinct().Count()),
        new("entities", static town => town.Entities.All().Count, MayGrow: true), // a truck that is thrown far away loads more roads
    ];

    /// <summary>A car moves on if it gets more than this many metres away from its place in the first update.</summary>
    const float GetsOn = 10;

    readonly double[] sums = new double[figures.Length];

    /// <summary>Positions in the first update.</summary>
    readonly Dictionary<Entity, Vector3> placesOfCars = [];
    readonly HashSet<Entity> gotOn = [];
    double percentThatGotOn;
    int checks;

    public void Update(SeamsTown town)
    {
        if (checks++ == 0)
            foreach (var car in CarsOf(town))
                placesOfCars[car] = town.PlaceOf(car);
        for (var i = 0; i < figures.Length; i++)
            sums[i] += figures[i].Count(town);
        // Cars are compared with their first positions, because at any moment many wait at lights. Those that got on and then left the town
        // count too: after a while, none of the first cars may be there any more.
        foreach (var car in CarsOf(town))
            if (placesOfCars.TryGetValue(car, out var place) && Vector3.Distance(place, town.PlaceOf(car)) > GetsOn)
                gotOn.Add(car);
        percentThatGotOn = Percent([.. placesOfCars.Keys.Where(car => gotOn.Contains(car) || town.Entities.Exists(car))], gotOn.Contains);
    }

    public void Compare(Census later, string title)
    {
        for (var i = 0; i < figures.Length; i++)
            Compare($"{title}: {figures[i].Name}", sums[i] / checks, later.sums[i] / later.checks, figures[i].MayGrow);
        Compare($"{title}: % of cars that move on", percentThatGotOn, later.percentThatGotOn, mayGrow: true);
    }

    static void Compare(string text, double before, double after, bool mayGrow)
    {
        var tolerated = Math.Max(before * ChanceShare, ChanceNumber);
        var isRight = after >= before - tolerated && (mayGrow || after <= before + tolerated);
        if (isRight)
            Figures.Tell(text, after, "", $"{before:0.#} before");
        else
            Figures.Show($"{text}, {before:0.#} before and {after:0.#} after: difference", Math.Abs(after - before), tolerated, "");
    }

    static double Percent(Entity[] all, Func<Entity, bool> chosen) => all.Length == 0 ? 0 : 100.0 * all.Count(chosen) / all.Length;

    static bool Walks(EntityManager entities, Entity person) =>
        entities.Read<StateComponent>(person).MovementState is MovementState.Walking or MovementState.Running;

    /// <summary>Counts people up to the number that the town keeps. It starts with more people than it spawns again later.</summary>
    static double CountPeople(SeamsTown town) =>
        town.Entities.TryGetSingleton(out PedestrianSpawnSettingsReference settings)
            ? Math.Min(town.People.Length, settings.Config.MinPedestrianCount)
            : town.People.Length;

    /// <summary>
    /// Returns the cars of the traffic. Cars parked for the player don't count: there are so many that they would hide a lack of traffic.
    /// </summary>
    static Entity[] CarsOf(SeamsTown town) => [.. town.Cars.Where(car => SeamsTown.IsTraffic(town.Entities, car))];

    static double CountFreePlaces(SeamsTown town)
    {
        var entities = town.Entities;
        return entities.Query().All<TrafficNodeCapacityComponent, TrafficNodeSettingsComponent>().ToArray().Count(node =>
            entities.Read<TrafficNodeSettingsComponent>(node).TrafficNodeType == TrafficNodeType.Parking
            && !entities.Read<TrafficNodeCapacityComponent>(node).HasCar);
    }
}
