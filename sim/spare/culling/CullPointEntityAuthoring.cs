namespace Streethaul.Sim.Culling;

/// <summary>Makes an object a cull point: culling measures distances from it.</summary>
public class CullPointEntityAuthoring : SceneComponent;

sealed class CullPointEntityAuthoringBaker : Baker<CullPointEntityAuthoring>
{
    protected override void Bake(CullPointEntityAuthoring authored) => AddComponent(GetEntity(), new CullPointTag());
}
