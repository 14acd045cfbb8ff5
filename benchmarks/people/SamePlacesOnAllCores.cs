using Streethaul.Entities;
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Bench;

/// <summary>Runs the same town on one core and on all, and compares the positions of all people.</summary>
static class SamePlacesOnAllCores
{
    const int Steps = 3000;

    /// <summary>Returns the first step with a difference, or 0 if both runs are identical to the last bit.</summary>
    public static int FirstDifference()
    {
        var cores = JobScheduler.ThreadCount;
        JobScheduler.ThreadCount = 1;
        var alone = Run();
        JobScheduler.ThreadCount = cores;
        var same = alone.Zip(Run()).TakeWhile(step => step.First == step.Second).Count();
        return same < Steps ? same + 1 : 0;
    }

    /// <summary>Returns a hash of all positions for each step.</summary>
    static int[] Run()
    {
        using var town = new PeopleTown();
        town.Settings.talkingPedestrianSpawnChance = 0.1f;
        town.Start();
        PeopleTown.Entities.LoopLoad.WorthSharing = 0;
        var people = PeopleTown.Entities.Query().All<PedestrianMovementSettings, LocalTransform>();
        var places = new int[Steps];
        for (var i = 0; i < Steps; i++)
        {
            town.Host.Step(0.02f);
            foreach (var chunk in people)
                foreach (var k in chunk)
                    places[i] = HashCode.Combine(places[i], chunk.Read<LocalTransform>()[k].Position);
        }
        return places;
    }
}
