namespace Streethaul.Sim.Pedestrians;

/// <summary>Makes pedestrians stand at a node for a while, to rest or to queue at a stop.</summary>
public sealed class RestLeader : Leader
{
    public static readonly RestLeader Instance = new();

    protected override bool Moves => false;

    protected override void DestinationChanged(EntityManager entities, Entity person) => SendOn(entities, person);

    protected override void GiveUp(EntityManager entities, Entity person)
    {
        entities.Remove<IdleTimeComponent>(person);
        CleanQueueWaitSystem.LeaveQueue(entities, person);
        StopDoing(entities, person, ActionState.Idle);
    }

    /// <summary>Starts the rest of a pedestrian who has reached an idle node.</summary>
    public static void Begin(EntityManager entities, Entity person)
    {
        if (!HandOver(entities, person, Instance))
            return;
        entities.SetEnabled<IdleTag>(person, true);
        entities.Add(person, new IdleTimeComponent { IdleNode = entities.Read<DestinationComponent>(person).DestinationNode });
    }

    public static void End(EntityManager entities, Entity person) => Instance.SendOn(entities, person);
}
