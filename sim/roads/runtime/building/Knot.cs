namespace Streethaul.Sim.Roads.Runtime;

/// <summary>A position on the ground, rounded to a centimetre. Points with the same id share a knot.</summary>
readonly record struct KnotId(int X, int Z)
{
    public static KnotId Of(Vector3 point) => new((int)MathF.Round(point.X * 100), (int)MathF.Round(point.Z * 100));
}

/// <summary>A place where lines are cut, and where the pieces meet in a junction.</summary>
sealed class Knot
{
    /// <summary>Points of different lines meet here, so each line is cut.</summary>
    public bool IsMeeting;

    /// <summary>The end of the first piece at this knot.</summary>
    public Vector3 Position;
    public readonly List<RuntimeSegmentCustom> Pieces = [];

    /// <summary>Knots so close that they share a junction with this one.</summary>
    public readonly List<Knot> CloseTo = [];

    /// <summary>Knots that have this one in their list <see cref="CloseTo"/>.</summary>
    public readonly List<Knot> CloseBy = [];

    /// <summary>A piece may both start and end here.</summary>
    public bool MayLoop;

    /// <summary>The pieces belong to the junction of another knot.</summary>
    public bool IsMerged;

    public void MergeWith(Knot other)
    {
        CloseTo.Add(other);
        other.CloseBy.Add(this);
    }
}

sealed class Knots
{
    readonly Dictionary<KnotId, Knot> knots = [];

    /// <summary>Knots at which pieces end, in the order of their first piece.</summary>
    public readonly List<Knot> WithPieces = [];

    public bool IsMeeting(Vector3 point) => knots.TryGetValue(KnotId.Of(point), out var knot) && knot.IsMeeting;

    public Knot At(Vector3 point)
    {
        var id = KnotId.Of(point);
        if (!knots.TryGetValue(id, out var knot))
            knots[id] = knot = new Knot();
        return knot;
    }

    public void AddPiece(RuntimeSegmentCustom piece, Vector3 end)
    {
        var knot = At(end);
        if (knot.Pieces.Count == 0)
        {
            knot.Position = end;
            WithPieces.Add(knot);
        }
        knot.Pieces.Add(piece);
    }
}
