using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Pedestrians;

/// <summary>
/// Finds a path for a pedestrian between cars that stand close together, on a grid of the ground around him. The cells of this grid have
/// fixed places in the world. Otherwise the same gap would be wide enough from one place and too narrow from the next, and he would turn
/// to and fro.
/// </summary>
sealed class PathBetweenCars
{
    const float CellSize = 0.35f; // metres

    /// <summary>
    /// Cells from the pedestrian to the edge of the grid. They have to reach across a street of two lanes: a target outside is moved to the
    /// edge, where a car on the other lane might cover it.
    /// </summary>
    const int Reach = 32;

    /// <summary>Cells from edge to edge.</summary>
    const int Side = 2 * Reach + 1;

    /// <summary>The cell of the pedestrian, in the middle of the grid.</summary>
    const int Start = Reach * Side + Reach;
    const float NearTarget = 1; // metres
    const int StepsAhead = 4;

    /// <summary>Metres that pedestrians prefer to keep from a car.</summary>
    const float Clearance = 0.3f;

    /// <summary>The cost of a step closer to a car than <see cref="Clearance"/>. Any other step costs 1.</summary>
    const float CostBesideCar = 6;

    /// <summary>The cost of a step between a trailer and the vehicle that tows it.</summary>
    const float CostOnDrawbar = 60;

    /// <summary>Metres by which a path round cars may be longer than the straight line. If it is longer, the pedestrian waits.</summary>
    const float LongestDetour = 5;

    static readonly (int X, int Z)[] neighbours = [(1, 0), (-1, 0), (0, 1), (0, -1), (1, 1), (1, -1), (-1, 1), (-1, -1)];

    readonly float[] costs = new float[Side * Side];
    readonly float[] lengths = new float[Side * Side];
    readonly int[] previous = new int[Side * Side];
    readonly List<int> path = [];
    readonly PriorityQueue<int, float> open = new();

    /// <summary>Whether a pedestrian can reach the target without squeezing past a car and without a long detour.</summary>
    public bool HasRoom(MultiMap<int, CarHashEntityComponent> cars, Vector3 place, Vector3 target)
    {
        place = MiddleOfCell(place);
        var end = Search(cars, place, target, besideCar: float.PositiveInfinity);
        return end >= 0 && lengths[end] * CellSize < PlaceOf(end).Length() + LongestDetour;
    }

    /// <param name="next">A point of the path, a few steps ahead; the target if there is no path.</param>
    public bool TryFind(MultiMap<int, CarHashEntityComponent> cars, Vector3 place, Vector3 target, out Vector3 next)
    {
        next = target;
        place = MiddleOfCell(place);
        var end = Search(cars, place, target, besideCar: CostBesideCar);
        if (end < 0)
            return false;
        path.Clear();
        for (var i = end; previous[i] >= 0; i = previous[i])
            path.Add(i);
        if (path.Count > 0)
            next = place + PlaceOf(StraightAhead());
        return true;
    }

    /// <summary>
    /// Returns the farthest of the next cells to which the pedestrian can go straight without coming closer to a car than the path does.
    /// </summary>
    int StraightAhead()
    {
        // Those who escape from a car ignore a place that is only one cell away.
        var end = path[^Math.Min(2, path.Count)];
        var dearest = MathF.Max(costs[end], MathF.Min(costs[Start], CostBesideCar));
        for (var step = 3; step <= Math.Min(StepsAhead, path.Count); step++)
        {
            var next = path[^step];
            dearest = MathF.Max(dearest, costs[next]);
            if (IsStraight(next, dearest))
                end = next;
        }
        return end;
    }

    /// <summary>Whether no cell between the middle of the grid and this one costs more.</summary>
    bool IsStraight(int cell, float dearest)
    {
        const int samples = 2 * StepsAhead;
        int x = cell / Side - Reach, z = cell % Side - Reach;
        for (var i = 1; i < samples; i++)
        {
            var between = CellAt(x * i / (float)samples, z * i / (float)samples);
            if (between != Start && costs[between] > dearest)
                return false;
        }
        return true;
    }

    /// <summary>Returns the cell in which the cheapest path ends, or -1.</summary>
    /// <param name="besideCar">Cost of a step close to a car. Any other step costs 1.</param>
    int Search(MultiMap<int, CarHashEntityComponent> cars, Vector3 place, Vector3 target, float besideCar)
    {
        Array.Fill(costs, 1);
        foreach (var key in GroundCells.Around(place))
            foreach (ref readonly var car in cars[key])
                if (CarsInTheWay.IsOnSameGround(car.Middle, place))
                    Cover(car, place, besideCar);
        var offset = (target - place).Flat();
        const float farthest = (Reach - 1) * CellSize;
        offset *= MathF.Min(1, farthest / MathF.Max(MathF.Max(MathF.Abs(offset.X), MathF.Abs(offset.Z)), 0.01f));
        return Search(offset);
    }

    void Cover(in CarHashEntityComponent car, Vector3 origin, float besideCar)
    {
        // Somebody who is on a drawbar already has to get away from it.
        if (car.Drawbar > 0)
            Cover(CarBox.Of(car), origin, MathF.Max(besideCar, CostOnDrawbar), besideCar);
        Cover(CarBox.Of(car with { Drawbar = 0 }), origin, float.PositiveInfinity, besideCar);
    }

    void Cover(CarBox box, Vector3 origin, float underCar, float besideCar)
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
                    costs[i] = MathF.Max(costs[i], underCar);
                else if (distance < Clearance)
                    costs[i] = MathF.Max(costs[i], besideCar);
            }
    }

    int Search(Vector3 target)
    {
        Array.Fill(lengths, float.PositiveInfinity);
        open.Clear();
        previous[Start] = -1;
        lengths[Start] = 0;
        open.Enqueue(Start, 0);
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

    static int CellAt(float x, float z) => ((int)MathF.Round(x) + Reach) * Side + (int)MathF.Round(z) + Reach;

    static Vector3 MiddleOfCell(Vector3 place) =>
        new(MathF.Round(place.X / CellSize) * CellSize, place.Y, MathF.Round(place.Z / CellSize) * CellSize);

    static Vector3 PlaceOf(int cell) => new((cell / Side - Reach) * CellSize, 0, (cell % Side - Reach) * CellSize);
}
