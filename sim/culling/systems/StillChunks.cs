namespace Streethaul.Sim.Culling;

/// <summary>
/// PERF: most cullable entities never move, such as tens of thousands of pedestrian nodes. Their chunks are
/// checked again only when the cull point has moved so far that an entity may change its state.
/// </summary>
sealed class StillChunks(CullLimits limits)
{
    /// <summary>In metres. Allows for rounding errors.</summary>
    const float Margin = 0.1f;

    sealed class Note
    {
        public StillChunks? Owner;
        public uint Version;
        public ulong Chosen;

        /// <summary>The chunk is checked again when the cull point has moved this far in total.</summary>
        public double SettledUntil;
    }

    /// <summary>The distances in metres at which a state ends, without and with the threshold that is added for visible entities.</summary>
    readonly float[] borders =
    [
        .. new[] { limits.InView.VisibleSQ, limits.InView.PreinitSQ, limits.InView.MaxSQ }
            .SelectMany(border => new[] { border, border + limits.ThresholdSQ }).Where(border => border >= 0).Distinct().Select(MathF.Sqrt),
    ];
    Vector3? point;

    /// <summary>How far the cull point has moved in total, in metres.</summary>
    double distanceMoved;

    public CullLimits Limits => limits;

    /// <summary>Must be called with the cull point's position before any chunk is checked.</summary>
    public void Follow(Vector3 place)
    {
        distanceMoved += Vector3.Distance(place, point ?? place);
        point = place;
    }

    /// <summary>Returns true if all entities keep their states. Otherwise the caller must check them now.</summary>
    public bool TrySkip(Chunk chunk)
    {
        var note = chunk.Note<Note>();
        var isUnchanged = note.Owner == this && note.Chosen == chunk.Chosen
            && !chunk.HasChanged<LocalTransform>(note.Version) && !chunk.HasChanged<CullStateComponent>(note.Version);
        if (isUnchanged && distanceMoved < note.SettledUntil)
            return true;
        note.Owner = this;
        // The caller's check may change states, and a new state ends at another distance. With this version, the chunk then counts as
        // changed in the next frame.
        note.Version = chunk.Version - 1;
        note.Chosen = chunk.Chosen;
        note.SettledUntil = isUnchanged ? distanceMoved + LeastDistanceToBorder(chunk) - Margin : 0;
        return false;
    }

    float LeastDistanceToBorder(Chunk chunk)
    {
        var least = float.PositiveInfinity;
        var places = chunk.Read<LocalTransform>();
        foreach (var i in chunk)
        {
            var offset = places[i].Position - point!.Value;
            if (limits.IgnoreY)
                offset.Y = 0;
            var distance = offset.Length();
            foreach (var border in borders)
                least = MathF.Min(least, MathF.Abs(distance - border));
        }
        return least;
    }
}
