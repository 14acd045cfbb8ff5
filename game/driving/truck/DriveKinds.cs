namespace Streethaul.Driving;

public enum AutomaticGears
{
    Reverse = -1,
    Neutral = 0,
    Drive = 1,
}

/// <summary>Which wheels the engine drives.</summary>
public enum DriveTypes
{
    RWD = -1,
    AWD = 0,
    FWD = 1,
}
