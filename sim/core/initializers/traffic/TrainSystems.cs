using Streethaul.Sim.Traffic;

namespace Streethaul.Sim;

/// <summary>Trains and their wagons.</summary>
static class TrainSystems
{
    public static void Create(TrafficPlan plan)
    {
        if (!plan.Settings.TrainSupport) return;
        plan.Create<TrafficTrainTargetSystem, LateInitGroup>();
        plan.Create<TrainSpeedSystem, TrafficFixedUpdateGroup>();
        plan.Create<TrafficWagonSyncSystem, TrafficSimulationGroup>();
        if (!plan.Settings.KelvoSimulation)
        {
            // In the pool a train and its wagons are one object.
            plan.Create<PoolLinkedHybridEntitySystem, DestroyGroup>(ignoreDuplicate: true);
            plan.Create<TrafficSceneWagonInitSystem, StructuralInitGroup>();
            plan.Create<TrainSceneMovementSystem, BeforeRigvoFixedStepGroup>();
            plan.Create<TrainHybridSceneSyncSystem, SceneSyncGroup>();
            plan.Create<TrainWagonHybridSceneSyncSystem, SceneSyncGroup>();
            return;
        }
        if (DefaultWorldUtils.AnyTemplate<TrainParentWagonModelData>()) plan.Create<TrafficWagonRuntimeSpawnSystem, StructuralInitGroup>();
        plan.Create<TrafficWagonInitSystem, StructuralInitGroup>();
        plan.Create<TrainPhysicsMovementSystem, TrafficFixedUpdateGroup>();
        plan.Create<TrainMovementSystem, TrafficFixedUpdateGroup>();
    }
}
