/*
 * Builds rows of houses from addresses. Each address is assigned to one side of a nearby street
 * segment, the addresses of a side are grouped into plots, and Place tries to fit a house on each
 * plot. A placed house joins the occupied areas, so the order of building affects the result, and
 * it is fixed by sorted keys and position-based chance. Lengths are in tile units unless they are
 * multiplied by metresPerUnit.
 */
using NetTopologySuite.Geometries;
using NetTopologySuite.Index.Strtree;

namespace Streethaul.Tools;

readonly record struct House(Polygon Outline, int Storeys, string Number);

/// <summary>Places houses side by side along each street, at the positions of the addresses.</summary>
sealed class HouseRows
{
    /// <summary>
    /// Along is the distance from the start of the segment, Offset the distance from the street on
    /// either side.
    /// </summary>
    readonly record struct Door(double Along, double Offset, string Number);

    readonly GeometryFactory factory;
    readonly double metresPerUnit;
    readonly List<Street> streets;
    readonly Coordinate centre;
    /// <summary>
    /// This tree accepts no more entries after its first query, so the constructor inserts all
    /// segments.
    /// </summary>
    readonly STRtree<StreetFront> segments = new();
    readonly OverlapGrid occupied;

    public HouseRows(GeometryFactory factory, double metresPerUnit, List<Street> streets, List<MapShape> occupied, Coordinate centre)
    {
        this.factory = factory;
        this.metresPerUnit = metresPerUnit;
        this.streets = streets;
        this.centre = centre;
        this.occupied = new(Units(40));
        foreach (var area in occupied)
            this.occupied.Add(area);
        for (var s = 0; s < streets.Count; s++)
            for (var i = 1; i < streets[s].Line.Length; i++)
                segments.Insert(new Envelope(streets[s].Line[i - 1], streets[s].Line[i]), Front(s, i, false));
    }

    /// <summary>
    /// If a unit is 0.5 metres long, 10 metres are 20 units.
    /// </summary>
    double Units(double metres) => metres / metresPerUnit;

    StreetFront Front(int street, int segment, bool isLeft) =>
        new(street, segment, isLeft, streets[street].Line[segment - 1], streets[street].Line[segment]);

    /// <summary>
    /// The houses are made while the caller enumerates them, and each enumeration adds to the
    /// occupied areas.
    /// </summary>
    public IEnumerable<House> Build(IEnumerable<Address> addresses)
    {
        foreach (var ((street, segment, isLeft), doors) in DoorsByFront(addresses))
        {
            var front = Front(street, segment, isLeft);
            // Plots needs the doors in ascending order along the street.
            doors.Sort((a, b) => a.Along.CompareTo(b.Along));
            // The median distance gives the whole row one front line, and a stray address hardly
            // moves it: 5, 9 and 30 metres give 9. The result is kept between 8 and 14 metres.
            var setBack = Math.Clamp(doors.Select(d => d.Offset).Order().ElementAt(doors.Count / 2), Units(8), Units(14));
            foreach (var (from, to, number) in Plots(doors, front.Length))
                if (Place(front, setBack, from, to, number) is { } house)
                    yield return house;
        }
    }

    SortedDictionary<(int Street, int Segment, bool IsLeft), List<Door>> DoorsByFront(IEnumerable<Address> addresses)
    {
        var fronts = new SortedDictionary<(int, int, bool), List<Door>>();
        foreach (var address in addresses)
        {
            // Skips addresses without a street nearby and segments without length, which have no
            // direction to build along.
            if (Nearest(address) is not { Length: > 0 } segment)
                continue;
            var (along, left) = segment.Locate(address.Position);
            var key = (segment.Street, segment.Segment, left > 0);
            if (!fronts.TryGetValue(key, out var doors))
                fronts[key] = doors = [];
            // An address beyond the end of the segment is moved to that end.
            doors.Add(new(Math.Clamp(along, 0, segment.Length), Math.Abs(left), address.Number));
        }
        return fronts;
    }

    StreetFront? Nearest(Address address)
    {
        // A street with another name costs 25 metres extra: the right street at 40 metres beats
        // another at 20, which costs 45. With the limit of 60, another street is accepted up to 35
        // metres away.
        const double searchDistance = 45, foreignStreet = 25, highestCost = 60;
        var box = new Envelope(address.Position);
        box.ExpandBy(Units(searchDistance));
        StreetFront? best = null;
        var bestCost = double.MaxValue;
        foreach (var segment in segments.Query(box))
        {
            var cost = new LineSegment(segment.A, segment.B).Distance(address.Position) * metresPerUnit;
            if (streets[segment.Street].Name != address.Street)
                cost += foreignStreet;
            if (cost < bestCost)
            {
                bestCost = cost;
                best = segment;
            }
        }
        return bestCost > highestCost ? null : best;
    }

