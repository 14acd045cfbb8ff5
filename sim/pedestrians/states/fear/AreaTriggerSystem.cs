using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Finds out who stands near a place that does something to people. What it does follows in the next frame.</summary>
[CreatedOnRequest]
[RunsIn<LateSimulationGroup>]
public sealed class AreaTriggerSystem : EntitySystem
{
    readonly MultiMap<int, TriggerComponent> triggerHashMap = new();
    AreaTriggerPlaybackSystem playback = null!;
    Query triggers = null!, people = null!;

    protected override void OnCreate()
    {
        triggers = Entities.Query().All<TriggerComponent>();
        people = Entities.Query().All<LocalToWorld, TriggerConsumerTag>()
            .None<HasImpactTriggerTag, CustomRuntimeNpcTag>(); // whom his scene leads has nowhere to run
        RunsOnlyWith(triggers);
        RunsOnlyWith<TriggerConfigReference>();
    }

    /// <summary>Whoever gives the world these systems makes the other one after this.</summary>
    protected override void OnStartRunning() => playback = World.GetOrCreate<AreaTriggerPlaybackSystem>();

    protected override void OnUpdate()
    {
        float cellSize = Entities.Singleton<TriggerConfigReference>().Config.TriggerHashMapCellSize;
        triggerHashMap.Clear();
        foreach (var chunk in triggers)
            foreach (int i in chunk)
            {
                var trigger = chunk.Read<TriggerComponent>()[i];
                triggerHashMap.Add(HashMapHelper.GetHashMapPosition(trigger.Position.Flat(), cellSize), trigger);
            }
        triggerHashMap.Build();
        people.RunParallel(new CalcTriggerDistanceJob(triggerHashMap, cellSize, playback.CreateConsumerWriter()));
    }

    readonly struct CalcTriggerDistanceJob(
        MultiMap<int, TriggerComponent> triggers, float cellSize, ParallelList<AreaTriggerInfo> hits) : IChunkJob
    {
        public void Execute(Chunk chunk)
        {
            var places = chunk.Read<LocalToWorld>();
            foreach (int i in chunk)
                if (FindTrigger(places[i].Position, out var trigger))
                    hits.Add(new AreaTriggerInfo(chunk.Entities[i], trigger.Position, trigger.TriggerAreaType));
        }

        /// <summary>The first that reaches so far. Each works only in its own cell and in those round it.</summary>
        bool FindTrigger(Vector3 position, out TriggerComponent found)
        {
            var cell = HashMapHelper.GetHashPosition(position.Flat(), cellSize);
            for (int x = -1; x <= 1; x++)
                for (int z = -1; z <= 1; z++)
                    foreach (ref readonly var trigger in triggers[HashMapHelper.GetHashMapPositionWithCell(
                            new HashCell(cell.X + x, 0, cell.Z + z))])
                        if (Vector3.DistanceSquared(trigger.Position, position) < trigger.TriggerDistanceSQ)
                        {
                            found = trigger;
                            return true;
                        }
            found = default;
            return false;
        }
    }
}
