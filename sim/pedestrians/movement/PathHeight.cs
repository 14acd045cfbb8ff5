namespace Streethaul.Sim.Pedestrians;

/// <summary>Keeps pedestrians at the height of the straight line between their two nodes, if the settings ask for it.</summary>
readonly struct PathHeight(EntityManager entities, PedestrianSettings settings, float deltaTime)
{
    const float LevelDifference = 0.01f; // metres

    /// <summary>Returns the new height of a pedestrian who has moved.</summary>
    /// <param name="measured">The place at which the height of the line is taken.</param>
    public float Align(Vector3 moved, Vector3 measured, in DestinationComponent destination)
    {
        if (!settings.AlignYAxis || MathF.Abs(destination.Value.Y - measured.Y) <= LevelDifference
            || !entities.TryRead(destination.PreviuosDestinationNode, out LocalTransform from)
            || !entities.TryRead(destination.DestinationNode, out LocalTransform to))
            return moved.Y;
        var height = VectorExtensions.NearestPointOnLine(from.Position, to.Position - from.Position, measured).Y;
        return moved.Y + (height - moved.Y) * deltaTime * settings.YAxisLerpSpeed;
    }
}
