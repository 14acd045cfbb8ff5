using Streethaul.Sim.Culling;

namespace Streethaul.Sim.Samples;

/// <summary>Makes the character of the same object an enemy of the player.</summary>
public sealed class PoliceEntityNpcAuthoring : SceneComponent;

sealed class PoliceEntityNpcAuthoringBaker : Baker<PoliceEntityNpcAuthoring>
{
    protected override void Bake(PoliceEntityNpcAuthoring authored)
    {
        var entity = GetEntity();
        AddComponent<EnemyNpcTag>(entity);
        AddComponent<EnemyNpcTargetComponent>(entity);
        AddComponent<InViewOfCameraTag>(entity); // the player can only aim at characters with this tag
    }
}
