using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim.Roads;

namespace Streethaul.Bench;

/// <summary>Watches how cars get past one that has broken down in their lane.</summary>
sealed class WreckWatch(Transform wreck)
{
    const float Before = 25; // metres before the wreck, where a car is still in its lane
    const float After = 35; // metres behind the wreck, where it should be in a lane again
    const float InLane = 0.6f, SameLane = 1.6f; // metres from the middle of a lane

    /// <summary>Cars that approached in the wreck's lane, and whether they have passed it.</summary>
    readonly Dictionary<Entity, bool> coming = [];

    public int OnLeft { get; private set; }
    public int OnRight { get; private set; }
    public int WellPast { get; private set; }
    public int BackInLane { get; private set; }

    public void Update(Entity car, in LocalTransform place, int path, PathGraphSystem.Singleton graph)
    {
        var seen = wreck.ToLocal(place.Position);
        if (Vector3.Dot(place.Forward, wreck.Forward) > 0.5f && seen.Z < -Before && seen.Z > -2 * Before && MathF.Abs(seen.X) < SameLane)
            coming[car] = false;
        if (!coming.TryGetValue(car, out var isPast))
            return;
        if (!isPast && seen.Z > 0)
        {
            coming[car] = true;
            if (seen.X < 0)
                OnLeft++;
            else
                OnRight++;
        }
        if (seen.Z < After)
            return;
        coming.Remove(car);
        WellPast++;
        if (graph.Exist(path) && Vector3.Distance(graph.GetClosestPoint(path, place.Position), place.Position) < InLane)
            BackInLane++;
    }
}
