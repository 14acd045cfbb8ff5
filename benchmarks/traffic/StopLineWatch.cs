using Streethaul.Entities;

namespace Streethaul.Bench;

/// <summary>Counts how often the middle of a car crosses a stop line at red.</summary>
sealed class StopLineWatch(EntityManager entities)
{
    readonly StopLines lines = new(entities);
    int crossings, atRed;

    public int AtRed => atRed;
    public double AtRedPercent => crossings == 0 ? 0 : 100.0 * atRed / crossings;

    public void Update(List<CarPose> cars)
    {
        foreach (var car in cars)
        {
            if (lines.Before(car.Car, car.Position, car.Path) is not { } line || !line.IsBehind(car.Position))
                continue;
            crossings++;
            if (line.IsRed)
                atRed++;
        }
        lines.EndMoment();
    }
}
