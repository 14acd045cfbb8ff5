using Streethaul.Sim;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Hybrid;

namespace Streethaul.Content;

/// <summary>
/// The place around which cars and pedestrians exist. It follows the truck, and faces where the truck does. While the drive is being
/// prepared, it is where the truck will start.
/// </summary>
sealed class SimulatedAreaCentre : PreSimulationBehavior
{
    public Transform truck = null!;

    /// <summary>Distance in metres within which cars are drawn.</summary>
    public float sight;

    protected override void Wake() => Host.SetService(this);

    protected override void Removed()
    {
        if (Host.Service<SimulatedAreaCentre>() == this)
            Host.SetService<SimulatedAreaCentre>(null);
    }

    public static SimulatedAreaCentre Add(Scene scene, SceneObject truck)
    {
        var o = scene.Create("Centre of the living city");
        o.Add<CopyTransformFromSceneObjectAuthoring>();
        o.Add<CullPointRuntimeAuthoring>();
        o.Add<RuntimeEntityAuthoring>();
        return o.Add<SimulatedAreaCentre>(c =>
        {
            c.truck = truck.Transform;
            c.sight = CityReach.Of(scene.Host).Visible;
        });
    }

    /// <summary>Called when the job is known. The truck is still switched off, but the city needs its position already.</summary>
    public override void Run(Action onComplete)
    {
        truck.Position = TileData.Origin.ToScene(Game.Instance.Player.playerCacheData.spawnPoint);
        onComplete();
    }

    protected override void EachFrame()
    {
        Transform.Position = truck.Position;
        Transform.Rotation = truck.Rotation;
    }
}
