namespace Streethaul.Sim.Samples;

/// <summary>Gives the scene the one entity that carries messages to the buttons.</summary>
public sealed class PlayerInteractCarStateAuthoring : SceneComponent;

sealed class PlayerInteractCarStateBaker : Baker<PlayerInteractCarStateAuthoring>
{
    protected override void Bake(PlayerInteractCarStateAuthoring authored) =>
        AddComponent<PlayerInteractCarStateComponent>(CreateAdditionalEntity());
}
