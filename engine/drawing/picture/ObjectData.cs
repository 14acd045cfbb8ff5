using System.Numerics;
using System.Runtime.InteropServices;

namespace Streethaul.Engine;

/// <summary>
/// What a vertex needs to know of its object: three rows of its placement and four values. 64 bytes, read by shaders as they lie.
/// </summary>
[StructLayout(LayoutKind.Sequential)]
public struct ObjectData
{
    public Vector4 X, Y, Z;

    /// <summary>Red, green, blue, alpha in bytes, over the material's colour.</summary>
    public uint Tint;

    /// <summary>The renderer's own "_fade" (as a length), "_Wear" or "_Glow".</summary>
    public float Value;

    /// <summary>0 to 1 by the place where the object first appeared: picks its variant.</summary>
    public float Seed;
    public uint Flags;

    public const uint NoShadowOnIt = 1, HasOwnTint = 2, HasOwnValue = 4;

    /// <summary>
    /// Figures have their two poses in place of value and seed, and the share of the second one in the upper half of the flags.
    /// </summary>
    public void Stand(in FigurePose pose)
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
}
