using System.Numerics;

namespace Streethaul.Features;

/// <summary>
/// A junction of two to four roads. The tip and the bottom road lie opposite each other; the left and the right road branch off.
/// </summary>
public sealed class EasyJunction : Feature, IProximityActor, ILODActor, MeshedObject
{
    public static readonly FeatureSlot Slot = FeatureSlot.Of<EasyJunction>();

    // ---- the patch of asphalt that covers the ends of the roads: "T" and "X" for three and four roads, "S" for two ----

    public static readonly Vector3 t_x_junctionSize = new(12, 1, 12), s_junctionScale = new(8, 1, 8); // metres
    public static readonly float X_T_Extends_X = t_x_junctionSize.X / 2, X_T_Extends_Z = t_x_junctionSize.Z / 2;
    public static readonly float S_Extends_X = s_junctionScale.X / 2, S_Extends_Z = s_junctionScale.Z / 2;
    public static readonly Vector3 X_T_Extends = new(X_T_Extends_X, 0, X_T_Extends_Z), S_Extends = new(S_Extends_X, 0, S_Extends_Z);

    // Its corners, relative to the intersection point.
    public static readonly Vector3[] junction_X_T_points = Corners(X_T_Extends);
    public static readonly Vector3[] junction_S_points = Corners(S_Extends);

    static Vector3[] Corners(Vector3 e) => [new(-e.X, 0, -e.Z), new(e.X, 0, -e.Z), new(e.X, 0, e.Z), new(-e.X, 0, e.Z)];

    /// <summary>The scene objects that show the junction. The visualization sets them.</summary>
    public SceneObject? mesh_3d;
    public ProceduralMeshObject? MeshObject { get; set; }

    public readonly Vector3 intersectionPoint;

    /// <summary>The junction's number, unique within its tile.</summary>
    public readonly int ID;
    public readonly List<JunctionRoad> junctionRoads = [];

    /// <summary>Indexes in <see cref="junctionRoads"/>; -1 if there is no such road.</summary>
    public int bottomIndex = -1, tipIndex = -1, leftIndex = -1, rightIndex = -1;

    public EasyJunction(
        int id,
        Vector3 intersectionPoint,
        int road1TileIndex,
        RoadJunctionConnection roadConnection1,
        Vector3 road1Direction,
        int road2TileIndex,
        RoadJunctionConnection roadConnection2,
        Vector3 road2Direction) : base(intersectionPoint)
    {
        ID = id;
        this.intersectionPoint = intersectionPoint;
        junctionRoads.Add(new JunctionRoad(road1TileIndex, roadConnection1, road1Direction));
        junctionRoads.Add(new JunctionRoad(road2TileIndex, roadConnection2, road2Direction));
        CheckJunctionType();
        CheckJunctionDirection();
        CalculateBounds();
    }

    public JunctionType junctionType { get; private set; }

    /// <summary>
    /// The direction of the tip's arm. The arms meet at right angles but the roads may not, so this is the direction that fits all of them
    /// best. Zero unless the junction has three or four roads.
    /// </summary>
    public Vector3 junctionDirection { get; private set; }

    /// <summary>Rotates the patch so that its x axis points along the tip.</summary>
    public Quaternion alignmentRotation { get; private set; } = Quaternion.Identity;

    public int RoadCount => junctionRoads.Count;
    public bool IsTJunction => junctionType == JunctionType.T_Junction;
    public bool IsXJunction => junctionType == JunctionType.CrossJunction;

    public override FeatureType GetFeatureType => FeatureType.Point;
    public override Edge[]? GetFeatureEdges() => null;
    public Bounds MeshBounds { get; set; }
    public bool IsInProximity { get; set; }
    public void OffsetPosition(Vector3 offset) { }

    public float ProximityCheck(Vector3 referencePosition) => MeshBounds.SquaredDistanceTo(referencePosition);

    // ---- roads; each is identified by its index in the tile ----

    public bool HasRoad(int index) => Find(index) >= 0;
    int Find(int tileBlockIndex) => junctionRoads.FindIndex(r => r.tileBlockIndex == tileBlockIndex);

    public void IncludeRoad(int tileBlockIndex, RoadJunctionConnection connection, Vector3 roadConnectionDirection)
    {
        if (!HasRoad(tileBlockIndex))
            ToggleRoad(tileBlockIndex, connection, roadConnectionDirection, skipExtraCalculations: false);
    }

    public void RemoveRoad(int prunedIndex, bool skipExtraCalculations)
    {
        if (HasRoad(prunedIndex))
            ToggleRoad(prunedIndex, default, default, skipExtraCalculations);
    }

    public void ToggleRoad(
        int tileBlockIndex,
        RoadJunctionConnection connection,
        Vector3 roadConnectionDirection,
        bool skipExtraCalculations)
    {
        var found = Find(tileBlockIndex);
        if (found >= 0)
            junctionRoads.RemoveAt(found);
        else
            junctionRoads.Add(new JunctionRoad(tileBlockIndex, connection, roadConnectionDirection));
        if (skipExtraCalculations)
            return;
        CheckJunctionType();
        CheckJunctionDirection();
        CalculateRoadMinDotProducts();
        CalculateBounds();
    }

    public void ReplaceRoad(int oldIndex, int newAppearanceIndex)
    {
        var found = Find(oldIndex);
        if (found >= 0)
            junctionRoads[found].tileBlockIndex = newAppearanceIndex;
    }

