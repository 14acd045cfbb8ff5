namespace Streethaul.Sim.Samples;

/// <summary>The player's character, when he is an entity.</summary>
public sealed class PlayerNpcAuthoring : SceneComponent;

sealed class PlayerNpcBaker : Baker<PlayerNpcAuthoring>
{
    protected override void Bake(PlayerNpcAuthoring authored)
    {
        var player = GetEntity();
        AddComponent(player, new PlayerNpcComponent { AvailableCarEntityIndex = -1 });
        AddComponent<PlayerTag>(player);
        AddComponent<PlayerPhysicsShapeComponent>(player);
        AddComponent<PlayerMobTag>(player);
        AddBuffer<StatefulTriggerEvent>(player);
    }
}

/// <summary>Somebody who goes with the player.</summary>
public sealed class PlayerMobNpcAuthoring : SceneComponent;

sealed class PlayerMobNpcBaker : Baker<PlayerMobNpcAuthoring>
{
    protected override void Bake(PlayerMobNpcAuthoring authored)
    {
        var mate = GetEntity();
        AddComponent<PlayerMobNpcComponent>(mate);
        AddComponent<PlayerMobTag>(mate);
    }
}
