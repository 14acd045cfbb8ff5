using System.Numerics;
using System.Runtime.InteropServices;

namespace Streethaul.Engine;

/// <summary>
/// The data of one object for the shaders: three rows of its matrix and four values. The layout of its 64 bytes must match the shaders.
/// </summary>
[StructLayout(LayoutKind.Sequential)]
public struct ObjectData
{
    public Vector4 X, Y, Z;

    /// <summary>The object's own colour as bytes (red, green, blue, alpha), which overrides the material's.</summary>
    public uint Tint;

    /// <summary>The object's own "_fade", "_Wear" or "_Glow". A fade along a strip is given as a share, and stored as a length.</summary>
    public float Value;

    /// <summary>
    /// A number from 0 to 1 that chooses the object's variant. It depends on the position where the object became visible.
    /// </summary>
    public float Seed;
    public uint Flags;

    public const uint NoShadowOnIt = 1, HasOwnTint = 2, HasOwnValue = 4;

    /// <summary>
    /// Stores a figure's pose. The numbers of its two poses replace value and seed, and the share of the second
    /// pose is in the upper half of the flags.
    /// </summary>
    public void SetPose(in FigurePose pose)
    {
        Value = BitConverter.Int32BitsToSingle(pose.To);
        Seed = BitConverter.Int32BitsToSingle(pose.From);
        Flags = Flags & ushort.MaxValue | (uint)(Math.Clamp(pose.Share, 0, 1) * ushort.MaxValue) << 16;
    }

    public void Place(in Matrix4x4 m)
    {
        X = new Vector4(m.M11, m.M21, m.M31, m.M41);
        Y = new Vector4(m.M12, m.M22, m.M32, m.M42);
        Z = new Vector4(m.M13, m.M23, m.M33, m.M43);
    }

    /// <summary>Scales the object along its own axes.</summary>
    internal void Scale(float scale)
    {
        var factors = new Vector4(scale, scale, scale, 1);
        X *= factors;
        Y *= factors;
        Z *= factors;
    }

    /// <summary>The largest scale of the object along one of its axes.</summary>
    internal readonly float LargestScale
    {
        get
        {
            var squares = X * X + Y * Y + Z * Z;
            return MathF.Sqrt(Math.Max(squares.X, Math.Max(squares.Y, squares.Z)));
        }
    }
}
