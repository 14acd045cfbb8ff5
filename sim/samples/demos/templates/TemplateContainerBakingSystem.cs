using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Samples.Demos;

/// <summary>Marks a car template from which the components of the traffic have to be removed.</summary>
[BakingOnly]
public struct TrafficComponentCleanerTag
{
    public bool CleanSound, AddPoolable;
}

/// <summary>
/// Marks templates for the removal of the traffic's components. It makes the player the driver of those that ask for input.
/// </summary>
[RunsIn<PostBakingSystemGroup>(OrderLast = true)]
[RunsBefore<VehicleComponentCleanerBakingSystem>]
public sealed class TemplateContainerBakingSystem : BakingSystem
{
    Query records = null!;

    protected override void OnCreate() => RunsOnlyWith(records = Entities.Query().All<TemplateContainer>().WithTemplates());

    protected override void OnUpdate()
    {
        foreach (var record in records.ToArray())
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
