using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Lets the user click a pedestrian and send him to a node.</summary>
public sealed class PedestrianPathSelector : PathSelectorBase
{
    /// <summary>
    /// The last pedestrian who was waiting to cross a road when he was told to stand still, and the node on the far side of that road. Both
    /// are null if he has set out again.
    /// </summary>
    (Entity Pedestrian, Entity FarSide) waiting;

    public override EntitySelectionService.EntityType EntityType => EntitySelectionService.EntityType.Pedestrian;
    public override bool CustomDestinationAvailable => false;

    protected override void ChangeIdleState(Entity entity, bool isIdle)
    {
        if (isIdle)
        {
            RememberKerb(entity);
            if (Leader.Of(EntityManager, entity) is RestLeader)
                RestLeader.End(EntityManager, entity);
        }
        var next = isIdle ? ActionState.Idle
            : ForgetKerb(entity) ? ActionState.WaitForGreenLight
            : ActionState.MovingToNextTargetPoint;
        EntityManager.SetEnabled<IdleTag>(entity, next != ActionState.MovingToNextTargetPoint);
        EntityManager.TryToSetNextState(entity, next, force: true);
    }

    void RememberKerb(Entity entity)
    {
        if (EntityManager.GetActionState(entity) == ActionState.WaitForGreenLight)
            waiting = (entity, EntityManager.Read<DestinationComponent>(entity).DestinationNode);
    }

    /// <summary>
    /// Forgets the kerb at which the pedestrian waits to cross the road. Returns true if he goes on waiting there, because he wasn't sent
    /// elsewhere.
    /// </summary>
    bool ForgetKerb(Entity entity)
    {
        if (waiting.Pedestrian != entity)
            return false;
        var stands = EntityManager.Read<DestinationComponent>(entity).DestinationNode == waiting.FarSide;
        waiting = default;
        return stands;
    }

    protected override bool EntityExist(Entity entity) => EntityManager.Has<PedestrianMovementSettings>(entity);
}
