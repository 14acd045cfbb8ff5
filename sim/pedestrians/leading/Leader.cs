using Streethaul.Sim.Npc;
using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Pedestrians;

/// <summary>The leader of a pedestrian. Only <see cref="Leader"/> writes it.</summary>
public struct LeaderComponent
{
    /// <summary>Null while the pedestrian walks by himself.</summary>
    public Leader? Value;
}

/// <summary>
/// Controls a pedestrian for a time, for example on a bench, in a talk or in a fall. A pedestrian has one leader at a time.
/// When another leader takes over, the last one releases what the pedestrian had reserved, so the new one needn't know about it.
/// The destination is kept, so the pedestrian walks on when he is let go.
/// </summary>
/// <remarks>
/// To add a leader, derive a class from this one and put it beside the systems that do the leading. They take
/// a pedestrian with <see cref="HandOver"/> and end with <see cref="LetGo"/>. No system may switch
/// <see cref="CustomMovementTag"/> for pedestrians who have another leader. A leader that makes a pedestrian stand requests
/// <see cref="ActionState.Idle"/>: speed and animation follow from it. <see cref="CrowdAnim.AnimatorStateExtension"/> starts any other
/// gesture.
/// </remarks>
public abstract class Leader
{
    /// <summary>
    /// True if the leader moves the pedestrian itself. The ordinary movement systems skip him then, and cars stop only just before they
    /// touch him.
    /// </summary>
    protected virtual bool Moves => true;

    // These three say what a pedestrian does while the leader moves him. They are true for everybody whom no leader moves.

    /// <summary>True if the pedestrian steps off the ground that a car covers, and cars stop for him early.</summary>
    public virtual bool AvoidsCars => false;

    /// <summary>True if the pedestrian makes room for others.</summary>
    public virtual bool MakesRoom => false;

    /// <summary>True if the pedestrian really walks when his state says so. A frightened one who still sits has a runner's state.</summary>
    public virtual bool Walks => false;

    /// <summary>True if the leader can take pedestrians whom another leader moves.</summary>
    protected virtual bool Interrupts => false;

    /// <summary>True if another leader may take the pedestrian before this one has finished.</summary>
    protected virtual bool GivesWay => true;

    /// <summary>Called when this leader has taken over the pedestrian.</summary>
    protected virtual void TakeOver(EntityManager entities, Entity person)
    {
    }

    /// <summary>
    /// Called whenever this leader stops leading the pedestrian. Releases and removes all that he has because of this leader.
    /// </summary>
    protected abstract void GiveUp(EntityManager entities, Entity person);

    /// <summary>
    /// Called when the pedestrian gets a new destination. He sets out when this leader has finished, unless it lets him go here.
    /// </summary>
    protected virtual void DestinationChanged(EntityManager entities, Entity person)
    {
    }

    /// <summary>Tells the pedestrian's leader, if he has one, that he has just got a new destination.</summary>
    public static void TellNewDestination(EntityManager entities, Entity person) =>
        Of(entities, person)?.DestinationChanged(entities, person);

    /// <summary>Changes the leader. Call it on the main thread outside of loops; during a frame, use a command buffer.</summary>
    /// <param name="next">The new leader, or null to let the pedestrian walk by himself.</param>
    /// <returns>False if the pedestrian keeps his present leader.</returns>
    public static bool HandOver(EntityManager entities, Entity person, Leader? next)
    {
        var last = Of(entities, person);
        var isMoved = entities.IsEnabled<CustomMovementTag>(person);
        if (isMoved && (last is { GivesWay: false } || next is { Interrupts: false }))
            return false;
        Change(entities, person, last, next);
        return true;
    }

    /// <summary>
    /// Lets the pedestrian walk on, unless another leader has taken him over. Calls <see cref="GiveUp"/> even if he has no leader at all.
    /// </summary>
    public void LetGo(EntityManager entities, Entity person)
    {
        var last = Of(entities, person);
        if (last is null || last == this)
            Change(entities, person, this, next: null);
    }

    /// <summary>Lets the pedestrian go on to his next node. After <see cref="LetGo"/> alone he would return to the present one.</summary>
    protected void SendOn(EntityManager entities, Entity person)
    {
        if (Of(entities, person) != this)
            return;
        entities.SetEnabled<ProcessEnterDefaultNodeTag>(person, true);
        LetGo(entities, person);
    }

    public static Leader? Of(EntityManager entities, Entity person) => entities.TryRead(person, out LeaderComponent led) ? led.Value : null;

