using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Samples;

/// <summary>Moves characters that the player doesn't control to their targets, and has them shoot from a short distance.</summary>
[CreatedOnRequest]
[RunsIn<SimulationGroup>]
public sealed class NpcInputSystem : EntitySystem, IChunkJob
{
    const float minimumDistanceToTarget = 2; // metres; the character only sets off to targets that are farther away
    const float shootDistance = 6; // the character shoots at targets that are nearer than this, in metres
    const float minAchieveDistance = 1; // the route ends this many metres before the target

    /// <summary>Destinations nearer to each other than this count as the same. Squared distance in square metres.</summary>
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
        var matrices = chunk.Read<LocalToWorld>();
        var targets = chunk.Read<NpcTargetComponent>();
        var inputs = chunk.Write<InputComponent>();
        foreach (var i in chunk)
        {
            ref readonly var target = ref targets[i];
            var position = matrices[i].Position;
            Move(chunk, i, position, target, ref inputs[i].MovingInput);
            var shoots = target.HasShootingTarget && target.ShootingTargetDistance < shootDistance;
            if (shoots)
                inputs[i].MovingInput = Vector2.Zero;
            inputs[i].ShootDirection = shoots ? (target.ShootingTargetPosition - position).Normalized() : Vector3.Zero;
        }
    }

    static void Move(Chunk chunk, int i, Vector3 position, in NpcTargetComponent target, ref Vector2 movement)
    {
        ref var hasRoute = ref chunk.Write<NpcNavAgentComponent>()[i].PathCalculated;
        ref var agent = ref chunk.Write<NavAgentComponent>()[i];
        if (!target.HasMovementTarget)
        {
            movement = Vector2.Zero;
            hasRoute = 0;
        }
        else if (target.MovementTargetDistance > minimumDistanceToTarget && hasRoute == 0)
        {
            hasRoute = 1;
            if (chunk.Enabled<PathPlanning>()[i]
                || Vector3.DistanceSquared(agent.PathEndPosition, target.MovementTargetPosition) < SamePlaceSq)
                return;
            agent.PathEndPosition = target.MovementTargetPosition;
            chunk.SetEnabled<UpdateNavTargetTag>(i, true);
        }
        else if (agent.RemainingDistance < minAchieveDistance || HasLostRoute(chunk, i))
        {
            movement = Vector2.Zero;
            hasRoute = 0;
        }
        else
        {
            var corner = chunk.Read<NavAgentSteeringComponent>()[i].SteeringTargetValue;
            movement = (corner - position).To2DSpace().Normalized();
        }
    }

    /// <summary>Whether the navigation has stopped before the character arrived.</summary>
    static bool HasLostRoute(Chunk chunk, int i) =>
        chunk.Has<EnabledNavigationTag>() && !chunk.Enabled<EnabledNavigationTag>()[i] && !chunk.Enabled<UpdateNavTargetTag>()[i];
}
