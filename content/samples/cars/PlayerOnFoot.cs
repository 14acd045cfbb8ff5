using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Samples;

namespace Streethaul.Content.Samples;

/// <summary>Adds what the player's character needs if it is a scene object: the city sees it, and it can get into cars.</summary>
static class PlayerOnFoot
{
    public static void AddTo(SceneObject o)
    {
        o.Add<CopyTransformFromSceneObjectAuthoring>();
        o.Add<PlayerNpcRuntimeAuthoring>();
        o.Add<HybridEntityRuntimeAuthoring>();
        AddCarFinder(o);
    }

    public static void AddCarFinder(SceneObject o) => o.Add<FreeCarCaster>(caster =>
    {
        caster.raycastLayer = Layers.Mask(Layers.Traffic, Layers.Vaduv);
        caster.castDistance = 1.5f;
    });
}

/// <summary>Finds a car that the player can get into. Police cars don't count, and a dead player finds none.</summary>
sealed class FreeCarCaster : PlayerInteractCasterBase
{
    protected override bool IsAvailable(SceneObject? obj) =>
        obj is not null && obj.Get<ChasingCarBehaviour>() is null && Get<IHealth>() is not { IsAlive: false };
}
