using System.Numerics;

namespace Streethaul.Driving;

/// <summary>Draws a following camera in when a house comes between it and the truck.</summary>
public sealed class CameraKeepsClear : SceneComponent
{
    const float Radius = 0.5f, OutSeconds = 0.8f;

    /// <summary>Metres that it climbs when drawn in all the way, or the trailer's roof would fill the picture.</summary>
    const float Climb = 9;

    public CameraRig rig = null!;
    public Body truck = null!;

    /// <summary>Metres above the truck from where everything behind it can be seen.</summary>
    public float height = 5;

    /// <summary>Lamps and trees may stand in the way for a moment, and a bus may drive through.</summary>
    public int walls =
        Layers.Everything & ~Layers.Mask(Layers.Props, Layers.Vaduv, Layers.Ground, Layers.Traffic, Layers.People, Layers.Ragdolls);

    float share = 1;

    /// <summary>After the rig has found its place, before the main camera goes there.</summary>
    public override int Order => 1500;

    protected override void LateFrame()
    {
        if (!rig.IsActiveAndEnabled)
            return;
        var pivot = truck.Transform.Position + Vector3.UnitY * height;
        var way = rig.Transform.Position - pivot;
        var length = way.Length();
        var free = PhysicsWorld.Of(Host).CastBall(pivot, Radius, way, length, out var hit, walls, truck) ? hit.Distance / length : 1;
        share = free < share ? free : share + (free - share) * (1 - MathF.Exp(-Host.Time.Delta / OutSeconds));
        if (share >= 0.999f)
            return;
        var climb = truck.Partners is [] ? 0 : Climb * (1 - share) * (1 - share);
        var eye = pivot + way * share + Vector3.UnitY * climb;
        var target = rig.LookAt?.ToWorld(rig.LookAtOffset) ?? pivot;
        rig.Transform.Place(eye, Rotations.Look(target - eye));
    }
}
