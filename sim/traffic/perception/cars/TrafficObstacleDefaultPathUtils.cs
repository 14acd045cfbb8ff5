/*
 * Walks the cars on one path and returns the first that is ahead, within the headway and not
 * beyond a bend. The caller also gets approachData, which the headway check can update for cars
 * that aren't returned.
 */
using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>Finds cars ahead of a car on its own path, and those that change lanes onto it.</summary>
static class TrafficObstacleDefaultPathUtils
{
    internal static ObstacleResult CheckPathForObstacle(
        CarHashMap carHashMap,
        PathGraphSystem.Singleton graph,
        TrafficObstacleConfig config,
        in CarHashData currentCarHash,
        bool raycastMode,
        ref ApproachData approachData)
    {
        var headway = new Headway(
            config,
            currentCarHash.TailgateRate,
            currentCarHash.ApproachDistanceRate,
            currentCarHash.ApproachDistanceRateSoft);
        // Rear i belongs to car i of the same path, so the full car data is read only for a hit.
        var targets = carHashMap.Rears(currentCarHash.PathIndex);
        for (var i = 0; i < targets.Length; i++)
        {
            ref readonly var target = ref targets[i];
            if (target.MainEntity == currentCarHash.Entity || !IsAhead(target, currentCarHash))
                continue;
            var distance = Vector3.Distance(currentCarHash.Position, target.BackwardPoint);
            // NoteCarAhead must come first, because it takes approachData even in raycast mode,
            // where no obstacle is returned.
            if (!headway.NoteCarAhead(distance, target.Speed, ref approachData)
                || raycastMode
                || Bends.IsBeyond(graph, currentCarHash, currentCarHash.PathIndex, target.LocalPathNodeIndex))
                continue;
            ref readonly var found = ref carHashMap[currentCarHash.PathIndex][i];
            var why = found.HasState(State.ChangingLane) ? ObstacleType.ChangingLane : ObstacleType.DefaultPath;
            return new ObstacleResult(found.Entity, why);
        }
        return ObstacleResult.None;
    }

    /// <summary>
    /// On the same waypoint, a target 25 m from the path's end is ahead of a car 40 m from it.
    /// Equal distances count as ahead.
    /// </summary>
    static bool IsAhead(in CarRear target, in CarHashData car) =>
        target.LocalPathNodeIndex > car.LocalPathNodeIndex
        || target.LocalPathNodeIndex == car.LocalPathNodeIndex && car.DistanceToEnd >= target.DistanceToEnd;
}
