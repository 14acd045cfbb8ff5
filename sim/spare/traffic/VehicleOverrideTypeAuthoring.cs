namespace Streethaul.Sim.Traffic;

// Each of these components changes one thing about the cars of a template.

/// <summary>Gives the cars another entity type than the rest of the city's cars.</summary>
public sealed class VehicleOverrideTypeAuthoring : SceneComponent
{
    public EntityType EntityType;
}

sealed class VehicleOverrideTypeAuthoringBaker : Baker<VehicleOverrideTypeAuthoring>
{
    protected override void Bake(VehicleOverrideTypeAuthoring authored) =>
        AddComponent(GetEntity(), new VehicleOverrideTypeComponent { EntityType = authored.EntityType });
}
