using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Sim.Roads;

/// <summary>Puts pieces of road on a grid and joins them.</summary>
public sealed class RoadSegmentPlacer : SceneComponent
{
    /// <summary>Above all pieces; it joins them.</summary>
    public RoadParent? roadNodeParent;
    public Template? RoadSegmentCreatorTemplate { get; set; }

    /// <summary>Knows the keys of the tools.</summary>
    public RoadSegmentCreatorConfig? roadSegmentCreatorConfig;

    public bool roadSnapPosition = true;

    /// <summary>Edge of the grid's cells, in metres.</summary>
    public float CustomSnapSize { get; set; } = 5;

    /// <summary>Pieces stand in the middle of four cells.</summary>
    public bool EvenSizeSnapPosition { get; set; } = true;

    // What the scene shows of its pieces while somebody lays them.
    public bool showMovementHandlers = true;
    public bool showLightInfo;

    /// <summary>Instead of the whole names.</summary>
    public bool onlyShortNames = true;

    readonly List<RoadSegment> createdSegments = [];
    public IReadOnlyList<RoadSegment> CreatedSegments => createdSegments;

    /// <summary>The piece that was turned last.</summary>
    public RoadSegment? LastSelected { get; private set; }

    /// <summary>Makes a piece at a place on the ground. Its settings can be changed before it is laid out.</summary>
    public RoadSegmentCreator AddRoadSegmentCreator(Vector3 position, Action<RoadSegmentCreator>? setUp = null)
    {
        if (RoadSegmentCreatorTemplate is not { } template)
            throw new InvalidOperationException("The placer has no template for pieces of road.");
        SceneObject piece = Object.Scene.Create(template, roadNodeParent?.Object ?? Object);
        piece.Transform.Position = position;
        if (roadSnapPosition)
            SnapObject(piece.Transform);
        RoadSegmentCreator creator = piece.Get<RoadSegmentCreator>()!;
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

    public void AddSceneSegments()
    {
        createdSegments.Clear();
        createdSegments.AddRange(Host.FindAll<RoadSegment>().Where(segment => segment.Object.Scene == Object.Scene));
    }

    public Key GetRotateKey() => roadSegmentCreatorConfig?.GetKey("RotateRoad", Key.CapsLock) ?? Key.CapsLock;

    public void Connect() => roadNodeParent?.ConnectSegments();

    public void SnapObject(Transform objectToSnap)
    {
        int cells = EvenSizeSnapPosition ? 2 : 1;
        PositionHelper.RoundObjectPositionToTile(objectToSnap, (cells, cells), CustomSnapSize);
    }

    /// <summary>By so many degrees about each of the piece's own axes.</summary>
    public void RotateSegment(RoadSegment roadSegment, Vector3 rotation)
    {
        LastSelected = roadSegment;
        roadSegment.Transform.LocalRotation *= Rotations.Euler(rotation.X, rotation.Y, rotation.Z);
    }
}
