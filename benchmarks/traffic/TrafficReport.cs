using Streethaul.Content;
using Streethaul.Entities;

namespace Streethaul.Bench;

/// <summary>
/// Checks the behaviour of cars by their positions, and measures the time for traffic.
/// ONLY=Astana, ONLY=wheels, ONLY=cores or ONLY=cost selects parts.
/// </summary>
static class TrafficReport
{
    const double CostLimit = 20; // ms for a step of 20,000 cars
    const double GrowthLimit = 5; // times the cost of 5,000 cars

    public static void Run()
    {
        foreach (var onWheels in (bool[])[false, true])
            foreach (var frameTime in (float[])[TrafficWorld.FrameTime, 0.1f])
            {
                ShowQuality("Montevideo", 1000, 5635, 9887, frameTime, onWheels);
                ShowQuality("Astana", 600, 11442, 5472, frameTime, onWheels);
            }
        if (Figures.IsWanted("The same on all cores"))
            ShowSameness();
        if (Figures.IsWanted("The cost of traffic"))
            ShowCosts();
    }

    static void ShowSameness() =>
        Figures.Show("first step that differs between one core and all cores (0: none)", SameOnAllCores.FirstDifference(), 0, "");

    static void ShowCosts()
    {
        ShowCost(1000, around: 0, referenceUpdates: 414_000);
        var middle = ShowCost(5000, around: 1, referenceUpdates: 114_000);
        var large = ShowCost(20_000, around: 1, referenceUpdates: 114_000);
        Figures.Show("20,000 cars: a step on all cores", large, CostLimit, "ms");
        Figures.Show("a step of 20,000 cars, relative to 5,000", large / middle, GrowthLimit, "");
    }

    static void ShowQuality(string city, int cars, int column, int row, float frameTime, bool onWheels)
    {
        var where = $"{city}, {cars} cars{(onWheels ? " on wheels" : "")}, {1 / frameTime:0} frames a second: ";
        if (!Figures.IsWanted(where))
            return;
        var values = onWheels ? WheeledStreets.ValuesAt(frameTime) : new TestTrafficValues();
        using var traffic = new TrafficWorld(values with { Drivers = TrafficValues.DriversInCrowdedStreets }, onWheels);
        traffic.AddCars(cars, MeasuredTileRoads.Add(traffic, column, row));
        var watch = new TrafficWatch(traffic, frameTime);
        watch.Run(Figures.Minutes(10));
        watch.Show(where);
    }

    /// <param name="around">How many tiles are added on each side of Montevideo's densest tile.</param>
    /// <param name="referenceUpdates">
    /// Car updates per second of processor time that a public traffic simulator reached on these streets, as a reference.
    /// </param>
    /// <returns>The time of a step on all cores, in milliseconds.</returns>
    static double ShowCost(int cars, int around, double referenceUpdates)
    {
        using var traffic = new TrafficWorld(new TestTrafficValues { Drivers = TrafficValues.DriversInCrowdedStreets });
        traffic.AddCars(cars, MeasuredTileRoads.Add(traffic, 5635, 9887, around));
        var cost = TrafficCost.Measure(traffic);
        Figures.AtLeast($"{cars} cars: updates a processor second", cost.UpdatesPerSecond, 2 * referenceUpdates, "");
        Figures.Show($"{cars} cars: memory that a steady step allocates", cost.BytesPerStep, 1, "B");
        Figures.Tell($"{cars} cars: a step on {JobScheduler.ThreadCount} cores", cost.AllCoresMs, "ms");
        Figures.Tell($"{cars} cars: mean speed", cost.MeanKmh, "km/h", $"{cost.StandingPercent:0} % of the time standing");
        foreach (var (system, share) in cost.Systems)
            Figures.Note($"    {share,5:0.0} %  {system}");
        return cost.AllCoresMs;
    }
}
