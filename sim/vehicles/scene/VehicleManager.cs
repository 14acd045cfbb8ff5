namespace Streethaul.Sim.Vehicles;

/// <summary>A scene car that its manager drives.</summary>
public interface IManagedVehicle
{
    /// <summary>One physics step.</summary>
    void TickFixed();

    /// <summary>Once a frame: turns the wheels that are seen.</summary>
    void UpdateWheels();
}

/// <summary>Drives all scene cars of one kind. There is one for each host, made by the first car that needs it.</summary>
public abstract class VehicleManager<TManager, TVehicle> : SceneComponent
    where TManager : VehicleManager<TManager, TVehicle>, new()
    where TVehicle : SceneComponent, IManagedVehicle
{
    protected readonly List<TVehicle> vehicles = [];

    /// <summary>In the order in which they came.</summary>
    public IReadOnlyList<TVehicle> Vehicles => vehicles;

    /// <summary>Null before the first car.</summary>
    public static TManager? InstanceIfExists => Host.Current is { } host ? Of(host) : null;

    public static TManager Instance => For(Host.Current!.ActiveScene!);

    internal static TManager? Of(Host host) => host.Service<TManager>();

    internal static TManager For(Scene scene) =>
        Of(scene.Host) ?? scene.Create(typeof(TManager).Name, ParentFor(scene.Host)).Add<TManager>();

    /// <summary>Managers stand together.</summary>
    static SceneObject? ParentFor(Host host) => host.Service<ArcadeVehicleManager>()?.Transform.Parent?.Object;

    public void Add(TVehicle vehicle) => vehicles.Add(vehicle);
    public void Remove(TVehicle vehicle) => vehicles.Remove(vehicle);

    protected override void Wake()
    {
        if (Of(Host) is null)
            Host.SetService((TManager)this);
    }

    protected override void Removed()
    {
        if (Of(Host) == this)
            Host.SetService<TManager>(null);
    }

    protected override void FixedStep()
    {
        CastRays();
        foreach (var vehicle in vehicles)
            vehicle.TickFixed();
    }

    /// <summary>All rays come before the first car moves.</summary>
    protected abstract void CastRays();

    protected override void EachFrame()
    {
        foreach (var vehicle in vehicles)
            vehicle.UpdateWheels();
    }
}
