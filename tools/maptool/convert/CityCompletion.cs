using NetTopologySuite.Geometries;

namespace Streethaul.Tools;

/// <summary>
/// Adds houses and the sea to a city whose source map contains only streets and addresses. It uses no random numbers, so the same input
/// always gives the same city.
/// </summary>
sealed class CityCompletion(GeometryFactory factory, double metresPerUnit)
{
    public readonly List<Address> Addresses = [];
    readonly List<Street> streets = [];
    readonly List<MapShape> occupied = [];
    readonly List<MapShape> land = [];

    public void AddRoad(string? name, string roadClass, Coordinate[][] lines)
    {
        if (roadClass is not ("path" or "rail" or "transit"))
            streets.AddRange(lines.Select(line => new Street(name, roadClass, line)));
    }

    public void AddArea(string layer, bool isBuiltOver, MapShape area)
    {
        if (layer is "building" or "water" || layer == "landcover" && !isBuiltOver)
            occupied.Add(area);
        if (layer != "water")
            land.Add(area);
    }

    public void AddTo(MapTileCutter tiles, Envelope window)
    {
        var sea = new SeaOutline(factory, metresPerUnit).Find(window, land.Concat(streets.Select(s => factory.CreateLineString(s.Line))));
        if (!sea.IsEmpty)
            tiles.Add(new("water", new() { ["class"] = "ocean" }), sea);
        foreach (var house in new HouseRows(factory, metresPerUnit, streets, occupied, Centre(window)).Build(Addresses))
        {
            tiles.Add(
                new("building", new() { ["render_height"] = (int)Math.Round(house.Storeys * 3.3 + 1), ["render_min_height"] = 0 }),
                house.Outline);
            tiles.Add(new("housenumber", new() { ["housenumber"] = house.Number }), house.Outline.Centroid);
        }
    }

    /// <summary>
    /// The centre of the town, where houses are highest. Half of all buildings lie on each side of it, in both directions.
    /// </summary>
    Coordinate Centre(Envelope window)
    {
        var middles = occupied.Where(g => g.EnvelopeInternal.Intersects(window)).Select(g => g.EnvelopeInternal.Centre).ToList();
        return new(
            middles.Select(c => c.X).Order().ElementAt(middles.Count / 2),
            middles.Select(c => c.Y).Order().ElementAt(middles.Count / 2));
    }
}

readonly record struct Address(string? Street, string Number, Coordinate Position);

sealed record Street(string? Name, string Class, Coordinate[] Line);
