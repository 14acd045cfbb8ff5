/*
 * Works off the cars whose TrafficEnteredTriggerNodeTag is on. OnUpdate looks up the node in
 * CurrentNode, reserves a place there, and then calls StartStop at a public stop or Park at a
 * parking node. Park either gives the car a pause, after which it drives on by itself, or calls
 * LetDriverOut, which spawns a pedestrian at the node that belongs to the parking place. The
 * driver and engine tags are switched through the command buffer, so they keep their old values
 * until it is played back.
 */
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Sound;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Handles cars that have arrived at a place: buses wait at their stop, and drivers of parked cars get out.</summary>
[CreatedOnRequest]
[RunsIn<TrafficProcessNodeGroup>]
[RunsAfter<TrafficEnteringLinkedNodeEventSystem>]
public sealed class TrafficProcessEntereredTriggerTrafficNodeSystem : BeginSimulationSystemBase
{
    Query cars = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        cars = Entities.Query()
            .All<TrafficTag, TrafficEnteredTriggerNodeTag, CarModelComponent, LocalTransform>()
            .All<TrafficDestinationComponent, TrafficStateComponent>()
            .Present<TrafficIdleTag>();
        RunsOnlyWith(cars);
        // OnUpdate and Park read these two configs as singletons, so the system has to rest until
        // both exist.
        RunsOnlyWith<CarSharedDataConfigReference>();
        RunsOnlyWith<TrafficRoadConfigReference>();
    }

    protected override void OnUpdate()
    {
        var roads = Entities.Singleton<TrafficRoadConfigReference>();
        foreach (var chunk in cars)
        {
            var destinations = chunk.Write<TrafficDestinationComponent>();
            var entered = chunk.Enabled<TrafficEnteredTriggerNodeTag>();
            foreach (var i in chunk)
            {
                var car = chunk.Entities[i];
                var node = destinations[i].CurrentNode;
                // Cleared before the checks, so that each arrival is handled once, even if the
                // node is gone or has no free place.
                entered[i] = false;
                if (!Entities.TryRead(node, out TrafficNodeSettingsComponent settings))
                {
                    // The car was pushed away from its place before the driver could get out. No new driver would ever be requested for it.
                    if (chunk.Read<TrafficStateComponent>()[i].HasIdleState(TrafficIdleState.Parking))
                        TrafficNodeCapacityUtils.DriveAway(Entities, GetCommandBuffer(), car);
                    continue;
                }
                var isStop = settings.TrafficNodeType == TrafficNodeType.TrafficPublicStop;
                // The order matters: a vehicle without public transport settings is turned away
                // before it can reserve the stop. For the others, this is the second attempt,
                // after the one by TrafficEnteringLinkedNodeEventSystem on the way. If it fails
                // too, the car neither waits nor parks here. At nodes of other types, the place is
                // reserved and nothing else follows.
                if (isStop && !Entities.Has<TrafficPublicIdleSettingsComponent>(car)
                    || !TrafficNodeCapacityUtils.TryToLinkNode(car, node, GetCommandBuffer(), Entities, roads))
                    continue;
                if (isStop)
                    StartStop(Entities, GetCommandBuffer(), car, node, ref chunk.Write<TrafficStateComponent>()[i]);
                else if (settings.TrafficNodeType == TrafficNodeType.Parking)
                {
                    Park(
                        car,
                        node,
                        chunk.Read<CarModelComponent>()[i].Value,
                        chunk.Read<LocalTransform>()[i].Position,
                        ref chunk.Write<TrafficStateComponent>()[i]);
                    destinations[i].CurrentNode = Entity.Null;
                }
            }
        }
    }

    /// <summary>Makes the vehicle stand, and tells the pedestrians who wait at the stop. The vehicle must have reserved the stop.</summary>
    internal static void StartStop(
        EntityManager entities,
        EntityCommandBuffer commands,
        Entity vehicle,
        Entity stop,
        ref TrafficStateComponent state)
    {
        // Comes before the search for pedestrians, so that the vehicle also waits at a stop that
        // has no pedestrian nodes.
        state.AddIdleState<TrafficPublicIdleComponent>(entities, commands, vehicle, TrafficIdleState.PublicTransportStop);
        if (!entities.TryRead(stop, out DynamicBuffer<ConnectedPedestrianNodeElement>? places) || places is null)
            return;
        // Only nodes that own the queue tag can have it switched on; the others are skipped.
        foreach (var place in places)
            if (entities.Has<NodeProcessWaitQueueTag>(place.PedestrianNodeEntity))
                commands.SetEnabled<NodeProcessWaitQueueTag>(place.PedestrianNodeEntity, true);
    }

    /// <summary>
    /// The car must already have reserved its place at the node.
    /// </summary>
    void Park(Entity car, Entity node, int model, Vector3 position, ref TrafficStateComponent state)
    {
        Entities.TryGetSingleton(out SoundEventPlaybackSystem.Singleton sounds);
        InteractCarUtils.ExitCar(Entities.Singleton<CarSharedDataConfigReference>().Config, sounds, position, model);
        // The query doesn't ask for this tag, so a car may lack it.
        if (Entities.Has<CarCustomEnginePitchTag>(car))
            GetCommandBuffer().SetEnabled<CarCustomEnginePitchTag>(car, false);
        // Without this tag, the car drops out of the queries of TrafficSwitchTargetNodeSystem and
        // TrafficEnteringLinkedNodeEventSystem, so it gets no new path and reserves no other
        // place.
        GetCommandBuffer().SetEnabled<HasDriverTag>(car, false);
        GetCommandBuffer().SetEnabled<CarEngineStartedTag>(car, false);
        // With TempIdleAndStart, nobody is spawned: the car only pauses. With any other type, the
        // driver leaves as a pedestrian, and the car stays without one.
        if (Entities.Singleton<TrafficParkingConfigReference>().Config.ParkingIdleType == ParkingIdleType.TempIdleAndStart)
            state.AddIdleState<TrafficIdleParkingNodeProcessComponent>(Entities, GetCommandBuffer(), car, TrafficIdleState.IdleNode);
        else
            LetDriverOut(car, Entities.Read<TrafficNodeCapacityComponent>(node).PedestrianNodeEntity);
    }

    /// <summary>In a city without pedestrians, no driver is spawned.</summary>
    void LetDriverOut(Entity car, Entity place)
    {
        // These checks precede the change of the capacity, so a city without pedestrians leaves
        // the count of the node as it was.
        if (place == Entity.Null || !Entities.TryGetSingleton(out PedestrianSettingsReference settings)
            || !Entities.TryGetSingleton(out DynamicBuffer<PedestrianEntityTemplateContainer>? templates) || templates is null)
            return;
        // Written straight to the node and not through the command buffer, so the next car handled
        // in this update already finds the new count.
        ref var capacity = ref Entities.Write<NodeCapacityComponent>(place);
        capacity = capacity.Leave();
        var now = (float)World.Time.ElapsedTime;
        var template = templates.GetRandomTemplate(VantrelMathematicsExtension.GetRandomGen(now, car), out var skinIndex);
        if (template == Entity.Null)
            return;
        ParkingSpawnHelper.Spawn(
            Entities,
            GetCommandBuffer(),
            new ParkingSpawnHelper.ParkingSpawnData(VantrelMathematicsExtension.GetSeed(now, car.Index, 0), template, skinIndex, place),
            settings.Config);
    }
}
