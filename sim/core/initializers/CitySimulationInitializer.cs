using Streethaul.Sim.Culling;

namespace Streethaul.Sim;

/// <summary>Makes the systems that traffic, people and props share.</summary>
public sealed class CitySimulationInitializer : InitializerBase
{
    /// <summary>Nothing in the scene has scene objects from pools.</summary>
    public bool forceNoHybridEntities;

    public override void Initialize()
    {
        if (DefaultWorldUtils.TryToGetConfig(out GeneralCoreSettingsDataReference settings) && settings.Config is { KelvoPhysics: true, CullPhysics: true })
            CreateBodyCulling(settings.Config.CullStaticPhysics);
        CreatePools();
    }

    public override void InitClient() => CreatePools();

    static void CreateBodyCulling(bool cullsStaticBodies)
    {
        DefaultWorldUtils.CreateAndAddSystemUnmanaged<CullPhysicsSystem, MainThreadEventGroup>();
        DefaultWorldUtils.CreateAndAddSystemUnmanaged<RevertCulledPhysicsSystem, MainThreadEventGroup>();
        if (cullsStaticBodies) DefaultWorldUtils.CreateAndAddSystemUnmanaged<CullStaticPhysicsSystem, CullSimulationGroup>();
        else DefaultWorldUtils.CreateAndAddSystemUnmanaged<CleanStaticPhysicsSystem, EarlyJobGroup>();
    }

    /// <summary>Only the side that simulates the city removes what is culled.</summary>
    void CreatePools()
    {
        if (NetworkStatus!.Singleplayer) CreatePools(NetworkStatus.ServerWorld, ignoreDuplicate: false);
        else if (NetworkStatus.IsServer) CreatePools(NetworkStatus.ServerWorld, ignoreDuplicate: true);
        else if (NetworkStatus.IsClient)
        {
            DefaultWorldUtils.CreateAndAddSystemUnmanaged<PoolClientEntitySystem, DestroyGroup>(NetworkStatus.ClientWorld);
            DefaultWorldUtils.CreateAndAddSystemUnmanaged<PoolClientHybridEntitySystem, DestroyGroup>(NetworkStatus.ClientWorld);
        }
    }

    void CreatePools(EntityWorld world, bool ignoreDuplicate)
    {
        DefaultWorldUtils.CreateAndAddSystemUnmanaged<PoolEntitySystem, DestroyGroup>(world, ignoreDuplicate);
        if (!forceNoHybridEntities) DefaultWorldUtils.CreateAndAddSystemUnmanaged<PoolHybridEntitySystem, DestroyGroup>(world, ignoreDuplicate);
    }
}
