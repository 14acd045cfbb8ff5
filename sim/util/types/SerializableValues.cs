namespace Streethaul.Sim;

// Types for saving vectors and rotations as plain numbers.

public record struct SerializableVector3(float x, float y, float z)
{
    public override readonly string ToString() => $"[{x}, {y}, {z}]";

    public static implicit operator Vector3(SerializableVector3 v) => new(v.x, v.y, v.z);
    public static implicit operator SerializableVector3(Vector3 v) => new(v.X, v.Y, v.Z);
}

public record struct SerializableQuaternion(float x, float y, float z, float w)
{
    public override readonly string ToString() => $"[{x}, {y}, {z}, {w}]";

    public static implicit operator Quaternion(SerializableQuaternion q) => new(q.x, q.y, q.z, q.w);
    public static implicit operator SerializableQuaternion(Quaternion q) => new(q.X, q.Y, q.Z, q.W);
}

/// <summary>A number with limits, which can be switched off.</summary>
public record struct SliderToggleable(string Label, float Value, bool Enabled, float MinValue, float MaxValue)
{
    public SliderToggleable(float value) : this("", value, 0, 0) { }
    public SliderToggleable(string label, float minValue, float maxValue) : this(label, 0, minValue, maxValue) { }
    public SliderToggleable(string label, float value, float minValue, float maxValue) : this(label, value, false, minValue, maxValue) { }
}

/// <summary>A vector that can be switched off.</summary>
public record struct VectorToggleable(string Label, Vector3 Value, bool Enabled = false)
{
    public VectorToggleable(Vector3 value) : this("", value) { }
    public VectorToggleable(string label) : this(label, Vector3.Zero) { }
}
