namespace Streethaul.Sim.Vehicles;

/// <summary>Calculates the force of a compressed spring, in newtons.</summary>
public static class SpringMath
{
    public static float CalculateForce(float currentLength, float restLength, float strength) => (restLength - currentLength) * strength;

    /// <param name="lengthVelocity">How fast the spring grows longer, in metres a second.</param>
    public static float CalculateForceDamped(float currentLength, float lengthVelocity, float restLength, float strength, float damper) =>
        CalculateForce(currentLength, restLength, strength) - lengthVelocity * damper;
}
