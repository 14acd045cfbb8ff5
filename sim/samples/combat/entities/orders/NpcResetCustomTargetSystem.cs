namespace Streethaul.Sim.Samples;

/// <summary>Lets characters forget where they were sent, on their way or there.</summary>
[CreatedOnRequest]
[RunsIn<StructuralSystemGroup>]
public sealed class NpcResetCustomTargetSystem : BeginSimulationSystemBase
{
    Query walking = null!, arrived = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        walking = Entities.Query().All<ResetNpcCustomDestinationTag, NpcCustomDestinationComponent>();
        arrived = Entities.Query().All<ResetNpcCustomDestinationTag, NpcCustomReachComponent>();
        RunsOnlyWith(Entities.Query().All<ResetNpcCustomDestinationTag>().Any<NpcCustomDestinationComponent, NpcCustomReachComponent>());
    }

    protected override void OnUpdate()
    {
        Forget<NpcCustomDestinationComponent>(walking);
        Forget<NpcCustomReachComponent>(arrived);
    }

    void Forget<T>(Query characters)
    {
        foreach (var chunk in characters)
            foreach (int i in chunk)
            {
                GetCommandBuffer().Remove<T>(chunk.Entities[i]);
                GetCommandBuffer().Remove<ResetNpcCustomDestinationTag>(chunk.Entities[i]);
            }
    }
}
