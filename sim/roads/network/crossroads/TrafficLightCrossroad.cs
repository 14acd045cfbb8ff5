namespace Streethaul.Sim.Roads;

/// <summary>A crossroad: the nodes round it, the groups of its lights, and where their cycles come from.</summary>
public sealed class TrafficLightCrossroad : SceneComponent, IBakeRoad
{
    public sealed class TrafficHandlerDataDictionary : AbstractSerializableDictionary<int, TrafficLightHandler>;

    bool hasLights = true;
    int uniqueId;

    /// <summary>The cycles, unless the groups have their own.</summary>
    public SharedLightStateContainer? SharedStateContainer { get; set; }

    /// <summary>Makes new groups of lights.</summary>
    public Template? TrafficLightHandlerTemplate { get; set; }
    public Transform? TrafficLightHandlerParent { get; set; }
    public Transform? TrafficLightParent { get; set; }

    public bool HasLights { get => hasLights && Enabled; set => hasLights = value; }

    /// <summary>Each group has a cycle of its own.</summary>
    public bool CustomSettings { get; set; }
    public List<TrafficNode> TrafficNodes { get; internal set; } = [];

    /// <summary>The groups by their number.</summary>
    public TrafficHandlerDataDictionary TrafficLightHandlers { get; } = [];
    public List<CustomArrowLightSettings> CustomArrowLights { get; } = [];

    // The path whose arrow somebody edits, and the two lists from which he can choose it.

    public Path? SelectedPath { get; set; }

    /// <summary>In the list of nodes, -1 for none.</summary>
    public int SourceSelectedNode { get; set; } = -1;

    /// <summary>Counts through all paths that lead from the chosen node into the crossroad.</summary>
    public int SourceSelectedPathIndex { get; set; } = -1;
    public string[] NodeHeaders => [.. TrafficNodes.Select(node => node.Object.Name)];
    public string[] PathHeaders => SourceSelectedNode < 0 || SourceSelectedNode >= TrafficNodes.Count ? []
        : [.. TrafficNodes[SourceSelectedNode].Lanes.SelectMany(lane => lane.paths).Select(path => path.Object.Name)];

    /// <summary>The number that the running city gives to crossroads it makes.</summary>
    public int CrossroadIndex { get; set; }

    /// <summary>Lamps and lights find the crossroad by it. Made when somebody first asks.</summary>
    public int UniqueId
    {
        get
        {
            TryToGenerateID();
            return uniqueId;
        }
    }

    public void TryToGenerateID(bool force = false)
    {
        if (uniqueId == 0 || force)
            uniqueId = TryToGenerateIDStatic();
    }

    public static int TryToGenerateIDStatic() => Guid.NewGuid().GetHashCode();

    public void Bake()
    {
        this.LogMistakes();
        TryToGenerateID();
    }
}
