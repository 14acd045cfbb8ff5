namespace Streethaul.Sim.Samples;

/// <summary>One seat of a car, where its character sits.</summary>
public sealed class CarSlot : SceneComponent
{
    public const float XSpawnOffset = 1.2f; // metres from the seat to who gets out

    INpcInCar? npcInCar;
    SceneObject? enteredSourceNpc;
    bool forceDriver;

    // Where his feet are.
    public Transform? leftFootIK, rightFootIK;

    // Degrees to the right of the seat's forward between which the car's body is in
    // the way: he has to rise. A least angle of 0 means nothing is.
    public float minRestrictedAngle, maxRestrictedAngle;

    /// <summary>1 gets out to the right, -1 to the left.</summary>
    public int side = 1;

    public Transform? LeftFootIK => leftFootIK;
    public Transform? RightFootIK => rightFootIK;
    public float MinRestrictedAngle => minRestrictedAngle;
    public float MaxRestrictedAngle => maxRestrictedAngle;
    public int Side => side;
    public SceneObject SlotObject => Object;

    /// <summary>One can shoot from here.</summary>
    public bool ShootingSlot { get; set; } = true;
    public Transform CarParent { get; internal set; } = null!;
    public int Index { get; internal set; }
    public bool Driver { get => Index == 0 || forceDriver; set => forceDriver = value; }

    /// <summary>Who sits here.</summary>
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

    /// <summary>Who walked up to get in.</summary>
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

    public Vector3 GetSpawnPosition() => Transform.Position + Transform.Right * (side * XSpawnOffset);
    public Quaternion GetSpawnRotation() => Rotations.Look(Transform.Right * side);
}
