using Streethaul.Sim.Traffic;

namespace Streethaul.Sim.Roads;

/// <summary>
/// Gives green to a vehicle that requests it at a node, until it has passed the node and moved away, or was removed. A car that needs long
/// takes turns with the others: perhaps it can't get away because one of them, who waits for green, is in its way. A train doesn't, because
/// the others would drive under it.
/// </summary>
[RunsIn<SimulationGroup>]
[RunsAfter<LightHandlerSwitchSystem>]
public sealed class LightHandlerTriggerLightSystem : EntitySystem
{
    /// <summary>All lights that were ever requested. Vehicles at several nodes may request the same one.</summary>
    readonly Dictionary<Entity, RequestedLight> lights = [];

    Query activeTriggers = null!;

    protected override void OnCreate()
    {
        activeTriggers =
            Entities.Query().All<LightTrigger, LightTriggerBinding, LightTriggerEnabledTag, DynamicBuffer<LightTriggerRelatedEntity>>();
        RunsOnlyWith(activeTriggers);
    }

    /// <summary>Runs on the main thread, because it writes to the light handlers.</summary>
    protected override void OnUpdate()
    {
        foreach (var light in lights.Values)
            light.Requester = Requester.None;
        FollowVehicles();
        var now = (float)World.Time.ElapsedTime;
        foreach (var light in lights.Values)
            light.Update(now);
        ShowLights(now);
    }

    void FollowVehicles()
    {
        foreach (var chunk in activeTriggers)
        {
            var triggers = chunk.Write<LightTrigger>();
            var bindings = chunk.Write<LightTriggerBinding>();
            foreach (var i in chunk)
            {
                ref var vehicle = ref bindings[i].TriggerEntity;
                if (!lights.TryGetValue(triggers[i].SourceLightEntity, out var light))
                    lights.Add(triggers[i].SourceLightEntity, light = new());
                light.ShortestGreen = triggers[i].ShortestGreen;
                light.Yellow = triggers[i].Yellow;
                if (NeedsGreen(ref triggers[i], chunk.Entities[i], vehicle))
                    light.Request(Entities.Has<TrainTag>(vehicle) ? Requester.Train : Requester.Car);
                else
                    vehicle = Entity.Null;
            }
        }
    }

    /// <summary>Notes when the vehicle passes the node.</summary>
    bool NeedsGreen(ref LightTrigger trigger, Entity node, Entity vehicle)
    {
        if (!Entities.TryRead(vehicle, out LocalTransform transform))
            return false;
        var toNode = Entities.Read<LocalTransform>(node).Position - transform.Position;
        if (trigger.Passed)
            return toNode.LengthSquared() < trigger.TriggerDistanceSQ;
        trigger.Passed = Vector3.Dot(toNode, transform.Forward) < 0;
        return true;
    }

    /// <summary>A trigger stays active until its vehicle has left and the others have green again.</summary>
    void ShowLights(float now)
    {
        foreach (var chunk in activeTriggers)
        {
            var triggers = chunk.Write<LightTrigger>();
            var bindings = chunk.Read<LightTriggerBinding>();
            var related = chunk.Read<DynamicBuffer<LightTriggerRelatedEntity>>();
            var enabled = chunk.Enabled<LightTriggerEnabledTag>();
            foreach (var i in chunk)
            {
                ref var trigger = ref triggers[i];
                var light = lights[trigger.SourceLightEntity];
                var (own, others) = light.At(now);
                Show(trigger.SourceLightEntity, own);
                foreach (ref var other in related[i])
                    Show(other.LightEntity, others);
                var isRequested = bindings[i].TriggerEntity != Entity.Null;
                trigger.Initialized = enabled[i] = isRequested || others != LightState.Green;
                trigger.Passed &= isRequested;
            }
        }
    }

    /// <summary>Sets the state of a light handler, unless it was removed with its road, or is forced into another state.</summary>
    void Show(Entity handler, LightState state)
    {
        if (!Entities.TryRead(handler, out LightHandlerComponent light)
            || light.State == state
            || World.Find<TrafficLightHybridDataSystem>()?.IsForced(handler) == true)
            return;
        Entities.Write<LightHandlerComponent>(handler).State = state;
        Entities.SetEnabled<LightHandlerStateUpdateTag>(handler, true);
    }

    enum Requester { None, Car, Train }

    /// <summary>For whom a light is green, and until when.</summary>
    sealed class RequestedLight
    {
        /// <summary>The longest green for cars. Then the others get theirs.</summary>
        const float SecondsForCars = 25;

        /// <summary>The shortest green for the others, if cars have already had theirs and request it again.</summary>
        const float SecondsForOthers = 10;

        /// <summary>World time in seconds at which this turn begins. Until then, those whose turn has ended have yellow.</summary>
        float beginOfTurn;

        /// <summary>The least number of seconds that this turn lasts.</summary>
        float shortestTurn;

        /// <summary>False while the others have green, as they have until a vehicle requests it.</summary>
        bool isForRequesters;

        public Requester Requester { get; set; }
        public float ShortestGreen { get; set; }
        public float Yellow { get; set; }

        /// <summary>A train comes before cars that request the same light.</summary>
        public void Request(Requester requester)
        {
            if (Requester < requester)
                Requester = requester;
        }

        public void Update(float now)
        {
            if (now - beginOfTurn < LengthOfTurn)
                return;
            beginOfTurn = Requester == Requester.Train ? now : now + Yellow;
            shortestTurn = Requester switch
            {
                Requester.Train => 0,
                Requester.Car when isForRequesters => SecondsForOthers,
                _ => ShortestGreen,
            };
            isForRequesters = !isForRequesters;
        }

        /// <summary>What the light shows to vehicles that request it, and to all others.</summary>
        public (LightState Own, LightState Others) At(float now)
        {
            var (begins, ends) = now < beginOfTurn ? (LightState.Red, LightState.Yellow) : (LightState.Green, LightState.Red);
            return isForRequesters ? (begins, ends) : (ends, begins);
        }

        /// <summary>Seconds after which the turn of those who have green ends. It depends on who requests the light now.</summary>
        float LengthOfTurn => isForRequesters ? LengthForRequesters : LengthForOthers;

        float LengthForRequesters => Requester switch
        {
            Requester.Train => float.PositiveInfinity,
            Requester.Car => SecondsForCars,
            _ => shortestTurn,
        };

        float LengthForOthers => Requester switch
        {
            Requester.Train => 0,
            Requester.Car => shortestTurn,
            _ => float.PositiveInfinity,
        };
    }
}
