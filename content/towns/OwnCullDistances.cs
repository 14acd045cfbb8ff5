using Streethaul.Sim.Culling;

namespace Streethaul.Content;

/// <summary>
/// With <see cref="CullMethod.Custom"/>, only entities that have culling distances of their own are culled. This gives the city's distances
/// to all others.
/// </summary>
static class OwnCullDistances
{
    public static void AddTo(EntityManager baked)
    {
        var config = baked.Singleton<CullSystemConfigReference>().Config;
        if (config.CullMethod != CullMethod.Custom)
            return;
        foreach (var entity in baked.Query()
            .Present<CullStateComponent>()
            .Absent<CullSharedConfig>()
            .Absent<CullCameraSharedConfig>().WithTemplates().ToArray())
            baked.Add(entity, new CullSharedConfig(config));
    }
}
