/*
 * Launches culling first and then the node initializers, pedestrians before traffic, each only if
 * its general settings ask for it. All waits go through WaitWhile, so they end after a limited
 * game time: at most about 1 + 2 + 2 + 2 = 7 seconds together. A timeout doesn't stop the routine;
 * it goes on with the next step. The settings singletons are read without waiting for them, so
 * they need to exist before this command runs.
 */
using System.Collections;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;

namespace Streethaul.Sim;

/// <summary>Starts culling, then waits a limited time until the nodes near the player are ready for pedestrians and cars.</summary>
sealed class InitialNodeInitCommand(EntityWorld world, SceneComponent source) : BootstrapRoutineCommandBase(source)
{
    const int AwaitCullCount = 5;
    const float CullPointAwaitTime = 1, MaxAwaitTime = 2; // seconds of game time

    readonly Query cullPoints = world.Entities.Query().All<CullPointTag>();

    /// <summary>
    /// Either of the two tags is enough for an entity to count, but CulledEventTag rules it out.
    /// </summary>
    readonly Query entitiesInRange = world.Entities.Query()
        .Present<CullStateComponent>()
        .Any<InViewOfCameraTag, InPermittedRangeTag>()
        .None<CulledEventTag>();

    protected override IEnumerator InternalRoutine()
    {
        world.GetOrCreate<CullInitializerSystem>().Launch();
        yield return WaitWhile(() => cullPoints.IsEmpty, CullPointAwaitTime);
        if (cullPoints.IsEmpty)
            Log.Info(
                "Cull point entity not found. Make sure that you have created cull point entity by adding a new sceneobject to the scene with the CullPointRuntimeAuthoring component.");
        // Four matching entities keep the routine waiting, five end the wait. If there are still
        // fewer after MaxAwaitTime, the routine goes on without a message.
        yield return WaitWhile(() => entitiesInRange.Count < AwaitCullCount, MaxAwaitTime);
        if (world.Entities.Singleton<PedestrianGeneralSettingsReference>().Config.HasPedestrian)
            yield return WaitForPedestrianNodes();
        if (world.Entities.Singleton<TrafficGeneralSettingsReference>().Config.HasTraffic)
            yield return WaitForTrafficNodes();
    }

    IEnumerator WaitForPedestrianNodes()
    {
        var nodes = world.GetOrCreate<PedestrianNodeInitializerSystem>();
        nodes.Launch();
        var people = world.Entities.Singleton<PedestrianSpawnSettingsReference>().Config.MinPedestrianCount;
        // The initializer is already launched at this point, so only the wait and its message are
        // skipped: when the minimum is 0, or when there are fewer than two nodes, for example a
        // single one.
        if (people < 1 || world.Entities.Singleton<RoadStatConfig>().PedestrianNodeTotal < 2)
            yield break;
        yield return WaitWhile(() => !nodes.IsInitialized, MaxAwaitTime);
        // WaitWhile doesn't tell why it ended, so the flag is read again to tell success from a
        // timeout.
        if (!nodes.IsInitialized)
            Log.Info(
                "PedestrianNode Initializer skipped. Make sure that you have added pedestrian nodes to the subscene, adjusted the culling distance & placed the spawn point not too far from the roads. Or disable pedestrians in the general settings.");
    }

    IEnumerator WaitForTrafficNodes()
    {
        var nodes = world.CreateAndAddSystemManaged<TrafficNodeInitializer>(ignoreDuplicate: true);
        nodes.Launch();
        var cars = world.Entities.Singleton<TrafficSpawnerConfigBlobReference>().Reference.PreferableCount;
        // Same rule as for pedestrians, but the number of cars comes from PreferableCount.
        if (cars < 1 || world.Entities.Singleton<RoadStatConfig>().TrafficNodeTotal < 2)
            yield break;
        yield return WaitWhile(() => !nodes.IsInitialized, MaxAwaitTime);
        if (!nodes.IsInitialized)
            Log.Info(
                "TrafficNode Initializer skipped. Make sure that you have added traffic nodes to the subscene, adjusted the culling distance & placed the spawn point not too far from the roads. Or disable traffic in the general settings.");
    }

    /// <summary>
    /// Tests the condition before the first yield, so a condition that is already false costs no
    /// frame, and then once a frame.
    /// </summary>
    IEnumerator WaitWhile(Func<bool> condition, float longest)
    {
        // An iterator's body starts only when it is first advanced, so each wait gets its full
        // time, however long the earlier ones took.
        var end = Source.Host.Time.Now + longest;
        while (condition() && Source.Host.Time.Now < end)
            yield return null;
    }
}
