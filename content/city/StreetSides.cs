namespace Streethaul.Content;

/// <summary>
/// Objects beside a street. The map has only one position for objects every 30 m. So each lamp also brings the trees and benches of the
/// next metres. The x axis runs along the street, and +z points to the street.
/// </summary>
static class StreetSides
{
    /// <summary>Offset from a position on the map, which lies behind the pavement, to the pavement.</summary>
    static readonly Vector3 onPavement = new(0, 0, 0.8f);

    public static PropGroup[] Lamps(Prop smallTree, Prop tallTree, Prop brightTree) =>
    [
        new("LampWithLimes", (Props.Lamp, onPavement, 0), (Props.SimpleTrees[0], new(-8.5f, 0, 0.4f), 40),
            (Props.SimpleTrees[1], new(8, 0, 0.4f), 200), (Props.Bench, new(3.4f, 0, 0.3f), 0), (Props.Bin, new(4.9f, 0, 0.3f), 0)),
        new("LampWithPlanter", (Props.Lamp, onPavement, 0), (tallTree, new(-9, 0, 0.4f), 130), (Props.Planter, new(-3.6f, 0, 0.3f), 0),
            (tallTree, new(8.5f, 0, 0.4f), 70)),
        new("LampWithHydrant", (Props.Lamp, onPavement, 0), (smallTree, new(-8, 0, 0.4f), 250), (Props.Hydrant, new(2.6f, 0, 1.2f), 0),
            (brightTree, new(9, 0, 0.4f), 300), (Props.FlowerBed, new(5.2f, 0, -0.3f), 180)),
        new("LampWithBushes", (Props.Lamp, onPavement, 0), (Props.FlowerBed, new(-4, 0, -0.3f), 0), (Props.Bush, new(-6.8f, 0, -0.5f), 90),
            (Props.SimpleTrees[1], new(7.5f, 0, 0.4f), 20)),
    ];
}
