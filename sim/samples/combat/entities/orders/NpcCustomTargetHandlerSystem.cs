using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Samples;

/// <summary>Leads characters to where they were sent, and has them stand there as they were told to.</summary>
[CreatedOnRequest]
[RunsIn<SimulationGroup>]
public sealed class NpcCustomTargetHandlerSystem : EntitySystem
{
    const float achieveDistance = 0.2f; // metres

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
            foreach (int i in chunk)
            {
                var position = poses[i].Position;
                inputs[i].MovingInput = Vector2.Zero;
                if (Vector3.Distance(orders[i].Destination, position) < achieveDistance)
                {
                    if (orders[i].DstRotation != Quaternion.Identity) poses[i].Rotation = orders[i].DstRotation;
                    commands.Add<NpcCustomReachComponent>(chunk.Entities[i]);
                    commands.Remove<NpcCustomDestinationComponent>(chunk.Entities[i]);
                }
                else if (steerings[i].HasSteeringTarget) inputs[i].MovingInput = (steerings[i].SteeringTargetValue - position).Normalized().To2DSpace();
            }
        }
    }
}