    /// <summary>Divides one side of a street into plots. Neighbouring addresses share a plot until it is wide enough for a house.</summary>
    IEnumerable<(double From, double To, string Number)> Plots(List<Door> doors, double length)
    {
        double narrow = Units(5), wideEnough = Units(22), tooWide = Units(34);
        // A plot ends halfway to the next door. After the last door it ends 7 metres further, but
        // not beyond the segment.
        double End(int door) =>
            door + 1 < doors.Count ? (doors[door].Along + doors[door + 1].Along) / 2 : Math.Min(length, doors[door].Along + Units(7));

        for (var first = 0; first < doors.Count;)
        {
            var last = first;
            var from = first == 0 ? Math.Max(0, doors[0].Along - Units(7)) : End(first - 1);
            // Doors at 10, 20 and 40 metres on a 60-metre segment give plots from 3 to 30 and from
            // 30 to 47. The first has two doors but keeps only the number of the door at 10.
            while (last + 1 < doors.Count && End(last) - from < wideEnough)
                last++;
            var to = End(last);
            // A wide gap gets a 20-metre house in its middle instead of a very long one: 3 to 45
            // becomes 14 to 34.
            if (to - from > tooWide)
            {
                var middle = (from + to) / 2;
                from = middle - Units(10);
                to = middle + Units(10);
            }
            if (to - from >= narrow)
                yield return (from, to, doors[first].Number);
            first = last + 1;
        }
    }

    House? Place(StreetFront front, double setBack, double from, double to, string number)
    {
        var chance = Chance(front.A.X * 31 + from, front.A.Y * 17 + to);
        var distance = Math.Sqrt(Math.Pow(front.A.X - centre.X, 2) + Math.Pow(front.A.Y - centre.Y, 2)) * metresPerUnit;
        // Far from the centre, about half of the houses stand 3 metres further back, which loosens
        // the row.
        if (distance > 4500 && chance < 0.5)
            setBack += Units(3);
        // Tries a depth of 11 to 19 metres first, then 9 and 6, so that a house can still fit in a
        // tight place. If none fits, the plot stays empty.
        foreach (var depth in (double[])[11 + chance * 8, 9, 6])
        {
            var back = setBack + Units(depth);
            var outline = factory.CreatePolygon([front.At(from, setBack), front.At(to, setBack), front.At(to, back),
                front.At(from, back), front.At(from, setBack)]);
            if (occupied.Overlaps(outline) || CrossesStreet(outline))
                continue;
            occupied.Add(outline);
            return new(outline, Storeys(distance, streets[front.Street].Class, chance), number);
        }
        return null;
    }

    /// <summary>
    /// Squaring the chance makes low houses more common. Near the centre there are 2 to 10 storeys,
    /// and a chance of 0.5 gives 2 + 2 = 4. Main roads further out have 1 to 8.
    /// </summary>
    static int Storeys(double distance, string roadClass, double chance)
    {
        if (distance < 2200)
            return 2 + (int)(chance * chance * 9);
        if (distance < 4500 && roadClass is "primary" or "secondary")
            return 1 + (int)(chance * chance * 8);
        return chance > 0.93 ? 4 : chance > 0.45 ? 2 : 1;
    }

    bool CrossesStreet(Polygon outline)
    {
        // The query compares only bounding boxes, so a slanted street needs the exact test as
        // well.
        foreach (var segment in segments.Query(outline.EnvelopeInternal))
            if (outline.Intersects(factory.CreateLineString([segment.A, segment.B])))
                return true;
        return false;
    }

    /// <summary>A random number from 0 to 1 that depends only on the position.</summary>
    static double Chance(double a, double b)
    {
        // Positions are taken in steps of 1/64 unit, and the products may overflow, which only
        // mixes the bits further.
        var h = (ulong)(long)(a * 64) * 0x9E3779B97F4A7C15 ^ (ulong)(long)(b * 64) * 0xC2B2AE3D27D4EB4F;
        h ^= h >> 31;
        h *= 0xD6E8FEB86659FD93;
        h ^= h >> 32;
        // Keeps 53 bits, as many as a double holds exactly, so the result stays below 1.
        return (h >> 11) / (double)(1UL << 53);
    }
}
