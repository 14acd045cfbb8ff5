/*
 * Changes the sideways grip of the rear wheels for handbrake slides. StoreCurves copies the curves
 * of four wheels once, at the first frame or the first drift call, whichever comes earlier.
 * SetRear then alters the rear sideways curves and assigns them to the wheels.
 */
namespace Streethaul.Driving;

/// <summary>Lets the rear wheels slide while the handbrake is pulled.</summary>
public sealed class PalloweWheelFrictionController : SceneComponent
{
    const float GripSlip = 0.2f, GripValue = 1;

    public PalloweCarController? palloweCarController;
    public GripCurve fLWForwardFriction, fRWForwardFriction, rLWForwardFriction, rRWForwardFriction;
    public GripCurve fLWSidewaysFriction, fRWSidewaysFriction, rLWSidewaysFriction, rRWSidewaysFriction;
    bool hasCurves;

    protected override void FirstFrame()
    {
        if (palloweCarController is not { } truck)
        {
            Log.Warning(
                "palloweWheelFrictionController is missing palloweCarController. Ignore it or attach one if you want to have friction controls.");
            return;
        }
        StoreCurves(truck);
    }

    /// <summary>The handbrake may be pulled before the truck's first frame.</summary>
    void StoreCurves(PalloweCarController truck)
    {
        if (hasCurves)
            return;
        hasCurves = true;
        // The order must be front left, front right, rear left, rear right, and there must be at
        // least four wheels.
        var w = truck.wheels;
        (fLWForwardFriction, fRWForwardFriction, rLWForwardFriction, rRWForwardFriction) =
            (w[0].ForwardGrip, w[1].ForwardGrip, w[2].ForwardGrip, w[3].ForwardGrip);
        (fLWSidewaysFriction, fRWSidewaysFriction, rLWSidewaysFriction, rRWSidewaysFriction) =
            (w[0].SidewaysGrip, w[1].SidewaysGrip, w[2].SidewaysGrip, w[3].SidewaysGrip);
    }

    /// <summary>
    /// A handbrake of 1 gives slip 3 and value 0.7. Zero gives 0 and 0, not normal grip, which only
    /// StopDrifting sets.
    /// </summary>
    public void StartDrifting(float handbrake) => SetRear(handbrake * 3, handbrake * 0.7f);

    public void StopDrifting() => SetRear(GripSlip, GripValue);

    void SetRear(float slip, float value)
    {
        if (palloweCarController is not { } truck)
            return;
        // Has to come first: the curves below keep their other values, which are unset until the
        // wheels have been read.
        StoreCurves(truck);
        rLWSidewaysFriction = rLWSidewaysFriction with { ExtremumSlip = slip, ExtremumValue = value };
        rRWSidewaysFriction = rRWSidewaysFriction with { ExtremumSlip = slip, ExtremumValue = value };
        truck.rearLeftWheelCollider.SidewaysGrip = rLWSidewaysFriction;
        truck.rearRightWheelCollider.SidewaysGrip = rRWSidewaysFriction;
    }
}
