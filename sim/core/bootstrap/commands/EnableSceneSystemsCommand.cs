using Streethaul.Sim.Culling;
using Streethaul.Sim.Hybrid;

namespace Streethaul.Sim;

/// <summary>Enables the systems that restore culled physics, which a scene may have disabled during its set-up.</summary>
sealed class EnableSceneSystemsCommand(EntityWorld world) : IBootstrapCommand
{
    public Task Execute()
    {
        if (world.Entities.Singleton<GeneralCoreSettingsDataReference>().Config is not { CullPhysics: true, KelvoPhysics: true })
            return Task.CompletedTask;
        world.SwitchActiveUnmanagedSystem<RevertCulledPhysicsSystem>(true);
        if (world.Entities.Singleton<CommonGeneralSettingsReference>().Config.PropsPhysics)
            world.SwitchActiveUnmanagedSystem<RevertCulledPropsPhysicsSystem>(true);
        return Task.CompletedTask;
    }
}
