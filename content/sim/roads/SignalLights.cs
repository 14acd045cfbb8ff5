using Streethaul.Sim;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Roads.Runtime;
using Streethaul.Util;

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

    readonly Dictionary<MapTileRoads, ILookup<int, (Vector3 Post, PostLights Lights)>> lit = [];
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
        post.Show(default, service);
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

    void Connect(SignalPost post) => post.Show(LightsAt(post.Transform.Position), service);

    PostLights LightsAt(Vector3 post)
    {
        foreach (var tile in lit.Values)
            foreach (var cell in HashMapHelper.GetHashMapPosition9Cells(post with { Y = 0 }, CellSize, MatchDistance))
                foreach (var (place, lights) in tile[cell])
                    if (Vector3.DistanceSquared(place, post) < MatchDistance * MatchDistance)
                        return lights;
        return default;
    }

    /// <summary>
    /// Returns the lights for each post: that of its own arm, and that of the arm to the right of it, from which the post stands on the far
    /// right.
    /// </summary>
    static ILookup<int, (Vector3 Post, PostLights Lights)> LightsOf(MapTileRoads roads)
    {
        var lights = from lit in roads.LitCrosses
                     from post in lit.Cross.Posts
                     select (post.Position, new PostLights(LightOf(lit, post.Arm), LightOf(lit, post.Arm.RotateClockwise())));
        return lights.ToLookup(post => HashMapHelper.GetHashMapPosition(post.Position with { Y = 0 }, CellSize));
    }

    /// <param name="arm">The direction from the junction into the street whose drivers obey the light.</param>
    static int LightOf((SignalJunction Cross, RuntimeSegmentCustom Road) lit, Vector3 arm) =>
        lit.Road.CrossroadID + lit.Road.Nodes.MaxBy(node => Vector3.Dot(node.Position - lit.Cross.Center, arm))!.LightIndex;
}
