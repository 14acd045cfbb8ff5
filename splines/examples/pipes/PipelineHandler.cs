namespace Streethaul.Splines.Examples;

using static Pipeline;

/// <summary>
/// An example in which the player builds pipelines on the ground with the mouse. Pipelines can be connected and closed, but must not cross.
/// </summary>
public sealed class PipelineHandler : SceneComponent
{
    public enum State { IDLE, CREATING_PIPELINE }

    const float farthest = 10000;

    public Template indicatorTemplateIdle = null!,
        indicatorTemplateCreating = null!,
        indicatorTemplateCantCreate = null!,
        indicatorTemplateClick = null!;

    public Vector3 indicatorOffset;

    /// <summary>The layers that count as ground.</summary>
    public int indicatorLayerMask = 1 << Layers.Ground;

    /// <summary>Distance between the possible positions of points, in metres.</summary>
    public float gridSize;

    /// <summary>The smallest allowed distance between pipelines in metres.</summary>
    public float distanceThreshold;

    /// <summary>How many frames the bending of pipes may take. At 0 they are bent at once.</summary>
    public int deformationInterval;
    public float splineResolution;

    public Template coverTemplate = null!, holderTemplate = null!;
    public Vector3 coverOffset, holderOffset;
    public List<PipeObject> pipeObjects = [];

    // Each of these marks two points with spheres for debugging.

    /// <summary>Marks the ends of the pipeline's older pieces.</summary>
    public bool drawSlizeA;

    /// <summary>Marks the ends of the newest piece.</summary>
    public bool drawSlizeB;

    /// <summary>Marks the ends of the whole pipeline.</summary>
    public bool drawSlizeC;

    /// <summary>Marks the two points at which the pipeline comes closest to another one or to itself.</summary>
    public bool drawCollisionPoints;

    readonly List<Pipeline> pipelines = [];
    SceneObject indicatorIdle = null!, indicatorCreating = null!, indicatorCantCreate = null!, indicatorClick = null!;
    PipeClearance clearance = new(0);

    public Pipeline? ActivePipeLine { get; private set; }
    public IReadOnlyList<Pipeline> Pipelines => pipelines;
    public State state { get; private set; }

    /// <summary>The handler that is switched on.</summary>
    public static PipelineHandler? instance => Host.Current?.Service<PipelineHandler>();

    protected override void TurnedOn() => Host.SetService(this);

    protected override void TurnedOff()
    {
        if (instance == this)
            Host.SetService<PipelineHandler>(null);
    }

    protected override void FirstFrame()
    {
        indicatorIdle = Object.Scene.Create(indicatorTemplateIdle);
        indicatorCreating = Object.Scene.Create(indicatorTemplateCreating);
        indicatorCantCreate = Object.Scene.Create(indicatorTemplateCantCreate);
        indicatorClick = Object.Scene.Create(indicatorTemplateClick);
    }

    /// <summary>True if the player has clicked, but not on a button of the scene.</summary>
    bool IsClicked => HandleInput.IsMouseLeftDown && !Host.Ui.Pointers.Catches(HandleInput.GetMousePosition);

    protected override void EachFrame()
    {
        var point = GetIndicatorPosition();
        var (type, hovered) = GetHoveredPipeline(point);
        var distance = GetDistanceToClosestPipeline(point);
        if (state == State.CREATING_PIPELINE)
        {
            if (HandleInput.IsEscapeKeyDown)
            {
                LetGo(ActivePipeLine!, isRefused: distance < distanceThreshold);
                Finish();
                return;
            }
            Build(ActivePipeLine!, point, type, hovered, distance);
        }
        else if (IsClicked && distance >= distanceThreshold)
            Begin(point, type, hovered);
        ShowIndicator(point, type, distance);
    }

    // ---- the cursor ----

    public Vector3 GetIndicatorPosition()
    {
        var mouse = HandleInput.GetMousePosition;
        if (!float.IsFinite(mouse.X) || !float.IsFinite(mouse.Y) || Camera.Main is not { } camera)
            return Vector3.Zero;
        return GeneralUtility.RoundToClosest(GroundAt(camera.ScreenRay(mouse)), gridSize);
    }

    /// <summary>Returns the point at which the ray meets the ground. Where there is no ground, it is the point at height 0.</summary>
    Vector3 GroundAt(Ray ray)
    {
        if (PhysicsWorld.Of(Host).Raycast(ray.Origin, ray.Direction, farthest, out var hit, indicatorLayerMask))
            return hit.Point;
        var distance = -ray.Origin.Y / ray.Direction.Y;
        return distance > 0 && float.IsFinite(distance) ? ray.At(distance) : Vector3.Zero;
    }

