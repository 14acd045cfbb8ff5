namespace Streethaul.Sim.Vehicles;

partial class ArcadeVehicleController
{
    /// <summary>One wheel: where it hangs, and how this step's ray found the ground below it.</summary>
    public sealed class WheelData
    {
        /// <summary>The wheel that is seen.</summary>
        public required Transform WheelTransform;
        public bool Driving = true, Braking = true;

        // ---- filled in when the car wakes ----

        /// <summary>In the wheel's parent, raised by the spring's rest length.</summary>
        public Vector3 BaseLocalPos;

        /// <summary>In the car, raised by the spring's rest length.</summary>
        public Vector3 SpringOriginLocalPos;
        public bool IsSteering;

        /// <summary>-1 for a wheel that is mounted back to front.</summary>
        public int InversionValue = 1;

        /// <summary>-1 for none.</summary>
        public int PairedAxleWheelIndex = -1;

        /// <summary>2 where a single wheel carries an axle of a three-wheeler.</summary>
        public float SpringScaleFactor = 1;

        // ---- of the current step ----

        public float CurrentSuspensionLength;

        /// <summary>Metres a second.</summary>
        public float CurrentSpringVelocity;

        /// <summary>Degrees.</summary>
        public float CurrentRollAngle;
        public Vector3 Normal, WorldSpringPoint, WorldForcePoint;

        /// <summary>From the car's origin, along the world's axes.</summary>
        public Vector3 WorldForceOffset;
        public RayHit Hit;
    }
}
