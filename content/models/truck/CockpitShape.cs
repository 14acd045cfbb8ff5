namespace Streethaul.Content;

/// <summary>Positions of the steering wheel and of the dashboard's displays and lamps, relative to the truck.</summary>
public static class CockpitShape
{
    /// <summary>The middle of the steering wheel, which rotates about its own z axis.</summary>
    public static readonly Vector3 SteeringWheel = new(TruckShape.DriverEye.X, 1.97f, 2.2f);

    /// <summary>Degrees by which the steering wheel is tilted back.</summary>
    public const float SteeringWheelTilt = 28;

    /// <summary>The pivot of the speed needle, in the middle of its dial.</summary>
    public static readonly Vector3 SpeedDial = new(TruckShape.DriverEye.X, 2.005f, 2.475f);
    public const float DialTilt = 14, DialRadius = 0.088f;

    /// <summary>
    /// The needle's mesh points up. It is rotated about z from this angle at 0 km/h to the opposite one at top speed, in degrees.
    /// </summary>
    public const float DialSweep = 115;

    /// <summary>The middle of the screen that shows the map.</summary>
    public static readonly Vector3 Screen = new(0.04f, 2, 2.44f);
    public const float ScreenWidth = 0.36f, ScreenHeight = 0.18f, ScreenYaw = 20;

    public static readonly Vector3 SpeedLabel = new(TruckShape.DriverEye.X, 1.962f, 2.46f);

    /// <summary>The lamps of the turn signals, to the left (-1) and to the right (1) of the dial.</summary>
    public static Vector3 SignalLamp(int side) => new(TruckShape.DriverEye.X + side * 0.152f, 1.992f, 2.462f);

    public static readonly Vector3 BrakeLamp = new(TruckShape.DriverEye.X + 0.135f, 2.03f, 2.466f);
}
