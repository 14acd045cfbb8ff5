namespace Streethaul.Sim.Samples;

/// <summary>One seat of a car. The object's position is the place of the character that sits there.</summary>
public sealed class CarSlot : SceneComponent
{
    public const float XSpawnOffset = 1.2f; // metres sideways from the seat to a character that gets out

    INpcInCar? npcInCar;
    SceneObject? enteredSourceNpc;
    bool forceDriver;

    public Transform? leftFootIK, rightFootIK; // where the feet of the character rest

    /// <summary>
    /// Degrees to the right of the seat's forward direction from which on the car's body is in the way of the aim, so that the character
    /// rises. 0 means that nothing is in the way.
    /// </summary>
    public float minRestrictedAngle;
    public float maxRestrictedAngle; // degrees from which on the aim is free again

    /// <summary>On which side a character gets out: 1 is right, -1 is left.</summary>
    public int side = 1;

    public Transform? LeftFootIK => leftFootIK;
    public Transform? RightFootIK => rightFootIK;
    public float MinRestrictedAngle => minRestrictedAngle;
    public float MaxRestrictedAngle => maxRestrictedAngle;
    public int Side => side;
    public SceneObject SlotObject => Object;

    /// <summary>Whether a character can shoot from this seat.</summary>
    public bool ShootingSlot { get; set; } = true;
    public Transform CarParent { get; internal set; } = null!;
    public int Index { get; internal set; }
    public bool Driver { get => Index == 0 || forceDriver; set => forceDriver = value; }

    /// <summary>The character that sits here.</summary>
    public INpcInCar? NpcInCar
    {
        get => npcInCar;
        set
        {
            npcInCar = value;
            NpcInCarActor = value?.Actor;
        }
    }

    public SceneObject? NpcInCarActor { get; private set; }

    /// <summary>The walking character that got in. A second scene object may represent it in the seat.</summary>
    public SceneObject? EnteredSourceNpc
    {
        get => enteredSourceNpc;
        set
        {
            enteredSourceNpc = value;
            EnteredSourceNpcParent = value?.Transform.Parent;
        }
    }

    public Transform? EnteredSourceNpcParent { get; private set; }

    public Vector3 GetSpawnPosition() => Transform.Position + WayOut * XSpawnOffset;
    public Quaternion GetSpawnRotation() => Rotations.Look(WayOut);

    /// <summary>The way out is level even if the car lies on its side. Otherwise, one of its doors would lead into the ground.</summary>
    Vector3 WayOut
    {
        get
        {
            var up = Transform.Up.Y < 0 ? -Vector3.UnitY : Vector3.UnitY;
            return Vector3.Transform(Vector3.UnitX, Rotations.Look(Transform.Forward, up)) * side;
        }
    }
}
