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

    readonly Dictionary<TileRoads, List<(Vector3 Post, int Light)>> lit = [];
    readonly HashSet<SignalPost> posts = [];

    /// <summary>Posts are switched on first, and put in their place afterwards.</summary>
    readonly List<SignalPost> placedSoon = [];

    public TrafficLightHybridService service = null!;

    protected override void Wake() => Host.SetService(this);

    protected override void Removed()
    {
        if (Host.Service<SignalLights>() == this) Host.SetService<SignalLights>(null);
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
        foreach (var post in placedSoon) Connect(post);
        placedSoon.Clear();
    }

    public void Add(TileRoads roads)
    {
        lit[roads] = LightsOf(roads);
        ConnectAll();
    }

    public void Remove(TileRoads roads)
    {
        if (lit.Remove(roads)) ConnectAll();
    }

    void ConnectAll()
    {
        foreach (var post in posts) Connect(post);
    }

    void Connect(SignalPost post) => post.Show(LightAt(post.Transform.Position), service);

    int LightAt(Vector3 post)
    {
        foreach (var lights in lit.Values)
            foreach (var (place, light) in lights)
                if (Vector3.DistanceSquared(place, post) < SamePlace * SamePlace) return light;
        return 0;
    }

    static List<(Vector3 Post, int Light)> LightsOf(TileRoads roads)
    {
        var crossroads = roads.Pieces.FindAll(piece => piece.TrafficLightEnabled);
        var lights = new List<(Vector3, int)>();
        foreach (var cross in roads.SignalCrosses)
            if (crossroads.Find(piece => StreetRoads.IsAt(piece, cross)) is { } crossroad)
                foreach (var post in cross.Posts)
                    lights.Add((post.Position, crossroad.CrossroadID + crossroad.Nodes.MaxBy(node => Vector3.Dot(node.Position - cross.Center, post.Arm))!.LightIndex));
        return lights;
    }
}
