namespace Streethaul.Sim.Pedestrians;

/// <summary>Removes the talk area's mark from pedestrians who have stopped talking, so that they count as ordinary pedestrians.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
[RunsAfter<StopTalkStateSystem>]
public sealed class DisableTalkStateSystem : BeginSimulationSystemBase
{
    Query people = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        people = Entities.Query().All<TalkAreaComponent>().None<TalkComponent>();
        RunsOnlyWith(people);
    }

    protected override void OnUpdate()
    {
        foreach (var chunk in people)
            foreach (var i in chunk)
                GetCommandBuffer().Remove<TalkAreaComponent>(chunk.Entities[i]);
    }
}
