namespace Streethaul.Sim.Vehicles;

/// <summary>Element of the buffer that lists a car's wheels.</summary>
public struct VehicleWheel
{
    public Entity WheelEntity;
}

/// <summary>Enabled on a wheel while it is updated.</summary>
public struct WheelHandlingTag;

/// <summary>On a car whose wheels are updated only while it is in view.</summary>
public struct CullWheelTag;

/// <summary>Enabled on a car while its wheels are updated.</summary>
public struct TrafficWheelsEnabledTag;
