/*
 * Builds the line that stands for a person or car in a fault's description. Of gives up early if
 * the entity is gone; otherwise it joins the place, the activity from Person or Car, and the names
 * of the enabled tags. Both helpers append a part only if its component is present, so the length
 * of the text varies. Nothing in the town is changed.
 */
using System.Reflection;
using Streethaul.Entities;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Common;

/// <summary>Describes in one line what a person or car is doing.</summary>
static class EntityText
{
    /// <summary>
    /// Tag types are known only at run time, so IsEnabled is called through reflection. Single
    /// throws if EntityManager has no generic overload of that name or more than one.
    /// </summary>
    static readonly MethodInfo isEnabled =
        typeof(EntityManager).GetMethods().Single(method => method is { Name: nameof(EntityManager.IsEnabled), IsGenericMethod: true });

    public static string Of(EntityManager entities, Entity who)
    {
        // Has to come before the reads: faults are also reported for removed cars, of which only
        // the index can still be told.
        if (!entities.Exists(who))
            return $"#{who.Index}, which no longer exists";
        var place = entities.TryRead(who, out LocalTransform at) ? $" at {at.Position:0.0}" : "";
        // StateComponent is tested first and wins over TrafficTag. With neither, the text has just
        // the place and tags.
        var doing = entities.Has<StateComponent>(who) ? Person(entities, who) : entities.Has<TrafficTag>(who) ? Car(entities, who) : "";
        return $"#{who.Index}{place}{doing}; on: {string.Join(' ', TagsOn(entities, who))}";
    }

    static string Person(EntityManager entities, Entity who)
    {
        var state = entities.Read<StateComponent>(who);
        var text = $", {state.ActionState}/{state.MovementState}";
        if (state.AdditiveStateFlags != 0)
            text += $"+{state.AdditiveStateFlags}";
        if (entities.TryRead(who, out SeatSlotLinkedComponent seat))
            text += $", seat {seat.SitState}";
        if (entities.Has<WaitQueueLinkedComponent>(who))
            text += ", in a queue";
        if (entities.TryRead(who, out PathAgentComponent agent))
            text += $", sent: {agent.Status}";
        // The component alone doesn't mean that the person is down; the tag must also be enabled.
        if (entities.TryRead(who, out RagdollComponent body) && entities.IsEnabled<TemporaryRagdollTag>(who))
            text += $", down: {body.RagdolState}";
        // The distance is a straight line to the destination's value, not the length of the route.
        if (entities.TryRead(who, out DestinationComponent destination)
            && entities.TryRead(destination.DestinationNode, out NodeSettingsComponent node))
            text += $", to a node {node.NodeType} {(destination.Value - entities.Read<LocalTransform>(who).Position).Length():0.0} m away";
        return text;
    }

    static string Car(EntityManager entities, Entity car)
    {
        var text = $", {ReasonToStand.Of(entities, car)}";
        // If Goes is the car itself, the text says "goes first"; if it is entity 12, "lets #12 go
        // first".
        if (entities.TryRead(car, out RightToGoComponent right) && right.Goes != Entity.Null)
            text += $", {(right.Goes == car ? "goes first" : $"lets #{right.Goes.Index} go first")}: {right.Reason}";
        if (entities.TryRead(car, out SpeedComponent speed))
            text += $", {speed.Value:0.0} m/s";
        if (entities.TryRead(car, out TrafficApproachDataComponent approach) && approach.ApproachType != ApproachType.None)
            text += $", slows down to {approach.ApproachSpeed:0.0} m/s: {approach.ApproachType}";
        if (entities.TryRead(car, out TrafficDestinationComponent destination))
            text += $", {destination.DistanceToEndOfPath:0} m to #{destination.DestinationNode.Index}";
        if (entities.TryRead(car, out TrafficObstacleComponent ahead) && ahead.ObstacleEntity != Entity.Null && ahead.Ignore)
            text += $", ignores #{ahead.ObstacleEntity.Index} {ahead.ObstacleType}: {ahead.IgnoreType}";
        if (entities.TryRead(car, out TrafficAvoidanceComponent avoidance) && avoidance.State != 0)
            text += avoidance.State == AvoidanceState.CyclicObstacleAvoidance
                ? $", backs up: {avoidance.BackUpReason}"
                : $", avoids #{avoidance.ObstacleEntity.Index}: {avoidance.State} {avoidance.Flags}";
        // IsMoving is asked first, so a remedy that already moves the car isn't also listed as
        // needed. Trouble since 30 and last seen at 42 gives "for 12 s". Several remedies can each
        // add a part.
        if (entities.TryGetSingleton(out TrafficRecoverySystem.Singleton recovery))
            foreach (var remedy in recovery.Remedies)
                if (remedy.IsMoving(car))
                    text += $", is moved by {remedy.GetType().Name}";
                else if (remedy.IsFor(car, out var trouble))
                    text += $", needs {remedy.GetType().Name} for {trouble.Seen - trouble.Since:0} s";
        if (entities.TryRead(car, out TrafficNodeLinkedComponent place))
            text += $", has reserved #{place.LinkedPlace.Index}";
        return text;
    }

    /// <summary>
    /// Runs only when Of joins the names. The name is tested first, so IsEnabled is invoked just
    /// for types ending in "Tag"; TrafficTag is shown as "Traffic".
    /// </summary>
    static IEnumerable<string> TagsOn(EntityManager entities, Entity who) =>
        from component in entities.TypesOf(who)
        let name = component.Type.Name
        where name.EndsWith("Tag") && (bool)isEnabled.MakeGenericMethod(component.Type).Invoke(entities, [who])!
        select name[..^"Tag".Length];
}
