namespace Streethaul.Sim.Culling;

/// <summary>Bakes cullable bodies with their physics off, so that a scene doesn't start with all of them at once.</summary>
[RunsIn<PostBakingSystemGroup>]
public sealed class CullPhysicsBakingSystem : BakingSystem
{
    Query bodies = null!;

    protected override void OnCreate()
    {
        bodies = Entities.Query().All<CullPhysicsTag, PhysicsWorldIndex>().WithTemplates();
        RunsOnlyWith(bodies);
        RunsOnlyWith<GeneralCoreSettingsDataReference>();
    }

    protected override void OnUpdate()
    {
        // Without this setting no system would switch their physics on again.
        var settings = Entities.Singleton<GeneralCoreSettingsDataReference>().Config;
        if (!settings.CullPhysics)
            return;
        foreach (var chunk in bodies)
        {
            if (chunk.Has<Static>() && !settings.CullStaticPhysics)
                continue;
            var worlds = chunk.Write<PhysicsWorldIndex>();
            foreach (var i in chunk)
                worlds[i] = PhysicsWorldIndex.Parked;
        }
    }
}
