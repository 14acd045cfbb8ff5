namespace Streethaul.Sim.Vehicles;

/// <summary>One door of a vehicle that pedestrians can board. The vehicle has a buffer of these.</summary>
public struct VehicleEntryElement
{
    /// <summary>The pedestrian node in front of the door, which moves with the vehicle.</summary>
    public Entity EntryPointEntity;
    public bool RightSide;
}

/// <summary>On the pedestrian node in front of a door: the door's vehicle.</summary>
public struct VehicleLinkComponent
{
    public Entity LinkedVehicle;
}
