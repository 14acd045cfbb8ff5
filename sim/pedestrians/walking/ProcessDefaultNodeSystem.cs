/*
 * Gives waiting pedestrians their next node. OnUpdate walks the matching chunks and passes each
 * pedestrian to Process, which picks a linked node through GetNewDestination and writes it with
 * SetNewDestination, or swaps the destination back if no usable node is found. Afterwards the loop
 * switches the tags, so that ReachDestinationSystem can test the new target. Process is static and
 * keeps no state, because SelectAchievedTargetUtils also calls it for pedestrians who walk on
 * after an arrival.
 */
using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Chooses the next node for pedestrians who wait for one.</summary>
[CreatedOnRequest]
[RunsIn<PreEarlyJobGroup>]
public sealed class ProcessDefaultNodeSystem : EntitySystem
{
    Query waiting = null!;

    protected override void OnCreate()
    {
        // HasTargetTag only has to be present, not enabled, because the loop itself enables it.
        // Pedestrians whose IdleTag is enabled keep their request until it is off.
        waiting = Entities.Query().All<ProcessEnterDefaultNodeTag>().Off<IdleTag>().Present<HasTargetTag, DestinationComponent>()
            .Present<NextStateComponent, PedestrianGroupComponent>().Present<LocalToWorld>().None<CustomReachTargetTag>();
        RunsOnlyWith(waiting);
    }

    protected override void OnUpdate()
    {
        var config = Entities.Singleton<DestinationConfigReference>().Config;
        var timestamp = (float)World.Time.ElapsedTime;
        foreach (var chunk in waiting)
        {
            var destinations = chunk.Write<DestinationComponent>();
            var requests = chunk.Write<NextStateComponent>();
            var groups = chunk.Read<PedestrianGroupComponent>();
            var places = chunk.Read<LocalToWorld>();
            var needsNextNode = chunk.Enabled<ProcessEnterDefaultNodeTag>();
            var hasTarget = chunk.Enabled<HasTargetTag>();
            var hasArrived = chunk.Enabled<PostReachEventTag>();
            // The query doesn't ask for PostReachEventTag, so a chunk may lack it. Testing once
            // per chunk keeps the loop from writing a tag that isn't there.
            var raisesEvent = config.InvokePostReachEvent && chunk.Has<PostReachEventTag>();
            foreach (var i in chunk)
            {
                Process(
                    Entities,
                    config,
                    timestamp,
                    chunk.Entities[i],
                    ref destinations[i],
                    ref requests[i],
                    places[i].Position,
                    groups[i].Value);
                // Set even if the pedestrian only turned back, since he then has a target too. The
                // request is cleared in the same step, otherwise he would be given another node in
                // the next update.
                hasTarget[i] = true;
                needsNextNode[i] = false;
                if (raisesEvent)
                    hasArrived[i] = true;
            }
        }
    }

    /// <summary>
    /// Chooses the node after the one just reached. If no node is linked to that one, the pedestrian stays there; if it was removed, he
    /// turns back.
    /// </summary>
    public static void Process(
        EntityManager entities,
        DestinationConfig config,
        float timestamp,
        Entity pedestrian,
        ref DestinationComponent destination,
        ref NextStateComponent next,
        Vector3 position,
        PedestrianGroupType allowedGroups)
    {
        if (entities.TryRead(destination.DestinationNode, out NodeSettingsComponent reached))
        {
            // Mixes time, index and place, so pedestrians who reach a node together can choose
            // differently. The same seed serves the choice of the node and of the point there.
            var seed = VantrelMathematicsExtension.GetSeed(timestamp, pedestrian.Index, position, 0);
            var flees = entities.IsEnabled<ScaryRunningTag>(pedestrian);
            var node = GetNewDestination(entities, config, destination, seed, reached.SumWeight, allowedGroups, flees);
            // The choice can be no entity or one without node settings, which SetNewDestination
            // couldn't read. Such a result falls through to the swap below.
            if (entities.Has<NodeSettingsComponent>(node))
            {
                SetNewDestination(entities, ref destination, ref next, new XorShift(seed), node);
                return;
            }
        }
        destination = destination.SwapBack();
    }

    /// <summary>Sends the pedestrian to a node. If his state doesn't allow walking or crossing, he turns back.</summary>
    public static void SetNewDestination(
        EntityManager entities,
        ref DestinationComponent destination,
        ref NextStateComponent next,
        XorShift random,
        Entity node)
    {
        var settings = entities.Read<NodeSettingsComponent>(node);
        // The old values have to be saved before they are overwritten. Somebody who came from A to
        // B and is sent to C ends up with B as previous node and C as destination; the positions
        // shift in the same way.
        destination.PreviuosDestinationNode = destination.DestinationNode;
        destination.DestinationNode = node;
        destination.PreviousDestination = destination.Value;
        destination.Value = DestinationNodeUtils.GetDestination(random, settings, entities.Read<LocalToWorld>(node));
        // Written for each new node, so that the distance of the last one doesn't linger.
        // ReachTestSystem uses the config's distance if the squared value is 0.
        destination.SetCustomAchieveDistance(settings.CustomAchieveDistance);
        // Has to come last, because it checks the way to the destination just written and may
        // reverse it.
        PedestrianCheckTrafficLightUtils.Process(entities, ref destination, ref next);
    }

    static Entity GetNewDestination(
        EntityManager entities,
        DestinationConfig config,
        in DestinationComponent destination,
        uint seed,
        float sumWeight,
        PedestrianGroupType allowedGroups,
        bool flees)
    {
        // A node without a link buffer sends the pedestrian back where he came from, while an
        // empty buffer keeps him at the node.
        if (!entities.TryRead<DynamicBuffer<NodeConnectionDataElement>>(destination.DestinationNode, out var links))
            return destination.PreviuosDestinationNode;
        if (links.Length == 0)
            return destination.DestinationNode;
        // With Entity.Null no link is excluded, so he may go straight back.
        var ignored = config.IgnorePreviousDst ? destination.PreviuosDestinationNode : Entity.Null;
        return NextNodeChoice.GetRandomDestinationEntity(entities, links, seed, sumWeight, allowedGroups, ignored, destination, flees);
    }
}
