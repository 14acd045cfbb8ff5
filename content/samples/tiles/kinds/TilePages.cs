/*
 * Defines the kinds of tiles as a table with two pages and turns it into the containers that offer
 * them to the player. Each entry combines a type, the sides with roads and an action that lays the
 * road, and some add a drawing, a size or a rule for fitting in. Build goes through the pages,
 * lets each kind add its inactive tile below the parent, and groups these tiles by type. Creating
 * a tile also makes the model of its kind, which TileChunk needs before it can show its streets.
 */
using Streethaul.Sim.Roads;
using Streethaul.Sim.Samples.Demos;
using static Streethaul.Sim.Samples.Demos.ConnectDirection;

namespace Streethaul.Content.Samples;

/// <summary>All kinds of tiles, on the pages from which the player chooses them.</summary>
static class TilePages
{
    const ConnectDirection AllSides = Left | Top | Right | Bottom;

    /// <summary>
    /// These kinds have fields because they are used by name: TileChunk builds its block from
    /// Straight and Cross. They have to stay above the pages, since static fields are initialised
    /// in the order of the text and the table would otherwise hold null. The table refers to the
    /// same objects, so a model made for a tile of a page also serves the block.
    /// </summary>
    public static readonly TileKind
        Straight = new("Street", TemplateType.Straight, Top | Bottom, TileRoads.Lay(RoadSegmentType.StraightRoad)) { Houses = 3 },
        Turn = new("Turn", TemplateType.Turn, Left | Bottom, TileRoads.Lay(RoadSegmentType.TurnRoad)),
        Cross = new("Crossroad", TemplateType.Cross, AllSides, TileRoads.Lay(RoadSegmentType.DefaultCrossRoad));

    /// <summary>The names of the pages.</summary>
    public static readonly string[] Names = ["Streets", "Avenues"];
    /// <summary>
    /// Position of the first page, both in the names and in the table, so the two have to keep the
    /// same order. The avenue that narrows uses it to say which page its bottom side fits.
    /// </summary>
    const int Streets = 0;

    /// <summary>The first page has streets with one lane in each direction, and the second has avenues with two.</summary>
    static readonly TileKind[][] pages =
    [
        [
            new("Site", TemplateType.Default, AllSides, null) { Draw = TileSite.Draw },
            Straight,
            new(
                "Street with a crossing",
                TemplateType.Straight,
                Top | Bottom,
                TileRoads.Lay(RoadSegmentType.StraightRoad, complete: TileRoads.AddCrosswalk)),
            new("Street with parking places", TemplateType.Straight, Top | Bottom,
                TileRoads.Lay(RoadSegmentType.CustomSegment, complete: road => TownParking.AddPlaces(road, 3, firstPlace: -3))),
            new("Street with a bus stop", TemplateType.Straight, Top | Bottom,
                TileRoads.Lay(RoadSegmentType.CustomSegment, complete: road => TownBusStop.AddBay(road, TileKind.Size))),
            Turn,
            new(
                "Junction",
                TemplateType.TCross,
                Left | Top | Bottom,
                TileRoads.Lay(RoadSegmentType.DefaultCrossRoad, set: road => road.directionCount = 3)),
            Cross,
            new(
                "Crossroad without lights",
                TemplateType.Cross,
                AllSides,
                TileRoads.Lay(RoadSegmentType.DefaultCrossRoad, set: TileRoads.WithoutLights)),
            new("Street's end", TemplateType.DeadEnd, Bottom, TileRoads.Lay(RoadSegmentType.CustomSegment, complete: TileLoop.Lay)),

            // This street never adapts to its neighbours, so it can also lead to a road of the other page.
            new("Lasting street", TemplateType.Custom1, Top | Bottom, TileRoads.Lay(RoadSegmentType.StraightRoad))
            {
                Fits = RecalculationType.Other
            },
        ],
        [
            new("Site of an avenue", TemplateType.Default, AllSides, null) { Draw = TileSite.Draw },
            new("Avenue", TemplateType.Straight, Top | Bottom, TileRoads.Lay(RoadSegmentType.StraightRoad, lanes: 2)),
            new("Turn of an avenue", TemplateType.Turn, Left | Bottom, TileRoads.Lay(RoadSegmentType.TurnRoad, lanes: 2)),
            new("Junction of avenues", TemplateType.TCross, Left | Top | Bottom,
                TileRoads.Lay(RoadSegmentType.DefaultCrossRoad, lanes: 2, set: road => road.directionCount = 3)),
            new("Crossroad of avenues", TemplateType.Cross, AllSides, TileRoads.Lay(RoadSegmentType.DefaultCrossRoad, lanes: 2)),
            new(
                "Avenue's end",
                TemplateType.DeadEnd,
                Bottom,
                TileRoads.Lay(RoadSegmentType.CustomSegment, lanes: 2, complete: TileLoop.Lay)),
            new("One-way avenue", TemplateType.Custom1, Top | Bottom, TileRoads.Lay(RoadSegmentType.OneWayStraight, lanes: 2))
            {
                Fits = RecalculationType.Other
            },
            new("Avenue that narrows to a street", TemplateType.Custom2, Top | Bottom,
                TileRoads.Lay(RoadSegmentType.MergeStraightRoad, lanes: 2, complete: TownPieces.LetLanesMerge))
            {
                Fits = RecalculationType.Other,
                SideOfOtherPage = new(Bottom, Streets)
            },
            new("Park", TemplateType.Custom3, None, TilePark.Lay)
            {
                Fits = RecalculationType.None,
                Cells = new(2, 1),
                Draw = TilePark.Draw,
                Houses = 0,
                Overhang = TilePark.ToPavement - TileKind.Half
            },
        ],
    ];

    /// <summary>
    /// Runs through the first page and then the second, in the order of the table.
    /// </summary>
    public static IEnumerable<TileKind> All => pages.SelectMany(page => page);

    /// <summary>
    /// The list is filled before it is returned, so the tiles of both pages exist by then. Its
    /// positions match those of the names. Another call would add a further set of tiles below its
    /// parent, but the kinds would keep their models.
    /// </summary>
    public static List<TileTemplateDataContainer> Build(SceneObject parent) => [.. pages.Select(page => Build(page, parent))];

    /// <summary>
    /// Kinds of the same type become variants of one entry, in the order of the table. On the first
    /// page the straight type gets four: the plain street, then those with a crossing, parking
    /// places and a bus stop. Moving a kind within the table therefore changes its position among
    /// the variants.
    /// </summary>
    static TileTemplateDataContainer Build(TileKind[] kinds, SceneObject parent)
    {
        var page = new TileTemplateDataContainer();
        foreach (var kind in kinds)
        {
            // The first kind of a type creates the entry. It is stored and kept in the variable at
            // once, so the line below adds to the same object in both cases.
            if (!page.TemplateContainer.TryGetValue(kind.Type, out var data))
                page.TemplateContainer[kind.Type] = data = new();
            data.Variants.Add(kind.AddTo(parent));
        }
        return page;
    }
}
