/*
 * Covers two separate needs of cars with scene objects: driving them through the scene when
 * KelvoSimulation is off, and linking hybrid entities to hulls from a pool. Either part can be
 * created without the other.
 */
using Streethaul.Sim.Traffic;

namespace Streethaul.Sim;

/// <summary>Creates the systems for cars that have a scene object.</summary>
static class HullSystems
{
    public static void Create(TrafficPlan plan, TrafficCarPoolGlobal? pool)
    {
        if (!plan.Settings.KelvoSimulation)
            CreateSceneDriving(plan);
        if (!plan.Cars.HybridEntity || pool is null)
            return;
        plan.Create<TrafficInitializeHybridHullSystem>();
        // The system is looked up after creation because it needs the pool. Create must come
        // first, or Find has nothing to return.
        plan.World.Find<TrafficInitializeHybridHullSystem>()!.Initialize(pool);
    }

    static void CreateSceneDriving(TrafficPlan plan)
    {
        plan.Create<TrafficHybridSceneSyncSystem>();
        plan.Create<TrafficHybridSceneEnableInputSystem>();
        plan.Create<TrafficHybridSceneInputSystem>();
        if (plan.Cars.CullPhysics)
        {
            plan.Create<TrafficHybridSceneTransformInterpolationSystem>();
            plan.Create<TrafficHybridSceneCullStateSystem>();
            plan.Create<TrafficHybridSceneCullUpdateStateSystem>();
        }
        if (plan.Settings.VehicleLightSupport)
            plan.Create<TrafficHybridSceneUpdateLightSystem>();
    }
}
