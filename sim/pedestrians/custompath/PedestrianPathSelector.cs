using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Lets somebody click a pedestrian and send him to a node.</summary>
public sealed class PedestrianPathSelector : PathSelectorBase
{
    /// <summary>The selected pedestrian and the far side of the road, if he was waiting to cross it.</summary>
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
        ActionState next = isIdle ? ActionState.Idle
            : StandsAtKerb(entity) ? ActionState.WaitForGreenLight
            : ActionState.MovingToNextTargetPoint;
        EntityManager.SetEnabled<IdleTag>(entity, next != ActionState.MovingToNextTargetPoint);
        EntityManager.TryToSetNextState(entity, next, force: true);
    }

    void RememberKerb(Entity entity)
    {
        if (EntityManager.GetActionState(entity) == ActionState.WaitForGreenLight)
            waiting = (entity, EntityManager.Read<DestinationComponent>(entity).DestinationNode);
    }

    /// <summary>Whoever was about to cross a road goes on waiting until he may, unless he was sent elsewhere.</summary>
    bool StandsAtKerb(Entity entity)
    {
        if (waiting.Pedestrian != entity)
            return false;
        bool stands = EntityManager.Read<DestinationComponent>(entity).DestinationNode == waiting.FarSide;
        waiting = default;
        return stands;
    }

    protected override bool EntityExist(Entity entity) => EntityManager.Has<PedestrianMovementSettings>(entity);
}
