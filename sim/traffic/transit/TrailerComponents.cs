namespace Streethaul.Sim.Traffic;

/// <summary>On every part of a trailer or of a long vehicle's body.</summary>
public struct TrailerDataComponent
{
    /// <summary>The towing car, or the long vehicle.</summary>
    public Entity Owner;

    /// <summary>The part that this one follows.</summary>
    public Entity NextEntity;
}

/// <summary>On the towing car. A long vehicle is its own trailer.</summary>
public struct TrailerOwnerComponent
{
    public Entity TrailerEntity;
}

public struct TrailerEntityTag;

/// <summary>On wagons and trailers, which go where their leader goes.</summary>
public struct TrafficCustomLocomotion;

/// <summary>On wagons and trailers, which slow down with their leader.</summary>
public struct TrafficCustomApproachTag;

/// <summary>On bodies that other cars don't look out for.</summary>
public struct TrafficObstacleIgnoreTag;

/// <summary>Element of the buffer that names a trailer's bodies, or those of a long vehicle behind its first.</summary>
public struct TrafficTrailerElement
{
    public Entity Entity;
}

/// <summary>On a vehicle of several bodies that belong together, such as a long bus.</summary>
public struct LongVehicleTag;

/// <summary>On the bodies behind the first of a trailer or long vehicle: they are no vehicles of their own.</summary>
public struct TrailerSubEntity;

/// <summary>Enabled on a new car until its trailer stands behind it.</summary>
public struct TrailerInitTag;

/// <summary>Enabled on a new long vehicle until its pieces know their lanes.</summary>
public struct LongVehicleInitTag;

/// <summary>Enabled while parts of the trailer are still on the lane that the car has left.</summary>
public struct TrailerLaneChangePendingTag;
