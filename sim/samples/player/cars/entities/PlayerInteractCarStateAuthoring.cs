namespace Streethaul.Sim.Samples;

/// <summary>Bakes the entity through which systems tell the user interface what the player can do with cars.</summary>
public sealed class PlayerInteractCarStateAuthoring : SceneComponent;

sealed class PlayerInteractCarStateBaker : Baker<PlayerInteractCarStateAuthoring>
{
    protected override void Bake(PlayerInteractCarStateAuthoring authored) =>
        AddComponent<PlayerInteractCarStateComponent>(CreateAdditionalEntity());
}
