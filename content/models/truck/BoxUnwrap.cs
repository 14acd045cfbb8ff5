namespace Streethaul.Content;

/// <summary>
/// Lays the truck's faces side by side on one texture, sorted by their direction: right, left, front, rear, top.
/// The texture holds the dirt, so each place on the truck needs a place of its own in it.
/// </summary>
public static class BoxUnwrap
{
    public const int PictureSize = 1024;

    /// <summary>
    /// The truck counts as clean when a fixed number of texels has been washed (see <see cref="WearMask"/>). At this size, that is the case
    /// when all but the roof is clean. With more texels a metre, the number would be reached while the front is still brown.
    /// </summary>
    const float TexelsPerMetre = 44;
    const float SideHeight = 4.1f * TexelsPerMetre, SideLength = 6.2f * TexelsPerMetre, TopRow = SideHeight * 2;

    public static void SetSecondUvs(Mesh mesh)
    {
        var uvs = new Vector2[mesh.Positions.Length];
        for (var i = 0; i < uvs.Length; i++)
            uvs[i] = Texel(mesh.Positions[i], mesh.Normals[i]) / PictureSize;
        mesh.Uvs[1] = uvs;
    }

    static Vector2 Texel(Vector3 position, Vector3 normal)
    {
        var across = (position.X + TruckShape.HalfWidth) * TexelsPerMetre;
        var up = position.Y * TexelsPerMetre;
        var along = (position.Z - TruckShape.Rear) * TexelsPerMetre;
        var facing = Vector3.Abs(normal);
        if (facing.X >= facing.Y && facing.X >= facing.Z)
            return new Vector2(along, normal.X > 0 ? up : SideHeight + up);
        if (facing.Z >= facing.Y)
            return new Vector2(SideLength + 10 + across, normal.Z > 0 ? up : SideHeight + up);
        return new Vector2(along, TopRow + across);
    }
}
