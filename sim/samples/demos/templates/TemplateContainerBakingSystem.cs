using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Samples.Demos;

/// <summary>Marks a car template from which the components of the traffic have to be removed.</summary>
[BakingOnly]
public struct TrafficComponentCleanerTag
{
    public bool CleanSound, AddPoolable;
}

/// <summary>
/// Marks templates from which the traffic's components have to be removed. If a template asks for input, the player becomes the driver.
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
