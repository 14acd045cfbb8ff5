/*
 * Registers the train systems in the plan's world, or none if TrainSupport is off. Three systems
 * serve every train. After them the path splits: scene objects get their own movement and sync
 * systems, and the Kelvo simulation gets others.
 */
using Streethaul.Sim.Traffic;

namespace Streethaul.Sim;

/// <summary>Creates the systems for trains and their wagons.</summary>
static class TrainSystems
{
    public static void Create(TrafficPlan plan)
    {
        if (!plan.Settings.TrainSupport)
            return;
        plan.Create<TrafficTrainTargetSystem>();
        plan.Create<TrainSpeedSystem>();
        plan.Create<TrafficWagonSyncSystem>();
        if (!plan.Settings.KelvoSimulation)
        {
            // Returns a train to its pool together with its wagons.
            plan.Create<PoolLinkedHybridEntitySystem>(ignoreDuplicate: true);
            plan.Create<TrafficSceneWagonInitSystem>();
            plan.Create<TrainSceneMovementSystem>();
            plan.Create<TrainHybridSceneSyncSystem>();
            plan.Create<TrainWagonHybridSceneSyncSystem>();
            // Keeps the systems below exclusive to the Kelvo simulation, so a system for both
            // modes belongs above the branch.
            return;
        }
        if (plan.World.AnyTemplate<TrainParentWagonModelData>())
            plan.Create<TrafficWagonRuntimeSpawnSystem>();
        plan.Create<TrafficWagonInitSystem>();
        plan.Create<TrainPhysicsMovementSystem>();
        plan.Create<TrainMovementSystem>();
    }
}
