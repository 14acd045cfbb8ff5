using System.Numerics;

namespace Streethaul.Engine;

/// <summary>Copies a body's position between its transform and the solver, and interpolates it between two steps.</summary>
sealed class BodyPose
{
    Vector3 before;
    Quaternion rotationBefore = Quaternion.Identity;
    int seenVersion = -1;

    /// <summary>The position of the object's origin, which may differ from the centre of mass.</summary>
    public Vector3 Position { get; private set; }
    public Quaternion Rotation { get; private set; } = Quaternion.Identity;
    public bool IsKnown { get; private set; }

    public bool WasMovedByCode(Body body) => body.Transform.Version != seenVersion;

    /// <summary>Copies the transform's position to the solver.</summary>
    public void TakeFrom(Body body)
    {
        Position = body.Transform.Position;
        Rotation = Quaternion.Normalize(body.Transform.Rotation);
        before = Position;
        rotationBefore = Rotation;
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
        rotationBefore = Rotation;
    }

    /// <summary>Continues from another place. What is drawn still moves smoothly from the remembered pose to there.</summary>
    public void ContinueFrom(Vector3 position, Quaternion rotation)
    {
        Position = position;
        Rotation = rotation;
    }

    /// <summary>Copies the solver's position. <see cref="Show"/> then applies it to the transform.</summary>
    public void ReadBack(Body body)
    {
        ref var data = ref body.Rigid!.Data;
        Rotation = data.Orientation.ToQuaternion();
        Position = data.Position.ToVector() - Vector3.Transform(body.CenterOfMass, Rotation);
    }

    public void Show(Body body, float fraction)
    {
        var rotation = fraction >= 1 ? Rotation : Quaternion.Slerp(rotationBefore, Rotation, fraction);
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
