using System.Numerics;

namespace Streethaul.Engine;

/// <summary>Keeps a body's transform in step with the solver, and smooth between two steps.</summary>
sealed class BodyPose
{
    Vector3 before;
    Quaternion turnBefore = Quaternion.Identity;
    int seenVersion = -1;

    /// <summary>Of the object's origin, which need not be the centre of mass.</summary>
    public Vector3 Position { get; private set; }
    public Quaternion Rotation { get; private set; } = Quaternion.Identity;
    public bool IsKnown { get; private set; }

    public bool WasMovedByHand(Body body) => body.Transform.Version != seenVersion;

    /// <summary>The transform leads.</summary>
    public void TakeFrom(Body body)
    {
        Position = body.Transform.Position;
        Rotation = Quaternion.Normalize(body.Transform.Rotation);
        before = Position;
        turnBefore = Rotation;
        seenVersion = body.Transform.Version;
        IsKnown = true;
        if (body.Rigid is not { } rigid)
            return;
        rigid.Orientation = Rotation.ToJitter();
        rigid.Position = body.WorldCenterOfMass.ToJitter();
    }

    public void Remember()
    {
        before = Position;
        turnBefore = Rotation;
    }

    /// <summary>Goes on from another place, while what is drawn still glides there from the pose that was remembered.</summary>
    public void GoOnFrom(Vector3 position, Quaternion rotation)
    {
        Position = position;
        Rotation = rotation;
    }

    /// <summary>The solver leads.</summary>
    public void ReadBack(Body body)
    {
        ref var data = ref body.Rigid!.Data;
        Rotation = data.Orientation.ToQuaternion();
        Position = data.Position.ToVector() - Vector3.Transform(body.CenterOfMass, Rotation);
    }

    public void Show(Body body, float fraction)
    {
        var rotation = fraction >= 1 ? Rotation : Quaternion.Slerp(turnBefore, Rotation, fraction);
        if (body.IsLimb)
            body.Transform.Rotation = rotation;
        else
            body.Transform.Place(fraction >= 1 ? Position : Vector3.Lerp(before, Position, fraction), rotation);
        NoteShown(body);
    }

    public void NoteShown(Body body) => seenVersion = body.Transform.Version;

    public void Shift(Body body, Vector3 offset)
    {
        Position += offset;
        before += offset;
        seenVersion = body.Transform.Version;
    }
}
