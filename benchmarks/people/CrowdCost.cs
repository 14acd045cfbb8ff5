/*
 * Times the steps of a grid town on a single thread, then counts the draw calls of one picture of
 * it. PeopleReport measures a large and a small town this way and compares them, so both must go
 * through the same steps. The thread count is shared by the whole process, so it is put back to
 * its former value before the picture is taken.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Bench;

/// <summary>Measures a town of pedestrians without cars. All towns have the same number of pedestrians for each street.</summary>
/// <param name="StepMs">Milliseconds of a step on one core.</param>
/// <param name="DrawCalls">Draw calls of a picture that shows many pedestrians.</param>
sealed record CrowdCost(int People, double StepMs, int DrawCalls)
{
    const int PeopleForEachStreet = 17, WarmUpSteps = 1000, Steps = 400;

    public static CrowdCost Measure(int blocksEast, int blocksNorth)
    {
        // A grid has blocksEast * (blocksNorth + 1) streets one way and blocksNorth * (blocksEast
        // + 1) the other: 5 by 5 blocks give 60 streets, so 1020 people are asked for.
        int streets = 2 * blocksEast * blocksNorth + blocksEast + blocksNorth, cores = JobScheduler.ThreadCount;
        using var town = new PeopleTown
        {
            Blocks = (blocksEast, blocksNorth),
            Count = PeopleForEachStreet * streets,
            VisibleDistance = 5000,
            FarthestDistance = 6000
        };
        town.Settings.pedestrianRigType = NpcRigType.PureGPU;
        town.Settings.pedestrianSkinType = NpcSkinType.RigShowOnlyInView;
        town.Start();
        AddEye(town);
        JobScheduler.ThreadCount = 1;
        for (var i = 0; i < WarmUpSteps; i++)
            town.Host.Step(0.02f);
        var times = new double[Steps];
        for (var i = 0; i < Steps; i++)
        {
            var start = ThreadClock.Milliseconds;
            town.Host.Step(0.02f);
            times[i] = ThreadClock.Milliseconds - start;
        }
        JobScheduler.ThreadCount = cores;
        var calls = new PictureTaker().Take(town.Host).Views[^1].Runs.Count;
        return new CrowdCost(PeopleTown.Entities.Query().All<PedestrianMovementSettings>().Count, Figures.Median(times), calls);
    }

    static void AddEye(PeopleTown town)
    {
        var eye = town.Host.ActiveScene!.Create("Eye");
        eye.Transform.Place(new(0, 150, 0), Rotations.Look(new Vector3(0.3f, -1, 1)));
        eye.Add<Camera>();
    }
}