    public (SegmentType Type, Pipeline? Pipeline) GetHoveredPipeline(Vector3 point)
    {
        foreach (var pipeline in pipelines)
        {
            if (pipeline == ActivePipeLine && pipeline.spline.SegmentCount < 3)
                continue;
            var type = pipeline.Hovering(point);
            if (type == SegmentType.BACK || (type == SegmentType.FRONT && pipeline != ActivePipeLine))
                return (type, pipeline);
        }
        return (SegmentType.NONE, null);
    }

    /// <summary>
    /// Returns the smallest distance of the pipeline from all others, and of its newest piece from the older ones. This piece still ends
    /// where the mouse was in the last frame. <paramref name="point"/> isn't used.
    /// </summary>
    public float GetDistanceToClosestPipeline(Vector3 point)
    {
        clearance = new PipeClearance(distanceThreshold);
        if (ActivePipeLine is not null)
            clearance.Measure(ActivePipeLine.spline, pipelines.Select(p => p.spline));
        return clearance.Distance;
    }

    void ShowIndicator(Vector3 point, SegmentType type, float distance)
    {
        var isCreating = state == State.CREATING_PIPELINE;
        var shown = type switch
        {
            SegmentType.FRONT => indicatorClick,
            SegmentType.BACK => isCreating ? indicatorClick : indicatorCantCreate,
            _ => distance < distanceThreshold ? indicatorCantCreate : isCreating ? indicatorCreating : indicatorIdle,
        };
        foreach (var indicator in (ReadOnlySpan<SceneObject>)[indicatorIdle, indicatorCreating, indicatorCantCreate, indicatorClick])
            indicator.SetActive(indicator == shown);
        shown.Transform.Position = point + indicatorOffset;
    }

    // ---- building ----

    void Begin(Vector3 point, SegmentType type, Pipeline? hovered)
    {
        if (type == SegmentType.BACK)
            return;
        if (type == SegmentType.FRONT)
            hovered!.Enable();
        ActivePipeLine = hovered ?? CreatePipeline(point);
        state = State.CREATING_PIPELINE;
    }

    public Pipeline CreatePipeline(Vector3 point)
    {
        var pipeline = new Pipeline(this, point, pipelines.Count + 1);
        pipelines.Add(pipeline);
        return pipeline;
    }

    void Build(Pipeline active, Vector3 point, SegmentType type, Pipeline? hovered, float distance)
    {
        active.spline.jobInterval = deformationInterval;
        active.spline.SetSplineResolution(splineResolution);
        if (hovered is not null)
            active.PreviewLinking(point, hovered, type);
        else
            active.UpdatePosition(point);
        if (!IsClicked)
            return;
        if (hovered is not null)
        {
            active.LinkAndDisable(hovered, type);
            Finish();
        }
        else if (distance >= distanceThreshold)
            active.CreateSegment(point);
    }

    /// <summary>Stops building the pipeline. If it has only one piece, which is too close to another pipeline, it is removed.</summary>
    void LetGo(Pipeline active, bool isRefused)
    {
        var isFirstPiece = active.spline.SegmentCount == 2;
        active.Disable();
        if (!isRefused || !isFirstPiece)
            return;
        pipelines.Remove(active);
        active.spline.Object.Destroy();
    }

    void Finish()
    {
        ActivePipeLine = null;
        state = State.IDLE;
    }

    // ---- debug lines ----

    protected override void LateFrame()
    {
        if (!DebugDraw.IsOn || clearance.Slices.Count == 0)
            return;
        if (clearance.Slices.Count == 3)
        {
            Draw(drawSlizeA, clearance.Slices[0], 2.5f, Color.Red);
            Draw(drawSlizeB, clearance.Slices[1], 3.5f, Color.Green);
        }
        Draw(drawSlizeC, clearance.Slices[^1], 4.5f, Color.Blue);
        Draw(drawCollisionPoints, (clearance.PointA, clearance.PointB), 5.5f, Color.Black);
    }

    static void Draw(bool isWanted, (Vector3 Start, Vector3 End) points, float height, Color color)
    {
        const float size = 0.5f;
        if (!isWanted)
            return;
        DebugDraw.Sphere(points.Start + new Vector3(0, height, 0), size, color);
        DebugDraw.Sphere(points.End + new Vector3(0, height, 0), size, color);
    }
}
