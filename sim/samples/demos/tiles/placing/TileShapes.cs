namespace Streethaul.Sim.Samples.Demos;

/// <summary>Which template has roads to given sides, and how it has to be turned.</summary>
sealed class TileShapes(TileFactoryBase factory)
{
    /// <summary>
    /// What becomes of a tile: another template, turned to the right by so many quarters, from where the tile lies or from north.
    /// </summary>
    public readonly record struct Shape(RuntimeRoadTile Template, int Turns, bool KeepsRotation);

    /// <summary>The selected variant of the page. Null if the page has none for these sides.</summary>
    public RuntimeRoadTile? GetTemplate(int page, ConnectDirection wanted)
    {
        TemplateType? type = FlagUtils.CountFlags((int)wanted) switch
        {
            1 => TemplateType.DeadEnd,
            2 => wanted is (ConnectDirection.Top | ConnectDirection.Bottom) or (ConnectDirection.Left | ConnectDirection.Right)
                ? TemplateType.Straight
                : TemplateType.Turn,
            3 => TemplateType.TCross,
            4 => TemplateType.Cross,
            _ => null,
        };
        return type is { } found ? factory.tileTemplateDataContainers[page].GetTemplate(found, -1) : null;
    }

    /// <summary>
    /// Turns the sides until all of them are wanted, and counts the quarters. After 4 they are back where they began: nothing fits.
    /// </summary>
    public static int GetRotationCount(ConnectDirection wanted, ConnectDirection[] sides)
    {
        int count = 0;
        for (int pass = 0; pass < 4; pass++)
        {
            if (sides.All(side => (wanted & side) != 0))
                break;
            FlagUtils.ShiftFlags(sides);
            count++;
        }
        return count;
    }

    /// <summary>Null if the tile stays as it is.</summary>
    /// <param name="isNew">The tile is just being put down. Otherwise a neighbour changes it.</param>
    public Shape? FindChange(RuntimeRoadTile tile, ConnectDirection wanted, bool isNew)
    {
        if ((wanted == ConnectDirection.None || wanted == tile.CurrentFlags) && tile.TemplateType != TemplateType.Default)
            return null;
        if (!tile.Type.HasFlag(isNew ? RecalculationType.Self : RecalculationType.ByNeighbor))
            return null;
        if (GetTemplate(tile.Page, wanted) is not { } template)
            return null;
        if (template.TemplateType != tile.TemplateType)
            return new(template, GetRotationCount(wanted, template.GetFlagArray()), KeepsRotation: false);
        int turns = GetRotationCount(wanted, [.. tile.ConnectionFlagArray!]);
        return turns == 0 && template.Variant == tile.Variant ? null : new(template, turns, KeepsRotation: true);
    }
}
