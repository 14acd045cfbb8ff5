namespace Streethaul.Sim.Samples;

/// <summary>Marks the template of the player's character, if it is an entity.</summary>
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

/// <summary>Marks the template of a member of the player's squad.</summary>
public sealed class PlayerMobNpcAuthoring : SceneComponent;

sealed class PlayerMobNpcBaker : Baker<PlayerMobNpcAuthoring>
{
    protected override void Bake(PlayerMobNpcAuthoring authored)
    {
        var member = GetEntity();
        AddComponent<PlayerMobNpcComponent>(member);
        AddComponent<PlayerMobTag>(member);
    }
}
