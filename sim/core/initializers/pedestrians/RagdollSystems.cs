using Streethaul.Sim.CrowdAnim;
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim;

/// <summary>Lets people fall, and get up again if they live.</summary>
static class RagdollSystems
{
    public static void Create(PedestrianPlan plan, PedestrianRagdollSpawner spawner, IHybridSkinFactory? skins)
    {
        var ragdolls = DefaultWorldUtils.CreateAndAddSystemManaged<RagdollSystem, MainThreadEventGroup>(plan.World);
        NpcDeathEventConsumerSystem? witnesses = null;
        if (plan.Settings.PedestrianTriggerSystemSupport)
        {
            witnesses = DefaultWorldUtils.CreateAndAddSystemManaged<NpcDeathEventConsumerSystem, MainThreadEventGroup>(plan.World);
            ragdolls.TriggerSupported = true;
        }
        ragdolls.Initialize(spawner, witnesses);
        spawner.Initialize(plan.World);
        if (!plan.People.AllowTemporalRagdoll) return;
        DefaultWorldUtils.CreateAndAddSystemManaged<TemporaryRagdollActivationSystem, MainThreadEventGroup>(plan.World);
        DefaultWorldUtils.CreateAndAddSystemManaged<TemporaryRagdollStateSystem, MainThreadEventGroup>(plan.World).Initialize(spawner, skins);
        DefaultWorldUtils.CreateAndAddSystemManaged<TemporaryRagdollCleanSystem, BeforeDestroyGroup>(plan.World).pedestrianRagdollSpawner = spawner;
    }

    /// <summary>A client shows who falls. The server decides it.</summary>
    public static void CreateForClient(PedestrianPlan plan, PedestrianRagdollSpawner spawner)
    {
        plan.Create<HealthWithRagdollClientSystem, MainThreadEventGroup>();
        DefaultWorldUtils.CreateAndAddSystemManaged<RagdollSystem, MainThreadEventGroup>(plan.World).Initialize(spawner, consumer: null);
        spawner.Initialize(plan.World);
    }
}
