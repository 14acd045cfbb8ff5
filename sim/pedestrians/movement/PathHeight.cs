namespace Streethaul.Sim.Pedestrians;

/// <summary>Lets people follow the height of the straight line between their two nodes, where the settings say so.</summary>
readonly struct PathHeight(EntityManager entities, PedestrianSettings settings, float deltaTime)
{
    const float LevelDifference = 0.01f; // metres

    /// <summary>Returns the height for a person who moves.</summary>
    /// <param name="measured">The place under which the line's height is taken.</param>
    public float Align(Vector3 moved, Vector3 measured, in DestinationComponent destination)
    {
        if (!settings.AlignYAxis || MathF.Abs(destination.Value.Y - measured.Y) <= LevelDifference
            || !entities.TryRead(destination.PreviuosDestinationNode, out LocalTransform from)
            || !entities.TryRead(destination.DestinationNode, out LocalTransform to))
            return moved.Y;
        float height = VectorExtensions.NearestPointOnLine(from.Position, to.Position - from.Position, measured).Y;
        return moved.Y + (height - moved.Y) * deltaTime * settings.YAxisLerpSpeed;
    }
}
