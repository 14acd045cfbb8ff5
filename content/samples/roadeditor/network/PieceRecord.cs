using System.Text.Json.Nodes;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Content.Samples;

/// <summary>A piece of road in a saved network. Whatever its generator creates from the settings isn't saved.</summary>
sealed record PieceRecord
{
    /// <summary>Number of the piece, or 0 for the next free one.</summary>
    public int Number { get; init; }
    public required RoadSegmentType Type { get; init; }
    public Vector3 Position { get; init; }
    public Quaternion Rotation { get; init; } = Quaternion.Identity;

    /// <summary>The settings that differ from those of a new piece.</summary>
    public JsonObject? Settings { get; init; }
    public JsonObject? Roundabout { get; init; }

    /// <summary>The middle line of a bent road.</summary>
    public PathRecord? Middle { get; init; }

    /// <summary>
    /// The nodes of a bent road, or of a free piece (<see cref="RoadSegmentType.CustomSegment"/>), because one can move them.
    /// </summary>
    public List<NodeRecord>? Nodes { get; init; }

    /// <summary>The paths of a free piece.</summary>
    public List<PathRecord>? Paths { get; init; }

    /// <summary>The link to the drawn line from which the piece was generated, if it has one.</summary>
    public SourceRecord? Source { get; init; }

    /// <summary>The light groups of a junction that has its own cycles.</summary>
    public List<LightGroupRecord>? Lights { get; init; }

    /// <summary>
    /// Only in templates: how the traffic lights differ from the usual ones. For pieces of the network, <see cref="LightsPart"/> saves
    /// this.
    /// </summary>
    public LightsPart.Record? Arrows { get; init; }
}

/// <summary>The drawn line from which a piece was generated.</summary>
/// <param name="Hash">Hash of the place at which the piece was generated.</param>
/// <param name="Built">Hash of the piece when it was generated. If the current one differs, the user has changed the piece.</param>
sealed record SourceRecord(string Line, int Hash, RSGenType Kind, string Built);

/// <summary>A group of traffic lights with its own cycle.</summary>
sealed record LightGroupRecord(int Number, List<LightStepRecord> Steps);

sealed record LightStepRecord(LightState Light, float Seconds);

/// <summary>A node of a piece. Its position and rotation are relative to the piece.</summary>
sealed record NodeRecord
{
    public required int Slot { get; init; }
    public required Vector3 Position { get; init; }
    public required Quaternion Rotation { get; init; }
    public JsonObject? Settings { get; init; }

    /// <summary>The group of lights that cars obey at this node.</summary>
    public int? Light { get; init; }
}

/// <summary>A path between two nodes. From and To are the numbers of these nodes in the piece.</summary>
sealed record PathRecord
{
    public int From { get; init; }
    public int Lane { get; init; }
    public int To { get; init; }
    public int ToLane { get; init; }
    public JsonObject? Settings { get; init; }

    /// <summary>Control points, relative to the first node. Those of a bent road's middle line are relative to the piece.</summary>
    public required List<Vector3> Points { get; init; }

    /// <summary>Changed settings of single waypoints, by their number.</summary>
    public Dictionary<int, JsonObject>? Waypoints { get; init; }
}
