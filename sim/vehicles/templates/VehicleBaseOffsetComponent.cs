namespace Streethaul.Sim.Vehicles;

/// <summary>Copied to the traffic settings when the template is converted.</summary>
public struct VehicleBaseOffsetComponent
{
    public float Offset;
}
