namespace Streethaul.Sim.Pedestrians;

/// <summary>Ends the effects of trigger areas when their time is over.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class TriggerImpactSystem : BeginSimulationSystemBase
{
    Query people = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        people = Entities.Query().All<HasImpactTriggerTag, ImpactTriggerData>();
        RunsOnlyWith(people);
    }

    protected override void OnUpdate()
    {
        var now = (float)World.Time.ElapsedTime;
        foreach (var chunk in people)
        {
            var impacts = chunk.Write<ImpactTriggerData>();
            foreach (var i in chunk)
            {
                if (impacts[i].EndTime == 0)
                    impacts[i].EndTime = impacts[i].Duration + now;
                if (now < impacts[i].EndTime)
                    continue;
                GetCommandBuffer().Remove<HasImpactTriggerTag>(chunk.Entities[i]);
                GetCommandBuffer().Remove<ImpactTriggerData>(chunk.Entities[i]);
            }
        }
    }
}
