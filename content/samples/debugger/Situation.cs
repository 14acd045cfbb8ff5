using Streethaul.Sim.Roads;
using Streethaul.Sim.Samples.Debug;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content.Samples;

/// <summary>A traffic situation: the debugger that starts its cars, and the position and direction of a camera that sees it well.</summary>
sealed record Situation(TrafficRoadDebugger Debugger, Vector3 Eye, Quaternion Sight);

static class Situations
{
    /// <summary>Distance in metres from the junction at which cars start.</summary>
    const float ArrivalDistance = 40;

    static readonly VehicleModel[] models = [CarModels.Sedan, CarModels.Taxi, CarModels.Hatchback, CarModels.Pickup];

    public static IEnumerable<Situation> On(TestGround ground)
    {
        var cross = ground.Cross;
        var ring = ground.Ring;
        var arrivals = Add(ground, 0, "Four cars arrive at once", new(100, 100));
        foreach (var arm in (ReadOnlySpan<TrafficNode>)[cross.South, cross.East, cross.North, cross.West])
        {
            var lane = ground.To(arm, lane: 0);
            Choose(arrivals, lane, 1 - ArrivalDistance / lane.PathLength);
        }
        arrivals.Debugger.spawnOnPlay = true;
        yield return arrivals;

        var left = Add(ground, 1, "A left turn against oncoming cars", new(100, 100));
        Choose(left, TestGround.Through(cross.South, cross.West));
        Choose(left, TestGround.Through(cross.North, cross.South, lane: 1));
        Choose(left, TestGround.Through(cross.North, cross.South), delay: 1.5f);
        Choose(left, TestGround.Through(cross.North, cross.South, lane: 1), delay: 4);
        yield return left;

        var standing = Add(ground, 2, "Passing a standing car", new(35, 98));
        standing.Debugger.disableLaneChanging = false;
        var road = ground.To(cross.West, lane: 1);
        Choose(standing, road, 0.55f).IdleCar = true;
        Choose(standing, road, 0.1f);
        Choose(standing, road, 0.1f, delay: 4);
        yield return standing;

        var giveWay = Add(ground, 3, "Giving way on the ring", new(250, 90));
        Choose(giveWay, ground.To(ring.South, lane: 0), 0.55f);
        Choose(giveWay, ground.Past(ring.South), delay: 1);
        Choose(giveWay, ground.Past(ring.South), delay: 5);
        Choose(giveWay, ground.To(ring.West, lane: 0), 0.4f, delay: 2);
        yield return giveWay;
    }

    static Situation Add(TestGround ground, int number, string title, Vector2 middle)
    {
        // The debuggers are placed beside each other, because each is identified by its position.
        var o = ground.Town.Root.Scene.Create(title, ground.Town.Roads.Object);
        o.Transform.Position = ground.Town.At(2 * number, 0);
        var debugger = o.Add<TrafficRoadDebugger>(d =>
        {
            d.description = title;
            d.autoClearOnSpawn = true;
            d.carModelType = CarModelType.LaneUnique;
        });
        return new Situation(
            debugger,
            ground.Town.At(middle.X + 8, middle.Y - 52) + new Vector3(0, 46, 0),
            Rotations.Look(new(-0.25f, -0.85f, 1)));
    }

    static TrafficSpawnTestInfo Choose(Situation situation, Path lane, float place = 0, float delay = 0)
    {
        var chosen = situation.Debugger.TrafficSpawnTestInfos;
        situation.Debugger.AddPath(lane);
        var info = chosen[^1];
        info.CarModel = CarKinds.All.ToList().IndexOf(CarKinds.Of(models[chosen.Count - 1]));
        info.NormalizedPathPosition = place;
        info.SpawnDelay = delay;
        return info;
    }
}
