/*
 * Decides at bake time which damage features a car template carries. Explosions and hit reactions
 * depend on separate settings, so a template may get either, both or neither.
 */
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Samples;

/// <summary>Adds the components for hit reactions and explosions to the templates of traffic cars.</summary>
[RunsIn<BakingSystemGroup>]
public sealed class CarExplodeBakingSystem : BakingSystem
{
    Query bakingCarQuery = null!;

    protected override void OnCreate()
    {
        RunsOnlyWith(bakingCarQuery = Entities.Query().All<TrafficEntityEditorBakingTag>().WithTemplates());
        RunsOnlyWith<GeneralCoreSettingsDataReference>();
    }

    protected override void OnUpdate()
    {
        var explodes = Entities.Singleton<CommonGeneralSettingsReference>().Config.HealthSupport
            && Entities.Singleton<GeneralCoreSettingsDataReference>().Config.KelvoSimulation;
        var wobbles = Entities.Singleton<TrafficGeneralSettingsReference>().Config.CarVisualDamageSystemSupport;
        foreach (var car in bakingCarQuery.ToArray())
        {
            // The queries of both explosion systems ask for this component, so a car baked without
            // it is never started by them.
            if (explodes)
                Entities.Add(car, new CarStartExplodeComponent());
            if (!wobbles)
                continue;
            // Added disabled, so that a new car doesn't begin with a reaction to a hit.
            Entities.AddDisabled<ProcessHitReactionTag>(car);
            Entities.Add(car, new CarHitReactionData { Offset = BodyOffset(car) });
        }
    }

    /// <summary>
    /// The hull's position from its own transform; zero if the car has no hull entity or the hull
    /// no transform.
    /// </summary>
    Vector3 BodyOffset(Entity car) =>
        Entities.TryRead(car, out CarRelatedHullComponent hull) && Entities.TryRead(hull.HullEntity, out LocalTransform body)
            ? body.Position
            : Vector3.Zero;
}
