namespace Streethaul.Content;

/// <summary>How far round the truck the city lives, and how much of it, by the level of quality.</summary>
/// <param name="Visible">Metres. Cars are drawn and have bodies within; they come and go beyond.</param>
/// <param name="Most">Metres. Nothing lives farther away.</param>
sealed record DriveReach(float Visible, float Most, int Cars, int CarsAtOnce)
{
    static readonly DriveReach[] levels = [new(160, 300, 100, 4), new(180, 320, 150, 4), new(210, 350, 220, 5), new(250, 400, 300, 6)];

    public static DriveReach Of(Host host) => levels[GraphicsSettings.Of(host).Quality];
}
