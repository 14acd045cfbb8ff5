using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>The middle of the lane on which a car is, from the car on, and of the way that it takes after it.</summary>
readonly struct RoadAhead(PathGraphSystem.Singleton graph, int path, int next, Vector3 start)
{
    public readonly record struct Place(Vector3 Position, Vector3 Direction, int Path)
    {
        public Vector3 Left => new(-Direction.Z, 0, Direction.X);
    }

    /// <summary>False where the known road ends.</summary>
    public bool TryFind(float metres, out Place place)
    {
        graph.GetPositionOnRoad(path, start, metres, out Vector3 position, out Vector3 direction, out _, out float rest);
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
