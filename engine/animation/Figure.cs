namespace Streethaul.Engine;

/// <summary>
/// The appearance of one person, with the skeleton and the clips that move it. Figures of the same size share skeleton and clips. All
/// figures of a crowd have clips with the same names.
/// </summary>
/// <param name="Mesh">The mesh, with a bone for each vertex: see <see cref="Engine.Mesh.Bones"/>.</param>
public sealed record Figure(string Name, Mesh Mesh, Skeleton Skeleton, IReadOnlyList<AnimationClip> Clips)
{
    /// <summary>The colours that the painted surfaces can have. If there are none, they keep the colours of the mesh.</summary>
    public IReadOnlyList<Color> Tints { get; init; } = [];

    /// <summary>Returns always the same colour for the same number, such as the index of a person's entity.</summary>
    public Color? TintOf(int number) => Tints.Count > 0 ? Tints[number % Tints.Count] : null;
}
