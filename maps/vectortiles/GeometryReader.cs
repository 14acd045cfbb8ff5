/*
 * Turns the command numbers of one geometry into absolute points, appended to buffers that the
 * caller shares among features. Each command holds an operation and a count, and coordinates are
 * steps from the point before. A part end is an index into the whole points buffer, one past the
 * last point of its part.
 */
namespace Streethaul.VectorTiles;

/// <summary>Decodes the drawing commands of a feature into points. Each "move to" command begins a new part.</summary>
static class GeometryReader
{
    const int MoveTo = 1, LineTo = 2, ClosePath = 7;

    public static void Read(ReadOnlySpan<byte> bytes, ref TileDataBuffer<TilePoint> points, ref TileDataBuffer<int> partEnds)
    {
        var reader = new ProtobufReader(bytes);
        long x = 0, y = 0;
        var partStart = -1;
        var last = 0;
        while (!reader.AtEnd)
        {
            var command = reader.UInt32();
            // 18 is 2 << 3 | 2: a LineTo with two points.
            var operation = (int)(command & 7);
            var count = command >> 3;
            if (operation == ClosePath)
            {
                // LineTo is accepted only after a start, so partStart is a valid index below.
                if (last != LineTo)
                    throw new InvalidDataException("a ring is closed before it has begun");
                points.Add(points.Items[partStart]);
            }
            else
            {
                if (operation is not (MoveTo or LineTo))
                    throw new InvalidDataException("a geometry contains an unknown command");
                if (operation == LineTo && last is not (MoveTo or LineTo))
                    throw new InvalidDataException("a line has no start");
                // A point takes at least two bytes, so the rest of the data limits the count.
                if (count == 0 || count > reader.Left / 2)
                    throw new InvalidDataException("a geometry has fewer points than it announces");
                for (; count > 0; count--)
                {
                    x += reader.ZigZag();
                    y += reader.ZigZag();
                    if (x != (int)x || y != (int)y)
                        throw new InvalidDataException("a point lies too far outside the tile");
                    if (operation == MoveTo)
                    {
                        // A MoveTo with three points makes three parts of one point each.
                        if (partStart >= 0)
                            partEnds.Add(points.Count);
                        partStart = points.Count;
                    }
                    points.Add(new((int)x, (int)y));
                }
            }
            last = operation;
        }
        if (partStart >= 0)
            partEnds.Add(points.Count);
    }
}
