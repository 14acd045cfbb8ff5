using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Samples;

/// <summary>Moves characters to the destinations to which they were sent, and turns them on arrival.</summary>
[CreatedOnRequest]
[RunsIn<SimulationGroup>]
public sealed class NpcCustomTargetHandlerSystem : EntitySystem
{
    // A character that is nearer than this has arrived, in metres.
    const float achieveDistance = 0.2f;

    /// <summary>
    /// The navigation may stop up to this many metres before the destination. The character then walks on in a straight line, or it would
    /// never arrive.
    /// </summary>
    const float nearDistance = 0.5f;

    Query sent = null!;

    protected override void OnCreate()
    {
        sent = Entities.Query()
            .All<NpcCustomDestinationComponent, NavAgentSteeringComponent, LocalTransform, InputComponent>()
            .None<NpcShouldEnterCarTag, NpcCustomReachComponent, NpcInitializeCustomDestinationTag>();
        RunsOnlyWith(sent);
    }

    protected override void OnUpdate()
    {
        var commands = World.GetOrCreate<BeginSimulation>().Commands;
        foreach (var chunk in sent)
        {
            var orders = chunk.Read<NpcCustomDestinationComponent>();
            var steerings = chunk.Read<NavAgentSteeringComponent>();
            var poses = chunk.Write<LocalTransform>();
            var inputs = chunk.Write<InputComponent>();
            foreach (var i in chunk)
            {
                var position = poses[i].Position;
                var distance = Vector3.Distance(orders[i].Destination, position);
                inputs[i].MovingInput = Vector2.Zero;
                if (distance < achieveDistance)
                {
                    if (orders[i].DstRotation != Quaternion.Identity)
                        poses[i].Rotation = orders[i].DstRotation;
                    commands.Add<NpcCustomReachComponent>(chunk.Entities[i]);
                    commands.Remove<NpcCustomDestinationComponent>(chunk.Entities[i]);
                }
                else if (steerings[i].HasSteeringTarget)
                    inputs[i].MovingInput = Towards(steerings[i].SteeringTargetValue, position);
                else if (distance < nearDistance)
                    inputs[i].MovingInput = Towards(orders[i].Destination, position);
            }
        }
    }

    static Vector2 Towards(Vector3 target, Vector3 position) => (target - position).Normalized().To2DSpace();
}
