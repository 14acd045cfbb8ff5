/*
 * Names the glyphs that Widgets and Sprite.OfIcon take as plain numbers; they must match the icon
 * font that Fonts loads.
 */
namespace Streethaul.Content;

/// <summary>Code points of the icon font.</summary>
static class Icons
{
    /// <summary>
    /// These values exceed 0xFFFF, so a char can't hold them. Don't use 0 for an icon:
    /// Widgets.Button takes it to mean none.
    /// </summary>
    public const int
        Home = 0xF02DC, Truck = 0xF053D, Trailer = 0xF0727, Clipboard = 0xF0A38, Diamond = 0xF01C8, Cash = 0xF0114, Gear = 0xF0493,
        Play = 0xF040A, Cross = 0xF0156, Flag = 0xF023C, Marker = 0xF034E, MarkerArea = 0xF12FC, Back = 0xF004D, Leave = 0xF0206,
        TurnLeft = 0xF0731, TurnRight = 0xF0734, Throttle = 0xF013F, Brake = 0xF0C48, Mirror = 0xF11FD, Camera = 0xF0100,
        Chat = 0xF0B79, Form = 0xF09ED, Pause = 0xF03E4, Phone = 0xF011C, Arrow = 0xF0390, Spray = 0xF0665, Paint = 0xF027C,
        Tick = 0xF05E0, Lock = 0xF033E, SteeringWheel = 0xF04D4, Clock = 0xF051B, Road = 0xF0462, Star = 0xF04CE,
        Parcel = 0xF03D6, Snowflake = 0xF0717, Dumper = 0xF0C67, Barrel = 0xF0074, Warning = 0xF0026, Angry = 0xF0C69,
        Down = 0xF0140, Hand = 0xF0E47;
}
