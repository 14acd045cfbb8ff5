using Streethaul.Sim;
using Streethaul.Sim.Roads;

namespace Streethaul.Content;

/// <summary>
/// Brings the posts that are shown together with the lights that cars obey, whichever of them comes first. Both come and go while the truck
/// drives: posts near it, lights with the roads of a tile.
/// </summary>
sealed class SignalLights : SceneComponent
{
    /// <summary>Metres between a post and where the roads expect it.</summary>
    const float SamePlace = 0.5f;

    /// <summary>Edge of the cells in which the lights of a tile are found, in metres.</summary>
    const float CellSize = 8;

    readonly Dictionary<TileRoads, ILookup<int, (Vector3 Post, int Light)>> lit = [];
    readonly HashSet<SignalPost> posts = [];

    /// <summary>Posts are switched on first, and put in their place afterwards.</summary>
    readonly List<SignalPost> placedSoon = [];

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
        placedSoon.Add(post);
    }

    public void Remove(SignalPost post)
    {
        posts.Remove(post);
        placedSoon.Remove(post);
        post.Show(0, service);
    }

    protected override void LateFrame()
    {
        foreach (var post in placedSoon)
            Connect(post);
        placedSoon.Clear();
    }

    public void Add(TileRoads roads)
    {
        lit[roads] = LightsOf(roads);
        ConnectAll();
    }

    public void Remove(TileRoads roads)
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
            foreach (var cell in HashMapHelper.GetHashMapPosition9Cells(post with { Y = 0 }, CellSize, SamePlace))
                foreach (var (place, light) in lights[cell])
                    if (Vector3.DistanceSquared(place, post) < SamePlace * SamePlace)
                        return light;
        return 0;
    }

    /// <summary>Each post shows the light of the arm from which drivers look at it.</summary>
    static ILookup<int, (Vector3 Post, int Light)> LightsOf(TileRoads roads)
    {
        var lights = from lit in roads.LitCrosses
                     from post in lit.Cross.Posts
                     let arm = lit.Road.Nodes.MaxBy(node => Vector3.Dot(node.Position - lit.Cross.Center, post.Arm))!
                     select (post.Position, lit.Road.CrossroadID + arm.LightIndex);
        return lights.ToLookup(light => HashMapHelper.GetHashMapPosition(light.Position with { Y = 0 }, CellSize));
    }
}
