/*
 * Tests loops that spread the chunks of a query over several threads. Their results must be the
 * same for any number of threads, and changes that would depend on timing must be refused, even if
 * a loop runs on one thread only. Jobs write to a command buffer and a multimap, which are played
 * back and built after the loop, before the results are read. Further tests cover the first use of
 * a query within a loop, small loops that stay on the caller's thread, and commands that fail.
 */
using System.Collections.Concurrent;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Xunit;

namespace Streethaul.Tests.Sim;

public class ParallelLoopsTest
{
    struct Number { public int Value; }
    struct A;
    record struct Seat(Entity Place);

    /// <summary>
    /// Writes each entity to both collections from whichever thread handles its chunk, so their
    /// final order is what the test examines.
    /// </summary>
    readonly struct Recording(EntityCommandBuffer commands, MultiMap<int, Entity> map, Entity list) : IChunkJob
    {
        public void Execute(Chunk chunk)
        {
            var numbers = chunk.Read<Number>();
            foreach (var i in chunk)
            {
                map.Add(numbers[i].Value % 50, chunk.Entities[i]);
                commands.Append(list, new Seat(chunk.Entities[i]));
            }
        }
    }

    [Fact]
    public void Results_do_not_depend_on_the_number_of_threads()
    {
        // The thread count is static and affects other loops in the process, so it is put back
        // after the runs.
        var threads = JobScheduler.ThreadCount;
        var results = new HashSet<string>();
        // The second run with 8 threads would reveal results that differ between runs with equal
        // settings.
        foreach (var count in (int[])[1, 3, 8, 8])
        {
            JobScheduler.ThreadCount = count;
            results.Add(Result());
        }
        JobScheduler.ThreadCount = threads;
        Assert.Single(results);
    }

    /// <summary>
    /// Returns the entities in the order of the map and then of the buffer, so that any change in
    /// order changes the text.
    /// </summary>
    static string Result()
    {
        var entities = new EntityManager();
        var list = entities.Create(ComponentType.Of<DynamicBuffer<Seat>>());
        // 31 and 50 have no common factor, so the 25,000 entities spread evenly, 500 to each key.
        // The third one has the value 62 and goes to key 12.
        for (var i = 0; i < 25_000; i++)
            entities.Write<Number>(entities.Create(ComponentType.Of<Number>())).Value = i * 31;
        var commands = new EntityCommandBuffer(entities);
        var map = new MultiMap<int, Entity>();
        for (var frame = 0; frame < 3; frame++)
        {
            // The map holds the last frame only, while the buffer keeps growing: 3 * 25,000 =
            // 75,000 seats in the end.
            map.Clear();
            entities.Query().All<Number>().RunParallel(new Recording(commands, map, list));
            map.Build();
            commands.Playback();
        }
        var found = new List<int>();
        for (var key = 0; key < 50; key++)
            foreach (ref readonly var entity in map[key])
                found.Add(entity.Index);
        foreach (var seat in entities.Buffer<Seat>(list))
            found.Add(seat.Place.Index);
        return string.Join(" ", found);
    }

    /// <summary>
    /// Runs the action once for each chunk, with the chunk's first entity.
    /// </summary>
    readonly struct Call(Action<Entity> what) : IChunkJob
    {
        public void Execute(Chunk chunk) => what(chunk.Entities[0]);
    }

    /// <summary>With few entities a loop runs on the caller's thread, and must refuse the same changes.</summary>
    [Theory]
    [InlineData(1), InlineData(1000)]
    public void A_parallel_loop_refuses_changes_that_would_depend_on_timing_or_move_its_entities(int count)
    {
        var entities = new EntityManager();
        var commands = new EntityCommandBuffer(entities);
        for (var i = 0; i < count; i++)
            entities.Create(ComponentType.Of<A>());
        var query = entities.Query().All<A>();
        Assert.Throws<InvalidOperationException>(() => query.RunParallel(new Call(entities.Destroy)));
        Assert.Throws<InvalidOperationException>(() => query.RunParallel(new Call(e => entities.Add<Number>(e))));
        Assert.Throws<InvalidOperationException>(() => query.RunParallel(new Call(_ => commands.Create())));
        // None of the refused changes may have taken effect.
        Assert.Equal(count, query.Count);
        // After the failed loops direct changes must be possible again; a lock that was left
        // behind would make this throw.
        entities.Add<Number>(query.ToArray()[0]);
    }

    /// <summary>A query that finds an entity twice says that there are several, and then a system fails in each frame.</summary>
    [Fact]
    public void All_threads_of_a_loop_may_be_the_first_to_use_a_query()
    {
        var entities = new EntityManager();
        for (var i = 0; i < 1000; i++)
            entities.Create(ComponentType.Of<A>());
        var single = entities.Create(ComponentType.Of<Number>());
        var all = entities.Query().All<A>();
        for (var round = 0; round < 1000; round++)
        {
            // A new query in each round, so its first use happens inside the loop, where several
            // threads may ask at once. Single fails if they registered the entity twice.
            var query = entities.Query().All<Number>();
            all.RunParallel(new Call(_ => Assert.False(query.IsEmpty)));
            Assert.Equal(single, query.Single());
        }
    }

    [CreatedOnRequest]
    sealed class ThreadNotes : EntitySystem
    {
        /// <summary>
        /// Concurrent, because the job may write to it from several threads.
        /// </summary>
        public readonly ConcurrentDictionary<int, bool> Threads = new();

        protected override void OnUpdate() =>
            Entities.Query().All<A>().RunParallel(new Call(_ => Threads[Environment.CurrentManagedThreadId] = true));
    }

    /// <summary>The operating system may suspend another thread for a while, and a frame that waits for it would be late.</summary>
    [Fact]
    public void A_frame_with_little_to_do_waits_for_no_other_thread()
    {
        using var host = new Host();
        var world = host.EntityWorld = DefaultWorldHolder.Create();
        for (var i = 0; i < 5000; i++)
            world.Entities.Create(ComponentType.Of<A>());
        var notes = world.GetOrCreate<ThreadNotes>();
        world.GetOrCreate<SimulationGroup>().Add(notes);
        for (var frame = 0; frame < 100; frame++)
            host.Step(0.02f);
        // The list must hold exactly this thread: a further thread fails the test, and so does a
        // loop that never ran.
        Assert.Equal([Environment.CurrentManagedThreadId], notes.Threads.Keys);
    }

    [Fact]
    public void A_change_that_fails_does_not_stop_the_others_and_is_not_repeated()
    {
        var entities = new EntityManager();
        var commands = new EntityCommandBuffer(entities);
        var entity = entities.Create();
        // The entity has no A, so this command fails during playback, while the one after it must
        // still be carried out.
        commands.SetEnabled<A>(entity, false);
        commands.Add(entity, new Number { Value = 1 });
        Assert.Throws<ArgumentException>(commands.Playback);
        Assert.Equal(1, entities.Read<Number>(entity).Value);
        // Passes only if the first playback emptied the buffer in spite of its error; otherwise
        // the failing command would throw again.
        commands.Playback();
    }
}
