namespace Streethaul.Sim.Roads;

/// <summary>Assigns a light post to a junction, and its frames to the light groups whose states they show.</summary>
public static class TrafficLightBinding
{
    const float AlongRoad = 0.6f;

    /// <summary>Null removes the assignment. Of a junction in another scene, only the id is stored.</summary>
    public static void AssignCrossRoad(this TrafficLightObject post, TrafficLightCrossroad? crossroad, bool reparent = false)
    {
        if (post.TrafficLightCrossroad != crossroad)
            post.TrafficLightCrossroad = crossroad?.Object.Scene == post.Object.Scene ? crossroad : null;
        if (crossroad is null)
        {
            post.connectedId = 0;
            return;
        }
        post.RebindCrossroad(crossroad);
        if (reparent && crossroad.TrafficLightParent is { } parent)
            post.Transform.SetParent(parent);
    }

    /// <summary>Updates the stored id of the junction. Returns false if it hasn't changed.</summary>
    public static bool RebindCrossroad(this TrafficLightObject post, TrafficLightCrossroad? crossroad)
    {
        if (crossroad is null || crossroad.UniqueId == post.connectedId)
            return false;
        post.connectedId = crossroad.UniqueId;
        return true;
    }

    public static bool RebindCrossroad(this TrafficLightObject post) => post.RebindCrossroad(post.TrafficLightCrossroad);

    /// <summary>
    /// Makes the post show the lights of a traffic node. If the post has several groups, the frames that face
    /// along the node's road show the node's group, and the others show that of the crossing road.
    /// </summary>
    public static void AssignRoadObject(this TrafficLightObject post, TrafficNode? trafficNode, bool reparent = false)
    {
        if (trafficNode is null)
            throw new ArgumentException("TrafficNode is null");
        if (trafficNode.TrafficLightCrossroad is not { } crossroad)
            throw new ArgumentException("TrafficLightCrossroad is null");
        post.UnbindHandler(crossroad);
        post.AssignCrossRoad(crossroad, reparent);
        if (post.FrameCount == 1)
        {
            if (trafficNode.TrafficLightHandler is not { } handler)
                return;
            post.SetFrameIndex(handler.RelatedLightIndex);
            post.RebindHandler(handler);
            return;
        }
        SortFrames(post, trafficNode);
        foreach (var index in post.GetLightIndexes())
            if (crossroad.GetTrafficLightHandler(index) is { } handler)
                post.RebindHandler(handler);
    }

    static void SortFrames(TrafficLightObject post, TrafficNode trafficNode)
    {
        var own = trafficNode.TrafficLightHandler?.RelatedLightIndex ?? 0;
        TrafficLightFrameBase[] frames = [.. post.TrafficLightFrames.Values.SelectMany(data => data.TrafficLightFrames)];
        post.TrafficLightFrames.Clear();
        foreach (var frame in frames)
        {
            var axis = frame.IndexDirection.Z != 0 ? trafficNode.Transform.Forward : trafficNode.Transform.Right;
            var facesAlongRoad = MathF.Abs(Vector3.Dot(frame.Transform.Forward, axis)) > AlongRoad;
            post.AddFrame(facesAlongRoad ? own : (own + 1) % 2, frame);
        }
    }

    /// <summary>Makes a post with one group show the light of a pedestrian node.</summary>
    public static void AssignRoadObject(this TrafficLightObject post, PedestrianNode? pedestrianNode, bool reparent = false)
    {
        if (pedestrianNode is null)
            throw new ArgumentException("PedestrianNode is null");
        if (pedestrianNode.RelatedTrafficLightHandler is not { } handler)
            throw new ArgumentException("RelatedTrafficLightHandler is null");
        if (handler.TrafficLightCrossroad is not { } crossroad)
            throw new ArgumentException("RelatedTrafficLightHandler contains TrafficLightCrossroad null");
        post.UnbindHandler(crossroad);
        post.AssignCrossRoad(crossroad, reparent);
        post.SetFrameIndex(handler.RelatedLightIndex);
        post.RebindHandler(handler);
    }

    public static void UnbindHandler(this TrafficLightObject post, TrafficLightCrossroad crossroad)
    {
        foreach (var (index, data) in post.TrafficLightFrames)
            if (crossroad.GetTrafficLightHandler(index) is { } handler)
                foreach (var frame in data.TrafficLightFrames)
                    handler.RemoveTrafficLight(frame);
    }

    public static void RebindHandler(this TrafficLightObject post, TrafficLightHandler handler)
    {
        foreach (var frame in post.GetLightFrames(handler.RelatedLightIndex)?.Where(static frame => frame.Exists()) ?? [])
            handler.AddCustomTrafficLight(frame);
    }
}
