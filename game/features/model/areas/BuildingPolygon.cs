using System.Numerics;

namespace Streethaul.Features;

/// <summary>A building: its footprint and, from far and near, its walls.</summary>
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

    /// <summary>Metres to the middle of the nearest street, up to <see cref="FarFromStreet"/>.</summary>
    public float StreetDistance = FarFromStreet;

    const float FloorHeight = 3, HighestHall = 12;

    /// <summary>Square metres for each metre of wall: half the depth of a long building.</summary>
    const float HallFloorPerWall = 9;

    /// <summary>Up to this many corners the meshes are made in some microseconds.</summary>
    const int FewCorners = 12;

    readonly PolygonMeshInfo? near, far;

    /// <summary>The visualizers pass marked buildings over.</summary>
    public bool ExitMarked;

    /// <summary>What the truck bumps into; set and cleared by the visualization.</summary>
    public ProceduralCollisionObject? ProceduralMeshObject;

    /// <summary>The middles of ready-made buildings along the walls, where they look to, and the ids of their kinds.</summary>
    public Vector3[] packedArchetypesPositions = [], packedArchetypeDirections = [];
    public long[] packedArchetypeTypes = [];

    public BuildingPolygon(MapArea source, float renderHeight, float minRenderHeight, string colorString) : base(source, renderHeight)
    {
        this.colorString = colorString;
        this.minRenderHeight = minRenderHeight;
        if (Color.TryHex(colorString, out var parsed))
            color = parsed;
        SnapHeight();
        CalculateEdges();
        CalculateBounds();
        rawPolygon.ForgetDerived();
        if (rawPolygon.points.Length > FewCorners)
        {
            near = BuildingMeshes.Near(this);
            far = BuildingMeshes.Far(this);
        }
    }

    // PERF: the player passes few of a tile's thousands of houses. Meshes for all were most of what a tile kept, and the
    // garbage collector stopped the game to move them; so plain houses get theirs whenever they are shown.
    public override PolygonMeshInfo polygonMeshInfo_LOD0 => near ?? BuildingMeshes.Near(this);
    public override PolygonMeshInfo polygonMeshInfo_LOD1 => far ?? BuildingMeshes.Far(this);

    /// <summary>Made anew: the minimap copies it once.</summary>
    public override PolygonMeshInfo polygonMeshInfo_flat => Meshing.CalculatePolygonFlatMeshing(polygonLocalPoints, featureCenter);

    /// <summary>
    /// The map doesn't tell what a building is for. But nobody lives in a low one that is too deep for daylight and has no courtyard.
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

    /// <summary>The same building on other ground.</summary>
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

    /// <summary>Up to whole floors, so that no row of windows is cut.</summary>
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
