/*
 * Ends the ragdoll request of each selected pedestrian by switching off its RagdollComponent, and
 * can pass the position of the fall on as a death event. Whether it does so depends on
 * TriggerSupported, and the event goes to the consumer given to Initialize.
 */
namespace Streethaul.Sim.Pedestrians;

/// <summary>Reports falls on a server, which spawns no ragdolls, so that other pedestrians are frightened there, too.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>(OrderLast = true)]
public sealed class ServerRagdollSystem : EntitySystem
{
    Query npcQuery = null!;
    NpcDeathEventConsumerSystem? npcDeathEventConsumerSystem;

    /// <summary>
    /// Set this to true only after Initialize has received a consumer that isn't null, because
    /// OnUpdate uses the consumer without checking it.
    /// </summary>
    public bool TriggerSupported { get; set; }

    public void Initialize(NpcDeathEventConsumerSystem? consumer) => npcDeathEventConsumerSystem = consumer;

    protected override void OnCreate()
    {
        npcQuery = Entities.Query()
            .All<RagdollActivateEventTag, RagdollComponent>()
            .Present<StateComponent, PedestrianCommonSettings>()
            .None<PooledEventTag>();
        RunsOnlyWith(npcQuery);
    }

    protected override void OnUpdate()
    {
        foreach (var chunk in npcQuery)
        {
            var ragdolls = chunk.Read<RagdollComponent>();
            // These are the enabled flags of RagdollComponent, whatever the variable's name
            // suggests. Clearing one leaves the component's data readable for the event below.
            var isUp = chunk.Enabled<RagdollComponent>();
            foreach (var i in chunk)
            {
                isUp[i] = false;
                if (TriggerSupported)
                    npcDeathEventConsumerSystem!.CreateConsumerWriter().Add(new NpcDeathEventData { Position = ragdolls[i].Position });
            }
        }
    }
}
