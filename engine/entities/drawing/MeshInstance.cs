using System.Numerics;
using Streethaul.Engine;

namespace Streethaul.Entities;

/// <summary>Shows a mesh where its entity stands, without a scene object. Switched off, nothing is shown.</summary>
public struct MeshInstance
{
    public Mesh Mesh;
    public Material Material;
    public int Layer;

    /// <summary>Over the material's colour; null leaves that.</summary>
    public Color? Tint;

    /// <summary>What the material's shader makes of an object's own value; null leaves the material's.</summary>
    public float? Value;

    /// <summary>0 to 1, picks a variant.</summary>
    public float Seed;

    /// <summary>Further bits for the shader.</summary>
    public uint Flags;
}

/// <summary>Draws the entity's mesh longer or shorter along its own axes.</summary>
public struct MeshStretch
{
    public Vector3 Scale;
}
