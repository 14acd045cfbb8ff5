namespace Streethaul.Sim.Vehicles;

partial class ArcadeVehicleController
{
    /// <summary>One wheel: its mounting, and its state in the current physics step.</summary>
    public sealed class WheelData
    {
        /// <summary>The visible wheel.</summary>
        public required Transform WheelTransform;
        public bool Driving = true, Braking = true;

        // ---- filled in when the car wakes ----

        /// <summary>The wheel's authored position in its parent, raised by the spring's rest length.</summary>
        public Vector3 BaseLocalPos;

        /// <summary>The wheel's authored position in the car's space, raised by the spring's rest length.</summary>
        public Vector3 SpringOriginLocalPos;
        public bool IsSteering;

        /// <summary>-1 for a wheel that is mounted the other way round.</summary>
        public int InversionValue = 1;

        /// <summary>The index of the wheel at the other end of the axle; -1 for none.</summary>
        public int PairedAxleWheelIndex = -1;

        /// <summary>2 for the single wheel on an axle of a three-wheeler, which carries the load of two.</summary>
        public float SpringScaleFactor = 1;

        // ---- current step ----

        public float CurrentSuspensionLength;

        /// <summary>Metres a second.</summary>
        public float CurrentSpringVelocity;

        /// <summary>Degrees.</summary>
        public float CurrentRollAngle;
        public Vector3 Normal, WorldSpringPoint, WorldForcePoint;

        /// <summary>The offset from the car's origin to the point where the wheel's forces act, along the world's axes.</summary>
        public Vector3 WorldForceOffset;
        public RayHit Hit;
    }
}
