namespace Streethaul.Content;

/// <summary>Springs for a wheel that has to carry a given load.</summary>
static class Springs
{
    public const float Travel = 0.3f;

    const float Gravity = 9.81f, Damping = 0.45f;

    /// <summary>Metres that a wheel is pressed in when its vehicle stands.</summary>
    const float AtRest = 0.12f;

    /// <summary>Gives way by the same length under any load, so that every vehicle stands at the height it is drawn at.</summary>
    public static WheelSpring For(float kilograms)
    {
        var rate = kilograms * Gravity / AtRest;
        return new WheelSpring(rate, 2 * Damping * MathF.Sqrt(rate * kilograms));
    }

    /// <summary>Where a wheel hangs whose centre is at the given place while its vehicle stands.</summary>
    public static Vector3 Mount(Vector3 centerAtRest) => centerAtRest with { Y = centerAtRest.Y + Travel - AtRest };
}
