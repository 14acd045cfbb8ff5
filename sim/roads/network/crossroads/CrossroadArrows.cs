namespace Streethaul.Sim.Roads;

/// <summary>Arrow lights: light groups of a junction that control only one path each.</summary>
public static class CrossroadArrows
{
    public static bool HasCustomLight(this TrafficLightCrossroad crossroad, Path path) =>
        crossroad.GetCustomLightSettings(path) is not null;

    public static CustomArrowLightSettings? GetCustomLightSettings(this TrafficLightCrossroad crossroad, Path path) =>
        crossroad.CustomArrowLights.Find(arrow => arrow.path == path);

    public static CustomArrowLightSettings? GetCustomLightSettings(this TrafficLightCrossroad crossroad, TrafficLightHandler handler) =>
        crossroad.CustomArrowLights.Find(arrow => arrow.currentTrafficLightHandler == handler);

    /// <summary>Returns the arrows that have a path and a related group. Null for a junction without arrows.</summary>
    public static CustomArrowLightSettings[]? GetCustomArrows(this TrafficLightCrossroad crossroad) =>
        crossroad.CustomArrowLights.Count == 0
            ? null
            : [.. crossroad.CustomArrowLights.Where(arrow => arrow.relatedTrafficLightHandler.Exists() && arrow.path.Exists())];

    /// <summary>The arrows that follow the green phase of this group.</summary>
    public static CustomArrowLightSettings[]? GetRelatedLightArrows(this TrafficLightCrossroad crossroad, TrafficLightHandler handler) =>
        crossroad.CustomArrowLights.Count == 0
            ? null
            : [.. crossroad.CustomArrowLights.Where(arrow => arrow.relatedTrafficLightHandler == handler)];

    /// <summary>The arrow whose lamps this group switches.</summary>
    public static CustomArrowLightSettings? TryToGetCustomArrow(this TrafficLightCrossroad crossroad, TrafficLightHandler handler)
    {
        CustomArrowLightSettings[] arrows = [.. crossroad.CustomArrowLights.Where(arrow => arrow.currentTrafficLightHandler == handler)];
        if (arrows.Length > 1)
            Log.Info(
                $"Crossroad {crossroad.Object.Name} {ObjectUtils.InstanceIdText} {crossroad.InstanceId} Handler[{handler.RelatedLightIndex}] has multiple arrows.");
        return arrows.FirstOrDefault();
    }

    public static bool IsArrowLight(this TrafficLightCrossroad crossroad, TrafficLightHandler handler) =>
        crossroad.TryToGetCustomArrow(handler) is not null;

    /// <summary>Gives a path an arrow that follows the green phase of the path's node, and returns the arrow's group.</summary>
    public static TrafficLightHandler? AddCustomLight(this TrafficLightCrossroad crossroad, Path path)
    {
        if (crossroad.GetCustomLightSettings(path) is { } known)
            return known.currentTrafficLightHandler;
        var related = path.SourceTrafficNode is { } node ? crossroad.GetTrafficLightHandlerContainsNode(node) : null;
        related ??= crossroad.GetTrafficLightHandler(0);
        if (related is null)
        {
            Log.Info("TrafficLightCrossroad. Doesn't have a traffic light handler to attach");
            return null;
        }
        if (crossroad.CreateCustomTrafficLightHandler(crossroad.GetNextLightIndex()) is not { } handler)
            return null;
        crossroad.CustomArrowLights.Add(new CustomArrowLightSettings(path)
        {
            currentTrafficLightHandler = handler,
            relatedTrafficLightHandler = related,
            enabledDuration = related.GetStateDuration(LightState.Green),
        });
        return handler;
    }

    /// <summary>Removes the path's arrow. Its group can be destroyed too if nothing else belongs to it.</summary>
    public static void RemovePath(this TrafficLightCrossroad crossroad, Path path, bool destroyHandler)
    {
        if (crossroad.GetCustomLightSettings(path) is not { } arrow)
            return;
        if (destroyHandler && arrow.currentTrafficLightHandler is { IsDestroyed: false, HasAttachedObjects: false } handler)
            crossroad.TryToRemoveTrafficLightHandler(handler, destroy: true);
        crossroad.CustomArrowLights.Remove(arrow);
    }

    // ---- the selected path ----

    /// <summary>
    /// Selects the path to which SourceSelectedNode and SourceSelectedPathIndex refer, also in the piece's generator. Returns false if
    /// there is none.
    /// </summary>
    public static bool SelectCustomLaneLight(this TrafficLightCrossroad crossroad)
    {
        var node = crossroad.TrafficNodes.ElementAtOrDefault(crossroad.SourceSelectedNode);
        crossroad.SelectedPath = node?.GetPathByAbsoluteIndex(crossroad.SourceSelectedPathIndex);
        if (crossroad.SelectedPath is null)
            return false;
        crossroad.Get<RoadSegmentCreator>()?.ForceSelectPath(node, crossroad.SelectedPath);
        return true;
    }

    public static void UnselectPath(this TrafficLightCrossroad crossroad) => crossroad.SelectedPath = null;

    public static void AddCustomLight(this TrafficLightCrossroad crossroad) => crossroad.SelectedPath?.TryToAddCustomLight();

    public static void RemoveSelectedPath(this TrafficLightCrossroad crossroad) =>
        crossroad.SelectedPath?.TryToRemoveCustomLight(userClicked: true);

    public static void TryToAddCustomLight(this Path path)
    {
        if (path.TrafficLightCrossroad?.AddCustomLight(path) is { } handler)
            path.CustomLightHandler = handler;
    }

    public static void TryToRemoveCustomLight(this Path path, bool userClicked)
    {
        if (path.CustomLightHandler is not { TrafficLightCrossroad: { } crossroad })
            return;
        crossroad.RemovePath(path, destroyHandler: userClicked);
        path.CustomLightHandler = null;
    }
}
