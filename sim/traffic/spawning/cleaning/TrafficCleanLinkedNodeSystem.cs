using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>Gives back the parking place or stop that a car held when it was removed. What is left of the car then goes as well.</summary>
[CreatedOnRequest]
[RunsIn<CleanupGroup>]
public sealed class TrafficCleanLinkedNodeSystem : BeginSimulationSystemBase
{
    Query remains = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        RunsOnlyWith(remains = Entities.Query().All<TrafficNodeLinkedComponent>().Absent<TrafficTag>());
    }

    protected override void OnUpdate()
    {
        var commands = GetCommandBuffer();
        foreach (var chunk in remains)
        {
            var links = chunk.Read<TrafficNodeLinkedComponent>();
            foreach (int i in chunk)
            {
                if (Entities.Has<TrafficNodeCapacityComponent>(links[i].LinkedPlace))
                    Entities.Write<TrafficNodeCapacityComponent>(links[i].LinkedPlace).UnlinkNode();
                commands.Remove<TrafficNodeLinkedComponent>(chunk.Entities[i]);
            }
        }
    }
}
