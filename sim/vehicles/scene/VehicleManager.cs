namespace Streethaul.Sim.Vehicles;

/// <summary>A scene car that its manager updates.</summary>
public interface IManagedVehicle
{
    /// <summary>Runs one physics step.</summary>
    void TickFixed();

    /// <summary>Turns the visible wheels, once a frame.</summary>
    void UpdateWheels();
}

/// <summary>Updates all scene cars of one kind. Each host has one manager for each kind. The first car that needs it creates it.</summary>
public abstract class VehicleManager<TManager, TVehicle> : SceneComponent
    where TManager : VehicleManager<TManager, TVehicle>, new()
    where TVehicle : SceneComponent, IManagedVehicle
{
    protected readonly List<TVehicle> vehicles = [];

    /// <summary>The vehicles, in the order in which they were added.</summary>
    public IReadOnlyList<TVehicle> Vehicles => vehicles;

    /// <summary>Null if no car has created the manager yet, or if its scene was unloaded.</summary>
    public static TManager? InstanceIfExists => Host.Current is { } host ? Of(host) : null;

    public static TManager Instance => For(Host.Current!.ActiveScene!);

    internal static TManager? Of(Host host) => host.Service<TManager>();

    internal static TManager For(Scene scene) =>
        Of(scene.Host) ?? scene.Create(typeof(TManager).Name, ParentIn(scene)).Add<TManager>();

    /// <summary>Other managers get the same parent as the scene's <see cref="ArcadeVehicleManager"/>, if there is one.</summary>
    static SceneObject? ParentIn(Scene scene) =>
        scene.Host.Service<ArcadeVehicleManager>()?.Transform.Parent?.Object is { } parent && parent.Scene == scene ? parent : null;

    public virtual void Add(TVehicle vehicle) => vehicles.Add(vehicle);
    public void Remove(TVehicle vehicle) => vehicles.Remove(vehicle);

    protected override void Wake()
    {
        if (Of(Host) is null)
            Host.SetService((TManager)this);
    }

    /// <summary>Hands the cars of other scenes to another manager. They would stand still for good without one.</summary>
    protected override void Removed()
    {
        if (Of(Host) != this)
            return;
        Host.SetService(Host.FindAll<TManager>().FirstOrDefault(other => other.Enabled && other.Object.Scene != Object.Scene));
        foreach (var vehicle in vehicles)
            if (vehicle.Object.Scene != Object.Scene)
                For(vehicle.Object.Scene).Add(vehicle);
    }

    protected override void FixedStep()
    {
        CastRays();
        foreach (var vehicle in vehicles)
            vehicle.TickFixed();
    }

    /// <summary>Called before the first car moves, to cast the rays that find the ground under the cars.</summary>
    protected abstract void CastRays();

    protected override void EachFrame()
    {
        foreach (var vehicle in vehicles)
            vehicle.UpdateWheels();
    }
}
