/*
 * Holds a trailer to a truck with a ball joint, whose presence is what counts as coupled. Attach
 * undoes an earlier coupling, places the trailer at the fifth wheel, creates the joint, stiffens
 * the truck's rear springs if a rate is set, and releases the parking brake. While coupled, each
 * physics step passes the truck's braking on to the trailer's wheels. Detach reverts the joint,
 * springs and parking brake, and also runs when the component is removed.
 */
using System.Numerics;

namespace Streethaul.Driving;

/// <summary>
/// Couples a trailer to the truck at the kingpin. A coupled trailer brakes with the truck's pedal; an uncoupled one has its parking
/// brake on.
/// </summary>
public sealed class TrailerHitch : SceneComponent
{
    public const float DEFAULT_YAW_LIMIT = 80, DEFAULT_PITCH_LIMIT = 12, DEFAULT_ROLL_LIMIT = 3, LIMIT_CONTACT_DISTANCE = 5;
    public const float MAX_EFFECTIVE_MASS_RATIO = 1.5f, IDLE_MOTOR_TORQUE = 0.0001f, PARKED_BRAKE_TORQUE = 5000;
    public const int SOLVER_ITERATIONS = 20, SOLVER_VELOCITY_ITERATIONS = 8, TRUCK_BRAKED_WHEELS = 4;

    public Body trailerBody = null!;
    public Transform kingpin = null!;
    public SuspensionWheel[] wheels = [];

    public float yawLimit = DEFAULT_YAW_LIMIT, pitchLimit = DEFAULT_PITCH_LIMIT, rollLimit = DEFAULT_ROLL_LIMIT; // degrees

    /// <summary>Stiffness of the truck's rear springs under the trailer's load; 0 leaves these springs unchanged.</summary>
    public float truckRearSpringWhenCoupled;
    public float truckRearDamperWhenCoupled;
    public float brakeTorqueScale = 1;

    public BallJoint? joint;
    public Body? truckBody;
    public PalloweCarController? truckController;
    public SuspensionWheel[] truckDriveWheels = [], truckRearWheels = [];
    /// <summary>
    /// Runs parallel to truckRearWheels: each spring belongs to the wheel at the same index. Both
    /// arrays stay empty if the springs weren't changed, so Detach then restores nothing.
    /// </summary>
    public WheelSpring[] truckRearOriginalSprings = [];

    public bool IsAttached => joint is not null;

    protected override void Wake()
    {
        trailerBody.SolverIterations = SOLVER_ITERATIONS;
        trailerBody.SolverVelocityIterations = SOLVER_VELOCITY_ITERATIONS;
        if (wheels.Length > 0)
            wheels[0].SetSubsteps(thresholdSpeed: 5, below: 12, above: 15);
        SetParkingBrake(true);
    }

    void SetParkingBrake(bool engaged)
    {
        foreach (var wheel in wheels)
            (wheel.BrakeTorque, wheel.MotorTorque) = engaged ? (PARKED_BRAKE_TORQUE, 0f) : (0f, IDLE_MOTOR_TORQUE);
    }

    public void Attach(Body truck, PalloweCarController controller, Transform fifthWheel, SuspensionWheel[] rearWheels)
    {
        // Must come before the springs are saved: coupling again to the same truck would otherwise
        // record the stiffened springs as the original ones.
        Detach();
        truckBody = truck;
        truckController = controller;
        truckDriveWheels = rearWheels;
        truck.SolverIterations = SOLVER_ITERATIONS;
        truck.SolverVelocityIterations = SOLVER_VELOCITY_ITERATIONS;
        var pin = trailerBody.Transform.ToLocal(kingpin.Position);
        MoveBehind(truck, fifthWheel.Position, pin);
        joint = Join(truck, pin, truck.Transform.ToLocal(fifthWheel.Position));
        StiffenRear(rearWheels);
        SetParkingBrake(false);
    }

    /// <summary>Must be called after the truck was moved to another place.</summary>
    public void StandBehindTruck()
    {
        if (joint is not null)
            MoveBehind(truckBody!, truckBody!.Transform.ToWorld(joint.ConnectedAnchor), joint.Anchor);
    }

    void MoveBehind(Body truck, Vector3 fifthWheel, Vector3 pin)
    {
        // The trailer takes the truck's rotation, so the pin's offset is turned by it too. With an
        // unrotated truck, a fifth wheel at (10, 1, 20) and a pin at (0, 1, 4), the trailer's
        // origin goes to (10, 0, 16).
        trailerBody.Place(fifthWheel - Vector3.Transform(pin, truck.Rotation), truck.Rotation);
        trailerBody.Velocity = truck.PointVelocity(fifthWheel);
        trailerBody.AngularVelocity = truck.AngularVelocity;
        RoomInTraffic.MakeFor(trailerBody);
    }

    BallJoint Join(Body truck, Vector3 pin, Vector3 socket)
    {
        var ratio = trailerBody.Mass / truck.Mass;
        return Object.Add<BallJoint>(j =>
        {
            j.Anchor = pin;
            j.ConnectedAnchor = socket;
            j.YawLimit = yawLimit;
            j.PitchLimit = pitchLimit;
            j.RollLimit = rollLimit;
            // A trailer of 24 t behind a truck of 8 t has a ratio of 3, which gives a scale of 2.
            // Up to a ratio of 1.5 the joint keeps its default.
            if (ratio > MAX_EFFECTIVE_MASS_RATIO)
                j.MassScale = ratio / MAX_EFFECTIVE_MASS_RATIO;
            j.ConnectedBody = truck;
        });
    }

    public void Detach()
    {
        joint?.DestroyNow();
        joint = null;
        for (var i = 0; i < truckRearWheels.Length; i++)
            truckRearWheels[i].Spring = truckRearOriginalSprings[i];
        truckRearWheels = [];
        truckRearOriginalSprings = [];
        SetParkingBrake(true);
    }

    void StiffenRear(SuspensionWheel[] rearWheels)
    {
        if (truckRearSpringWhenCoupled <= 0)
            return;
        truckRearWheels = rearWheels;
        truckRearOriginalSprings = Array.ConvertAll(rearWheels, w => w.Spring);
        foreach (var wheel in rearWheels)
            wheel.Spring = wheel.Spring with { Rate = truckRearSpringWhenCoupled, Damper = truckRearDamperWhenCoupled };
    }

    protected override void FixedStep()
    {
        if (!IsAttached || wheels.Length == 0)
            return;
        // Makes braking torque proportional to mass. With a trailer three times as heavy as the
        // truck and six wheels, the share is 3 * 4 / 6 = 2: each trailer wheel gets twice the
        // truck's brake torque, if brakeTorqueScale is 1.
        var share = trailerBody.Mass / truckBody!.Mass * TRUCK_BRAKED_WHEELS / wheels.Length;
        foreach (var wheel in wheels)
            wheel.BrakeTorque = brakeTorqueScale * truckController!.currentBrakeValue * truckController.brakePower * share;
    }

    protected override void Removed() => Detach();
}
