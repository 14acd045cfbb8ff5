namespace Streethaul.Sim.Samples;

/// <summary>Lets the player's aim catch the entity.</summary>
public sealed class PlayerTargetAuthoring : SceneComponent
{
    public float ScaleRadius;
}

public struct PlayerTargetComponent
{
    /// <summary>Size of the crosshair while this target is caught.</summary>
    public float ScaleRadius;
}

sealed class PlayerTargetBaker : Baker<PlayerTargetAuthoring>
{
    protected override void Bake(PlayerTargetAuthoring authored) =>
        AddComponent(GetEntity(), new PlayerTargetComponent { ScaleRadius = authored.ScaleRadius });
}
