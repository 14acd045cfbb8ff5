/*
 * Turns each reported fall into a separate entity that carries a fear trigger at the place of the
 * fall and a time at which it ends. The entities are recorded in the command buffer of
 * BeginSimulation, so they exist only once that buffer is played back.
 */
using Streethaul.Sim.Hybrid;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Reports that a pedestrian was knocked down, dead or alive.</summary>
public struct NpcDeathEventData
{
    public Vector3 Position;
}

/// <summary>Frightens pedestrians near one who was knocked down.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class NpcDeathEventConsumerSystem : EventConsumerSystemBase<NpcDeathEventData>
{
    protected override void Consume(ParallelList<NpcDeathEventData> events)
    {
        var config = Entities.Singleton<ScaryTriggerConfigReference>().Config;
        var commands = World.GetOrCreate<BeginSimulation>().Commands;
        foreach (ref var fall in events)
        {
            var trigger = commands.Create(ComponentType.Of<TriggerComponent>(), ComponentType.Of<LifeTimeComponent>());
            commands.Set(trigger, new TriggerComponent
            {
                Position = fall.Position,
                TriggerDistanceSQ = config.DeathTriggerSqDistance,
                TriggerAreaType = TriggerAreaType.FearPointTrigger,
            });
            // This is a point in world time, not a duration: a fall at 100 seconds with a duration
            // of 5 gives 105.
            commands.Set(trigger, new LifeTimeComponent { DestroyTimeStamp = (float)World.Time.ElapsedTime + config.DeathTriggerDuration });
        }
    }
}
