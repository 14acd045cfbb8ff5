namespace Streethaul.Sim.Vehicles;

/// <summary>In the buffer of a vehicle that people can board: one of its doors.</summary>
public struct VehicleEntryElement
{
    /// <summary>The place in front of the door, a pedestrian node that moves with the vehicle.</summary>
    public Entity EntryPointEntity;
    public bool RightSide;
}

/// <summary>On the place in front of a door.</summary>
public struct VehicleLinkComponent
{
    public Entity LinkedVehicle;
}
