using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Finds a path for a pedestrian between cars that stand close together, on a grid of the ground around him.</summary>
sealed class PathBetweenCars
{
    const float CellSize = 0.35f; // metres

    /// <summary>
    /// Cells from the pedestrian to the edge of the grid, and from edge to edge. The grid has to reach across a street of two lanes: a
    /// target outside is moved to the edge of the grid, where a car on the other lane might cover it.
    /// </summary>
    const int Reach = 32, Side = 2 * Reach + 1;
    const float NearTarget = 1; // metres
    const int StepsAhead = 4;

    /// <summary>Metres that pedestrians prefer to keep from a car, and the cost of a step closer to it. Any other step costs 1.</summary>
    const float Clearance = 0.3f, CostBesideCar = 6;

    /// <summary>Metres by which a path round cars may be longer than the straight line. If it is longer, the pedestrian waits.</summary>
    const float LongestDetour = 5;

    static readonly (int X, int Z)[] neighbours = [(1, 0), (-1, 0), (0, 1), (0, -1), (1, 1), (1, -1), (-1, 1), (-1, -1)];

    readonly float[] costs = new float[Side * Side];
    readonly float[] lengths = new float[Side * Side];
    readonly int[] previous = new int[Side * Side];
    readonly PriorityQueue<int, float> open = new();

    /// <summary>Whether a car is on the straight line to the target, or nearer to the line than the margin.</summary>
    public static bool IsBlocked(MultiMap<int, CarHashEntityComponent> cars, Vector3 place, Vector3 target, float margin)
    {
        foreach (var key in GroundCells.Around(place))
            foreach (ref readonly var car in cars[key])
                if (BoxOf(car).IsSegmentIntersectingExpandedOBB(place, target, margin))
                    return true;
        return false;
    }

    /// <summary>Whether a pedestrian can reach the target without squeezing past a car and without a long detour.</summary>
    public bool HasRoom(MultiMap<int, CarHashEntityComponent> cars, Vector3 place, Vector3 target)
    {
        var end = Search(cars, place, target, besideCar: float.PositiveInfinity);
        return end >= 0 && lengths[end] * CellSize < PlaceOf(end).Length() + LongestDetour;
    }

    /// <param name="next">A point of the path, a few steps ahead; the target if there is no path.</param>
    public bool TryFind(MultiMap<int, CarHashEntityComponent> cars, Vector3 place, Vector3 target, out Vector3 next)
    {
        next = target;
        var end = Search(cars, place, target, besideCar: CostBesideCar);
        if (end < 0)
            return false;
        var steps = 0;
        for (var i = end; previous[i] >= 0; i = previous[i])
            steps++;
        for (; steps > StepsAhead; steps--)
            end = previous[end];
        next = place + PlaceOf(end);
        return true;
    }

    /// <summary>Returns the cell in which the cheapest path ends, or -1.</summary>
    /// <param name="besideCar">Cost of a step close to a car. Any other step costs 1.</param>
    int Search(MultiMap<int, CarHashEntityComponent> cars, Vector3 place, Vector3 target, float besideCar)
    {
        Array.Fill(costs, 1);
        foreach (var key in GroundCells.Around(place))
            foreach (ref readonly var car in cars[key])
                Cover(BoxOf(car), place, besideCar);
        var offset = (target - place).Flat();
        const float farthest = (Reach - 1) * CellSize;
        offset *= MathF.Min(1, farthest / MathF.Max(MathF.Max(MathF.Abs(offset.X), MathF.Abs(offset.Z)), 0.01f));
        return Search(offset);
    }

    static CarBox BoxOf(in CarHashEntityComponent car) => new(car.Position.Flat(), car.BoundsExtents.To2DSpace(), car.Rotation);

    void Cover(CarBox box, Vector3 origin, float besideCar)
    {
        box = box with { Center = box.Center - origin.Flat() };
        var reach = box.HalfSize.Length() + Clearance;
        int ToCell(float metres) => Math.Clamp((int)MathF.Round(metres / CellSize) + Reach, 0, Side - 1);
        for (var x = ToCell(box.Center.X - reach); x <= ToCell(box.Center.X + reach); x++)
            for (var z = ToCell(box.Center.Z - reach); z <= ToCell(box.Center.Z + reach); z++)
            {
                var i = x * Side + z;
                var beside = Vector2.Abs(box.ToLocal(PlaceOf(i))) - box.HalfSize;
                var distance = MathF.Max(beside.X, beside.Y);
                if (distance < 0)
                    costs[i] = float.PositiveInfinity;
                else if (distance < Clearance)
                    costs[i] = MathF.Max(costs[i], besideCar);
            }
    }

    int Search(Vector3 target)
    {
        Array.Fill(lengths, float.PositiveInfinity);
        open.Clear();
        var start = Reach * Side + Reach;
        previous[start] = -1;
        lengths[start] = 0;
        open.Enqueue(start, 0);
        while (open.TryDequeue(out var i, out var length))
        {
            if (length > lengths[i])
                continue;
            if (Vector3.DistanceSquared(PlaceOf(i), target) < NearTarget * NearTarget)
                return i;
            foreach (var (x, z) in neighbours)
            {
                int nextX = i / Side + x, nextZ = i % Side + z;
                if (nextX < 0 || nextZ < 0 || nextX >= Side || nextZ >= Side)
                    continue;
                var next = nextX * Side + nextZ;
                var longer = length + costs[next] * (x != 0 && z != 0 ? 1.414f : 1);
                if (longer >= lengths[next])
                    continue;
                lengths[next] = longer;
                previous[next] = i;
                open.Enqueue(next, longer);
            }
        }
        return -1;
    }

    static Vector3 PlaceOf(int cell) => new((cell / Side - Reach) * CellSize, 0, (cell % Side - Reach) * CellSize);
}
