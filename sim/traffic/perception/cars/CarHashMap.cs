namespace Streethaul.Sim.Traffic;

/// <summary>
/// All cars of a frame, sorted by path. A car that changes lanes has a second entry on the lane to which it changes.
/// PERF: rebuilt every frame by a counting sort, so that the cars of a path lie side by side and need no hashing.
/// Only paths with cars are touched.
/// </summary>
public sealed class CarHashMap
{
    /// <summary>The index for cars without a path.</summary>
    const int FirstPath = -1;

    /// <summary>The number of cars on a path, and the range of their places in the array.</summary>
    record struct CarsOnPath(int Count, int Start, int End)
    {
        public readonly ReadOnlySpan<T> Of<T>(T[] all) => all.AsSpan(Start, End - Start);
    }

    /// <param name="Car">Index of the car's entity.</param>
    /// <param name="Path">Index of its path, shifted by <see cref="FirstPath"/>.</param>
    readonly record struct Filed(int Car, int Path);

    readonly List<Filed> filed = [], filedOnTargetLanes = [];
    CarHashData[] cars = [];
    CarRear[] rears = [];

    /// <summary>By path index, shifted by <see cref="FirstPath"/>.</summary>
    CarsOnPath[] paths = [];
    int[] places = [], placesOnTargetLanes = [];

    public int Count { get; private set; }

    public ReadOnlySpan<CarHashData> this[int path] => CarsOn(path).Of(cars);

    /// <summary>The rear ends of the same cars, in the same order.</summary>
    internal ReadOnlySpan<CarRear> Rears(int path) => CarsOn(path).Of(rears);

    /// <summary>Fetches the rear ends of the first cars on a path, and of the last one.</summary>
    internal void Prefetch(int path)
    {
        var onPath = CarsOn(path);
        if (onPath.Count == 0)
            return;
        ProcessorCache.Prefetch<CarRear>(rears, onPath.Start);
        ProcessorCache.Prefetch<CarRear>(rears, onPath.Start + 1);
        ProcessorCache.Prefetch<CarRear>(rears, onPath.End - 1);
    }

    public bool HasCars(int path) => CarsOn(path).Count > 0;

    /// <summary>Whether a car is changing to this path. The entries of such cars come last.</summary>
    internal bool HasLaneChangers(int path) =>
        filedOnTargetLanes.Count > 0 && this[path] is { IsEmpty: false } onPath && onPath[^1].HasState(State.ChangingLane);

    /// <summary>Finds the car's entry on its own path.</summary>
    public bool TryGetValue(Entity car, out CarHashData found)
    {
        var place = (uint)car.Index < (uint)places.Length ? places[car.Index] : 0;
        var known = place < Count && cars[place].Entity == car;
        found = known ? cars[place] : default;
        return known;
    }

    /// <summary>
    /// Whether a car lets the vehicle join its lane in front of it, because it only stands there until it can leave that lane, or until the
    /// vehicle has gone. Of two that wait for each other, the one goes first that has less of the other to pass. Otherwise both would wait
    /// for good.
    /// </summary>
    /// <param name="toPass">Metres from the vehicle's middle to the car's front.</param>
    internal bool LetsIn(in CarHashData car, Entity vehicle, out float toPass)
    {
        toPass = 0;
        var waitsForVehicle = car.Stands && car.HasState(State.ChangingLane) && car.ObstacleEntity == vehicle;
        if (!car.HasState(State.WaitsForLane) && !waitsForVehicle || !TryGetValue(vehicle, out var joining))
            return false;
        var forward = (joining.Forward + car.Forward).Normalized();
        toPass = Vector3.Dot(car.ForwardPoint - joining.Position, forward);
        var toPassForCar = Vector3.Dot(joining.ForwardPoint - car.Position, forward);
        return toPass == toPassForCar ? joining.Entity.Index < car.Entity.Index : toPass < toPassForCar;
    }

    // To fill the map, call Clear, File for each car, and GivePlaces. Then write the cars and call ShowRear for each, from any thread.

    internal void Clear()
    {
        Clear(filed);
        Clear(filedOnTargetLanes);
    }

    internal void File(Entity car, int path) => File(filed, car, path);

    internal void FileOnTargetLane(Entity car, int path) => File(filedOnTargetLanes, car, path);

    internal void GivePlaces()
    {
        Count = filed.Count + filedOnTargetLanes.Count;
        if (cars.Length < Count)
        {
            cars = new CarHashData[Count + Count / 2];
            rears = new CarRear[cars.Length];
        }
        var end = 0;
        GivePlaces(filed, ref places, ref end);
        GivePlaces(filedOnTargetLanes, ref placesOnTargetLanes, ref end);
    }

    /// <summary>PERF: write the record field by field. The processor stalls if a record is copied right after it was created.</summary>
    internal ref CarHashData PlaceOf(Entity car) => ref cars[places[car.Index]];

    internal void ShowRear(in CarHashData car) => rears[places[car.Entity.Index]] = new CarRear(car);

    internal void WriteOnTargetLane(in CarHashData car)
    {
        var place = placesOnTargetLanes[car.Entity.Index];
        cars[place] = car;
        rears[place] = new CarRear(car);
    }

    CarsOnPath CarsOn(int path) => (uint)(path - FirstPath) < (uint)paths.Length ? paths[path - FirstPath] : default;

    void Clear(List<Filed> list)
    {
        foreach (var (_, path) in list)
            paths[path] = default;
        list.Clear();
    }

    void File(List<Filed> list, Entity car, int path)
    {
        var i = path - FirstPath;
        if (i >= paths.Length)
            Array.Resize(ref paths, Math.Max(i + 1, paths.Length * 2));
        paths[i].Count++;
        list.Add(new Filed(car.Index, i));
    }

    /// <param name="end">The first place that is free for the cars of the next path.</param>
    void GivePlaces(List<Filed> list, ref int[] places, ref int end)
    {
        foreach (var (car, path) in list)
        {
            if (car >= places.Length)
                Array.Resize(ref places, Math.Max(car + 1, places.Length * 2));
            ref var onPath = ref paths[path];
            if (onPath.End == 0)
            {
                onPath.Start = onPath.End = end;
                end += onPath.Count;
            }
            places[car] = onPath.End++;
        }
    }
}

/// <summary>The cars that are held up by something on the road, by entity.</summary>
public readonly struct CarObstacleHashMap(CarHashMap cars)
{
    public bool TryGetValue(Entity car, out CarHashData found) =>
        cars.TryGetValue(car, out found) && found.ObstacleEntity != Entity.Null;
}
