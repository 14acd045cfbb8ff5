/*
 * Manages the light groups that a junction keeps in TrafficLightHandlers under their light index.
 * An entry can outlive its object, so GetHandlers and GetTrafficLightHandler pass over destroyed
 * groups. SetSettings creates and activates groups to fit a shared container, while LoopTime and
 * ResetToDefaultTimings write a group's own cycle. Lamps reach their groups through GetFrames,
 * which matches the keys of a light object's frames with the light indices.
 */
namespace Streethaul.Sim.Roads;

/// <summary>The light groups of a junction, with their lamps and cycles.</summary>
public static class CrossroadLights
{
    /// <summary>A group without nodes or lamps.</summary>
    public static readonly Template HandlerTemplate = new("TrafficLightHandler", o => o.Add<TrafficLightHandler>(handler =>
    {
        handler.TrafficLightsParents = o.Scene.Create("TrafficLights", o).Transform;
        handler.PedestrianLightsParents = o.Scene.Create("PedestrianLights", o).Transform;
    }));

    internal static IEnumerable<TrafficLightHandler> GetHandlers(this TrafficLightCrossroad crossroad) =>
        crossroad.TrafficLightHandlers.Values.Where(handler => handler.Exists());

    /// <summary>
    /// Null both for an unknown index and for a destroyed group that is still registered, so
    /// callers can treat the two alike and create a replacement.
    /// </summary>
    public static TrafficLightHandler? GetTrafficLightHandler(this TrafficLightCrossroad crossroad, int index) =>
        crossroad.TrafficLightHandlers.GetValueOrDefault(index) is { IsDestroyed: false } handler ? handler : null;

    public static int HandlerActiveCount(this TrafficLightCrossroad crossroad) =>
        crossroad.GetHandlers().Count(handler => handler.Object.IsActive);

    public static int GetHandlerCount(this TrafficLightCrossroad crossroad) =>
        crossroad.TrafficLightHandlers.Count + (crossroad.GetCustomArrows()?.Length ?? 0);

    public static bool HasNullTrafficLightHandler(this TrafficLightCrossroad crossroad) =>
        crossroad.TrafficLightHandlers.Values.Any(handler => !handler.Exists());

    /// <summary>Creates a group. Returns null if there is no template.</summary>
    public static TrafficLightHandler? CreateCustomTrafficLightHandler(
        this TrafficLightCrossroad crossroad,
        int lightIndex,
        bool autoAddToCrossroad = true)
    {
        if (crossroad.TrafficLightHandlerTemplate is not { } template)
        {
            Log.Info("'TrafficSegmentConfig' or 'TrafficLightHandler' template not found!");
            return null;
        }
        var parent = crossroad.TrafficLightHandlerParent ?? crossroad.Transform;
        // The template's object must carry a TrafficLightHandler.
        var handler = crossroad.Object.Scene.Create(template, parent.Object).Get<TrafficLightHandler>()!;
        handler.Object.Name = $"{template.Name}{lightIndex}";
        handler.RelatedLightIndex = lightIndex;
        handler.TrafficLightCrossroad = crossroad;
        // This replaces an entry that already has the index. Without it the group knows its
        // junction and index, but lookups through the junction don't find it.
        if (autoAddToCrossroad)
            crossroad.TrafficLightHandlers[lightIndex] = handler;
        return handler;
    }

    /// <summary>The group gets the next free number.</summary>
    public static void AddCustomTrafficLightHandler(this TrafficLightCrossroad crossroad) =>
        crossroad.CreateCustomTrafficLightHandler(crossroad.GetNextLightIndex());

    /// <summary>
    /// Counts on from the highest index and leaves gaps unused: 0, 1 and 4 give 5. Without groups
    /// the default of -1 gives 0. Destroyed groups that are still registered count too.
    /// </summary>
    internal static int GetNextLightIndex(this TrafficLightCrossroad crossroad) =>
        crossroad.TrafficLightHandlers.Keys.DefaultIfEmpty(-1).Max() + 1;

    public static void TryToRemoveTrafficLightHandler(this TrafficLightCrossroad crossroad, TrafficLightHandler handler, bool destroy)
    {
        // Another group may be registered under the same index by now, so the entry is removed
        // only if it holds this very group. The object is destroyed in either case if asked for.
        if (crossroad.TrafficLightHandlers.GetValueOrDefault(handler.RelatedLightIndex) == handler)
            crossroad.TrafficLightHandlers.Remove(handler.RelatedLightIndex);
        if (destroy)
            handler.Object.DestroyNow();
    }

    public static void ClearHandlers(this TrafficLightCrossroad crossroad)
    {
        foreach (var handler in crossroad.GetHandlers())
            handler.Clear();
    }

    // ---- lamps ----

    public static void ClearLights(this TrafficLightCrossroad crossroad, bool includeCustom)
    {
        foreach (var handler in crossroad.GetHandlers())
        {
            // Custom lamps are kept in a list of their own, so they can survive when the child
            // lamps are collected anew.
            handler.childLights.Clear();
            if (includeCustom)
                handler.customLights.Clear();
        }
    }

    public static void ClearNullLights(this TrafficLightCrossroad crossroad)
    {
        foreach (var handler in crossroad.GetHandlers())
            handler.ClearNullLights();
    }

