namespace Streethaul.Sim.Traffic;

/// <summary>
/// Remembers since when each car without a driver has blocked others, and whether the player still wants it. The streets are checked at
/// intervals, and each check reports all such cars.
/// </summary>
sealed class BlockingCars
{
    /// <summary>Seconds for which others wait. A car that the player may still see, and wants to find again, gets more time.</summary>
    const double Patience = 10, PatienceInSight = 60;

    /// <summary>Seconds after which somebody drives the car away even though the player still walks round it.</summary>
    const double LongestPatience = 90;

    /// <summary>
    /// Seconds after its last report at which a car is forgotten. This has to last a while, because a waiting car doesn't report it while
    /// it tries to drive round it, and backs up again because of oncoming cars, or while another car stands between the two.
    /// </summary>
    const double ForgetAfter = 45;

    /// <summary>Metres from the player at which the car is beside him, and within which he may see it.</summary>
    const float Beside = 8, InSight = 40;

    /// <summary>Metres by which the player has to come closer between two reports to count as coming back to the car.</summary>
    const float Approach = 0.3f;

    /// <param name="Begun">When others began to wait.</param>
    /// <param name="Left">When they began to wait without the player wanting the car.</param>
    record struct Report(double Begun, double Left, double Last, float PlayersDistance);

    readonly Dictionary<Entity, Report> reports = [];

    /// <summary>Notes that a car blocks others. Returns true once it has done so for too long, and then forgets it.</summary>
    public bool NoteBlocking(Entity car, float playersDistance, double now)
    {
        var isKnown = reports.TryGetValue(car, out var report) && now - report.Last <= ForgetAfter;
        var isWanted = playersDistance < Beside || playersDistance < report.PlayersDistance - Approach;
        var begun = isKnown ? report.Begun : now;
        var left = isKnown && !isWanted ? report.Left : now;
        reports[car] = new Report(begun, left, now, playersDistance);
        var patience = playersDistance < InSight ? PatienceInSight : Patience;
        return (now - left > patience || now - begun > LongestPatience) && reports.Remove(car);
    }

    public void ForgetOldReports(double now)
    {
        foreach (var (car, report) in reports)
            if (now - report.Last > ForgetAfter)
                reports.Remove(car);
    }
}
