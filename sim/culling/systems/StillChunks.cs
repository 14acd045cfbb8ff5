namespace Streethaul.Sim.Culling;

/// <summary>
/// PERF: nearly all that is culled in a city stands still, such as the tens of thousands of places at which people change direction. Such
/// a chunk is looked at again only when the cull point has come so far that one of its entities may get another state.
/// </summary>
sealed class StillChunks(CullLimits limits)
{
    /// <summary>Metres. Covers what is lost by rounding.</summary>
    const float Margin = 0.1f;

    sealed class Note
    {
        public StillChunks? Owner;
        public uint Version;
        public ulong Chosen;

        /// <summary>How far the cull point will have come by then.</summary>
        public double SettledUntil;
    }

    /// <summary>Distances at which some state ends. Whoever is in view has borders of his own.</summary>
    readonly float[] borders =
    [
        .. new[] { limits.InView.VisibleSQ, limits.InView.PreinitSQ, limits.InView.MaxSQ }
            .SelectMany(border => new[] { border, border + limits.ThresholdSQ }).Where(border => border >= 0).Distinct().Select(MathF.Sqrt),
    ];
    Vector3? point;
    double way;

    public CullLimits Limits => limits;

    /// <summary>To be called with the cull point's place before any chunk is looked at.</summary>
    public void Follow(Vector3 place)
    {
        way += Vector3.Distance(place, point ?? place);
        point = place;
    }

    /// <summary>Whether all entities keep their states. Whoever gets no for an answer looks at them now.</summary>
    public bool IsSettled(Chunk chunk)
    {
        var note = chunk.Note<Note>();
        var stands = note.Owner == this && note.Chosen == chunk.Chosen
            && !chunk.HasChanged<LocalTransform>(note.Version) && !chunk.HasChanged<CullStateComponent>(note.Version);
        if (stands && way < note.SettledUntil)
            return true;
        note.Owner = this;
        note.Version = chunk.Version;
        note.Chosen = chunk.Chosen;
        note.SettledUntil = stands ? way + LeastWayToBorder(chunk) - Margin : 0;
        return false;
    }

    float LeastWayToBorder(Chunk chunk)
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
