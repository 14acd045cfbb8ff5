using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Samples;

/// <summary>Leads characters who aren't the player's own to their targets, and lets them shoot when they are near enough.</summary>
[CreatedOnRequest]
[RunsIn<SimulationGroup>]
public sealed class NpcInputSystem : EntitySystem, IChunkJob
{
    // Metres.
    const float minimumDistanceToTarget = 2, shootDistance = 6, minAchieveDistance = 1;

    /// <summary>Square metres.</summary>
    const float SamePlaceSq = 0.1f;

    Query characters = null!;

    protected override void OnCreate()
    {
        characters = Entities.Query()
            .All<AliveTag, NpcTargetComponent, NavAgentSteeringComponent, LocalToWorld>()
            .All<InputComponent, NpcNavAgentComponent, NavAgentComponent>()
            .None<NpcCustomDestinationComponent, NpcShouldEnterCarTag, NpcCustomReachComponent>();
        RunsOnlyWith(characters);
    }

    protected override void OnUpdate() => characters.RunParallel(this);

    public void Execute(Chunk chunk)
    {
        var places = chunk.Read<LocalToWorld>();
        var targets = chunk.Read<NpcTargetComponent>();
        var inputs = chunk.Write<InputComponent>();
        foreach (int i in chunk)
        {
            ref readonly var target = ref targets[i];
            var position = places[i].Position;
            Move(chunk, i, position, target, ref inputs[i].MovingInput);
            bool shoots = target.HasShootingTarget && target.ShootingTargetDistance < shootDistance;
            if (shoots)
                inputs[i].MovingInput = Vector2.Zero;
            inputs[i].ShootDirection = shoots ? (target.ShootingTargetPosition - position).Normalized() : Vector3.Zero;
        }
    }

    static void Move(Chunk chunk, int i, Vector3 position, in NpcTargetComponent target, ref Vector2 movement)
    {
        ref int hasAsked = ref chunk.Write<NpcNavAgentComponent>()[i].PathCalculated;
        ref var agent = ref chunk.Write<NavAgentComponent>()[i];
        if (!target.HasMovementTarget)
        {
            movement = Vector2.Zero;
            hasAsked = 0;
        }
        else if (target.MovementTargetDistance > minimumDistanceToTarget && hasAsked == 0)
        {
            hasAsked = 1;
            if (chunk.Enabled<PathPlanning>()[i]
                || Vector3.DistanceSquared(agent.PathEndPosition, target.MovementTargetPosition) < SamePlaceSq)
                return;
            agent.PathEndPosition = target.MovementTargetPosition;
            chunk.SetEnabled<UpdateNavTargetTag>(i, true);
        }
        else if (agent.RemainingDistance < minAchieveDistance || HasLostHisWay(chunk, i))
        {
            movement = Vector2.Zero;
            hasAsked = 0;
        }
        else
        {
            var corner = chunk.Read<NavAgentSteeringComponent>()[i].SteeringTargetValue;
            movement = (corner - position).To2DSpace().Normalized();
        }
    }

    /// <summary>The navigation has given up before he was there.</summary>
    static bool HasLostHisWay(Chunk chunk, int i) =>
        chunk.Has<EnabledNavigationTag>() && !chunk.Enabled<EnabledNavigationTag>()[i] && !chunk.Enabled<UpdateNavTargetTag>()[i];
}
