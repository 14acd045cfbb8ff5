using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Sim.Roads;

/// <summary>Places road pieces on a grid and joins them.</summary>
public sealed class RoadSegmentPlacer : SceneComponent
{
    /// <summary>The parent of all pieces, which joins them.</summary>
    public RoadParent? roadNodeParent;
    public Template? RoadSegmentCreatorTemplate { get; set; }

    /// <summary>Defines the keys of the tools.</summary>
    public RoadSegmentCreatorConfig? roadSegmentCreatorConfig;

    public bool roadSnapPosition = true;

    /// <summary>Size of the grid's cells, in metres.</summary>
    public float CustomSnapSize { get; set; } = 5;

    /// <summary>Whether pieces are placed in the middle of four cells, not in the middle of one.</summary>
    public bool EvenSizeSnapPosition { get; set; } = true;

    // What the scene shows while pieces are edited.
    public bool showMovementHandlers = true;
    public bool showLightInfo;

    /// <summary>Whether short names are shown instead of full ones.</summary>
    public bool onlyShortNames = true;

    readonly List<RoadSegment> createdSegments = [];
    public IReadOnlyList<RoadSegment> CreatedSegments => createdSegments;

    /// <summary>The piece that was rotated last.</summary>
    public RoadSegment? LastSelected { get; private set; }

    /// <summary>
    /// Creates a piece at a position on the ground, without rotation. Its settings can be changed before its parts are created.
    /// </summary>
    public RoadSegmentCreator AddRoadSegmentCreator(Vector3 position, Action<RoadSegmentCreator>? setUp = null)
    {
        if (RoadSegmentCreatorTemplate is not { } template)
            throw new InvalidOperationException("The placer has no template for road pieces.");
        var piece = Object.Scene.Create(template, roadNodeParent?.Object ?? Object);
        piece.Transform.Place(position, Quaternion.Identity);
        if (roadSnapPosition)
            SnapObject(piece.Transform);
        var creator = piece.Get<RoadSegmentCreator>()!;
        setUp?.Invoke(creator);
        creator.Create();
        AddRoadSegment(creator.RoadSegment);
        return creator;
    }

    public void AddRoadSegment(RoadSegment? roadSegment)
    {
        roadSegment?.Initialize(this);
        createdSegments.TryToAdd(roadSegment);
    }

    public void DestroySegment(RoadSegment roadSegment)
    {
        createdSegments.Remove(roadSegment);
        roadSegment.Object.DestroyNow();
    }

    /// <summary>Lists the pieces in this order from now on.</summary>
    public void Sort(IReadOnlyList<RoadSegment> sorted)
    {
        createdSegments.Clear();
        createdSegments.AddRange(sorted);
    }

    public void AddSceneSegments()
    {
        createdSegments.Clear();
        createdSegments.AddRange(Host.FindAll<RoadSegment>().Where(segment => segment.Object.Scene == Object.Scene));
    }

    public Key GetRotateKey() => roadSegmentCreatorConfig?.GetKey("RotateRoad", Key.CapsLock) ?? Key.CapsLock;

    public void Connect() => roadNodeParent?.ConnectSegments();

    public void SnapObject(Transform objectToSnap) =>
        PositionHelper.RoundObjectPositionToTile(objectToSnap, GetMapSize(EvenSizeSnapPosition), CustomSnapSize);

    /// <summary>The number of cells that a piece covers along each axis.</summary>
    public static (int X, int Z) GetMapSize(bool evenSizeSnapping) => SegmentSnapping.GetSegmentSize(evenSizeSnapping);

    /// <summary>Rotates a piece about its own axes, in degrees.</summary>
    public void RotateSegment(RoadSegment roadSegment, Vector3 rotation)
    {
        LastSelected = roadSegment;
        roadSegment.Transform.LocalRotation *= Rotations.Euler(rotation.X, rotation.Y, rotation.Z);
    }
}