    // ---- shape ----

    public void CheckJunctionType()
    {
        junctionType = RoadCount switch
        {
            2 => JunctionType.Simple,
            3 => JunctionType.T_Junction,
            4 => JunctionType.CrossJunction,
            > 4 => JunctionType.MultiJunction,
            _ => JunctionType.Invalid,
        };
        if (junctionType == JunctionType.Simple)
        {
            bottomIndex = 0;
            tipIndex = 1;
            leftIndex = rightIndex = -1;
        }
        else if (junctionType == JunctionType.Invalid)
            bottomIndex = tipIndex = leftIndex = rightIndex = -1;
    }

    public void CheckJunctionDirection()
    {
        junctionDirection = RoadCount is 3 or 4 ? JunctionShape.AssignRoads(this) : Vector3.Zero;
        var reference = junctionType == JunctionType.Simple ? junctionRoads[tipIndex].roadDirection : junctionDirection;
        alignmentRotation = JunctionShape.TurnAboutVertical(Vector3.UnitX, reference);
    }

    public void CalculateBounds() =>
        MeshBounds = new Bounds(intersectionPoint, 2 * (junctionType == JunctionType.Simple ? S_Extends : X_T_Extends));

    public void CalculateRoadMinDotProducts() => JunctionShape.MeasureOppositeRoads(junctionRoads);

    /// <summary>Removes roads until four are left, each time the one that lies least opposite to any other road.</summary>
    public void PruneJunction()
    {
        while (RoadCount > 4)
            RemoveRoad(JunctionShape.LeastOpposed(junctionRoads).tileBlockIndex, skipExtraCalculations: false);
    }

    /// <summary>Changes the roads' directions so that they form a straight line, a right-angled T or a right-angled cross.</summary>
    public void ForceAlignment() => JunctionShape.Align(this);

    public void AssertCrossJunction()
    {
        int[] named = [bottomIndex, rightIndex, leftIndex, tipIndex];
        if (named.Distinct().Count() < named.Length)
            Log.Error(
                $"Some indexes fucked up in junction:  bottomIndex: {bottomIndex} rightIndex: {rightIndex} leftIndex: {leftIndex} tipIndex: {tipIndex}");
    }

    public static bool JunctionsTouch(EasyJunction j, EasyJunction k, float distanceThreshold) =>
        j.intersectionPoint.IsCloseToDistance(k.intersectionPoint, distanceThreshold);

    // ---- the four named roads ----

    JunctionRoad? Named(int position) => position >= 0 && position < RoadCount ? junctionRoads[position] : null;
    int IndexOf(int position) => Named(position)?.tileBlockIndex ?? -1;
    RoadJunctionConnection ConnectionOf(int position) => Named(position)?.roadConnection ?? RoadJunctionConnection.Bad;
    Vector3 DirectionOf(int position) => Named(position)?.roadDirection.Normalized() ?? Vector3.Zero;
    Vector2 Direction2DOf(int position) => Named(position)?.roadDirection2D.Normalized() ?? Vector2.Zero;

    /// <summary>The point at which the road's centre line reaches the border of the patch.</summary>
    Vector3 AlignmentPointOf(int position) => featureCenter + DirectionOf(position) * X_T_Extends_Z;

    public int GetTipIndex() => IndexOf(tipIndex);
    public int GetBottomIndex() => IndexOf(bottomIndex);
    public int GetLeftIndex() => IndexOf(leftIndex);
    public int GetRightIndex() => IndexOf(rightIndex);

    public RoadJunctionConnection GetTipConnection() => ConnectionOf(tipIndex);
    public RoadJunctionConnection GetBottomConnection() => ConnectionOf(bottomIndex);
    public RoadJunctionConnection GetLeftConnection() => ConnectionOf(leftIndex);
    public RoadJunctionConnection GetRightConnection() => ConnectionOf(rightIndex);

    public Vector3 GetTipDirection() => DirectionOf(tipIndex);
    public Vector3 GetBottomDirection() => DirectionOf(bottomIndex);
    public Vector3 GetLeftDirection() => DirectionOf(leftIndex);
    public Vector3 GetRightDirection() => DirectionOf(rightIndex);

    public Vector2 GetTipDirection2D() => Direction2DOf(tipIndex);
    public Vector2 GetBottomDirection2D() => Direction2DOf(bottomIndex);
    public Vector2 GetLeftDirection2D() => Direction2DOf(leftIndex);
    public Vector2 GetRightDirection2D() => Direction2DOf(rightIndex);

    public Vector3 GetTipAlignmentPoint() => AlignmentPointOf(tipIndex);
    public Vector3 GetBottomAlignmentPoint() => AlignmentPointOf(bottomIndex);
    public Vector3 GetLeftAlignmentPoint() => AlignmentPointOf(leftIndex);
    public Vector3 GetRightAlignmentPoint() => AlignmentPointOf(rightIndex);

    public void OverwriteBottomDirection(Vector3 v) => Overwrite(bottomIndex, v);
    public void OverwriteLeftDirection(Vector3 v) => Overwrite(leftIndex, v);
    public void OverwriteRightDirection(Vector3 v) => Overwrite(rightIndex, v);

    void Overwrite(int position, Vector3 v)
    {
        if (Named(position) is { } road)
            road.roadDirection = v;
    }

    public Vector3[] GetAllDirections() => [.. junctionRoads.Select(r => r.roadDirection.Normalized())];
}
