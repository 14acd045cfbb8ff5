namespace Streethaul.Sim.Vehicles;

/// <summary>Element of the buffer that lists a car's wheels.</summary>
public struct VehicleWheel
{
    public Entity WheelEntity;
}

/// <summary>Enabled on a wheel while its rotation is animated.</summary>
public struct WheelHandlingTag;

/// <summary>On a car whose wheels are animated only near the player.</summary>
public struct CullWheelTag;

/// <summary>Enabled on a car while its wheels are animated.</summary>
public struct TrafficWheelsEnabledTag;
