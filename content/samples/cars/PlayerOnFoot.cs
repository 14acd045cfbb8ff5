using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Samples;

namespace Streethaul.Content.Samples;

/// <summary>What the player's character needs where he is a scene object: the city knows him, and he finds cars.</summary>
static class PlayerOnFoot
{
    public static void AddTo(SceneObject o)
    {
        o.Add<CopyTransformFromSceneObjectAuthoring>();
        o.Add<PlayerNpcRuntimeAuthoring>();
        o.Add<HybridEntityRuntimeAuthoring>();
        LetFindCars(o);
    }

    public static void LetFindCars(SceneObject o) => o.Add<FreeCarCaster>(caster =>
    {
        caster.raycastLayer = Layers.Mask(Layers.Traffic, Layers.Vaduv);
        caster.castDistance = 1.5f;
    });
}

/// <summary>Nobody gets in with the police, or when he is dead.</summary>
sealed class FreeCarCaster : PlayerInteractCasterBase
{
    protected override bool IsAvailable(SceneObject? obj) =>
        obj is not null && obj.Get<ChasingCarBehaviour>() is null && Get<IHealth>() is not { IsAlive: false };
}
