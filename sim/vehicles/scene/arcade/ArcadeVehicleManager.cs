using Streethaul.Sim.Traffic;

namespace Streethaul.Sim.Vehicles;

/// <summary>Updates all <see cref="ArcadeVehicleController"/>s.</summary>
public sealed class ArcadeVehicleManager : VehicleManager<ArcadeVehicleManager, ArcadeVehicleController>, IParallelWork
{
    public TrafficSettings? trafficSettings;

    /// <summary>
    /// Whether the rays of all wheels are cast before any car moves, on several cores if there are many cars. Otherwise each car casts its
    /// own.
    /// </summary>
    public bool JobSystem => trafficSettings?.TrafficSettingsConfig is { JobSystem: true };

    /// <summary>Disables itself in a city whose traffic doesn't use scene physics.</summary>
    protected override void Wake()
    {
        base.Wake();
        if (trafficSettings is { EntityType: not EntityType.HybridEntityScenePhysics })
            Enabled = false;
    }

    public override void Add(ArcadeVehicleController vehicle)
    {
        base.Add(vehicle);
        vehicle.JobManager = JobSystem;
    }

    protected override void CastRays()
    {
        if (!JobSystem)
            return;
        if (Host.EntityWorld is { } city)
            city.Entities.LoopLoad.Run(this, vehicles.Count);
        else
            JobScheduler.Run(this, vehicles.Count);
    }

    void IParallelWork.Execute(int index) => vehicles[index].CastWheelRays(PhysicsWorld.Of(Host));

    /// <summary>Moves the cars when the world's origin moves. Cars with a kinematic body stay where they are.</summary>
    public void ShiftAllVehicles(Vector3 offset)
    {
        foreach (var vehicle in vehicles)
            if (vehicle.Rigidbody is { IsKinematic: false } body)
                body.Place(vehicle.Transform.Position + offset, vehicle.Transform.Rotation);
    }
}
