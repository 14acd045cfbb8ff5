/*
 * Runs a timer for each entity with LoopSoundData: the first update requests Play and sets the end
 * time, and the update that reaches it enables PooledEventTag, which also takes the entity out of
 * the query.
 */
namespace Streethaul.Sim.Sound;

/// <summary>Starts sounds that play for a set time, and removes them afterwards.</summary>
[RunsIn<CarSimulationGroup>]
public sealed class SoundLoopSystem : EntitySystem
{
    Query loops = null!;

    protected override void OnCreate()
    {
        loops = Entities.Query().All<LoopSoundData, SoundEventComponent>().Off<PooledEventTag>();
        RunsOnlyWith(loops);
    }

    protected override void OnUpdate()
    {
        var now = (float)World.Time.ElapsedTime;
        foreach (var chunk in loops)
        {
            var times = chunk.Write<LoopSoundData>();
            var events = chunk.Write<SoundEventComponent>();
            var pooled = chunk.Enabled<PooledEventTag>();
            foreach (var i in chunk)
            {
                // 0 marks a timer that hasn't started. With a Duration of 3 at time 10, the end is
                // 13.
                if (times[i].FinishTimestamp == 0)
                {
                    events[i].SetEvent(SoundEventType.Play);
                    times[i].FinishTimestamp = now + times[i].Duration;
                }
                if (now >= times[i].FinishTimestamp)
                    pooled[i] = true;
            }
        }
    }
}
