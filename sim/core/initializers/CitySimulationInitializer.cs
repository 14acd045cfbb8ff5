using Streethaul.Sim.Culling;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Roads;

namespace Streethaul.Sim;

/// <summary>Makes the systems that traffic, people and props share.</summary>
public sealed class CitySimulationInitializer : InitializerBase
{
    GeneralSettingDataSimulation settings = null!;

    /// <summary>Nothing in the scene has scene objects from pools.</summary>
    public bool forceNoHybridEntities;

    public void Construct(GeneralSettingDataSimulation generalSettingDataSimulation) => settings = generalSettingDataSimulation;

    public override void Initialize()
    {
        if (settings is { KelvoPhysics: true, CullPhysics: true }) CreateBodyCulling();
        if (settings.PropsDamageSystemSupport) CreatePropsDamage();
        if (NetworkStatus!.Singleplayer) CreateWorldLights(NetworkStatus.ServerWorld);
        CreatePools();
    }

    public override void InitClient()
    {
        CreateWorldLights(NetworkStatus!.ClientWorld);
        CreatePools();
    }

    /// <summary>Where entities do it all, the lamps of traffic lights are entities too.</summary>
    void CreateWorldLights(EntityWorld world)
    {
        if (!settings.KelvoSimulation) return;
        DefaultWorldUtils.CreateAndAddSystemUnmanaged<WorldLightListenerSystem, SimulationGroup>(world);
        DefaultWorldUtils.CreateAndAddSystemUnmanaged<WorldLightSwitchSystem, SimulationGroup>(world);
    }

    void CreateBodyCulling()
    {
        DefaultWorldUtils.CreateAndAddSystemUnmanaged<CullPhysicsSystem, MainThreadEventGroup>();
        DefaultWorldUtils.CreateAndAddSystemUnmanaged<RevertCulledPhysicsSystem, MainThreadEventGroup>();
        if (settings.PropsPhysics) DefaultWorldUtils.CreateAndAddSystemUnmanaged<RevertCulledPropsPhysicsSystem, MainThreadEventGroup>();
        if (settings.CullStaticPhysics) DefaultWorldUtils.CreateAndAddSystemUnmanaged<CullStaticPhysicsSystem, CullSimulationGroup>();
        else DefaultWorldUtils.CreateAndAddSystemUnmanaged<CleanStaticPhysicsSystem, EarlyJobGroup>();
    }

    static void CreatePropsDamage()
    {
        DefaultWorldUtils.CreateAndAddSystemUnmanaged<LightPropDamageSystem, LateSimulationGroup>();
        DefaultWorldUtils.CreateAndAddSystemUnmanaged<LightPropResetSystem, MainThreadEventGroup>();
        DefaultWorldUtils.CreateAndAddSystemUnmanaged<PropsResetSystem, MainThreadEventGroup>();
        DefaultWorldUtils.CreateAndAddSystemUnmanaged<PropsDamageSystem, EarlyJobGroup>();
        DefaultWorldUtils.CreateAndAddSystemUnmanaged<PropsCullSystem, MainThreadEventGroup>();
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
