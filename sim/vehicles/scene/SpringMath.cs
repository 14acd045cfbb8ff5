namespace Streethaul.Sim.Vehicles;

/// <summary>Newtons with which a compressed spring pushes.</summary>
public static class SpringMath
{
    public static float CalculateForce(float currentLength, float restLength, float strength) => (restLength - currentLength) * strength;

    /// <param name="lengthVelocity">Metres a second by which the spring grows longer.</param>
    public static float CalculateForceDamped(float currentLength, float lengthVelocity, float restLength, float strength, float damper) =>
        CalculateForce(currentLength, restLength, strength) - lengthVelocity * damper;
}
