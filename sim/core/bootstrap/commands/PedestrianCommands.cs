/*
 * Covers the pedestrian part of the start-up: conversion of templates, launch of the spawner, the
 * wait for its first spawn, and the trigger systems. The commands share no fields and meet only
 * through the world: PedestrianSpawnCommand launches the same spawner system that
 * WaitForPedestrianCommand polls. Apart from that wait, each command does its work at once and
 * returns a completed task.
 */
using System.Collections;
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim;

/// <summary>Turns the scene's pedestrian templates into entity templates that can be spawned.</summary>
sealed class LaunchPedestrianConversionCommand(EntityWorld world) : IBootstrapCommand
{
    public Task Execute()
    {
        world.CreateAndAddSystemManaged<PedestrianEntityRuntimeConversionSystem>(ignoreDuplicate: true).Enabled = true;
        return Task.CompletedTask;
    }
}

/// <summary>Spawns the first pedestrians.</summary>
public sealed class PedestrianSpawnCommand(EntityWorld world) : IBootstrapCommand
{
    public Task Execute()
    {
        if (world.Entities.Singleton<PedestrianGeneralSettingsReference>().Config.HasPedestrian)
            world.GetOrCreate<PedestrianEntitySpawnerSystem>().Launch();
        return Task.CompletedTask;
    }
}

/// <summary>
/// Waits until the spawner reports InitialSpawned. There is no time limit, so the spawner has to be
/// launched, before or during the wait, whenever pedestrians are on and their minimum is at least
/// 1.
/// </summary>
sealed class WaitForPedestrianCommand(EntityWorld world, SceneComponent source) : BootstrapRoutineCommandBase(source)
{
    protected override IEnumerator InternalRoutine()
    {
        while (!world.Entities.HasSingleton<PedestrianGeneralSettingsReference>())
            yield return null;
        // Checked first, so the spawn settings are read only if pedestrians are on.
        if (!world.Entities.Singleton<PedestrianGeneralSettingsReference>().Config.HasPedestrian)
            yield break;
        if (world.Entities.Singleton<PedestrianSpawnSettingsReference>().Config.MinPedestrianCount < 1)
            yield break;
        while (!world.GetOrCreate<PedestrianEntitySpawnerSystem>().InitialSpawned)
            yield return null;
    }
}

/// <summary>Creates the systems by which an area can frighten pedestrians, once the pedestrians are spawned.</summary>
sealed class PostSpawnPedestrianCommand(EntityWorld world) : IBootstrapCommand
{
    public Task Execute()
    {
        // TriggerSupport alone decides; HasPedestrian isn't consulted here.
        if (!world.Entities.Singleton<PedestrianGeneralSettingsReference>().Config.TriggerSupport)
            return Task.CompletedTask;
        world.CreateAndAddSystemUnmanaged<AreaTriggerSystem>();
        world.CreateAndAddSystemUnmanaged<TriggerImpactSystem>();
        world.CreateAndAddSystemUnmanaged<AreaTriggerPlaybackSystem>();
        return Task.CompletedTask;
    }
}
