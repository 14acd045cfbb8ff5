using System.Collections;
using Streethaul.Sim.Roads;

namespace Streethaul.Sim;

/// <summary>Waits for the road graph and lets its paths find their nodes.</summary>
sealed class InitialGraphResolveCommand(EntityWorld world, SceneComponent source) : BootstrapRoutineCommandBase(source)
{
    protected override IEnumerator InternalRoutine()
    {
        while (!world.Entities.HasSingleton<PathGraphSystem.Singleton>()) yield return null;
        var resolver = world.GetOrCreate<TrafficNodeResolverSystem>();
        resolver.Initialize();
    }
}
