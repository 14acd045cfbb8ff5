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
        using (var small = StreetsWith(1000, around: 0))
            ShowCost(small, referenceUpdates: 414_000);
        using var middle = StreetsWith(5000, around: 1);
        ShowCost(middle, referenceUpdates: 114_000);
        using var large = StreetsWith(20_000, around: 1);
        Figures.Show("20,000 cars: a step on all cores", ShowCost(large, referenceUpdates: 114_000), CostLimit, "ms");
        Figures.Show("a step of 20,000 cars, relative to 5,000", TrafficCost.Compare(large, middle), GrowthLimit, "");
    }

    /// <param name="around">How many tiles are added on each side of Montevideo's densest tile.</param>
    static TrafficWorld StreetsWith(int cars, int around)
    {
        var traffic = new TrafficWorld(TestTrafficValues.OfDrive with { Drivers = TrafficValues.DriversInCrowdedStreets });
        traffic.AddCars(cars, MeasuredTileRoads.Add(traffic, 5635, 9887, around));
        return traffic;
    }

    static void ShowQuality(string city, int cars, int column, int row, float frameTime, bool onWheels)
    {
        var where = $"{city}, {cars} cars{(onWheels ? " on wheels" : "")}, {1 / frameTime:0} frames a second: ";
        if (!Figures.IsWanted(where))
            return;
        var values = onWheels ? WheeledStreets.ValuesAt(frameTime) : TestTrafficValues.OfDrive;
        using var traffic = new TrafficWorld(values with { Drivers = TrafficValues.DriversInCrowdedStreets }, onWheels);
        traffic.AddCars(cars, MeasuredTileRoads.Add(traffic, column, row));
        var watch = new TrafficWatch(traffic, frameTime);
        watch.Run(Figures.Minutes(10));
        watch.Show(where);
    }

    /// <param name="referenceUpdates">
    /// Car updates per second of processor time that a public traffic simulator reached on these streets, as a reference.
    /// </param>
    /// <returns>The time of a step on all cores, in milliseconds.</returns>
    static double ShowCost(TrafficWorld traffic, double referenceUpdates)
    {
        var cars = traffic.Cars.Count;
        var cost = TrafficCost.Measure(traffic);
        Figures.AtLeast($"{cars} cars: updates a processor second", cost.UpdatesPerSecond, 2 * referenceUpdates, "");
        Figures.Show($"{cars} cars: memory that a steady step allocates", cost.BytesPerStep, 1, "B");
        Figures.Tell($"{cars} cars: a step on up to {JobScheduler.ThreadCount} cores", cost.AllCoresMs, "ms");
        Figures.Tell($"{cars} cars: mean speed", cost.MeanKmh, "km/h", $"{cost.StandingPercent:0} % of the time standing");
        foreach (var (system, share) in cost.Systems)
            Figures.Note($"    {share,5:0.0} %  {system}");
        return cost.AllCoresMs;
    }
}
