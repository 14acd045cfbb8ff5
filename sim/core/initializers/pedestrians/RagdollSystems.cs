using Streethaul.Sim.CrowdAnim;
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim;

/// <summary>Creates the systems by which pedestrians fall as ragdolls, and get up again if they are alive.</summary>
static class RagdollSystems
{
    public static void Create(PedestrianPlan plan, PedestrianRagdollSpawner spawner, IHybridSkinFactory? skins)
    {
        var ragdolls = plan.World.CreateAndAddSystemManaged<RagdollSystem>();
        NpcDeathEventConsumerSystem? deathEventConsumer = null;
        if (plan.Settings.PedestrianTriggerSystemSupport)
        {
            deathEventConsumer = plan.World.CreateAndAddSystemManaged<NpcDeathEventConsumerSystem>();
            ragdolls.TriggerSupported = true;
        }
        ragdolls.Initialize(spawner, deathEventConsumer);
        spawner.Initialize(plan.World);
        if (!plan.People.AllowTemporalRagdoll)
            return;
        plan.World.CreateAndAddSystemManaged<TemporaryRagdollActivationSystem>();
        plan.World.CreateAndAddSystemManaged<TemporaryRagdollStateSystem>().Initialize(spawner, skins);
        plan.World.CreateAndAddSystemManaged<TemporaryRagdollCleanSystem>().pedestrianRagdollSpawner = spawner;
    }

    /// <summary>A client only shows the ragdolls. The server decides which pedestrians fall.</summary>
    public static void CreateForClient(PedestrianPlan plan, PedestrianRagdollSpawner spawner)
    {
        plan.Create<HealthWithRagdollClientSystem>();
        plan.World.CreateAndAddSystemManaged<RagdollSystem>().Initialize(spawner, consumer: null);
        spawner.Initialize(plan.World);
    }
}
