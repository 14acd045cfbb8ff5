using Streethaul.Sim.Culling;

namespace Streethaul.Content;

/// <summary>In a city without common culling only those with distances of their own come and go. Here everybody gets the city's.</summary>
static class OwnDistances
{
    public static void GiveTo(EntityManager baked)
    {
        var config = baked.Singleton<CullSystemConfigReference>().Config;
        if (config.CullMethod != CullMethod.Custom)
            return;
        foreach (var entity in baked.Query()
            .Present<CullStateComponent>()
            .Absent<CullSharedConfig>()
            .Absent<CullCameraSharedConfig>().WithTemplates().ToArray())
            baked.Add(entity, new CullSharedConfig
            {
                IgnoreY = config.IgnoreY,
                MaxDistanceSQ = config.MaxDistanceSQ,
                VisibleDistanceSQ = config.VisibleDistanceSQ,
                PreinitDistanceSQ = config.PreinitDistanceSQ,
            });
    }
}
