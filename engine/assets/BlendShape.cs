using System.Numerics;

namespace Streethaul.Engine;

/// <summary>Another shape of a mesh, for example a smile. Several frames are intermediate steps towards it.</summary>
public sealed record BlendShape(string Name, params BlendShapeFrame[] Frames);

/// <summary>Offsets that are added to every vertex. An empty array adds nothing.</summary>
/// <param name="Weight">The weight at which this frame applies completely.</param>
public sealed record BlendShapeFrame(float Weight, Vector3[] Positions, Vector3[] Normals, Vector3[] Tangents);
