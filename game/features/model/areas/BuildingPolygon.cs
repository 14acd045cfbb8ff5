using System.Numerics;

namespace Streethaul.Features;

/// <summary>A building with its footprint, a detailed mesh for near by and a simple one for far away.</summary>
public sealed class BuildingPolygon : Polygon
{
    public static readonly FeatureSlot
        Slot = FeatureSlot.Of<BuildingPolygon>(),
        HighlightSlot = FeatureSlot.Of<BuildingPolygon>("Highlight"),
        HighlightUnreplacedSlot = FeatureSlot.Of<BuildingPolygon>("HighlightUnreplaced"),
        HighlightReplacedSlot = FeatureSlot.Of<BuildingPolygon>("HighlightReplaced"),
        WithinBoundsSlot = FeatureSlot.Of<BuildingPolygon>("WithinBounds"),
        OutOfBoundsSlot = FeatureSlot.Of<BuildingPolygon>("OutOfBounds");

    public const float FarFromStreet = 21;

    /// <summary>Distance to the centre line of the nearest street in metres; at most <see cref="FarFromStreet"/>.</summary>
    public float StreetDistance = FarFromStreet;

    const float FloorHeight = 3, HighestHall = 12;

    /// <summary>
    /// A hall has more square metres of ground than this for each metre of wall. In a long building, this ratio is half the depth.
    /// </summary>
    const float HallFloorPerWall = 9;

    /// <summary>
    /// Buildings with at most this many corners get their meshes when they are shown, which takes only some microseconds.
    /// </summary>
    const int FewCorners = 12;

    readonly PolygonMeshInfo? near, far;

    /// <summary>True if the visualization must not show the building.</summary>
    public bool ExitMarked;

    /// <summary>The object with which the truck collides. The visualization sets it.</summary>
    public ProceduralCollisionObject? ProceduralMeshObject;

    // ---- ready-made buildings along the walls ----

    public Vector3[] packedArchetypesPositions = []; // the centre of each
    public Vector3[] packedArchetypeDirections = []; // the direction of its front
    public long[] packedArchetypeTypes = []; // the id of its BuildingArchetype

    public BuildingPolygon(MapArea source, float renderHeight, float minRenderHeight, string colorString) : base(source, renderHeight)
    {
        this.colorString = colorString;
        this.minRenderHeight = minRenderHeight;
        if (Color.TryHtml(colorString, out var parsed))
            color = parsed;
        SnapHeight();
        CalculateEdges();
        CalculateBounds();
        rawPolygon.ForgetDerived();
        if (rawPolygon.points.Length > FewCorners)
        {
            near = BuildingMeshes.CreateDetailed(this);
            far = BuildingMeshes.CreateSimple(this);
        }
    }

    // PERF: a tile has thousands of houses, and the player passes few of them. When all meshes were kept, they were most of a tile's
    // memory, and the garbage collector stopped the game to move them. So simple houses get a new mesh each time they are shown.
    public override PolygonMeshInfo polygonMeshInfo_LOD0 => near ?? BuildingMeshes.CreateDetailed(this);
    public override PolygonMeshInfo polygonMeshInfo_LOD1 => far ?? BuildingMeshes.CreateSimple(this);

    /// <summary>Computed at each call, because only the minimap reads it, and only once.</summary>
    public override PolygonMeshInfo polygonMeshInfo_flat => Meshing.CalculatePolygonFlatMeshing(polygonLocalPoints, featureCenter);

    /// <summary>
    /// True for a factory or store. The map doesn't tell what a building is used for, so this is a guess: the building is low, has no
    /// courtyard, and is too deep for daylight in all rooms.
    /// </summary>
    public bool IsHall
    {
        get
        {
            if (renderHeight > HighestHall || rawPolygon.componentCount[0] != rawPolygon.points.Length)
                return false;
            var ring = polygonLocalPoints;
            var walls = 0f;
            for (var i = 0; i < ring.Length; i++)
                walls += Vector3.Distance(ring[i], ring[(i + 1) % ring.Length]);
            return MathF.Abs(PolygonExtensions.SignedAreaXZ(ring)) > HallFloorPerWall * walls;
        }
    }

    /// <summary>A copy of this building with another outline.</summary>
    internal BuildingPolygon WithOutline(Vector3[] ring, Vector3[][] holes) => new(
        new MapArea(ring, holes, tileCenter)
        {
            Layer = lyr,
            Class = objClass,
            GeometryType = type,
            Role = subType,
            Id = id,
            AppearanceIndex = appearanceIndex
        },
        renderHeight,
        minRenderHeight,
        colorString);

    /// <summary>Raises the height to a whole number of floors, so that no row of windows is cut off.</summary>
    public void SnapHeight()
    {
        var surplus = renderHeight % FloorHeight;
        if (surplus != 0)
            renderHeight += FloorHeight - surplus;
    }

    public void CalculateSkylineArchetypes(List<BuildingArchetype> archetypes)
    {
        var packing = new SkylinePacking(featureWorldPoints, archetypes);
        foreach (ref readonly var wall in polygonWorldEdges.AsSpan())
            packing.Pack(wall);
        packedArchetypesPositions = [.. packing.Positions];
        packedArchetypeDirections = [.. packing.Directions];
        packedArchetypeTypes = [.. packing.Types];
    }
}
