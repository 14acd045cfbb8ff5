namespace Streethaul.Sim.Vehicles;

/// <summary>Element of the buffer that names a car's wheels.</summary>
public struct VehicleWheel
{
    public Entity WheelEntity;
}

/// <summary>Enabled on a wheel while it turns.</summary>
public struct WheelHandlingTag;

/// <summary>The car's wheels stop turning far from the player.</summary>
public struct CullWheelTag;

/// <summary>Enabled on a car while its wheels turn.</summary>
public struct TrafficWheelsEnabledTag;
