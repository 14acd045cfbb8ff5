using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Lets somebody click a pedestrian and send him to a node.</summary>
public sealed class PedestrianPathSelector : PathSelectorBase
{
    public override EntitySelectionService.EntityType EntityType => EntitySelectionService.EntityType.Pedestrian;
    public override bool CustomDestinationAvailable => false;

    protected override void ChangeIdleState(Entity entity, bool isIdle)
    {
        EntityManager.SetEnabled<IdleTag>(entity, isIdle);
        EntityManager.TryToSetNextState(entity, isIdle ? ActionState.Idle : ActionState.MovingToNextTargetPoint, force: true);
    }

    protected override bool EntityExist(Entity entity) => EntityManager.Has<PedestrianMovementSettings>(entity);
}
