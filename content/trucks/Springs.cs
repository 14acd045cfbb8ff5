namespace Streethaul.Content;

/// <summary>Calculates the spring of a wheel that carries a given load.</summary>
static class Springs
{
    public const float Travel = 0.3f;

    const float Gravity = 9.81f, Damping = 0.45f;

    /// <summary>Metres by which the spring is compressed while the vehicle stands.</summary>
    const float RestCompression = 0.12f;

    /// <summary>
    /// Returns the spring for a load. Every spring is compressed by the same length under its load, so that all vehicles stand at the
    /// height of their models.
    /// </summary>
    public static WheelSpring For(float kilograms)
    {
        var rate = kilograms * Gravity / RestCompression;
        return new WheelSpring(rate, 2 * Damping * MathF.Sqrt(rate * kilograms));
    }

    /// <summary>The upper end of the spring, for a wheel whose centre is at the given place while the vehicle stands.</summary>
    public static Vector3 Mount(Vector3 centerAtRest) => centerAtRest with { Y = centerAtRest.Y + Travel - RestCompression };
}
