using Streethaul.Sim;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Hybrid;

namespace Streethaul.Content;

/// <summary>
/// The place around which cars and pedestrians exist. It follows the truck. While the drive is being prepared, it is where the truck will
/// start.
/// </summary>
sealed class CityCentre : PreSimulationBehavior
{
    public Transform truck = null!;

    /// <summary>Distance in metres within which cars are drawn.</summary>
    public float sight;

    protected override void Wake() => Host.SetService(this);

    protected override void Removed()
    {
        if (Host.Service<CityCentre>() == this)
            Host.SetService<CityCentre>(null);
    }

    public static CityCentre Add(Scene scene, SceneObject truck)
    {
        var o = scene.Create("Centre of the living city");
        o.Add<CopyTransformFromSceneObjectAuthoring>();
        o.Add<CullPointRuntimeAuthoring>();
        o.Add<RuntimeEntityAuthoring>();
        return o.Add<CityCentre>(c =>
        {
            c.truck = truck.Transform;
            c.sight = DriveReach.Of(scene.Host).Visible;
        });
    }

    /// <summary>Called when the job is known. The truck is still switched off, but the city needs its position already.</summary>
    public override void Run(Action onComplete)
    {
        truck.Position = TileData.Origin.ToScene(Game.Instance.Player.playerCacheData.spawnPoint);
        onComplete();
    }

    protected override void EachFrame() => Transform.Position = truck.Position;
}
