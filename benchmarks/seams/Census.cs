/*
 * Samples a fixed table of figures from a town and tells whether their averages in a later census
 * are still close to those of an earlier one. Look adds one sample of each figure to its sum, and
 * Compare divides each sum by the looks of its own census, so the two may have looked a different
 * number of times. Both must have looked at least once, since 0 / 0 gives NaN, which fails the
 * test and is shown as a difference.
 */
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Bench;

/// <summary>How many there are of everything on average, and how many are on their way.</summary>
sealed class Census
{
    /// <param name="MayGrow">More of them are no fault.</param>
    sealed record Figure(string Name, Func<SeamsTown, double> Count, bool MayGrow = false);

    /// <summary>Chance alone moves a figure by a share of it, and a small one by some.</summary>
    const double Share = 0.2, Some = 4;

    static readonly Figure[] figures =
    [
        new("people", CountPeople),
        new("% of people who walk", static town => Percent(town.People, person => Walks(town.Entities, person)), MayGrow: true),
        new("cars", static town => town.Cars.Length),
        new("% of cars that drive", static town => Percent(town.Cars, car => Drives(town.Entities, car)), MayGrow: true),
        new("free parking places", CountFreePlaces, MayGrow: true),
        new("scene objects", static town => town.Host.FindAll<SceneComponent>().Select(static c => c.Object).Distinct().Count()),
        new("entities", static town => town.Entities.All().Count, MayGrow: true), // a truck that is thrown about brings more roads
    ];

    /// <summary>
    /// Index i belongs to figures[i], in both censuses alike.
    /// </summary>
    readonly double[] sums = new double[figures.Length];
    int looks;

    public void Look(SeamsTown town)
    {
        looks++;
        for (var i = 0; i < figures.Length; i++)
            sums[i] += figures[i].Count(town);
    }

    public void Compare(Census later, string title)
    {
        for (var i = 0; i < figures.Length; i++)
        {
            var before = sums[i] / looks;
            var after = later.sums[i] / later.looks;
            // The larger margin counts, so the share takes over above an average of 20: 10 before
            // tolerates a change of 4, and 100 before one of 20.
            var tolerated = Math.Max(before * Share, Some);
            // A fall beyond the margin is wrong for each figure, a rise only without MayGrow. With
            // 100 before, 75 is wrong, and 130 is wrong unless the figure may grow.
            var isRight = after >= before - tolerated && (figures[i].MayGrow || after <= before + tolerated);
            var text = $"{title}: {figures[i].Name}";
            if (isRight)
                Figures.Tell(text, after, "", $"{before:0.#} before");
            else
                Figures.Show($"{text}, {before:0.#} before and {after:0.#} after: difference", Math.Abs(after - before), tolerated, "");
        }
    }

    /// <summary>
    /// An empty array gives 0, as 0 / 0 would turn the whole sum into NaN.
    /// </summary>
    static double Percent(Entity[] all, Func<Entity, bool> chosen) => all.Length == 0 ? 0 : 100.0 * all.Count(chosen) / all.Length;

    static bool Walks(EntityManager entities, Entity person) =>
        entities.Read<StateComponent>(person).MovementState is MovementState.Walking or MovementState.Running;

    /// <summary>
    /// The absolute speed is read, so a car in reverse drives too.
    /// </summary>
    static bool Drives(EntityManager entities, Entity car) => entities.Read<SpeedComponent>(car).ValueAbs > 1;

    /// <summary>A town starts with more people than it brings back later.</summary>
    static double CountPeople(SeamsTown town) =>
        town.Entities.TryGetSingleton(out PedestrianSpawnSettingsReference settings)
            ? Math.Min(town.People.Length, settings.Config.MinPedestrianCount)
            : town.People.Length;

    static double CountFreePlaces(SeamsTown town)
    {
        var entities = town.Entities;
        return entities.Query().All<TrafficNodeCapacityComponent, TrafficNodeSettingsComponent>().ToArray().Count(node =>
            entities.Read<TrafficNodeSettingsComponent>(node).TrafficNodeType == TrafficNodeType.Parking
            && !entities.Read<TrafficNodeCapacityComponent>(node).HasCar);
    }
}
