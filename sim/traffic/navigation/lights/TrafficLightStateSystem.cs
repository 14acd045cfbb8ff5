using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Stops cars at lights that aren't green, and tells cars in time the state of the light ahead.</summary>
[CreatedOnRequest]
[RunsIn<PreEarlyJobGroup>]
public sealed class TrafficLightStateSystem : EntitySystem, IChunkJob
{
    /// <summary>Metres per second below which a car that has come to the light stops again, even if it has just set off.</summary>
    const float Standing = 1;

    Query cars = null!;

    /// <summary>A car that drives up to a light faster than this, in metres per second, hasn't had time to brake for it.</summary>
    float fastestWhoStops;

    protected override void OnCreate()
    {
        cars = Entities.Query()
            .All<TrafficTag, HasDriverTag, TrafficDestinationComponent>()
            .All<TrafficStateComponent, TrafficLightDataComponent>()
            .All<LocalTransform, BoundsComponent, SpeedComponent>()
            .Present<TrafficIdleTag>()
            .None<TrafficChangingLaneEventTag, TrailerEntityTag>();
        RunsOnlyWith(cars);
        RunsOnlyWith<TrafficApproachConfigReference>();
    }

    protected override void OnUpdate()
    {
        const float margin = 1;
        fastestWhoStops = Entities.Singleton<TrafficApproachConfigReference>().Config.OnComingToRedLightSpeed + margin;
        cars.RunParallel(this);
    }

    public void Execute(Chunk chunk)
    {
        var destinations = chunk.Read<TrafficDestinationComponent>();
        var states = chunk.Write<TrafficStateComponent>();
        var lights = chunk.Write<TrafficLightDataComponent>();
        var transforms = chunk.Read<LocalTransform>();
        var bounds = chunk.Read<BoundsComponent>();
        var speeds = chunk.Read<SpeedComponent>();
        var approaches = chunk.Read<TrafficApproachDataComponent>();
        foreach (var i in chunk)
        {
            // The light goes with its road, and another road may have taken its place.
            if (lights[i].CurrentLightEntity != Entity.Null && !Entities.Exists(lights[i].CurrentLightEntity))
                Leave(chunk.Entities[i], destinations[i].CurrentNode, ref states[i], ref lights[i]);
            LookAhead(Entities, destinations[i], ref lights[i]);
            var drives = states[i].TrafficState == TrafficState.Default;
            var wasAtLight = states[i].TrafficLightCarState == TrafficLightCarState.InRangeAndInitialized;
            if (!FindLight(destinations[i], ref states[i], ref lights[i]))
                continue;
            var light = LightOf(Entities, lights[i].CurrentLightEntity);
            var hadGreen = drives && (wasAtLight || light == LightState.Yellow);
            var slowest = wasAtLight ? Standing : fastestWhoStops;
            var brakes = !approaches.IsEmpty && approaches[i].ApproachType == ApproachType.Light;
            if (!hadGreen || !MayStillCross(destinations[i].CurrentNode, transforms[i], bounds[i], speeds[i].Value, slowest, brakes))
                Obey(chunk.Entities[i], ref states[i], light);
            if (destinations[i].CurrentNode == Entity.Null || destinations[i].CurrentNode != lights[i].LastCurrentNode)
                Leave(chunk.Entities[i], destinations[i].CurrentNode, ref states[i], ref lights[i]);
        }
    }

    /// <summary>
    /// Reads the light at the end of the path. If there is none and the next path is short, reads the light at the end of that one.
    /// PERF: a node always keeps its lights, so the node is read only once for each path on which the car may go on.
    /// </summary>
    internal static void LookAhead(EntityManager entities, in TrafficDestinationComponent destination, ref TrafficLightDataComponent light)
    {
        if (light.TargetNode != destination.DestinationNode || light.NextPath != destination.NextGlobalPathIndex)
        {
            entities.TryRead(destination.DestinationNode, out TrafficNodeComponent target);
            var arrow = PathConnectionElement.LightOf(entities, destination.DestinationNode, destination.NextGlobalPathIndex);
            light.TargetNode = destination.DestinationNode;
            light.NextPath = destination.NextGlobalPathIndex;
            light.LightOfTargetNode = arrow != Entity.Null ? arrow : target.LightEntity;
        }
        light.LightStateOfTargetNode = LightOf(entities, light.LightOfTargetNode);
        light.NextNodeState = false;
        if (light.LightStateOfTargetNode != LightState.Uninitialized
            || !destination.NextShortPath
            || !entities.TryRead(destination.NextDestinationNode, out TrafficNodeComponent next)
            || !entities.TryRead(next.LightEntity, out LightHandlerComponent behind))
            return;
        light.NextNodeState = true;
        light.LightStateOfTargetNode = behind.State;
    }

