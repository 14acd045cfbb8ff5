namespace Streethaul.Sim.Culling;

/// <summary>Distances are measured from this object's entity.</summary>
public class CullPointEntityAuthoring : SceneComponent;

sealed class CullPointEntityAuthoringBaker : Baker<CullPointEntityAuthoring>
{
    protected override void Bake(CullPointEntityAuthoring authored) => AddComponent(GetEntity(), new CullPointTag());
}
