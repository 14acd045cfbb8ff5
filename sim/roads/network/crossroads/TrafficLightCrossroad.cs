namespace Streethaul.Sim.Roads;

/// <summary>A junction: its nodes, its light groups, and their cycles.</summary>
public sealed class TrafficLightCrossroad : SceneComponent, IBakeRoad
{
    public sealed class TrafficHandlerDataDictionary : AbstractSerializableDictionary<int, TrafficLightHandler>;

    bool hasLights = true;
    int uniqueId;

    /// <summary>The cycles of the groups, unless these have their own.</summary>
    public SharedLightStateContainer? SharedStateContainer { get; set; }

    /// <summary>The template for new light groups.</summary>
    public Template? TrafficLightHandlerTemplate { get; set; }
    public Transform? TrafficLightHandlerParent { get; set; }
    public Transform? TrafficLightParent { get; set; }

    public bool HasLights { get => hasLights && Enabled; set => hasLights = value; }

    /// <summary>True if each group has a cycle of its own.</summary>
    public bool CustomSettings { get; set; }
    public List<TrafficNode> TrafficNodes { get; internal set; } = [];

    /// <summary>The groups by their number.</summary>
    public TrafficHandlerDataDictionary TrafficLightHandlers { get; } = [];
    public List<CustomArrowLightSettings> CustomArrowLights { get; } = [];

    // ---- selecting the path whose arrow is edited ----

    public Path? SelectedPath { get; set; }

    /// <summary>Index in the list of nodes; -1 for none.</summary>
    public int SourceSelectedNode { get; set; } = -1;

    /// <summary>Index among all paths that lead from the selected node into the junction.</summary>
    public int SourceSelectedPathIndex { get; set; } = -1;
    public string[] NodeHeaders => [.. TrafficNodes.Select(node => node.Object.Name)];
    public string[] PathHeaders => SourceSelectedNode < 0 || SourceSelectedNode >= TrafficNodes.Count ? []
        : [.. TrafficNodes[SourceSelectedNode].Lanes.SelectMany(lane => lane.paths).Select(path => path.Object.Name)];

    /// <summary>Number of the junction in the running city.</summary>
    public int CrossroadIndex { get; set; }

    /// <summary>Lamps refer to the junction by this id. It is created when it is read for the first time.</summary>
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
