/*
 * Times the culling system alone in a world that holds only a configuration, a moving truck as the
 * cull point and many nodes that stand still. Run builds a new world for each size, and Measure
 * steps it through unmeasured frames before the measured ones. Each Step moves the truck and then
 * times one update.
 */
using System.Numerics;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Culling;

namespace Streethaul.Bench;

/// <summary>Measures what entities that do nothing cost in every frame, while the truck passes them.</summary>
sealed class EntityReport : IDisposable
{
    const int Threads = 4, Frames = 2000;
    const float Speed = 25, FrameSeconds = 1 / 60f;

    readonly EntityWorld world = new();
    readonly Action update; // created once, since the allocation would count for the frame
    readonly Entity truck;

    public static void Run()
    {
        JobScheduler.ThreadCount = Threads;
        foreach (var (count, limit) in new[] { (20_000, 0.3), (100_000, 1.0) })
        {
            using var report = new EntityReport(count);
            report.Measure(count, limit);
        }
    }

    EntityReport(int count)
    {
        var entities = world.Entities;
        entities.Add(entities.Create(), new CullSystemConfigReference
        {
            Config = CullSystemConfig.From(new CullConfig { ignoreY = true, visibleDistance = 250, maxDistance = 400, threshold = 45 }),
        });
        truck = entities.Create(ComponentType.Of<CullPointTag>());
        entities.Add(truck, LocalTransform.Identity);

        // The same density as the nodes of a city's streets: 25,000 on a tile of 1.5 square kilometres.
        var side = MathF.Sqrt(count / 25_000f * 1.5e6f);
        // The fixed seed gives the same places in every run. For 20,000 nodes the side is about
        // 1,095 metres, so they lie within 548 metres of the truck's start on each axis.
        var random = new Random(1);
        for (var i = 0; i < count; i++)
        {
            var node = entities.Create([.. CullComponentsExtension.CullComponentSet, ComponentType.Of<LocalToWorld>()]);
            var place = new Vector3((random.NextSingle() - 0.5f) * side, 0, (random.NextSingle() - 0.5f) * side);
            entities.Add(node, LocalTransform.At(place, Quaternion.Identity));
        }
        var culling = world.GetOrCreate<CalcCullingSystem>();
        culling.Enabled = true;
        update = culling.Update;
    }

    public void Dispose() => world.Dispose();

    void Measure(int count, double limit)
    {
        // These frames warm up the code, so that first-time compilation and allocation stay out of
        // the figures.
        for (var i = 0; i < Frames; i++)
            Step();
        var allocated = GC.GetTotalAllocatedBytes(precise: true);
        var times = new double[Frames];
        for (var i = 0; i < Frames; i++)
            times[i] = Step();
        // The array of times was created after the first reading, so its 16,000 bytes are taken
        // off. The total covers all threads, including the workers.
        allocated = GC.GetTotalAllocatedBytes(precise: true) - allocated - sizeof(double) * Frames;
        Figures.Show($"culling {count:N0} entities on {Threads} threads, in the median frame", Figures.Median(times), limit, "ms");
        Figures.Tell("  99th percentile", Figures.Percentile(times, 99), "ms");
        Figures.Show("  allocated in a frame", allocated / (double)Frames, 1, "B");
    }

    /// <summary>
    /// The truck moves about 0.42 metres per frame, before the clock starts, so only the update is
    /// timed.
    /// </summary>
    double Step()
    {
        world.Entities.Write<LocalTransform>(truck).Position.X += Speed * FrameSeconds;
        return Stopwatches.Once(update);
    }
}
