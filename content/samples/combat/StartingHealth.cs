using Streethaul.Sim.Samples;

namespace Streethaul.Content.Samples;

/// <summary>The health with which people and cars start. An ordinary bullet takes 1 of it.</summary>
static class StartingHealth
{
    public const int Player = 40;
    public const int Car = 20;
    public const int PoliceCar = 15;

    /// <summary>Health of a character that the player doesn't control.</summary>
    public static int Of(NpcId character) => character == NpcId.PoliceMan ? 4 : 10;
}
