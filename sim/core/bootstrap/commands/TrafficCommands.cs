/*
 * Covers the traffic part of the start-up: conversion of car templates, launch of the spawner, and
 * the wait for its first spawn. TrafficSpawnCommand and WaitForTrafficCommand are linked only by
 * the TrafficSpawnerSystem that both get from the world.
 */
using System.Collections;
using Streethaul.Sim.Traffic;

namespace Streethaul.Sim;

/// <summary>Turns the scene's car templates into entity templates that can be spawned.</summary>
sealed class LaunchTrafficConversionCommand(EntityWorld world) : IBootstrapCommand
{
    public Task Execute()
    {
        world.CreateAndAddSystemManaged<TrafficEntityRuntimeConversionSystem>(ignoreDuplicate: true).Enabled = true;
        return Task.CompletedTask;
    }
}

/// <summary>Spawns the first cars.</summary>
public sealed class TrafficSpawnCommand(EntityWorld world) : IBootstrapCommand
{
    public Task Execute()
    {
        if (!world.Entities.Singleton<TrafficGeneralSettingsReference>().Config.HasTraffic)
            return Task.CompletedTask;
        var spawner = world.GetOrCreate<TrafficSpawnerSystem>();
        // Unlike the pedestrian spawner, this one is initialized here, before its launch.
        spawner.Initialize();
        spawner.Launch();
        return Task.CompletedTask;
    }
}

/// <summary>
/// Polls InitialSpawned once a frame without a time limit, but only if traffic is on and
/// PreferableCount is at least 1; a count of 0 ends the routine at once.
/// </summary>
sealed class WaitForTrafficCommand(EntityWorld world, SceneComponent source) : BootstrapRoutineCommandBase(source)
{
    protected override IEnumerator InternalRoutine()
    {
        while (!world.Entities.HasSingleton<TrafficGeneralSettingsReference>())
            yield return null;
        if (!world.Entities.Singleton<TrafficGeneralSettingsReference>().Config.HasTraffic)
            yield break;
        if (world.Entities.Singleton<TrafficSpawnerConfigBlobReference>().Reference.PreferableCount < 1)
            yield break;
        while (!world.GetOrCreate<TrafficSpawnerSystem>().InitialSpawned)
            yield return null;
    }
}
