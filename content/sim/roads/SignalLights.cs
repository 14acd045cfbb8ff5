using Streethaul.Sim;
using Streethaul.Sim.Roads;

namespace Streethaul.Content;

/// <summary>
/// Connects the visible traffic light posts with the lights that cars obey. Posts are added and removed near the truck, and lights with the
/// roads of a tile, in any order.
/// </summary>
sealed class SignalLights : SceneComponent
{
    /// <summary>Distance in metres within which a post and a light belong together.</summary>
    const float MatchDistance = 0.5f;

    /// <summary>Size in metres of the cells by which the lights of a tile are found.</summary>
    const float CellSize = 8;

    readonly Dictionary<MapTileRoads, ILookup<int, (Vector3 Post, int Light)>> lit = [];
    readonly HashSet<SignalPost> posts = [];

    /// <summary>
    /// Posts that were just activated. They get their position only afterwards, so they are connected at the end of the frame.
    /// </summary>
    readonly List<SignalPost> newPosts = [];

    public TrafficLightHybridService service = null!;

    protected override void Wake() => Host.SetService(this);

    protected override void Removed()
    {
        if (Host.Service<SignalLights>() == this)
            Host.SetService<SignalLights>(null);
    }

    public void Add(SignalPost post)
    {
        posts.Add(post);
        newPosts.Add(post);
    }

    public void Remove(SignalPost post)
    {
        posts.Remove(post);
        newPosts.Remove(post);
        post.Show(0, service);
    }

    protected override void LateFrame()
    {
        foreach (var post in newPosts)
            Connect(post);
        newPosts.Clear();
    }

    public void Add(MapTileRoads roads)
    {
        lit[roads] = LightsOf(roads);
        ConnectAll();
    }

    public void Remove(MapTileRoads roads)
    {
        if (lit.Remove(roads))
            ConnectAll();
    }

    void ConnectAll()
    {
        foreach (var post in posts)
            Connect(post);
    }

    void Connect(SignalPost post) => post.Show(LightAt(post.Transform.Position), service);

    int LightAt(Vector3 post)
    {
        foreach (var lights in lit.Values)
            foreach (var cell in HashMapHelper.GetHashMapPosition9Cells(post with { Y = 0 }, CellSize, MatchDistance))
                foreach (var (place, light) in lights[cell])
                    if (Vector3.DistanceSquared(place, post) < MatchDistance * MatchDistance)
                        return light;
        return 0;
    }

    /// <summary>Returns the light for each post. It is that of the arm on which drivers face the post.</summary>
    static ILookup<int, (Vector3 Post, int Light)> LightsOf(MapTileRoads roads)
    {
        var lights = from lit in roads.LitCrosses
                     from post in lit.Cross.Posts
                     let arm = lit.Road.Nodes.MaxBy(node => Vector3.Dot(node.Position - lit.Cross.Center, post.Arm))!
                     select (post.Position, lit.Road.CrossroadID + arm.LightIndex);
        return lights.ToLookup(light => HashMapHelper.GetHashMapPosition(light.Position with { Y = 0 }, CellSize));
    }
}
