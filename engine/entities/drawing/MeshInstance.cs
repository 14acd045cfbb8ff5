using System.Numerics;
using Streethaul.Engine;

namespace Streethaul.Entities;

/// <summary>Draws a mesh at its entity's position, without a scene object. The mesh is hidden while the component is disabled.</summary>
public struct MeshInstance
{
    public Mesh Mesh;
    public Material Material;
    public int Layer;

    /// <summary>Overrides the material's colour; null keeps it.</summary>
    public Color? Tint;

    /// <summary>The entity's own value, whose meaning depends on the shader; null keeps the material's.</summary>
    public float? Value;

    /// <summary>A number from 0 to 1 from which the shader chooses a variant, such as the colour of a house.</summary>
    public float Seed;

    /// <summary>Further bits for the shader.</summary>
    public uint Flags;
}

/// <summary>Scales the entity's mesh along its own axes.</summary>
public struct MeshStretch
{
    public Vector3 Scale;
}
