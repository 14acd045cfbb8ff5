namespace Streethaul.Engine;

/// <summary>
/// One look of a person, with the ways in which it moves. Figures of one build share their
/// skeleton and clips, and every figure of a crowd has clips of the same names.
/// </summary>
/// <param name="Mesh">Each of its vertices names a bone: see <see cref="Engine.Mesh.Bones"/>.</param>
public sealed record Figure(string Name, Mesh Mesh, Skeleton Skeleton, IReadOnlyList<AnimationClip> Clips);
