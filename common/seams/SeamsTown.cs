using System.Numerics;
using Streethaul.App;
using Streethaul.Content;
using Streethaul.Content.Samples;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Shell;
using Streethaul.Sim;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Samples;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Common;

/// <summary>A scene that runs without a window, and in the same manner each time with the same seed.</summary>
sealed class SeamsTown : IDisposable
{
    const float FrameSeconds = 0.02f;
    const int PlayerHealth = 1_000_000; // so much that the player survives even a long frame in the middle of the street

    /// <summary>An offset in metres that takes the player to where no officer sees him.</summary>
    static readonly Vector3 farAway = new(0, 100, 0);

    readonly string folder = Directory.CreateTempSubdirectory("streethaul-bench").FullName;
    readonly List<(double Time, Action Act)> later = [];
    readonly string scene, townsName;
    readonly Vector3 playersPlace;
    PlayerActorTracker? player;

    public SeamsTown(string scene, int seed)
    {
        Log.Written += static (_, _) => { }; // errors are counted, not written out each frame
        this.scene = scene;
        Random = new Random(seed);
        Host = new Host { Random = new SeededRandom(seed), IsRepeatable = true };
        Host.SetService(new PersistentFolder(folder));
        VisibleWorld.Of(Host).WindowSize = new(1280, 720);
        StartScenes.Define(Host);
        Servers.Connect(Host);
        Fonts.Load(Host);
        Faults = new Faults(() => Seconds, Describe, (kind, who) => ShownOnPurpose.Includes(scene, kind, PlaceOrNull(who)));
        Load(scene);
        StepUntilCityRuns();
        townsName = Host.ActiveScene!.Name;
        // A drive would end with its job, so the job gets unlimited time.
        MissionVisualizationManager.instance?.SetMissionTimer(int.MaxValue);
        player = Host.FindAll<PlayerActorTracker>().FirstOrDefault();
        playersPlace = player?.Actor?.Transform.Position ?? default;
        Orders = new SeamsOrders(this);
    }

    public Host Host { get; }

    /// <summary>Random numbers for what is done to the town. They don't depend on how many the town itself uses.</summary>
    public Random Random { get; }
    public Faults Faults { get; }
    public History History { get; } = new();
    public SeamsOrders Orders { get; }
    public EntityManager Entities => Host.EntityWorld!.Entities;
    public double Seconds => Host.Time.Now;

    /// <summary>The point around which cars and people exist.</summary>
    public Transform Eye => Host.FindAll<CullPointRuntimeAuthoring>().FirstOrDefault()?.Transform ?? Camera.Main!.Transform;

    public Entity[] People => Entities.Query().Present<PedestrianMovementSettings>().ToArray();

    /// <summary>All cars without their trailers and wagons.</summary>
    public Entity[] Cars => Entities.Query().All<TrafficTag, TrafficStateComponent, LocalTransform>().Absent<TrailerEntityTag>().ToArray();

    /// <summary>Whether the scene is a sample game with a player. Its camera has to stay with him, or he would lose his car.</summary>
    public bool HasPlayer => player is not null;

    // While the camera or the truck is away, it isn't moved again, or it would later return to the wrong place.
    public bool IsEyeAway { get; set; }
    public bool IsTruckAway { get; set; }

    /// <summary>Whether the person was knocked down and hasn't got up yet.</summary>
    public bool IsDown(Entity person) => Entities.Has<TemporaryRagdollTag>(person) && Entities.IsEnabled<TemporaryRagdollTag>(person);

    public bool IsDead(Entity person) => Entities.Has<AliveTag>(person) && !Entities.IsEnabled<AliveTag>(person);

    /// <summary>Whether the person lies on the ground, is dead, or was taken over by the game.</summary>
    public bool IsLedByOthers(Entity person) =>
        IsDown(person)
        || IsDead(person)
        || Entities.Has<PedestrianInteractUtils.PedestrianInteractTempInfo>(person)
        || Entities.Has<CustomRuntimeNpcTag>(person) && Entities.IsEnabled<CustomRuntimeNpcTag>(person);

    /// <summary>Whether the car has a driver, or is parked and will get one. Cars that the player has left don't drive off.</summary>
    public static bool IsTraffic(EntityManager entities, Entity one) =>
        entities.TryRead(one, out TrafficStateComponent state)
        && (entities.IsEnabled<HasDriverTag>(one) || state.HasIdleState(TrafficIdleState.Parking));

    public Vector3 PlaceOf(Entity one) => Entities.Read<LocalTransform>(one).Position;

    Vector3? PlaceOrNull(Entity one) => Entities.TryRead(one, out LocalTransform at) ? at.Position : null;

    string Describe(Entity who, string detail)
    {
        var text = who == Entity.Null ? detail : $"{EntityText.Of(Entities, who)} {detail}";
        return History.Count == 0 ? text : $"{text}{Faults.Indent}before: {History.Of(who)}";
    }

    /// <summary>
    /// Loads the scene. The road editor has a city only while one drives, so it is switched to driving. ROADS names the file of a saved
    /// road network for it, instead of the editor's first one.
    /// </summary>
    void Load(string scene)
    {
        if (scene == RoadEditorScene.Name && Environment.GetEnvironmentVariable("ROADS") is { } roads)
            EditorSession.Of(Host).SaveStep(File.ReadAllText(roads));
        Host.Load(scene);
        if (scene != RoadEditorScene.Name)
            return;
        EditorSession.Of(Host).IsDriving = true;
        Host.Load(scene);
    }