    static LightState LightOf(EntityManager entities, Entity light) =>
        entities.TryRead(light, out LightHandlerComponent handler) ? handler.State : LightState.Uninitialized;

    /// <summary>
    /// Finds the light that the car has to obey at its node. Returns false if the car isn't at a node, or doesn't know the node after it
    /// yet.
    /// </summary>
    bool FindLight(in TrafficDestinationComponent destination, ref TrafficStateComponent state, ref TrafficLightDataComponent light)
    {
        if (state.TrafficLightCarState == TrafficLightCarState.InRangeAndInitialized)
            return true;
        if (state.TrafficLightCarState == TrafficLightCarState.FarFromLight && destination.CurrentNode == Entity.Null)
            return false;
        state.TrafficLightCarState = TrafficLightCarState.InRange;

        var next = destination.NextDestinationNode != Entity.Null ? destination.NextDestinationNode
            : destination.DestinationNode != destination.CurrentNode ? destination.DestinationNode : Entity.Null;
        if (!Entities.TryRead(destination.CurrentNode, out TrafficNodeComponent node) || !Entities.Has<TrafficNodeComponent>(next))
            return false;
        var own = OwnLight(destination);
        light.CurrentLightEntity = own != Entity.Null ? own : node.LightEntity;
        state.TrafficLightCarState = TrafficLightCarState.InRangeAndInitialized;
        return true;
    }

    /// <summary>
    /// The light for the path that the car takes, such as an arrow; Null if that path has none. A car right before the line may already be
    /// on that path.
    /// </summary>
    Entity OwnLight(in TrafficDestinationComponent destination)
    {
        if (Entities.TryRead<DynamicBuffer<PathConnectionElement>>(destination.CurrentNode, out var connections))
            foreach (ref var connection in connections)
                if (connection.ConnectedNodeEntity is var end && end != Entity.Null // it may not be loaded
                    && (end == destination.NextDestinationNode || end == destination.DestinationNode))
                    return connection.CustomLightEntity;
        return Entity.Null;
    }

    /// <summary>
    /// Whether a car drives on although its light has changed, because it can no longer stop before the line, or had to stop behind it for
    /// others. Otherwise it would stand on the crosswalk until the next green.
    /// </summary>
    /// <param name="slowest">Metres per second. A slower car always stops.</param>
    /// <param name="brakes">Whether the car brakes for its light already, so that no time passes until it reacts.</param>
    bool MayStillCross(Entity node, in LocalTransform car, in BoundsComponent bounds, float speed, float slowest, bool brakes)
    {
        const float pastLine = 0.3f; // metres by which a standing car's front is past the line if it blocks the crosswalk
        if (!Entities.TryRead(node, out LocalToWorld line))
            return false;
        var front = car.Position + car.Forward * bounds.Extents.Z;
        var distance = Vector3.Dot(line.Position - front, line.Forward);
        return distance < -pastLine
            || speed > slowest && distance < Reaction.StoppingDistance(0, speed, brakes ? 0 : World.Time.DeltaTime, Reaction.Full);
    }

    void Obey(Entity car, ref TrafficStateComponent state, LightState light)
    {
        if (state.TrafficState == TrafficState.IgnoreTrafficLight)
            return;
        var mayGo = light.LetsCarsGo();
        if (mayGo == (state.TrafficState == TrafficState.Default))
            return;
        state.SwitchIdleState(Entities, car, TrafficIdleState.IsWaitingForGreenLight, !mayGo);
        state.TrafficState = mayGo ? TrafficState.Default : TrafficState.IsWaitingForGreenLight;
    }

    /// <summary>
    /// Makes the car forget its last light. This is also called when the car has just reached a node, so it starts to wait one frame later.
    /// </summary>
    void Leave(Entity car, Entity currentNode, ref TrafficStateComponent state, ref TrafficLightDataComponent light)
    {
        light.LastCurrentNode = currentNode;
        light.CurrentLightEntity = Entity.Null;
        Obey(car, ref state, LightState.Green);
        state.TrafficLightCarState = TrafficLightCarState.FarFromLight;
    }
}
