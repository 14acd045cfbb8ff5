/*
 * Reads two sources that don't depend on each other: the authored nodes in the scene, and the
 * entities of the running city. LateFrame checks the switches and calls one drawing method for
 * each. Authored paths and those of the city's graph share DrawLane, so they look alike apart from
 * the colour of external paths. Walkways and node marks are left to WalkwayMarks, and the shapes
 * come from GroundGizmos.
 */
using Streethaul.Entities;

namespace Streethaul.Sim.Roads;

/// <summary>
/// Draws lanes and walkways over the streets, while <see cref="DebugDraw"/> is on: those that were authored, and those that cars use in the
/// running city.
/// </summary>
public sealed class PathDebugger : SceneComponent
{
    const float LineWidth = 0.35f; // metres
    const float ArrowLength = 1.8f;

    static readonly Color straight = Color.Hex("#3D8BFFC0");
    static readonly Color turn = Color.Hex("#FFC646C0");
    static readonly Color external = Color.Hex("#75DB32C0");
    static readonly Color node = Color.Hex("#F0F0EBD0");

    /// <summary>Authored paths and nodes.</summary>
    public bool drawEditorTrafficPath;

    /// <summary>The paths of the running city.</summary>
    public bool drawEntityTrafficPath;

    /// <summary>The nodes of the running city, in the colour of the light that their cars see.</summary>
    public bool drawEntityTrafficNodeConnection;

    /// <summary>Authored walkways with their widths.</summary>
    public bool drawPedestrianConnectionPath;

    public bool IsAnyOn =>
        drawEditorTrafficPath || drawEntityTrafficPath || drawEntityTrafficNodeConnection || drawPedestrianConnectionPath;

    protected override void LateFrame()
    {
        if (!DebugDraw.IsOn)
            return;
        if (drawPedestrianConnectionPath)
            DrawWalkways();
        if (drawEditorTrafficPath)
            DrawPaths();
        // Authored drawings come before this check because they need no entities, so they also
        // appear while no city is running.
        if (Host.EntityWorld?.Entities is not { } entities)
            return;
        if (drawEntityTrafficPath)
            DrawGraph(entities);
        if (drawEntityTrafficNodeConnection)
            DrawNodes(entities);
    }

    // ---- what was authored ----

    void DrawPaths()
    {
        foreach (var trafficNode in Host.FindAll<TrafficNode>())
        {
            var transform = trafficNode.Transform;
            // The bar reaches this far to both sides of the node, so its length is twice the route
            // width.
            var edge = transform.Right * trafficNode.CalculatedRouteWidth;
            GroundGizmos.Strip(transform.Position - edge, transform.Position + edge, LineWidth, LineWidth, node);
            foreach (var (path, _, isExternal) in trafficNode.GetPaths(includeExternal: true))
                DrawLane(path.WaypointPositions, isExternal ? external : path.PathRoadType == PathRoadType.TurnRoad ? turn : straight);
        }
    }

    static void DrawLane(IReadOnlyList<Vector3> points, Color color)
    {
        GroundGizmos.Line(points, LineWidth, color);
        // The arrow marks the middle segment, with its tip halfway along it. Five points give
        // index 2, the segment from point 1 to point 2; two points give their only segment. With
        // fewer than two points the index is 0 and there is no segment to mark.
        var middle = points.Count / 2;
        if (middle > 0)
        {
            var segment = points[middle] - points[middle - 1];
            GroundGizmos.Arrow(points[middle - 1] + segment / 2, segment.Normalized(), ArrowLength, color);
        }
    }

    void DrawWalkways()
    {
        foreach (var from in Host.FindAll<PedestrianNode>())
        {
            from.IterateConnectedNodes(to =>
            {
                // A link known to both nodes is met twice in this loop, and is drawn only from the
                // node with the lower id: for 3 and 7, from 3. A one-way link is met once, so it
                // is drawn whatever the ids are.
                if (!to.ConnectedTo(from) || from.InstanceId < to.InstanceId)
                    WalkwayMarks.DrawWalkway(from, to);
            });
            WalkwayMarks.DrawKind(from);
        }
    }

    // ---- the running city ----

    static void DrawGraph(EntityManager entities)
    {
        if (!entities.HasSingleton<PathGraphSystem.Singleton>())
            return;
        var graph = entities.Singleton<PathGraphSystem.Singleton>();
        for (var path = 0; path < graph.allPaths.Count; path++)
        {
            // An index below the count may have no path, so each is checked before its data is
            // read.
            if (graph.Exist(path))
            {
                Vector3[] points = [.. graph.GetRouteNodes(path).ToArray().Select(point => point.Position)];
                DrawLane(points, graph.GetPathData(path).PathRoadType == PathRoadType.TurnRoad ? turn : straight);
            }
        }
    }

    static void DrawNodes(EntityManager entities)
    {
        foreach (var trafficNode in entities.Query().All<TrafficNodeComponent, LocalTransform>().ToArray())
        {
            var light = entities.Read<TrafficNodeComponent>(trafficNode).LightEntity;
            // A node whose light entity has no handler counts as uninitialized. The colour for
            // that is transparent, so the dot falls back to the plain node colour instead of
            // vanishing.
            var state = entities.TryRead(light, out LightHandlerComponent handler) ? handler.State : LightState.Uninitialized;
            var color = TrafficLightSceneColor.StateToColor(state);
            GroundGizmos.Dot(entities.Read<LocalTransform>(trafficNode).Position, 0.7f, color.A > 0 ? color : node);
        }
    }
}
