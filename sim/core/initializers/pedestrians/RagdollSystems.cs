using Streethaul.Sim.CrowdAnim;
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim;

/// <summary>Lets people fall, and get up again if they live.</summary>
static class RagdollSystems
{
    public static void Create(PedestrianPlan plan, PedestrianRagdollSpawner spawner, IHybridSkinFactory? skins)
    {
        var ragdolls = plan.World.CreateAndAddSystemManaged<RagdollSystem>();
        NpcDeathEventConsumerSystem? witnesses = null;
        if (plan.Settings.PedestrianTriggerSystemSupport)
        {
            witnesses = plan.World.CreateAndAddSystemManaged<NpcDeathEventConsumerSystem>();
            ragdolls.TriggerSupported = true;
        }
        ragdolls.Initialize(spawner, witnesses);
        spawner.Initialize(plan.World);
        if (!plan.People.AllowTemporalRagdoll)
            return;
        plan.World.CreateAndAddSystemManaged<TemporaryRagdollActivationSystem>();
        plan.World.CreateAndAddSystemManaged<TemporaryRagdollStateSystem>().Initialize(spawner, skins);
        plan.World.CreateAndAddSystemManaged<TemporaryRagdollCleanSystem>().pedestrianRagdollSpawner = spawner;
    }

    /// <summary>A client shows who falls. The server decides it.</summary>
    public static void CreateForClient(PedestrianPlan plan, PedestrianRagdollSpawner spawner)
    {
        plan.Create<HealthWithRagdollClientSystem>();
        plan.World.CreateAndAddSystemManaged<RagdollSystem>().Initialize(spawner, consumer: null);
        spawner.Initialize(plan.World);
    }
}
