using System.Numerics;

namespace Streethaul.Engine;

/// <summary>Another form that a mesh can take, a smile for example. With several frames it gets there in steps.</summary>
public sealed record BlendShape(string Name, params BlendShapeFrame[] Frames);

/// <summary>What is added to every vertex. Empty arrays add nothing.</summary>
/// <param name="Weight">At which the frame is reached.</param>
public sealed record BlendShapeFrame(float Weight, Vector3[] Positions, Vector3[] Normals, Vector3[] Tangents);
