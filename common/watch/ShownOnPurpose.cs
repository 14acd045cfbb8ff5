using System.Numerics;

namespace Streethaul.Common;

/// <summary>What would be a fault elsewhere, but is what a scene wants to show.</summary>
static class ShownOnPurpose
{
    /// <param name="Fault">The beginning of the fault's name.</param>
    /// <param name="Within">Corners of the area in which it is on purpose, or null for the whole scene.</param>
    sealed record Exemption(string Scene, string Fault, string Reason, (Vector2 Least, Vector2 Most)? Within = null);

    static readonly Exemption[] all =
    [
        new(
            "yard",
            "a car stands in the street",
            "The yard between the houses, with the path to it, is full of old cars that nobody drives. One may be pushed onto its edge.",
            (new(574, 578), new(675, 630))),
        new("chase", "a car stands in the street", "A car waits on the pavement for the player.", (new(612, 565), new(620, 573))),
        .. new[] { "a car appears", "a car vanishes", "cars ", "people " }.Select(static fault =>
            new Exemption("sections", fault, "From above, one sees how roads appear and vanish around a traveller, with all on them.")),
        .. new[] { "a car appears", "a car vanishes" }.Select(static fault =>
            new Exemption("road-debugger", fault, "The scene shows one situation again and again, each time with new cars.")),
    ];

    public static bool Includes(string scene, string fault, Vector3? place) =>
        Array.Exists(all, one => one.Scene == scene && fault.StartsWith(one.Fault) && IsWithin(one, place));

    static bool IsWithin(Exemption one, Vector3? place) =>
        one.Within is not var (least, most)
        || place is { } at && at.X > least.X && at.Z > least.Y && at.X < most.X && at.Z < most.Y;
}