    static void Change(EntityManager entities, Entity person, Leader? last, Leader? next)
    {
        if (last is null)
            ForgetArrival(entities, person);
        else
            last.GiveUp(entities, person);
        next ??= SceneOf(entities, person);
        entities.Add(person, new LeaderComponent { Value = next });
        Switch<CustomMovementTag>(entities, person, next is { Moves: true });
        next?.TakeOver(entities, person);
        if (next is not null)
            return;
        // A pedestrian who waits for his next node has no target until he gets it.
        Switch<HasTargetTag>(entities, person, !entities.IsEnabled<ProcessEnterDefaultNodeTag>(person));
        Switch<MovementStateChangedEventTag>(entities, person, true);
    }

    /// <summary>A character placed by a scene is led by that scene whenever it has no other leader, until the scene lets it walk.</summary>
    static SceneLeader? SceneOf(EntityManager entities, Entity person) =>
        entities.IsEnabled<CustomRuntimeNpcTag>(person) ? SceneLeader.Instance : null;

    /// <summary>Clears an arrival that nothing will handle now. The pedestrian reaches the node again when he walks on.</summary>
    static void ForgetArrival(EntityManager entities, Entity person)
    {
        Switch<ReachTargetTag>(entities, person, false);
        entities.Remove<ProcessEnterSeatNodeTag>(person);
        entities.Remove<ProcessEnterCarParkingNodeTag>(person);
        entities.Remove<ProcessEnterTrafficStationNodeTag>(person);
        entities.Remove<ProcessEnterTrafficEntryNodeTag>(person);
    }

    /// <summary>Ends an action that the pedestrian did, or was about to do, for his leader. Any other action goes on.</summary>
    protected static void StopDoing(EntityManager entities, Entity person, ActionState state)
    {
        if (!entities.TryRead(person, out StateComponent present))
            return;
        ref var next = ref entities.Write<NextStateComponent>(person);
        if (!present.HasActionState(next, state))
            return;
        if (next.NextActionState == state)
            next.NextActionState = ActionState.Default;
        if (next.NextActionState2 == state)
            next.NextActionState2 = ActionState.Default;
        next.TryToSetNextState(ActionState.MovingToNextTargetPoint, force: true);
    }

    /// <summary>
    /// Sends the pedestrian away from a node where he has nothing more to do. He returns to the node from which he came, unless he has a
    /// chosen route or would be sent back from there, too.
    /// </summary>
    public static void LeaveNode(EntityManager entities, Entity person)
    {
        ref var destination = ref entities.Write<DestinationComponent>(person);
        var goesOn = entities.IsEnabled<CustomReachTargetTag>(person) || SendsPeopleBack(entities, destination.PreviuosDestinationNode);
        Switch<ProcessEnterDefaultNodeTag>(entities, person, goesOn);
        Switch<HasTargetTag>(entities, person, !goesOn);
        if (!goesOn)
            destination = destination.SwapBack() with { DestinationLightEntity = Entity.Null, PreviousLightEntity = Entity.Null };
    }

    /// <summary>Whether pedestrians who find no place at the node turn back. Between two such nodes, they would walk to and fro.</summary>
    static bool SendsPeopleBack(EntityManager entities, Entity node) =>
        entities.TryRead(node, out NodeSettingsComponent settings)
        && settings.NodeType is PedestrianNodeType.Sit or PedestrianNodeType.CarParking;

    /// <summary>Switches a tag if the pedestrian has it, which depends on the city's settings.</summary>
    protected static void Switch<T>(EntityManager entities, Entity person, bool isOn)
    {
        if (entities.Has<T>(person))
            entities.SetEnabled<T>(person, isOn);
    }
}

/// <summary>Who moves the pedestrians of a chunk.</summary>
public readonly ref struct Movers(Chunk chunk)
{
    readonly EnabledBits isMoved = chunk.Enabled<CustomMovementTag>();
    readonly ReadOnlySpan<LeaderComponent> leaders = chunk.Read<LeaderComponent>();

    /// <summary>Whether a leader moves the pedestrian.</summary>
    public bool IsMoved(int i) => isMoved[i];

    /// <inheritdoc cref="Leader.AvoidsCars"/>
    public bool AvoidsCars(int i) => !isMoved[i] || Of(i) is { AvoidsCars: true };

    /// <inheritdoc cref="Leader.MakesRoom"/>
    public bool MakesRoom(int i) => !isMoved[i] || Of(i) is { MakesRoom: true };

    /// <inheritdoc cref="Leader.Walks"/>
    public bool Walks(int i) => !isMoved[i] || Of(i) is { Walks: true };

    Leader? Of(int i) => leaders.IsEmpty ? null : leaders[i].Value;
}

public static class LeaderCommands
{
    public static void HandOver(this EntityCommandBuffer commands, Entity person, Leader next) =>
        commands.Run(person, (entities, person) => Leader.HandOver(entities, person, next));

    public static void LetGo(this EntityCommandBuffer commands, Entity person, Leader last) => commands.Run(person, last.LetGo);
}
