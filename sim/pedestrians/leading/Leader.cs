using Streethaul.Sim.Npc;
using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Who leads a person. Only <see cref="Leader"/> writes it.</summary>
public struct LeaderComponent
{
    /// <summary>Null while the person walks as everybody does.</summary>
    public Leader? Value;
}

/// <summary>
/// A way of leading people, such as a bench, a talk or a fall. A person has one leader at a time.
/// Whoever takes him over has the last one give up what the person held, and doesn't need to know
/// what that was. Where the person was going stays, so he walks on when he is let go.
/// </summary>
/// <remarks>
/// To add a way of leading people, derive a class from this one and put it beside the systems that do the
/// leading. They take a person with <see cref="HandOver"/> and end with <see cref="LetGo"/>. Nobody
/// switches <see cref="CustomMovementTag"/> for people who are led by others.
/// </remarks>
public abstract class Leader
{
    /// <summary>It moves the person itself from the start. Ordinary movement leaves him alone then, and he reaches no node.</summary>
    protected virtual bool Moves => true;

    /// <summary>It also takes people whom another one moves.</summary>
    protected virtual bool Interrupts => false;

    /// <summary>Others may take the person before it has done with him.</summary>
    protected virtual bool GivesWay => true;

    /// <summary>Called when this leader has got the person.</summary>
    protected virtual void TakeOver(EntityManager entities, Entity person)
    {
    }

    /// <summary>Takes from the person what he has only because of this leader, at whatever point it ends.</summary>
    protected abstract void GiveUp(EntityManager entities, Entity person);

    /// <summary>
    /// Somebody has sent the person elsewhere. He sets out when this leader has done with him, unless it lets him go now.
    /// </summary>
    protected virtual void LetSetOut(EntityManager entities, Entity person)
    {
    }

    /// <summary>Frees a person for the way that has just been chosen for him.</summary>
    public static void SendOff(EntityManager entities, Entity person) => Of(entities, person)?.LetSetOut(entities, person);

    /// <summary>For the main thread outside of loops. During a frame, let a command buffer run it.</summary>
    /// <param name="next">Null to let the person walk by himself.</param>
    /// <returns>False if the person stays with the one who has him.</returns>
    public static bool HandOver(EntityManager entities, Entity person, Leader? next)
    {
        var last = Of(entities, person);
        bool isMoved = entities.IsEnabled<CustomMovementTag>(person);
        if (isMoved && (last is { GivesWay: false } || next is { Interrupts: false }))
            return false;
        Change(entities, person, last, next);
        return true;
    }

    /// <summary>Lets the person walk on, unless somebody else has taken him over meanwhile.</summary>
    public void LetGo(EntityManager entities, Entity person)
    {
        var last = Of(entities, person);
        if (last is null || last == this)
            Change(entities, person, this, next: null);
    }

    /// <summary>Lets the person go on to his next node. Whoever is only let go comes back to the one at which he is.</summary>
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
        // Whoever asks for his next node has no target before he gets it.
        Switch<HasTargetTag>(entities, person, !entities.IsEnabled<ProcessEnterDefaultNodeTag>(person));
        Switch<MovementStateChangedEventTag>(entities, person, true);
    }

    /// <summary>Whom a scene has placed, it has whenever nobody else does, until it lets him walk.</summary>
    static SceneLeader? SceneOf(EntityManager entities, Entity person) =>
        entities.IsEnabled<CustomRuntimeNpcTag>(person) ? SceneLeader.Instance : null;

    /// <summary>Whoever has just reached a node reaches it once more when he walks on, since nobody sees to him now.</summary>
    static void ForgetArrival(EntityManager entities, Entity person)
    {
        Switch<ReachTargetTag>(entities, person, false);
        entities.Remove<ProcessEnterSeatNodeTag>(person);
        entities.Remove<ProcessEnterCarParkingNodeTag>(person);
        entities.Remove<ProcessEnterTrafficStationNodeTag>(person);
        entities.Remove<ProcessEnterTrafficEntryNodeTag>(person);
    }

    /// <summary>
    /// Lets the person walk who did this for his leader, or was about to. If he does something else by now, he goes on with that.
    /// </summary>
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
    /// Sends somebody away from a node where he has nothing more to do: on along
    /// the way that was chosen for him, or back to where he came from.
    /// </summary>
    public static void LeaveNode(EntityManager entities, Entity person)
    {
        ref var destination = ref entities.Write<DestinationComponent>(person);
        bool goesOn = entities.IsEnabled<CustomReachTargetTag>(person) || SendsPeopleBack(entities, destination.PreviuosDestinationNode);
        Switch<ProcessEnterDefaultNodeTag>(entities, person, goesOn);
        Switch<HasTargetTag>(entities, person, !goesOn);
        if (!goesOn)
            destination = destination.SwapBack() with { DestinationLightEntity = Entity.Null, PreviousLightEntity = Entity.Null };
    }

    /// <summary>Between two such nodes he would walk to and fro until there is a seat or a car for him.</summary>
    static bool SendsPeopleBack(EntityManager entities, Entity node) =>
        entities.TryRead(node, out NodeSettingsComponent settings)
        && settings.NodeType is PedestrianNodeType.Sit or PedestrianNodeType.CarParking;

    /// <summary>Not everybody has all of them: it depends on the city's settings.</summary>
    protected static void Switch<T>(EntityManager entities, Entity person, bool isOn)
    {
        if (entities.Has<T>(person))
            entities.SetEnabled<T>(person, isOn);
    }
}

public static class LeaderCommands
{
    public static void HandOver(this EntityCommandBuffer commands, Entity person, Leader next) =>
        commands.Run(person, (entities, person) => Leader.HandOver(entities, person, next));

    public static void LetGo(this EntityCommandBuffer commands, Entity person, Leader last) => commands.Run(person, last.LetGo);
}
