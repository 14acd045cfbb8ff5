using Streethaul.Sim.Traffic;

namespace Streethaul.Sim;

/// <summary>The scene objects that cars wear or are driven by.</summary>
static class HullSystems
{
    public static void Create(TrafficPlan plan, TrafficCarPoolGlobal? pool)
    {
        if (!plan.Settings.KelvoSimulation) CreateSceneDriving(plan);
        if (!plan.Cars.HybridEntity || pool is null) return;
        plan.Create<TrafficInitializeHybridHullSystem, EarlySceneSyncGroup>();
        plan.World.Find<TrafficInitializeHybridHullSystem>()!.Initialize(pool);
    }

    static void CreateSceneDriving(TrafficPlan plan)
    {
        plan.Create<TrafficHybridSceneSyncSystem, SceneSyncGroup>();
        plan.Create<TrafficHybridSceneEnableInputSystem, SceneSyncGroup>();
        plan.Create<TrafficHybridSceneInputSystem, SceneSyncGroup>();
        if (plan.Cars.CullPhysics)
        {
            plan.Create<TrafficHybridSceneTransformInterpolationSystem, BeginPresentationGroup>();
            plan.Create<TrafficHybridSceneCullStateSystem, SceneSyncGroup>();
            plan.Create<TrafficHybridSceneCullUpdateStateSystem, SceneSyncGroup>();
        }
        if (plan.Settings.VehicleLightSupport) plan.Create<TrafficHybridSceneUpdateLightSystem, SceneSyncGroup>();
    }
}
