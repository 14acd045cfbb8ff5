/*
 * Adds the systems for physics culling, props damage, lights and pooling, as the settings and the
 * network role demand. Construct must have supplied the settings, and NetworkStatus must be set,
 * before Initialize or InitClient runs. Culling and damage systems go into World, while lights and
 * pools go into the server or client world of NetworkStatus. In single player Initialize creates
 * the lights too; otherwise only InitClient does, in the client world.
 */
using Streethaul.Sim.Culling;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Roads;

namespace Streethaul.Sim;

/// <summary>Creates the systems that traffic, pedestrians and props share.</summary>
public sealed class CitySimulationInitializer : InitializerBase
{
    GeneralSettingDataSimulation settings = null!;

    /// <summary>True if no entity of the scene has a pooled scene object.</summary>
    public bool forceNoHybridEntities;

    public void Construct(GeneralSettingDataSimulation generalSettingDataSimulation) => settings = generalSettingDataSimulation;

    public override void Initialize()
    {
        // With either flag off, PropsPhysics and CullStaticPhysics have no effect here, because
        // only CreateBodyCulling reads them.
        if (settings is { KelvoPhysics: true, CullPhysics: true })
            CreateBodyCulling();
        if (settings.PropsDamageSystemSupport)
            CreatePropsDamage();
        if (NetworkStatus!.Singleplayer)
            CreateWorldLights(NetworkStatus.ServerWorld);
        CreatePools();
    }

    public override void InitClient()
    {
        CreateWorldLights(NetworkStatus!.ClientWorld);
        CreatePools();
    }

    /// <summary>The lamps of traffic lights are entities only in the Kelvo simulation.</summary>
    void CreateWorldLights(EntityWorld world)
    {
        if (!settings.KelvoSimulation)
            return;
        world.CreateAndAddSystemUnmanaged<WorldLightListenerSystem>();
        world.CreateAndAddSystemUnmanaged<WorldLightSwitchSystem>();
    }

    void CreateBodyCulling()
    {
        World.CreateAndAddSystemUnmanaged<CullPhysicsSystem>();
        World.CreateAndAddSystemUnmanaged<RevertCulledPhysicsSystem>();
        if (settings.PropsPhysics)
            World.CreateAndAddSystemUnmanaged<RevertCulledPropsPhysicsSystem>();
        // One of these two systems is created in either case, so turning off static culling swaps
        // the system instead of just leaving it out.
        if (settings.CullStaticPhysics)
            World.CreateAndAddSystemUnmanaged<CullStaticPhysicsSystem>();
        else
            World.CreateAndAddSystemUnmanaged<CleanStaticPhysicsSystem>();
    }

    void CreatePropsDamage()
    {
        World.CreateAndAddSystemUnmanaged<LightPropDamageSystem>();
        World.CreateAndAddSystemUnmanaged<LightPropResetSystem>();
        World.CreateAndAddSystemUnmanaged<PropsResetSystem>();
        World.CreateAndAddSystemUnmanaged<PropsDamageSystem>();
        World.CreateAndAddSystemUnmanaged<PropsCullSystem>();
    }

    /// <summary>Only the process that simulates the city removes culled entities.</summary>
    void CreatePools()
    {
        // The server is tested before the client, so a process that is both gets the server's pool
        // systems and not the client's. Initialize and InitClient both call this method, so in a
        // network game the server's systems may exist already, which is why duplicates are ignored
        // there.
        if (NetworkStatus!.Singleplayer)
            CreatePools(NetworkStatus.ServerWorld, ignoreDuplicate: false);
        else if (NetworkStatus.IsServer)
            CreatePools(NetworkStatus.ServerWorld, ignoreDuplicate: true);
        else if (NetworkStatus.IsClient)
        {
            NetworkStatus.ClientWorld.CreateAndAddSystemUnmanaged<PoolClientEntitySystem>();
            NetworkStatus.ClientWorld.CreateAndAddSystemUnmanaged<PoolClientHybridEntitySystem>();
        }
    }

    void CreatePools(EntityWorld world, bool ignoreDuplicate)
    {
        world.CreateAndAddSystemUnmanaged<PoolEntitySystem>(ignoreDuplicate);
        if (!forceNoHybridEntities)
            world.CreateAndAddSystemUnmanaged<PoolHybridEntitySystem>(ignoreDuplicate);
    }
}
