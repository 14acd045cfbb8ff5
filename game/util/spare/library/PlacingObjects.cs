using System.Numerics;

namespace Streethaul.Util;

// Setting positions, rotations and scales, or single coordinates of them.
public static partial class ZVUtils
{
    const float ShortestDirection = 0.00001f;

    // ---- resetting ----

    public static void ResetPosition(Transform t) => t.LocalPosition = Vector3.Zero;
    public static void ResetScale(Transform t) => t.LocalScale = Vector3.One;
    public static void ResetX(Transform t) => SetLocalX(t, 0);
    public static void ResetY(Transform t) => SetLocalY(t, 0);

    public static void ResetRecursive(Transform it)
    {
        Reset(it);
        foreach (var child in it.Children)
            ResetRecursive(child);
    }

    public static void SetParentAndReset(SceneObject o, Transform p) => SetParentAndReset(o.Transform, p);

    public static void SetParentAndReset(Transform t, Transform p)
    {
        t.SetParent(p);
        Reset(t);
    }

    /// <summary>Despite its name, this method copies to the first transform, from the second.</summary>
    public static void CopyTo(Transform target, Transform source)
    {
        target.LocalPosition = source.LocalPosition;
        target.LocalRotation = source.LocalRotation;
        target.LocalScale = source.LocalScale;
    }

    // ---- world position ----

    public static void SetX(Transform t, float value) => t.Position = t.Position with { X = value };
    public static void SetY(Transform t, float value) => t.Position = t.Position with { Y = value };
    public static void SetZ(Transform t, float value) => t.Position = t.Position with { Z = value };
    public static void SetXY(Transform t, float x, float y) => t.Position = t.Position with { X = x, Y = y };
    public static void SetXY(Transform t, Vector3 value) => SetXY(t, value.X, value.Y);

    // ---- local position ----

    public static void SetLocalX(Transform t, float value) => t.LocalPosition = t.LocalPosition with { X = value };
    public static void SetLocalY(Transform t, float value) => t.LocalPosition = t.LocalPosition with { Y = value };
    public static void SetLocalY(Transform t, Vector3 value) => SetLocalXY(t, value.X, value.Y);
    public static void SetLocalZ(Transform t, float value) => t.LocalPosition = t.LocalPosition with { Z = value };
    public static void SetLocalXY(Transform t, float x, float y) => t.LocalPosition = t.LocalPosition with { X = x, Y = y };
    public static void SetLocalXZ(Transform t, float x, float z) => t.LocalPosition = t.LocalPosition with { X = x, Z = z };

    public static void IncLocalX(Transform t, float value) => t.LocalPosition += new Vector3(value, 0, 0);
    public static void IncLocalY(Transform t, float value) => t.LocalPosition += new Vector3(0, value, 0);
    public static void IncLocalZ(Transform t, float value) => t.LocalPosition += new Vector3(0, 0, value);
    public static void IncLocalXY(Transform t, float x, float y) => t.LocalPosition += new Vector3(x, y, 0);
    public static void IncLocalXY(Transform t, Vector2 offset) => IncLocalXY(t, offset.X, offset.Y);
    public static void AddLocalX(Transform t, float value) => IncLocalX(t, value);
    public static void AddLocalY(Transform t, float value) => IncLocalY(t, value);
    public static void ModLocalX(Transform t, float value) => IncLocalX(t, value);
    public static void ModLocalY(Transform t, float value) => IncLocalY(t, value);

    // ---- scale and rotation ----

    public static void SetScale(Transform t, float value) => t.LocalScale = new Vector3(value);
    public static void IncScale(Transform t, float value) => t.LocalScale += new Vector3(value);
    public static void SetScaleX(Transform t, float value) => t.LocalScale = t.LocalScale with { X = value };
    public static void SetScaleY(Transform t, float value) => t.LocalScale = t.LocalScale with { Y = value };
    public static void SetScaleZ(Transform t, float value) => t.LocalScale = t.LocalScale with { Z = value };
    public static void SetScaleXY(Transform t, float x, float y) => t.LocalScale = t.LocalScale with { X = x, Y = y };
    public static void SetFacing(Transform t, int value) => SetScaleX(t, value);
    public static void InvertFacing(Transform t) => SetScaleX(t, -t.LocalScale.X);

    /// <summary>Sets the angle in degrees. The rotation about the other two axes is kept.</summary>
    public static void SetLocalEulerZ(Transform t, float value)
    {
        var forward = Vector3.Transform(Vector3.UnitZ, t.LocalRotation);
        t.LocalRotation = Rotations.Look(forward) * Quaternion.CreateFromAxisAngle(Vector3.UnitZ, Rotations.Radians(value));
    }

    /// <summary>Rotates an object of a flat picture (x, y) so that its up axis points at the target.</summary>
    public static void LookAtOnY(Transform trans, Transform target) => TurnUpTo(trans, (target.Position - trans.Position) with { Z = 0 });
    public static void LookAtOnY(Transform trans, Vector3 target) => TurnUpTo(trans, target - trans.Position);

    /// <summary>A direction of length 0 changes nothing.</summary>
    static void TurnUpTo(Transform trans, Vector3 direction)
    {
        if (direction.Length() > ShortestDirection)
            trans.Rotation = Rotations.Between(trans.Up, direction) * trans.Rotation;
    }
}
