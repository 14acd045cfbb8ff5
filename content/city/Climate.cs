using Streethaul.Tiles;

namespace Streethaul.Content;

/// <summary>
/// Colours and plants by latitude: pale stone, dry grass and poplars far
/// from the equator; warm plaster, greener grass and palms nearer to it.
/// </summary>
sealed class Climate(Color walls, Color ground, Prop smallTree, Prop tallTree, Prop brightTree)
{
    const double MinColdLatitude = 45;

    public static readonly Climate
        Cold = new(Color.Hex("e4dfd2"), Color.Hex("839f5a"), Props.Birch, Props.Poplar, Props.Maple),
        Warm = new(Color.Hex("ecc9a4"), Color.Hex("76a058"), Props.SimpleTrees[2], Props.Palm, Props.Jacaranda)
        {
            Evergreen = Props.Palm, Evergreens = Props.PalmBunch,
        };

    /// <summary>The climate of the loaded map, or the cold one if none is loaded.</summary>
    public static Climate OfMap =>
        TileData.IsReferencePointSet && Math.Abs(TileData.Origin.ToCoordinate(Vector3.Zero).x) <= MinColdLatitude ? Warm : Cold;

    public Color Walls => walls;
    public Color Ground => ground;
    public Prop Evergreen { get; private init; } = Props.Pine;
    public Prop Evergreens { get; private init; } = Props.PineBunch;

    public Prop[] Trees { get; } =
    [
        smallTree, Props.SimpleTrees[0], tallTree, Props.SimpleTrees[1], brightTree, Props.SimpleTrees[2], tallTree
    ];

    public PropGroup[] Lamps { get; } = StreetSides.Lamps(smallTree, tallTree, brightTree);
}