    public static void AddChildLight(this TrafficLightCrossroad crossroad, TrafficLightObject lightObject)
    {
        foreach (var (handler, frame) in GetFrames(crossroad, lightObject))
            handler.AddChildTrafficLight(frame);
        // The lamp is tied to the junction even if none of its frames found a group.
        lightObject.AssignCrossRoad(crossroad);
    }

    public static void AddCustomLight(this TrafficLightCrossroad crossroad, TrafficLightObject lightObject)
    {
        foreach (var (handler, frame) in GetFrames(crossroad, lightObject))
            handler.AddCustomTrafficLight(frame);
        lightObject.AssignCrossRoad(crossroad);
    }

    /// <summary>
    /// Pairs each existing frame with the group whose index is the frame's key, and drops frames
    /// without such a group. The pairs are collected in an array first, so the light object is read
    /// completely before a group changes.
    /// </summary>
    static (TrafficLightHandler, TrafficLightFrameBase)[] GetFrames(TrafficLightCrossroad crossroad, TrafficLightObject lightObject) =>
    [
        .. from entry in lightObject.TrafficLightFrames
           let handler = crossroad.GetTrafficLightHandler(entry.Key)
           where handler is not null
           from frame in entry.Value.TrafficLightFrames
           where frame.Exists()
           select (handler, frame),
    ];

    // ---- cycles ----

    public static float GetTotalCycleTime(this TrafficLightCrossroad crossroad, int index) =>
        crossroad.GetTrafficLightHandler(index)?.GetTotalLightCycleTime() ?? 0;

    /// <summary>
    /// DefaultIfEmpty supplies a 0 for a junction without groups, where Max would otherwise throw.
    /// </summary>
    public static float GetMaxTotalCycleTime(this TrafficLightCrossroad crossroad) =>
        crossroad.GetHandlers().Select(handler => handler.GetTotalLightCycleTime()).DefaultIfEmpty().Max();

    /// <summary>
    /// Gives the junction an active group for each shared cycle, in addition to its arrows, and sets the lights of its crosswalks. Does
    /// nothing if <paramref name="syncHandlers"/> is false.
    /// </summary>
    public static void SetSettings(this TrafficLightCrossroad crossroad, SharedLightStateContainer container, bool syncHandlers)
    {
        if (!syncHandlers)
            return;
        // Missing groups are created before the loop below, because creating one adds to the
        // dictionary that the loop walks through. Destroyed groups are replaced here as well.
        for (var i = 0; i < container.LightCount; i++)
            if (crossroad.GetTrafficLightHandler(i) is null)
                crossroad.CreateCustomTrafficLightHandler(i);
        // Surplus groups are only deactivated, so they keep their lamps and timings. With two
        // shared cycles and groups 0 to 3, of which 3 belongs to an arrow, groups 0, 1 and 3 are
        // active and 2 is not.
        foreach (var (index, handler) in crossroad.TrafficLightHandlers)
            if (handler.Exists())
                handler.Object.SetActive(index < container.LightCount || crossroad.IsArrowLight(handler));
        foreach (var node in crossroad.TrafficNodes)
            crossroad.InitializeTrafficNodeCrosswalk(node);
    }

    /// <summary>
    /// Gives a group the cycle of another one, shifted by half a cycle plus the offset in seconds. It takes effect only in a junction with
    /// its own cycles.
    /// </summary>
    public static bool LoopTime(
        this TrafficLightCrossroad crossroad,
        int selectedIndexList,
        int sourceDataIndex,
        float customTimeOffset = 0)
    {
        if (crossroad.GetTrafficLightHandler(selectedIndexList) is not { } target
            || crossroad.GetTrafficLightHandler(sourceDataIndex) is not { } source)
        {
            Log.Info($"TrafficLightHandler Index {sourceDataIndex} not found");
            return false;
        }
        // For green 20, yellow 5 and red 25 the cycle takes 50 seconds and the offset is 25
        // without a custom one. That is just where yellow ends, so the result is red 25, green 20,
        // yellow 5.
        var offset = source.GetTotalLightCycleTime() * 0.5f + customTimeOffset;
        // A source without states gives null or an empty list; the target then keeps the cycle it
        // has.
        if (TrafficLightTimingUtils.GetLightStatesWithTimeOffset(source.LightStates, offset) is not { Count: > 0 } rotated)
        {
            Log.Info($"TrafficLightHandler Index {sourceDataIndex} looped states not found");
            return false;
        }
        // The rotated cycle is a new list, so the source's own list stays as it was, even if
        // source and target are the same group.
        target.lightStates = rotated;
        return true;
    }

    /// <summary>Gives each group its own copy of its shared cycle.</summary>
    public static void ResetToDefaultTimings(this TrafficLightCrossroad crossroad)
    {
        if (crossroad.SharedStateContainer is not { } container)
            return;
        // Groups with an index of LightCount or above keep their cycles. A missing group is
        // logged, and the others are still reset.
        for (var i = 0; i < container.LightCount; i++)
        {
            if (crossroad.GetTrafficLightHandler(i) is { } handler)
                handler.lightStates = [.. container.GetStates(i)!];
            else
                Log.Error($"Traffic Light [{i}] handler doesn't exist");
        }
    }
}
