/*
 * Keeps four stacks of reusable records, one for each kind, topped up to fixed capacities by the
 * constructor and by later calls of Fill. A builder pops records and fills them in; RecycleSegment
 * later resets a piece's parts and pushes them back, while the single push methods leave most of
 * the resetting to the caller. An empty stack doesn't stop a build: the pop logs an error and
 * allocates a new record.
 */
namespace Streethaul.Sim.Roads.Runtime;

/// <summary>
/// Stores unused records of road pieces, paths and nodes, so that the roads of a tile can be built without allocating. Serves one thread at
/// a time.
/// </summary>
public sealed class RuntimeGenerationPool
{
    readonly int pathCapacity, pedestrianNodeCapacity, trafficNodeCapacity, segmentCapacity;
    readonly Stack<PathData> paths = [];
    readonly Stack<PedestrianNodeData> pedestrianNodes = [];
    readonly Stack<TrafficNodeData> trafficNodes = [];
    readonly Stack<RuntimeSegmentCustom> segments = [];

    public RuntimeGenerationPool(int pathCapacity, int pedestrianNodeCapacity, int trafficNodeCapacity, int segmentCapacity)
    {
        this.pathCapacity = pathCapacity;
        this.pedestrianNodeCapacity = pedestrianNodeCapacity;
        this.trafficNodeCapacity = trafficNodeCapacity;
        this.segmentCapacity = segmentCapacity;
        Fill();
    }

    /// <summary>Replaces records that were never returned, for example because a build has failed.</summary>
    public void Fill()
    {
        Fill(paths, pathCapacity);
        Fill(pedestrianNodes, pedestrianNodeCapacity);
        Fill(trafficNodes, trafficNodeCapacity);
        Fill(segments, segmentCapacity);
    }

    public PathData PopPath() => Pop(paths, "_pathPool");
    public PedestrianNodeData PopPedestrianNode() => Pop(pedestrianNodes, "_pedestrianNodePool");
    public TrafficNodeData PopTrafficNode() => Pop(trafficNodes, "_trafficNodeDataPool");
    public RuntimeSegmentCustom PopSegment() => Pop(segments, "_segmentPool");

    public void PushPath(PathData? path)
    {
        // Only the waypoints are emptied here, and their list keeps its capacity for the next use.
        // Other fields, such as the lane indexes, keep their values unless the caller has called
        // Clear on the path.
        path?.Waypoints.Clear();
        Push(paths, path);
    }

    public void PushPedestrianNode(PedestrianNodeData? node) => Push(pedestrianNodes, node);
    public void PushTrafficNode(TrafficNodeData? node) => Push(trafficNodes, node);
    public void PushSegment(RuntimeSegmentCustom? segment) => Push(segments, segment);

    /// <summary>Takes back a road piece with all its records, or only its paths and pedestrian nodes.</summary>
    public void RecycleSegment(RuntimeSegmentCustom segment, bool onlyInternalObjects)
    {
        foreach (var path in segment.AllPaths)
        {
            path.Clear();
            PushPath(path);
        }
        foreach (var node in segment.PedestrianNodes)
        {
            node.Clear();
            PushPedestrianNode(node);
        }
        if (onlyInternalObjects)
        {
            // The traffic nodes stay in the piece with empty path ranges and no crosswalk nodes,
            // so they don't refer to records that the pool may hand out again.
            segment.ForgetInternalObjects();
            return;
        }
        foreach (var node in segment.Nodes)
        {
            node.Clear();
            PushTrafficNode(node);
        }
        segment.Clear();
        PushSegment(segment);
    }

    public void Clear()
    {
        paths.Clear();
        pedestrianNodes.Clear();
        trafficNodes.Clear();
        segments.Clear();
    }

    static void Fill<T>(Stack<T> stack, int capacity) where T : new()
    {
        // Only tops up: with a capacity of 100 and 97 records left it adds 3, and a stack that
        // holds more than its capacity stays as it is.
        while (stack.Count < capacity)
            stack.Push(new T());
    }

    static T Pop<T>(Stack<T> stack, string name) where T : new()
    {
        if (stack.TryPop(out var record))
            return record;
        Log.Error($"RuntimeGenerationPool: {name} is completely exhausted! Returning a new fallback instance.");
        return new T();
    }

    static void Push<T>(Stack<T> stack, T? record) where T : class
    {
        // Duplicates aren't detected: a record pushed twice would be popped twice, and two owners
        // would then write to the same object.
        if (record is not null)
            stack.Push(record);
    }
}
