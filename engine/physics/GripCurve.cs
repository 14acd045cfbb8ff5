namespace Streethaul.Engine;

/// <summary>
/// The grip of a tyre at a given slip, as a share of the load on it. It rises to the extremum, falls to the asymptote and stays there. Slip
/// is the sliding speed as a share of the rolling speed.
/// </summary>
public readonly record struct GripCurve(
    float ExtremumSlip,
    float ExtremumValue,
    float AsymptoteSlip,
    float AsymptoteValue,
    float Stiffness = 1)
{
    public static readonly GripCurve Forward = new(0.4f, 1, 0.8f, 0.75f), Sideways = new(0.2f, 1, 0.5f, 0.75f);

    public float Evaluate(float slip) => slip < ExtremumSlip ? Stiffness * ExtremumValue * slip / ExtremumSlip : Most(slip);

    /// <summary>
    /// The strongest grip that the tyre can have at this slip. Up to <see cref="ExtremumSlip"/> it is the extremum, and beyond that less.
    /// </summary>
    public float Most(float slip)
    {
        if (slip <= ExtremumSlip)
            return Stiffness * ExtremumValue;
        var part = AsymptoteSlip > ExtremumSlip ? Math.Min(1, (slip - ExtremumSlip) / (AsymptoteSlip - ExtremumSlip)) : 1;
        return Stiffness * (ExtremumValue + (AsymptoteValue - ExtremumValue) * part);
    }
}
