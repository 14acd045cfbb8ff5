using Streethaul.Sim.Culling;

namespace Streethaul.Sim.Samples;

/// <summary>Makes an enemy of its object's character.</summary>
public sealed class PoliceEntityNpcAuthoring : SceneComponent;

sealed class PoliceEntityNpcAuthoringBaker : Baker<PoliceEntityNpcAuthoring>
{
    protected override void Bake(PoliceEntityNpcAuthoring authored)
    {
        var entity = GetEntity();
        AddComponent<EnemyNpcTag>(entity);
        AddComponent<EnemyNpcTargetComponent>(entity);
        AddComponent<InViewOfCameraTag>(entity); // the player's aim catches nobody without it
    }
}