    void StepUntilCityRuns()
    {
        const double untilBootstrap = 10, untilCity = 120;
        var begun = Seconds;
        while (true)
        {
            Host.Step(FrameSeconds);
            var bootstrap = Host.FindAll<SimulationBootstrap>().FirstOrDefault();
            if (bootstrap is { Progress: >= 1 })
                return;
            if (bootstrap is null && Seconds - begun > untilBootstrap)
                throw new NoCityException();
            if (Seconds - begun > untilCity)
                throw new InvalidOperationException("The scene's city doesn't start.");
        }
    }

    public void Step(float seconds = FrameSeconds)
    {
        // The scene would end with the player's death, so he is healed in each frame.
        player?.Actor?.Get<NpcBehaviourBase>()?.SetHealth(PlayerHealth);
        Host.Step(seconds);
        if (Host.EntityWorld is null)
            throw new InvalidOperationException($"The scene has ended at {Seconds:0} s. {History.Of(Entity.Null)}");
        for (var i = later.Count - 1; i >= 0; i--)
            if (Seconds >= later[i].Time)
                DoLater(i);
    }

    /// <summary>Runs this action after some seconds, for example to undo something that was done to the town.</summary>
    public void After(float seconds, Action act) => later.Add((Seconds + seconds, act));

    void DoLater(int i)
    {
        var act = later[i].Act;
        later.RemoveAt(i);
        act();
    }

    public void EndDisturbances()
    {
        while (later.Count > 0)
            DoLater(later.Count - 1);
        Orders.ReleaseAll();
        if (Host.ActiveScene!.Name != townsName)
            ReturnToScene();
        if (player is null)
            return;
        // Police cars would stand round the player in the street for good.
        foreach (var chase in Host.FindAll<ChaserController>().ToArray())
            chase.StopChasingImmediate();
        // Officers shoot at the player as long as they see him, and the cars behind them would wait for the end of the fight.
        Move(player, playersPlace + farAway);
        ClearPlace(playersPlace);
        Step();
        Move(player, IsOnFoot(player) ? PavementNear(playersPlace) : playersPlace);
    }

    static bool IsOnFoot(PlayerActorTracker player) => player.Actor?.Get<CharacterController>() is not null;

    /// <summary>If the player has started in a car, his place is in the street, and cars would wait for him if he stood there.</summary>
    Vector3 PavementNear(Vector3 place) =>
        Entities.Query().Present<NodeSettingsComponent, LocalToWorld>().ToArray()
            .Where(node => Entities.Read<NodeSettingsComponent>(node).NodeType == PedestrianNodeType.Default)
            .Select(node => Entities.Read<LocalToWorld>(node).Position)
            .MinBy(node => Vector3.Distance(node, place));

    /// <summary>Returns to the scene after the player has gone through a door into another town.</summary>
    void ReturnToScene()
    {
        Load(scene);
        StepUntilCityRuns();
        player = Host.FindAll<PlayerActorTracker>().FirstOrDefault();
    }

    /// <summary>
    /// Moves the player, his mates, and the car in which he may sit, with its trailer. Cars would wait for them if they stood in the
    /// street. The camera moves with them: it follows smoothly, and he would lose a car that is far away from it.
    /// </summary>
    void Move(PlayerActorTracker player, Vector3 place)
    {
        Eye.Position += place - (player.Actor?.Transform.Position ?? place);
        foreach (var mate in Entities.Query().All<PlayerMobNpcComponent, LocalTransform>().ToArray())
            Entities.Write<LocalTransform>(mate).Position = place;
        foreach (var car in Entities.Query().All<CarTag, PlayerTag, LocalTransform>().ToArray())
            MoveWithTrailer(car, place - PlaceOf(car));
        if (IsOnFoot(player))
            player.Actor!.Transform.Position = place;
        else if (Entities.Has<LocalTransform>(player.PlayerEntity))
            Entities.Write<LocalTransform>(player.PlayerEntity).Position = place;
    }

    /// <summary>Removes the cars at a place to which the player's vehicle returns. Otherwise it would land on them.</summary>
    public void ClearPlace(Vector3 place)
    {
        const float room = 9; // metres
        foreach (var car in Entities.Query().All<CarTag, LocalTransform>().Present<PooledEventTag>().None<PlayerTag>().ToArray())
            if (Vector3.Distance(PlaceOf(car), place) < room)
                PoolEntityUtils.DestroyEntity(Entities, car);
    }

    void MoveWithTrailer(Entity car, Vector3 offset)
    {
        var trailers = Entities.Query().All<TrailerDataComponent, LocalTransform>().ToArray()
            .Where(trailer => Entities.Read<TrailerDataComponent>(trailer).Owner == car);
        foreach (var part in trailers.Append(car))
            if (Entities.TryRead(part, out CarEntityAdapterRef hull) && hull.GetValue()?.rb is { } body)
                body.Place(body.Position + offset, body.Rotation);
            else
                Entities.Write<LocalTransform>(part).Position += offset;
    }

    public T Pick<T>(IReadOnlyList<T> all) => all[Random.Next(all.Count)];

    public void Dispose()
    {
        Host.Dispose();
        Directory.Delete(folder, recursive: true);
    }
}

/// <summary>The scene has no city that could be watched.</summary>
sealed class NoCityException : Exception;
