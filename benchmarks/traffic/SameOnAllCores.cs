using Streethaul.Entities;

namespace Streethaul.Bench;

/// <summary>Runs the same tile on one core and on all, and compares the positions of all cars.</summary>
static class SameOnAllCores
{
    const int Cars = 1000, Steps = 3000;

    /// <summary>Returns the first step with a difference, or 0 if both runs are identical to the last bit.</summary>
    public static int FirstDifference()
    {
        var cores = JobScheduler.ThreadCount;
        using var alone = Create();
        using var together = Create();
        for (var step = 1; step <= Steps; step++)
        {
            JobScheduler.ThreadCount = 1;
            alone.Step();
            alone.ReplaceCars();
            JobScheduler.ThreadCount = cores;
            together.Step();
            together.ReplaceCars();
            for (var i = 0; i < Cars; i++)
                if (!Pose(alone, i).Equals(Pose(together, i)))
                    return step;
        }
        return 0;
    }

    static TrafficWorld Create()
    {
        var traffic = new TrafficWorld();
        traffic.AddCars(Cars, MeasuredTileRoads.Add(traffic, 5635, 9887));
        return traffic;
    }

    static LocalTransform Pose(TrafficWorld traffic, int i) => traffic.Entities.Read<LocalTransform>(traffic.Cars[i]);
}
