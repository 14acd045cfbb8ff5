using Streethaul.Sim.Traffic;

namespace Streethaul.Sim.Vehicles;

/// <summary>Sorts all cars into the cells of a ground grid, once a frame, so that other systems find the cars near a point.</summary>
[RunsIn<HashMapGroup>(OrderFirst = true)]
public sealed class CarHashMapSystem : EntitySystem
{
    /// <summary>Exists once the world has the settings for spawning traffic. <see cref="KeyOf"/> gives the key of a position.</summary>
    public struct Singleton
    {
        public MultiMap<int, CarHashEntityComponent>? CarHashMap;

        /// <summary>The cells in which the map has cars.</summary>
        public OccupiedCells OccupiedCells;

        public readonly bool IsCreated => CarHashMap is not null;
        public readonly bool IsEmpty => CarHashMap is not { Count: > 0 };
    }

    readonly OccupiedCells occupied = new();
    MultiMap<int, CarHashEntityComponent>? carHashMap;
    Query cars = null!;

    /// <summary>Height doesn't count: a car on a bridge is in the same cell as the cars below it.</summary>
    public static int KeyOf(Vector3 position) => HashMapHelper.GetHashMapPositionWithCell(CellOf(position));

    /// <summary>The cell of a position, from which a search gets to the neighbouring cells.</summary>
    public static HashCell CellOf(Vector3 position) => HashMapHelper.GetHashPosition(position with { Y = 0 });

    protected override void OnCreate()
    {
        cars = Entities.Query().All<CarTag>().Present<BoundsComponent, LocalTransform>();
        RunsOnlyWith<TrafficSpawnerConfigBlobReference>();
    }

    protected override void OnStartRunning()
    {
        if (carHashMap is not null)
            return;
        carHashMap = new MultiMap<int, CarHashEntityComponent>();
        Entities.Add(Entities.Create(), new Singleton { CarHashMap = carHashMap, OccupiedCells = occupied });
    }

    protected override void OnUpdate()
    {
        carHashMap!.Clear();
        occupied.Clear();
        cars.RunParallel(new FillHashMapJob(Entities, carHashMap, occupied));
        carHashMap.Build();
    }

    readonly struct FillHashMapJob(EntityManager entities, MultiMap<int, CarHashEntityComponent> map, OccupiedCells occupied) : IChunkJob
    {
        public void Execute(Chunk chunk)
        {
            var transforms = chunk.Read<LocalTransform>();
            var bounds = chunk.Read<BoundsComponent>();
            var models = chunk.Read<CarModelComponent>();
            var velocities = chunk.Read<VelocityComponent>();
            var healths = chunk.Read<HealthComponent>();
            var factions = chunk.Read<FactionTypeComponent>();
            var trailers = chunk.Read<TrailerDataComponent>();
            foreach (var i in chunk)
            {
                var cell = CellOf(transforms[i].Position);
                occupied.Add(cell);
                map.Add(HashMapHelper.GetHashMapPositionWithCell(cell), new CarHashEntityComponent
                {
                    Entity = chunk.Entities[i],
                    CarModel = models.IsEmpty ? -1 : models[i].Value,
                    Position = transforms[i].Position,
                    Middle = transforms[i].Position + Vector3.Transform(bounds[i].Center with { Y = 0 }, transforms[i].Rotation),
                    Rotation = transforms[i].Rotation,
                    BoundsExtents = bounds[i].Extents,
                    Drawbar = trailers.IsEmpty ? 0 : DrawbarOf(transforms[i], bounds[i], trailers[i].NextEntity),
                    Velocity = velocities.IsEmpty ? Vector3.Zero : velocities[i].Value,
                    Health = healths.IsEmpty ? -1 : healths[i].Value,
                    FactionType = factions.IsEmpty ? FactionType.All : factions[i].Value,
                });
            }
        }

        float DrawbarOf(in LocalTransform trailer, in BoundsComponent box, Entity towing)
        {
            if (!entities.TryRead(towing, out LocalTransform ahead) || !entities.TryRead(towing, out BoundsComponent towingBox))
                return 0;
            var hitch = ahead.Position - ahead.Forward * towingBox.Extents.Z;
            return MathF.Max(Vector3.Dot(hitch - trailer.Position, trailer.Forward) - box.Extents.Z, 0);
        }
    }
}
