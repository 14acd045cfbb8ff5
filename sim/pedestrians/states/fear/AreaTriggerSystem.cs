using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Finds the pedestrians in trigger areas. The effect follows in the next frame.</summary>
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
            .None<HasImpactTriggerTag, CustomRuntimeNpcTag>(); // characters led by a scene have no destination to run to
        RunsOnlyWith(triggers);
        RunsOnlyWith<TriggerConfigReference>();
    }

    /// <summary>The playback system is created after this one, so it can't be fetched earlier.</summary>
    protected override void OnStartRunning() => playback = World.GetOrCreate<AreaTriggerPlaybackSystem>();

    protected override void OnUpdate()
    {
        var cellSize = Entities.Singleton<TriggerConfigReference>().Config.TriggerHashMapCellSize;
        triggerHashMap.Clear();
        foreach (var chunk in triggers)
            foreach (var i in chunk)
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
            foreach (var i in chunk)
                if (FindTrigger(places[i].Position, out var trigger))
                    hits.Add(new AreaTriggerInfo(chunk.Entities[i], trigger.Position, trigger.TriggerAreaType));
        }

        /// <summary>Returns the first trigger within reach. A trigger works only in its own cell and the eight around it.</summary>
        bool FindTrigger(Vector3 position, out TriggerComponent found)
        {
            foreach (var key in GroundCells.Around(position, cellSize))
                foreach (ref readonly var trigger in triggers[key])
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
