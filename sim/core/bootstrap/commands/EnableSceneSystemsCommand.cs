using Streethaul.Sim.Culling;
using Streethaul.Sim.Hybrid;

namespace Streethaul.Sim;

/// <summary>Lets parked bodies come back, also where a scene has held them back while it was put together.</summary>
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
