using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>The middle of the lane ahead of a car: the rest of its path, and the path that it takes next.</summary>
/// <param name="next">The next path, or -1.</param>
/// <param name="start">Where the car is, or will be after it has backed up.</param>
readonly struct RoadAhead(PathGraphSystem.Singleton graph, int path, int next, Vector3 start)
{
    public readonly record struct Place(Vector3 Position, Vector3 Direction, int Path)
    {
        public Vector3 Left => new(-Direction.Z, 0, Direction.X);
    }

    /// <summary>Finds the place so many metres ahead of the car. Returns false if it lies beyond both paths.</summary>
    public bool TryFind(float metres, out Place place)
    {
        graph.GetPositionOnRoad(path, start, metres, out var position, out var direction, out _, out var rest);
        place = new Place(position, direction, path);
        if (rest <= 0)
            return true;
        if (!graph.Exist(next) || rest > graph.GetPathData(next).PathLength)
            return false;
        graph.GetPositionOnRoad(next, rest, out position, out direction, out _);
        place = new Place(position, direction, next);
        return true;
    }
}
