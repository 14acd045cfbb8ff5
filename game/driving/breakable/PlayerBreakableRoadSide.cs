using System.Numerics;

namespace Streethaul.Driving;

/// <summary>
/// Lets the truck knock over the breakable props beside its route. Only props near the truck are armed, which means that they have a
/// physics body. A few are armed or disarmed in each frame.
/// </summary>
public sealed class PlayerBreakableRoadSide : PlayerBehavior
{
    public Transform playerTransform = null!;
    public BreakablePropSettings settings = null!;

    /// <summary>Props are armed up to this many metres ahead of the truck, measured along the route.</summary>
    public float armAhead = 120;

    /// <summary>Props stay armed up to this many metres behind the truck, measured along the route.</summary>
    public float keepBehind = 30;
    public int armChangesPerFrame = 4;

    /// <summary>Seconds between two searches for the truck's place on the route.</summary>
    public float segmentCheckInterval = 0.2f;
    public bool initialized;

    /// <summary>
    /// Set it for a city whose tiles load during the drive. Nobody has assigned the props of such tiles to the route yet, so it is done
    /// here.
    /// </summary>
    public bool takesNewTiles;

    readonly RouteLeg?[] legs = new RouteLeg?[2];
    readonly Queue<SpawnPositionFeature> toArm = new(), toDisarm = new();

    /// <summary>The props near the truck: they are armed, or will be soon.</summary>
    HashSet<SpawnPositionFeature> wanted = [];

    /// <summary>Each check fills this set, compares it with <see cref="wanted"/>, and then swaps the two.</summary>
    HashSet<SpawnPositionFeature> nextWanted = [];

    RouteLeg? currentLeg;
    BreakablesOfNewTiles? newTiles;
    float sinceCheck;
    bool hasNewProps;

    public PlayerBreakableRoadSide() => playerBehavior = ePlayerBehaviors.BreakableRoadSide;

    public override void Toggle(bool on)
    {
        Enabled = isOn = on;
        if (on && !initialized)
            Initialize();
        if (!on)
            DisarmAll();
    }

    protected override void Removed()
    {
        newTiles?.Dispose();
        if (initialized && BreakablePropSettings.Active == settings)
            BreakablePropSettings.Active = null;
    }

    void Initialize()
    {
        initialized = true;
        BreakablePropSettings.Active = settings;
        var data = TileRoutineData.RouteCoordinateData;
        legs[(int)eRouteLeg.SpawnToPickup] = CreateLeg(data, data.spawnToPickupRoute);
        legs[(int)eRouteLeg.PickupToDestination] = CreateLeg(data, data.pickupToDestinationRoute);
        if (takesNewTiles)
            newTiles = new(legs, settings);
        else
            TileData.ForAllTiles(AddPrepared);
    }

    void AddPrepared(Tile tile)
    {
        foreach (var segment in tile.GetFeatures<RouteSegmentRoadSideFeature>(RouteSegmentRoadSideFeature.Slot) ?? [])
            legs[(int)segment.leg]?.Add(segment);
    }

    static RouteLeg? CreateLeg(RouteCoordinateData data, Vector2d[]? route) => route is not { Length: > 1 } ? null
        : new(Game.Instance.simulationOperations.Simulation_TranslateCoordinatesToWorld(route, data.referencePoint));

    protected override void EachFrame()
    {
        hasNewProps |= newTiles?.HandleNext() == true;
        sinceCheck += Host.Time.Delta;
        if (sinceCheck >= segmentCheckInterval)
        {
            sinceCheck = 0;
            UpdateSegment();
        }
        ProcessQueues();
    }

    void UpdateSegment()
    {
        var leg = Game.Instance.Player.playerCacheData.currentMissionState switch
        {
            eMissionState.SpawnToPickup => legs[(int)eRouteLeg.SpawnToPickup],
            eMissionState.PickupToDestination => legs[(int)eRouteLeg.PickupToDestination],
            _ => null,
        };
        var isNewLeg = leg != currentLeg;
        currentLeg = leg;
        if (leg is null)
            DisarmAll();
        else if (leg.Follow(playerTransform.Position) || isNewLeg || hasNewProps)
            UpdateNearProps(leg);
        hasNewProps = false;
    }

    void UpdateNearProps(RouteLeg leg)
    {
        nextWanted.Clear();
        leg.Collect(keepBehind, armAhead, nextWanted);
        nextWanted.RemoveWhere(prop => !settings.TryGetProfile(prop.spawnClass, out _));
        foreach (var prop in wanted)
            if (!nextWanted.Contains(prop))
                toDisarm.Enqueue(prop);
        foreach (var prop in nextWanted)
            if (!wanted.Contains(prop))
                toArm.Enqueue(prop);
        (wanted, nextWanted) = (nextWanted, wanted);
    }

    void DisarmAll()
    {
        foreach (var prop in wanted)
            toDisarm.Enqueue(prop);
        wanted.Clear();
    }

    /// <summary>A prop that has no scene object yet stays in the queue and is tried again in the next frame.</summary>
    void ProcessQueues()
    {
        var changesLeft = armChangesPerFrame;
        while (changesLeft > 0 && toDisarm.TryDequeue(out var prop))
        {
            if (wanted.Contains(prop))
                continue;
            foreach (var part in FindParts(prop))
            {
                part.Disarm();
                changesLeft--;
            }
        }
        for (var waitingCount = toArm.Count; waitingCount > 0 && changesLeft > 0; waitingCount--)
        {
            var prop = toArm.Dequeue();
            if (!wanted.Contains(prop))
                continue;
            var parts = FindParts(prop);
            if (parts.Length == 0)
                toArm.Enqueue(prop);
            foreach (var part in parts)
            {
                part.Arm();
                changesLeft--;
            }
        }
    }

    /// <summary>
    /// Returns the parts of the prop's scene object that can break: the object itself or several of its children.
    /// Empty while the prop isn't shown.
    /// </summary>
    static BreakableProp[] FindParts(SpawnPositionFeature prop)
    {
        if (!prop.IsVisualized || prop.spawnedObject is not { } o)
            return [];
        BreakableProp[] parts = [.. RoadSideProximityVisualization.BreakablesIn(o).OfType<BreakableProp>()];
        return parts.Length > 0 ? parts : [o.Add<BreakableProp>(b => b.Bind(prop))];
    }
}
