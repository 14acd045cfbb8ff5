using System.Text.Json.Nodes;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Content.Samples;

/// <summary>A piece of road as the network's record keeps it. What its generator makes of the settings isn't written.</summary>
sealed record PieceRecord
{
    /// <summary>0 takes the next one that is free.</summary>
    public int Number { get; init; }
    public required RoadSegmentType Type { get; init; }
    public Vector3 Position { get; init; }
    public Quaternion Rotation { get; init; } = Quaternion.Identity;

    /// <summary>Those that differ from a new piece.</summary>
    public JsonObject? Settings { get; init; }
    public JsonObject? Roundabout { get; init; }

    /// <summary>Of a bent road.</summary>
    public PathRecord? Middle { get; init; }

    /// <summary>Of a bent road and of a free piece, whose nodes stand where somebody has put them.</summary>
    public List<NodeRecord>? Nodes { get; init; }

    /// <summary>Of a free piece.</summary>
    public List<PathRecord>? Paths { get; init; }

    /// <summary>Of a piece that came from a drawn line.</summary>
    public SourceRecord? Source { get; init; }

    /// <summary>Of a crossroad whose lights don't change like all others.</summary>
    public List<LightGroupRecord>? Lights { get; init; }

    /// <summary>
    /// Of a template: its arrows, and the nodes that obey another group of lights than usual. <see cref="LightsPart"/> keeps those of
    /// pieces that lie there.
    /// </summary>
    public LightsPart.Record? Arrows { get; init; }
}

/// <summary>From which line a piece was made.</summary>
/// <param name="Hash">Tells where it lay.</param>
/// <param name="Built">What it was like. If it is different now, somebody has changed it by hand.</param>
sealed record SourceRecord(string Line, int Hash, RSGenType Kind, string Built);

/// <summary>A group of lights with its own cycle.</summary>
sealed record LightGroupRecord(int Number, List<LightStepRecord> Steps);

sealed record LightStepRecord(LightState Light, float Seconds);

/// <summary>In the axes of its piece.</summary>
sealed record NodeRecord
{
    public required int Slot { get; init; }
    public required Vector3 Position { get; init; }
    public required Quaternion Rotation { get; init; }
    public JsonObject? Settings { get; init; }

    /// <summary>The group of lights that its cars obey.</summary>
    public int? Light { get; init; }
}

/// <summary>From a node to another one, by their places in the piece.</summary>
sealed record PathRecord
{
    public int From { get; init; }
    public int Lane { get; init; }
    public int To { get; init; }
    public int ToLane { get; init; }
    public JsonObject? Settings { get; init; }

    /// <summary>Control points, in the axes of the first node. Those of a middle are in the axes of the piece.</summary>
    public required List<Vector3> Points { get; init; }

    /// <summary>Settings of single waypoints.</summary>
    public Dictionary<int, JsonObject>? Waypoints { get; init; }
}
