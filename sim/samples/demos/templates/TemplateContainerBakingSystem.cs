using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Samples.Demos;

/// <summary>On a template that still has what only traffic needs.</summary>
[BakingOnly]
public struct TrafficComponentCleanerTag
{
    public bool CleanSound, AddPoolable;
}

/// <summary>Has the named templates cleaned, and puts the player into those that want him.</summary>
[RunsIn<PostBakingSystemGroup>(OrderLast = true)]
[RunsBefore<VehicleComponentCleanerBakingSystem>]
public sealed class TemplateContainerBakingSystem : BakingSystem
{
    Query records = null!;

    protected override void OnCreate() => RunsOnlyWith(records = Entities.Query().All<TemplateContainer>().WithTemplates());

    protected override void OnUpdate()
    {
        foreach (Entity record in records.ToArray())
        {
            var container = Entities.Read<TemplateContainer>(record);
            Entities.Add(
                container.Entity,
                new TrafficComponentCleanerTag { CleanSound = container.CleanSound, AddPoolable = container.AddPoolable });
            if (!container.HasInput)
                continue;
            Entities.Add<PlayerTag>(container.Entity);
            Entities.Add<HasDriverTag>(container.Entity);
            Entities.Add<CarEngineStartedTag>(container.Entity);
            Entities.Add<VehicleInputReader>(container.Entity);
        }
    }
}
