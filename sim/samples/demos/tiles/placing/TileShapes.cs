namespace Streethaul.Sim.Samples.Demos;

/// <summary>Finds the template with roads at given sides, and the rotation that it needs.</summary>
sealed class TileShapes(TileFactoryBase factory)
{
    /// <summary>
    /// The new shape of a tile: a template, and the number of quarter turns to the right. With KeepsRotation, these turns are added to the
    /// tile's present rotation. Otherwise they are counted from north.
    /// </summary>
    public readonly record struct Shape(RuntimeRoadTile Template, int Turns, bool KeepsRotation)
    {
        /// <param name="present">The rotation of the tile before it takes this shape.</param>
        public Quaternion Rotate(Quaternion present) => (KeepsRotation ? present : Quaternion.Identity) * Rotations.Yaw(Turns * 90);
    }

    /// <summary>Returns the selected variant on this page, or null if the page has no tile with roads at exactly these sides.</summary>
    public RuntimeRoadTile? GetTemplate(int page, ConnectDirection wantedSides)
    {
        TemplateType? type = FlagUtils.CountFlags((int)wantedSides) switch
        {
            1 => TemplateType.DeadEnd,
            2 => wantedSides is (ConnectDirection.Top | ConnectDirection.Bottom) or (ConnectDirection.Left | ConnectDirection.Right)
                ? TemplateType.Straight
                : TemplateType.Turn,
            3 => TemplateType.TCross,
            4 => TemplateType.Cross,
            _ => null,
        };
        return type is { } found ? factory.tileTemplateDataContainers[page].GetTemplate(found, -1) : null;
    }

    /// <summary>
    /// Rotates the sides until all of them are wanted, and returns the number of quarter turns. 4 means that no rotation fits; the sides
    /// are then the same as before.
    /// </summary>
    public static int GetRotationCount(ConnectDirection wantedSides, ConnectDirection[] sides)
    {
        var count = 0;
        for (var pass = 0; pass < 4; pass++)
        {
            if (sides.All(side => (wantedSides & side) != 0))
                break;
            FlagUtils.ShiftFlags(sides);
            count++;
        }
        return count;
    }

    /// <summary>Returns the new shape of a tile or of its preview, or null if it keeps its shape.</summary>
    /// <param name="isNew">Whether the tile is being placed now. Otherwise a neighbour changes it.</param>
    public Shape? FindChange(IRoadTile tile, ConnectDirection wantedSides, bool isNew)
    {
        if ((wantedSides == ConnectDirection.None || wantedSides == tile.CurrentFlags) && tile.TemplateType != TemplateType.Default)
            return null;
        if (!tile.Type.HasFlag(isNew ? RecalculationType.Self : RecalculationType.ByNeighbor))
            return null;
        if (GetTemplate(tile.Page, wantedSides) is not { } template)
            return null;
        if (template.TemplateType != tile.TemplateType)
            return new(template, GetRotationCount(wantedSides, template.GetFlagArray()), KeepsRotation: false);
        var turns = GetRotationCount(wantedSides, [.. tile.ConnectionFlagArray!]);
        return turns == 0 && template.Variant == tile.Variant ? null : new(template, turns, KeepsRotation: true);
    }
}
